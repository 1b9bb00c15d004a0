import { calls } from '../../app';
import { Datas } from '../../data';
import { GameServerSenderNew, type Handlers, netEvents, ServerMsgListener, showRewards } from '../../net';
import type { ChessWarInfoDTO, GamerChessWarBattleS2C } from '../../proto';
import { afterFight, openPanel, PanelManager, refreshPanel, shownPanel } from '../../ui';
import { entriesOf } from '../../widgets/item/rewards';
import { changeBoard } from './board';
import { stages } from './rules';
import { followStage, leadBack } from './stage';

/** Tells the colours of these battles from those of others. */
const colours = 1;

/** Brings what the server says about the contest at the board into the player state, and the screens up to date. */
export class Hd_ServerMsgListenerChess extends ServerMsgListener {
  protected readonly handlers = {
    ChessWarInfo(reply) {
      Datas.chessAllData = reply;
      change({ isJoin: !!reply.isJoin, personalRecord: !!reply.personalRecord, gangRecord: !!reply.gangRecord });
      refreshPanel('PanelChessWarMain');
    },

    ChessWarArrayingInfo({ info = {} }) {
      const board = shownPanel('PanelChessWarPrepare');
      if (board) {
        board.setData(info);
        return board.update();
      }
      if (!isAtMain()) return;
      openPanel('PanelChessWarPrepare', (panel) => panel.setData(info));
      PanelManager.disposePanelByKey('PanelChessWarMain');
    },
    ChessWarArraying: ({ chessboardInfo, roleInfo }) =>
      shownPanel('PanelChessWarPrepare')?.change(chessboardInfo, roleInfo),
    ChessWarArrayingExchange: ({ chessboardInfo, roleInfo }) =>
      shownPanel('PanelChessWarPrepare')?.change(chessboardInfo, roleInfo),

    ChessWarFightInfo({ fightCount = 0 }) {
      change({ fightCount });
      refreshPanel('PanelChessWarFight');
    },
    ChessWarBattle: showAttack,
    ChessWarEmptyBattle: showAttack,
    ChessWarNotifyBattle: ({ info, scores, isAllClear }) => changeBoard({ info, scores, isAllClear: !!isAllClear }),
    ChessWarNotifyFightCount({ fightCount = 0, nextResetTime }) {
      change({ fightCount });
      shownPanel('PanelChessWarFight')?.updateFightCount(fightCount, nextResetTime);
      refreshPanel('PanelChessWarMain');
    },

    ChessWarRank: () => refreshPanel('PanelChessWarRank'),
    ChessWarMyRankInfo() {
      refreshPanel('PanelChessWarAward');
      refreshPanel('PanelChessWarMain');
      netEvents.emit('activities');
    },
    ChessWarAward({ rewards, awardType }) {
      showRewards(rewards);
      const taken = awardType === 1 ? { personalRecord: true } : awardType === 2 ? { gangRecord: true } : {};
      Object.assign(Datas.chessAllData ?? {}, taken);
      change(taken);
      refreshPanel('PanelChessWarAward');
      refreshPanel('PanelChessWarMain');
    },

    ChessWarGangList: () => isAtMain() && openPanel('PanelChessWarInfo'),
    ChessWarStageTimeInfo: () => isAtMain() && openPanel('PanelChessWarShow'),
    ChessWarStageScoreInfo: ({ stage3, stage5, stage7 }) =>
      isAtMain() && openPanel('PanelChessWarResult', (panel) => panel.setDataList([stage3, stage5, stage7])),
    ChessWarNotifyStageScoreInfo: (push) =>
      afterFight(() => openPanel('PanelChessWarResult', (panel) => panel.setData(push))),

    NotifyChessWar({ stageId: stage = 0, activityType, fightCount = 0, applicationEndTime }) {
      // The login tells nothing of a contest that begins later.
      Datas.allData.chessWarInfo ??= {};
      if (Datas.chessAllData) Datas.chessAllData.applicationEndTime = applicationEndTime;
      // Nothing is left of the last contest.
      const anew = stage > stages.names ? {} : { isJoin: false, personalRecord: false, gangRecord: false };
      change({ isOpen: stage > 0, stage, activityType, fightCount, ...anew });
      followStage();
      // Whoever has not been there learns from this whether a prize waits for him.
      if (stage === stages.prizes && !shownPanel('PanelChessWarMain')) GameServerSenderNew.chessWarInfo();
    },
  } satisfies Handlers;
}

/** What was asked for on the main screen comes too late when the player has gone on from there. */
const isAtMain = () => !!shownPanel('PanelChessWarMain')?.onTop;

/** The bar at home follows. */
function change(news: ChessWarInfoDTO) {
  if (Datas.allData.chessWarInfo) Object.assign(Datas.allData.chessWarInfo, news);
  netEvents.emit('activities');
}

/** A place that nobody holds is taken without a battle. */
function showAttack(result: GamerChessWarBattleS2C) {
  const { battle, rewards = [], winScore = 0, fightCount = 0, nextResetTime } = result;
  const { info, scores, isAllClear, gangScore = 0, personalScore = 0 } = result;
  change({ fightCount });
  const board = shownPanel('PanelChessWarFight');
  // Of the board as it is now: others may move while the battle is shown.
  changeBoard({ info, scores, isAllClear: !!isAllClear, gangScore, personalScore, fightCount, nextResetTime });
  const text = ['积分+{a}', winScore] as const;
  const showResult = (isWon: boolean, leave?: () => void) =>
    openPanel(isWon ? 'PanelFightWinItemGet' : 'PanelFightResFailGet', (popup) => {
      popup.setDataByRewardDTOList(rewards);
      popup.setTxt(...text);
      popup.onClose = leave;
    });
  if (!battle) return board ? showResult(true) : showRewards(rewards);
  if (board?.panel.btnSkip.selected) return showResult(!!battle.win);
  calls.fight?.show(battle, {
    colours,
    won: entriesOf(rewards),
    text,
    showDefeat: (leave) => showResult(false, leave),
    onLeave() {
      if (shownPanel('PanelChessWarFight')) shownPanel('PanelChessWarFight')?.playMusic();
      else if (board && Datas.allData.chessWarInfo?.isOpen) leadBack();
    },
  });
}
