import { Config } from '../../config';
import { ListRender } from '../../ui';
import type { UI_ComRankRewards } from '../../ui/views/Common';
import { drawSpan } from './drawSpan';

interface Reward {
  rank: number;
  /** In tables where `rank` is the first of several; in the others it is the last, and the row before tells the first. */
  maxRank?: number;
  rewards: readonly number[][];
}

/** What each place of a ranking brings. Screens call the method of their mode. */
export class ComRankRewards {
  constructor(readonly ui: UI_ComRankRewards) {}

  showCjg() {
    this.show(Config.Data.CjgRankRewards);
  }

  /** Daily rewards are of type 1, weekly ones of type 7. */
  showYwt(type: number) {
    this.show(Config.getYwtReward_type(type));
  }

  showYxl(type: number) {
    this.show(Config.getYxlReward_type(type));
  }

  showTongJiLingTongJiRewards() {
    this.show(Config.Data.TongJiLingTJRankReward);
  }

  showTongJiLingQieChuoRewards() {
    this.show(Config.Data.TongJiLingGRRankReward);
  }

  showTongJiLingZhouFuRewards() {
    this.show(Config.Data.TongJiLingZFRankReward);
  }

  showShouYe() {
    this.show(Config.Data.ZhaoShiRankAward);
  }

  showMoLi() {
    this.show(Config.Data.MoLiRankAward);
  }

  private show(rows: readonly Reward[]) {
    const { list } = this.ui;
    list.data = rows;
    list.itemRenderer = (index, row) => {
      const { rank, maxRank, rewards } = rows[index];
      const first = maxRank ? rank : (rows[index - 1]?.rank ?? 0) + 1;
      drawSpan(row, first, maxRank || rank);
      ListRender.render_UI_ComItemIcon(row.list, rewards as [id: number, count: number][]);
    };
    list.numItems = rows.length;
  }
}
