import type { UI_ComActRankList } from '../../ui/views/Common';

const heights: Record<string, number> = { one: 128, onetitle: 164, three: 316, threeNone: 316 };

/** Rewards of a contest, for one receiver or several: the row takes the room of what its page shows. */
export class ComActRankList {
  constructor(readonly ui: UI_ComActRankList) {
    ui.c_tab.on('changed', () => {
      ui.height = heights[ui.c_tab.page] ?? 218;
    });
  }
}
