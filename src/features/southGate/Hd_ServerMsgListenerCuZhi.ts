/*
 * Takes the server's messages about the South Gate, writes their records into Datas.allData and
 * brings the panels up to date. Control goes from a handler to store, which only writes, or to
 * keep, which writes and then redraws three screens. A change of stage is noticed by comparing
 * stageNow before and after the write. Rankings and fight records are not stored but handed
 * straight to their panels.
 */
import { calls } from '../../app';
import { Datas } from '../../data';
import { type Handlers, ServerMsgListener, showRewards } from '../../net';
import type { AllInfoDTO, GamerCricketArrayingInfo } from '../../proto';
import { openPanel, refreshPanel, shownPanel } from '../../ui';
import { closeWindows, followStage, stageNow } from './stage';

/** The tournament at the South Gate. */
export class Hd_ServerMsgListenerCuZhi extends ServerMsgListener {
  protected readonly handlers = {
    CricketSouthGateInfo(reply) {
      keep(reply);
      arrange(reply.arrayingInfo);
    },
    CricketSouthGateNotifyUserInfo: keep,
    CricketSouthGateRefreshMatch: keep,

    CricketSouthGateNotifyServerInfo(news) {
      // Read before keep writes the news, or there would be no old stage to compare with.
      const before = stageNow();
      keep(news);
      if (stageNow() !== before) closeWindows();
      // Somebody has come for the player.
      else for (const key of ['PanelNanLogs', 'PanelCuzhiNanRuanke'] as const) shownPanel(key)?.lookAgain();
      // Whoever watches a fight sees its end first.
      if (!shownPanel('PanelFightCuZhi')) followStage();
    },

    CricketSouthGateArraying({ arrayingInfo }) {
      arrange(arrayingInfo);
      refreshPanel('PanelReady');
    },

    CricketSouthGateFight(reply) {
      const { fightInfo, score } = reply;
      // A reply without a fight may still bring records, and with nothing to watch they are shown
      // at once.
      if (!fightInfo) return keep(reply);
      // How it ended is not told before it is seen.
      store(reply);
      // Stage news during the fight has not called followStage, so closing the fight does it.
      calls.cricketFight?.show(fightInfo, { score, onClose: followStage });
    },

    CricketSouthGateTask(reply) {
      keep(reply);
      showRewards(reply.rewards);
    },

    // An answer that comes after the panel has closed is dropped.
    CricketSouthGateRankInfo: (ranking) => shownPanel('PanelCuzhiNanRuanke')?.setRankData(ranking),
    CricketSouthGateTopRankInfo: (ranking) =>
      openPanel('PanelCuzhiNanRuankePro', (panel) => panel.setRankData(ranking)),
    CricketSouthGateFightRecord: ({ recordList }) => shownPanel('PanelNanLogs')?.setRecordList(recordList),
  } satisfies Handlers;
}

type Records = Pick<
  AllInfoDTO,
  'cricketUserSouthGateInfo' | 'cricketServerSouthGateInfo' | 'cricketSouthGateMatchInfo'
>;

function keep(records: Records) {
  store(records);
  for (const screen of ['PanelCuzhiNanMain', 'PanelNanFight', 'PanelCuzhiNanTask'] as const) refreshPanel(screen);
}

/** Messages bring some of the records, each whole. */
function store({ cricketUserSouthGateInfo, cricketServerSouthGateInfo, cricketSouthGateMatchInfo }: Records) {
  const { allData } = Datas;
  // A record that the message lacks stays as it was, but one that it brings replaces the old one
  // entirely: a match record with only myScore leaves no opponents.
  allData.cricketUserSouthGateInfo = cricketUserSouthGateInfo ?? allData.cricketUserSouthGateInfo;
  allData.cricketServerSouthGateInfo = cricketServerSouthGateInfo ?? allData.cricketServerSouthGateInfo;
  allData.cricketSouthGateMatchInfo = cricketSouthGateMatchInfo ?? allData.cricketSouthGateMatchInfo;
}

function arrange({ arrayingList = [] }: GamerCricketArrayingInfo = {}) {
  // Without arrayingInfo the list becomes empty; other fields of the record survive.
  Datas.allData.cricketArrayingList = { ...Datas.allData.cricketArrayingList, arrayingList };
}
