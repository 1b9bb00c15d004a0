import type { CricketTiesRow } from '../../config';
import { Config } from '../../config';
import { DataCuZhi } from '../../data';
import type { UI_ComSchool } from '../../ui/views/CuZhi';

/** All bonds: first those that can be made or raised. */
export class ComSchool {
  private bonds: CricketTiesRow[] = [];

  constructor(readonly ui: UI_ComSchool) {
    ui.list.itemRenderer = (i, tile) => tile.component.setData(this.bonds[i].id);
  }

  updateView() {
    this.bonds = bondsInOrder();
    this.ui.list.numItems = this.bonds.length;
  }
}

/** A bond that can be made goes before one that can be raised; complete ones are last. */
function rankOf(bond: CricketTiesRow) {
  const level = DataCuZhi.bondLevel(bond.id);
  if (DataCuZhi.canRaiseBond(bond)) return level ? 10 : 15;
  if (!level) return 5;
  return level < bond.levelRange[1] ? 1 : 0;
}

const bondsInOrder = () =>
  Config.Data.CricketTies.map((bond) => ({ bond, rank: rankOf(bond) }))
    .sort((a, b) => b.rank - a.rank || b.bond.quality - a.bond.quality || a.bond.id - b.bond.id)
    .map(({ bond }) => bond);
