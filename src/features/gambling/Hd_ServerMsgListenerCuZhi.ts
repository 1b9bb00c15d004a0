/*
 * Takes in the server's messages about the cricket gambling, stores what they carry and brings the
 * open screens up to date. Nearly every handler goes through `take`, which saves the player's info
 * before it shows rewards, signals the activities and refreshes the listed panels. The fight panel
 * is handled apart, because after a fight its new state must wait for the replay.
 */
import { calls } from '../../app';
import { Datas } from '../../data';
import { timer } from '../../engine';
import { type Handlers, netEvents, ServerMsgListener, showRewards } from '../../net';
import type { CricketGamblingPlayerInfoToClient, RewardDTO } from '../../proto';
import { openPanel, PanelManager, refreshPanel, shownPanel } from '../../ui';
import { followStage, stageNow } from './stage';

/**
 * `PanelBoXiFight` is left out on purpose of this list's use in `take`: a refresh there would give
 * away a result before its replay covers the panel.
 */
const screens = ['PanelBoXiMain', 'PanelBoXiComplete', 'PanelBoXiAward', 'PanelAcCuZhiQiuMing', 'PanelReady'] as const;

/** The replay covers the match first, in ms. */
const curtain = 500;

function take(playerInfo?: CricketGamblingPlayerInfoToClient, rewards?: RewardDTO[]) {
  // An answer without player info keeps the stored one; rewards and refreshes still follow.
  if (playerInfo) Datas.allData.cricketGamblingPlayerInfo = playerInfo;
  showRewards(rewards);
  netEvents.emit('activities');
  screens.forEach(refreshPanel);
}

/** A match has begun: its screen opens where the player has asked for it. */
function begin() {
  // An open fight panel is only refreshed. Otherwise one opens from the main screen, and only if
  // the match has players.
  if (shownPanel('PanelBoXiFight')) refreshPanel('PanelBoXiFight');
  else if (shownPanel('PanelBoXiMain') && Datas.allData.cricketGamblingPlayerInfo?.matchInfo?.length)
    openPanel('PanelBoXiFight');
}

/** What the server says about the gambling of the crickets. */
export class Hd_ServerMsgListenerCuZhi extends ServerMsgListener {
  protected readonly handlers = {
    NotifyCricketGamblingInfo({ playerInfo, serverInfo }) {
      // The stage is read before the new server info replaces the old, so that `followStage` gets
      // the one from before.
      const seen = stageNow();
      if (serverInfo) Datas.allData.cricketGamblingServerInfo = serverInfo;
      followStage(seen);
      take(playerInfo);
      refreshPanel('PanelBoXiFight');
    },

    CricketGamblingMatch({ playerInfo, rewards }) {
      take(playerInfo, rewards);
      begin();
    },
    CricketGamblingChallenge({ playerInfo, rewards }) {
      take(playerInfo, rewards);
      PanelManager.disposePanelByKey('PanelBoXiAnnouncement');
      begin();
    },

    CricketGamblingArraying: ({ playerInfo }) => take(playerInfo),
    CricketGamblingRankReceive: ({ playerInfo, rewards }) => take(playerInfo, rewards),
    CricketGamblingTaskReceive: ({ playerInfo, rewards }) => take(playerInfo, rewards),
    CricketGamblingBPLaunch: ({ playerInfo, rewards }) => take(playerInfo, rewards),

    CricketGamblingMatchRaise({ playerInfo }) {
      take(playerInfo);
      refreshPanel('PanelBoXiFight');
      shownPanel('PanelBoXiFight')?.showBoCaoEffect();
    },

    CricketGamblingFight({ playerInfo, isFight, fightInfo, isEnd, killNum, winScore, fightScore }) {
      take(playerInfo);
      // The panel is looked up when this runs, not when the answer arrives, as it may have been
      // closed during the wait.
      const goOn = () => {
        const match = shownPanel('PanelBoXiFight');
        if (isEnd) match?.showResultView(killNum, winScore);
        else match?.update();
      };
      // A third victory is celebrated where the player sees it.
      const onClose = () => isEnd || shownPanel('PanelBoXiFight')?.showWinThree();
      // Without a replay nothing will call `onClose` later, so both steps follow at once.
      if (!isFight || !fightInfo) {
        goOn();
        return onClose();
      }
      const isShort = shownPanel('PanelBoXiFight')?.panel.btnSkip.selected;
      calls.cricketFight?.show(fightInfo, { score: fightScore, isShort, onClose });
      // A short replay needs no wait. A full one gets 500 ms to cover the panel before the result
      // is drawn beneath it.
      if (isShort) goOn();
      else timer.once(curtain, goOn);
    },

    CricketGamblingAutoFight({ playerInfo, killNum, winScore }) {
      take(playerInfo);
      shownPanel('PanelBoXiFight')?.showResultView(killNum, winScore);
    },

    CricketGamblingFightRecord: ({ recordList }) =>
      openPanel('PanelBoXiLogs', (panel) => panel.setRecordList(recordList)),
    CricketGamblingJoinGang({ gangList }) {
      if (shownPanel('PanelBoXiMain')) openPanel('PanelBoxIMoreRank', (panel) => panel.setData(gangList));
    },
  } satisfies Handlers;
}
