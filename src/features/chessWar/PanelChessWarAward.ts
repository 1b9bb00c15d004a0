/*
 * Lists the rewards by place in two tabs, players and guilds, and below them the player's own
 * standing with the button that takes the reward. Opening it asks the server for the own ranks,
 * and the reply refreshes the panel. `update` draws from `ProtoData` and `Datas` and runs again at
 * each change of tab.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ask, GameServerSenderNew } from '../../net';
import { encodeGangDutyType, ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelChessWarAward } from '../../ui/views/ChessWar';
import { drawGuildRewards, drawPlayerRewards } from '../../widgets/rank/placeRewards';
import { notListed } from '../../widgets/rank/rankings';
import { prizes, stages } from './rules';

/** Types of the rows of `WeiQiReward`. */
const kinds = { player: 1, members: 2, leader: 3 } as const;
const duties: Record<number, string | undefined> = {
  [encodeGangDutyType.GT_Master]: '帮主',
  [encodeGangDutyType.GT_Assistant]: '副帮主',
  [encodeGangDutyType.GT_Elite]: '精英',
  [encodeGangDutyType.GT_None]: '成员',
};

const rowsOf = (kind: number) => Config.Data.WeiQiReward.filter(({ type }) => type === kind);

/** What each place brings to players and to guilds; at the end it is taken here. */
export class PanelChessWarAward extends Dialog<UI_PanelChessWarAward> {
  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    const { list, c_tab, comAwardRank } = body;
    // Leaders and members are paired by index in the renderer, and the leaders alone give the
    // number of rows. Both kinds must therefore list the same places in the same order in
    // `WeiQiReward`.
    const [players, leaders, members] = [kinds.player, kinds.leader, kinds.members].map(rowsOf);
    list.itemRenderer = (i, row) => {
      const { mixRank, Rank, rewards } = (body.c_tab_is_one ? players : leaders)[i];
      if (body.c_tab_is_one) drawPlayerRewards(row, mixRank, Rank, rewards);
      else drawGuildRewards(row, mixRank, Rank, [rewards, members[i]?.rewards]);
    };
    this.addStageChanged(c_tab, () => {
      this.update();
      list.scroll?.toTop();
    });
    // The tab is read at the moment of the click: 1 asks for the player's reward, 2 for the
    // guild's. The handler of the reply marks the matching record by the same numbers.
    this.addStageClick(comAwardRank.btnGat, () => ask(comAwardRank.btnGat, 'chessWarAward', body.c_tab_is_one ? 1 : 2));
    GameServerSenderNew.chessWarMyRankInfo();
  }

  override update() {
    const { list, c_tab, c_tab_is_one, btnPerson, btnGang } = this.panel.body;
    const { comAwardRank } = this.panel.body;
    list.numItems = rowsOf(c_tab_is_one ? kinds.player : kinds.leader).length;
    const { myRank, myGangRank, duty = 0 } = ProtoData.instance.chessWarMyRankInfo ?? {};
    comAwardRank.c_tab.page = c_tab.page;
    // `||` rather than `??`, so that a rank of 0 is shown as not listed too.
    comAwardRank.tfRank.setVars(myRank?.rank || notListed);
    comAwardRank.tfValue.setVars(LongTools.toString(myRank?.score));
    comAwardRank.tfRankFaction.setVars(myGangRank?.rank || notListed, (myGangRank && duties[duty]) ?? '');
    comAwardRank.tfValueFaction.setVars(LongTools.toString(myGangRank?.score));

    const { stage = 0, isJoin, personalRecord, gangRecord } = Datas.chessAllData ?? {};
    const isOver = stage >= stages.prizes;
    const score = LongTools.toNumber((c_tab_is_one ? myRank : myGangRank)?.score);
    // Whoever did not join is treated as if the reward were taken. With the contest over and a
    // score of 120, a player who joined gets 'get' and 'no', and after taking it 'get' and 'yes';
    // a score of 0 gives 'got' and 'no'.
    const isTaken = !isJoin || !!(c_tab_is_one ? personalRecord : gangRecord);
    comAwardRank.c_state.page = isOver && score > 0 ? 'get' : 'got';
    comAwardRank.c_get.page = isOver && score > 0 && isTaken ? 'yes' : 'no';
    btnPerson.c_hint.page = prizes().player ? 'yes' : 'no';
    btnGang.c_hint.page = prizes().guild ? 'yes' : 'no';
  }
}
