/*
 * Keeps a sorted copy of the cricket table behind the list and decides what a click on a tile
 * does. `updateView` has to run before the list shows anything and again after the player's
 * crickets change, because the order depends on them.
 */
import { toast } from '../../app';
import { Config, type CricketRow } from '../../config';
import { DataCuZhi } from '../../data';
import { ask } from '../../net';
import { openPanel } from '../../ui';
import type { UI_ComCuZhi, UI_ComPet } from '../../ui/views/CuZhi';

/** The collection: every kind of cricket, what can be had first, then what the player has. */
export class ComCuZhi {
  private rows: readonly CricketRow[] = [];

  constructor(readonly ui: UI_ComCuZhi) {
    ui.list.itemRenderer = (i, tile) => tile.component.setData(this.rows[i].id);
    ui.list.on('itemClick', (tile: UI_ComPet) => this.open(tile));
  }

  updateView() {
    // The rows must be replaced before `numItems` is set, since the renderer reads them by index.
    this.rows = sorted();
    this.ui.list.numItems = this.rows.length;
  }

  /** To the first cricket that can get a star. */
  flyToRedPoint() {
    // List positions equal indexes in `rows`, so the found index can be scrolled to directly.
    const at = this.rows.findIndex(DataCuZhi.canStarUp);
    if (at >= 0) this.ui.list.scrollTo(at);
  }

  private open(tile: UI_ComPet) {
    const id = tile.component._cricketID;
    // Filtering keeps the order of the list, so the window gets the owned crickets as they are
    // seen here.
    const owned = this.rows.filter((row) => DataCuZhi.of(row.id));
    if (DataCuZhi.of(id)) openPanel('PanelInfoWindows', (window) => window.setCricketID(id, owned));
    else if (DataCuZhi.canCompose(Config.getCricket(id)!)) ask(tile, 'cricketSynthesis', id);
    else {
      openPanel('PanelInfoWindowsSmall', (leaf) => leaf.setCricketID(id));
      toast(Config.Data.Lang.CuZhiNotGet);
    }
  }
}

function sorted() {
  const rankOf = (row: CricketRow) => {
    const cricket = DataCuZhi.of(row.id);
    return [+DataCuZhi.canCompose(row), +!!cricket, row.quality, cricket?.level ?? 0, row.id];
  };
  return Config.Data.Cricket.map((row) => ({ row, rank: rankOf(row) }))
    .sort((one, other) => {
      // The first differing rank decides, larger first: [1, 0, 3, 0, 7] comes before [0, 1, 5, 9,
      // 2] on its first value. Equal ranks give index -1, and both sides then fall back to 0.
      const differing = one.rank.findIndex((value, i) => value !== other.rank[i]);
      return (other.rank[differing] ?? 0) - (one.rank[differing] ?? 0);
    })
    .map(({ row }) => row);
}
