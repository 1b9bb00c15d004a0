import type { UI_ComActRankList } from '../../ui/views/Common';

/** Rewards of a contest, for one receiver or several: the row takes the room of what its page shows. */
export class ComActRankList {
  constructor(readonly ui: UI_ComActRankList) {
    ui.c_tab.on('changed', this.fit, this);
    this.fit();
  }

  private fit() {
    this.ui.height = this.ui.imgGround.height;
  }
}
