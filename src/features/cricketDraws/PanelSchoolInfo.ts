/*
 * Lists the levels of a bond, each row checked against the player's own crickets when it is drawn.
 * setTiesID fills the panel; a tap beside comBg disposes it.
 */
import { CnTools } from '../../app';
import { Config } from '../../config';
import { DataCuZhi } from '../../data';
import { BasePanel } from '../../ui';
import type { UI_PanelSchoolInfo } from '../../ui/views/CuZhi';
import { gainsAt } from './gainsAt';

/** A bond level by level: how many of its crickets have come so far, and what it gives then. */
export class PanelSchoolInfo extends BasePanel<UI_PanelSchoolInfo> {
  protected override onInit() {
    this.addStageClickBeside(this.panel.comBg, () => PanelSchoolInfo.dispose());
  }

  setTiesID(bondId: number) {
    const bond = Config.getCricketTies(bondId)!;
    const { tfName, list } = this.panel.body;
    tfName.text = bond.name;
    list.itemRenderer = (i, row) => {
      const needed = bond.levelUpNeedValue[i];
      // Member and threshold share an index. With thresholds [1, 1, 1], crickets of 0 and 1 stars
      // and a third not owned give 1/3.
      const have = bond.levelUpNeed.filter((id, member) => hasStars(id, needed[member])).length;
      const level = CnTools.getNumStr(i + 1);
      row.c_lv.page = have >= needed.length ? 'yes' : 'no';
      row.c_MultlUp.page = i ? 'yes' : 'no';
      if (i) row.tfLv.setVars(level, needed[0]);
      else row.tfLv.setVars(level);
      [row.tfName.text] = gainsAt(bond, i + 1);
      row.tfNumber.text = `${have}/${needed.length}`;
    };
    list.numItems = bond.levelUpNeedValue.length;
  }
}

function hasStars(id: number, needed: number) {
  const cricket = DataCuZhi.of(id);
  // A missing star counts as 0, so a threshold of 0 asks for nothing but owning the cricket.
  return !!cricket && (cricket.star ?? 0) >= needed;
}
