/*
 * Brings the player state and the screens over a change of day, week or phase. `NotifyPointUpdate`
 * clears counts locally, asks the server for fresh data and closes screens whose content has
 * expired, while `DataResetNotify` applies the reset of a single feature. Both leave the player
 * state alone until it has been loaded. Changes that can move the bounties or the oracle to
 * another phase go through `closeChanged`, which is also used for the login data.
 */
import { LongTools } from '../../app';
import { Datas, ServerTime } from '../../data';
import { timer } from '../../engine';
import { encodeEPoint } from '../../proto';
import { endScreens, farewell, PanelManager, PanelNames, refreshPanel, shownPanel } from '../../ui';
import { GameServerSenderNew } from '../GameServerSenderNew';
import { netEvents } from '../netEvents';
import type { Handlers } from '../ServerMsgListener';

/** Screens that close at the end of the day, since they show counts of that day. */
const closeEachDay = [
  PanelNames.PanelFightNyg,
  PanelNames.PanelFightCjg,
  PanelNames.PanelFightCjgRankReward,
  PanelNames.PanelFightCjgRank,
  PanelNames.PanelZxlNew,
  PanelNames.PanelZxlAchieve,
  PanelNames.PanelZxlRankListNew,
];
const closeOnMonday = [
  PanelNames.PanelYwt,
  PanelNames.PanelYxl,
  PanelNames.PanelWeekDayAward,
  PanelNames.PanelYwtLogs,
  PanelNames.PanelYwtChallenge,
  PanelNames.PanelYxlLogs,
  PanelNames.PanelYxlWeekDayAwardAchieve,
  PanelNames.PanelExchangeShop,
  PanelNames.PanelYxlRankList,
];
const bounties = [
  PanelNames.PanelTongJiLing,
  PanelNames.PanelTongJiLingRank,
  PanelNames.PanelTongJiLingAward,
  PanelNames.PanelTongJiLingAssist,
  PanelNames.PanelTongJiLingFight,
];

/** Runs a change of the state. Closes the screens of the bounties or the oracle if it changes their phase. */
export function closeChanged(change: () => void) {
  // Reads plain values each time it is called. Keeping a reference to the info would not do, since
  // `change` may alter that object in place and both readings would then agree.
  const kinds = () => [Datas.TongJiLingInfo?.bountyState ?? 0, Datas.allData?.divine?.eventType];
  const [board, oracle] = kinds();
  change();
  const [boardNow, oracleNow] = kinds();
  const areFighting = boardNow === 2;
  // Phase 2 is the fight: going from 1 to 2 announces it, and going from 2 to 0 says farewell. An
  // unchanged phase closes nothing.
  if (board !== boardNow) endScreens(bounties, areFighting ? '切磋时刻已到，各州登台' : farewell('切磋时刻'));
  if (oracle === oracleNow) return;
  endScreens([], oracleNow ? '卦象已换，再来问卜' : farewell('占卜'), [PanelNames.PanelActZhanBu]);
  PanelManager.hidePanelByKey(PanelNames.PanelActZhanBu);
}

function startDay() {
  const { gangdata, taoist, stage } = Datas.allData;
  if (gangdata.info) {
    const boss = { cgBossCount: 0, inspireBoss: 0, selfReward: 0, gangReward: 0 };
    const counts = { buyCount: 0, helpCount: 0, help2CDCount: 0, quitCount: 0 };
    const lastBargainTime = LongTools.numberToLong(0);
    // The copy is shallow: `bossInfo` is replaced as a whole, while fields of the guild that are
    // not named here keep their values.
    Object.assign(gangdata.info, { ...counts, lastBargainTime, bargainGangIds: [], bossInfo: boss });
  }
  if (gangdata.role) gangdata.role.devote = 0;
  gangdata.records = [];
  Datas.role.base.renameTimes = 0;
  Object.assign(Datas.numRecord, { dailyAdvAwardNum: 0, dailyApBuyCount: 0 });
  Datas.paymentInfo.DayReset = [];
  if (taoist) taoist.sweepTimes = 0;
  stage.hardSweepTimes = 0;
  GameServerSenderNew.pickStarInfo(true);
}

/** Start of a new day, week or season. */
export const resets = {
  NotifyPointUpdate({ points = [] }) {
    // Comes before the check of the state, so that the dates are recorded even when no player data
    // are loaded yet.
    ServerTime.updatePointDate(points);
    if (!Datas.allData) return;
    GameServerSenderNew.shopInfo();
    // One message can carry several points, so a day and a week that begin together are both
    // handled.
    for (const { id } of points) {
      if (id === encodeEPoint.DayRefresh) startDay();
      else if (id === encodeEPoint.WeekRefresh) Datas.paymentInfo.WeekReset = [];
    }
    // Day 1 is Monday, when the weekly screens close along with the daily ones.
    const outdated = ServerTime.getDayOfWeek() === 1 ? [...closeEachDay, ...closeOnMonday] : closeEachDay;
    endScreens(outdated, '子时已过，今日从头来过');
    if (Datas.allData.cjg) Datas.allData.cjg.attackTimes = 0;
    GameServerSenderNew.serverTime();
    PanelManager.lookAgain();
    // The new data of some features arrive in messages of their own shortly after this one.
    timer.once(1000, () => {
      PanelManager.lookAgain();
      netEvents.emit('activities');
    });
  },

  DataResetNotify({ resetType, bountyData, HeroData, divineData, chessWarData }) {
    if (!Datas.allData) return;
    if (resetType === 'DataResetBounty' && bountyData) {
      const { bountyState, bountyRank: rank = 0 } = bountyData;
      // The assignment has to happen inside the callback, or the phases before and after would be
      // the same and the screens would stay open.
      closeChanged(() => Object.assign(Datas.TongJiLingInfo, { bountyState, rank }));
    } else if (resetType === 'DataResetHeroArena') {
      // A reset without data counts as no refreshes used.
      Datas.allData.hero.refreshTimes = HeroData?.refreshCount ?? 0;
      refreshPanel('PanelYxl');
    } else if (resetType === 'DataResetDivine') {
      closeChanged(() => Datas.updateAllData({ divine: divineData?.divine }));
      refreshPanel('PanelActZhanBu');
    } else if (resetType === 'DataResetChessWar') {
      const { fightCount = 0, nextResetTime } = chessWarData ?? {};
      shownPanel('PanelChessWarFight')?.updateFightCount(fightCount, nextResetTime);
    }
  },
} satisfies Handlers;
