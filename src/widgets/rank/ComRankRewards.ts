import { CnTools } from '../../app';
import { Config } from '../../config';
import { ListRender } from '../../ui';
import type { UI_ComRankRewards, UI_ComRankRewardsListItem } from '../../ui/views/Common';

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
      drawSpan(row, rank, first, maxRank || rank);
      ListRender.render_UI_ComItemIcon(row.list, rewards as [id: number, count: number][]);
    };
    list.numItems = rows.length;
  }
}

/** The first three have pages of their own. */
function drawSpan(row: UI_ComRankRewardsListItem, rank: number, first: number, last: number) {
  if (rank <= 3) row.c_rank.page = `top${rank as 1 | 2 | 3}`;
  else if (first === last) {
    row.c_rank_to_single();
    row.tfIndex.text = CnTools.getNumStr(first);
  } else {
    row.c_rank_to_double();
    row.tfIndexAbove.setVars(CnTools.getNumStr(first));
    row.tfIndexBelow.setVars(CnTools.getNumStr(last));
  }
}
