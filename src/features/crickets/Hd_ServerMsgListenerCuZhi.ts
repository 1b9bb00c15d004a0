/*
 * Handles the server's messages about crickets, bonds and draws. Most handlers first write into
 * the shared player data and then refresh the screens that show it, in that order, so that a
 * screen reads the new values. The two washing offers are different: they change nothing here and
 * only open a panel, and the cricket changes when a replace message arrives.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataCuZhi, DataLocalDay, Datas } from '../../data';
import { type Handlers, ServerMsgListener, showItems } from '../../net';
import type { GamerCricketInfo } from '../../proto';
import { afterFight, openInTurn, refreshPanel, shownPanel } from '../../ui';
import { PanelAni } from '../../widgets/spine/PanelAni';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';

/** Brings what the server says about the player's crickets into his state, and the screens up to date. */
export class Hd_ServerMsgListenerCuZhi extends ServerMsgListener {
  protected readonly handlers = {
    CricketDraw(reply) {
      const { drawType, count, cricketInfo = [], reward } = reply;
      DataLocalDay.data.countCuZhi++;
      // The record may not exist before the first draw, and the counters below need one to write
      // to.
      Datas.allData.cricketDrawInfo ??= {};
      const info = Datas.allData.cricketDrawInfo;
      if (drawType === 1) info.freeTimes = (info.freeTimes ?? 0) + 1;
      if (drawType === 2) info.videoTimes = (info.videoTimes ?? 0) + 1;
      // The free and video counters are raised by one here, but the total is taken over as the
      // server sends it.
      info.drawTimes = count;
      cricketInfo.forEach(DataCuZhi.put);
      const screen = shownPanel('PanelCuZhiMain');
      // A main screen on top gets the whole reply and takes over from here.
      if (screen?.onTop) screen.getCuZhi_CallBack(reply);
      // Who has gone on to something else reads what it brought on a slip; the power waits no longer.
      else {
        showItems(reward);
        refreshPanel('PanelCuZhiMain');
        PanelPowUpAni.stopCachePow();
      }
    },

    CricketNotifyDraw({ drawInfo }) {
      Datas.allData.cricketDrawInfo = drawInfo;
      refreshPanel('PanelCuZhiMain');
    },

    AddCricketInfo: ({ cricketInfo = [] }) => take(...cricketInfo),

    CricketSynthesis({ cricketInfo = [] }) {
      take(...cricketInfo);
      // Away from the main screen the new crickets are shown as items, one of each.
      if (shownPanel('PanelCuZhiMain')) openInTurn('PanelCuZhiItemGat', (panel) => panel.setData(cricketInfo));
      else showItems(cricketInfo.map(({ cricketId }) => ({ tplId: cricketId, count: LongTools.numberToLong(1) })));
    },

    CricketUpgrade({ cricketInfo }) {
      // Counts every upgrade message, even one that brings no cricket.
      DataLocalDay.data.countCuZhiLevelUp++;
      grow(cricketInfo, 'cuzhishenji');
    },
    CricketStar: ({ cricketInfo }) => grow(cricketInfo, 'cuzhishengpin'),

    // What a washing offers has been paid for: also who has left meanwhile is asked.
    CricketWashGrowthAttr: (offer) =>
      afterFight(() => openInTurn('PanelPropertyReset', (panel) => panel.setNewData(offer))),
    CricketWashRandomFeatures: (offer) =>
      afterFight(() => openInTurn('PanelLevelReset', (panel) => panel.setNewData(offer))),

    // A reply without a cricket changes nothing.
    CricketReplaceGrowthAttr: ({ cricketInfo }) => cricketInfo && take(cricketInfo),
    CricketReplaceRandomFeatures: ({ cricketInfo }) => cricketInfo && take(cricketInfo),

    CricketActivateBond({ bondInfo }) {
      if (!bondInfo) return;
      const { cricketBondList } = Datas.allData;
      // A bond already in the list is replaced in its place, so each id stays there once; -1 means
      // that it is new.
      const at = cricketBondList.findIndex(({ bondId }) => bondId === bondInfo.bondId);
      if (at < 0) cricketBondList.push(bondInfo);
      else cricketBondList[at] = bondInfo;
      refreshPanel('PanelCuZhiMain');
    },
  } satisfies Handlers;
}

/**
 * All crickets are stored before the first refresh, so no screen is drawn from a half-updated set.
 */
function take(...crickets: GamerCricketInfo[]) {
  crickets.forEach(DataCuZhi.put);
  for (const screen of ['PanelCuZhiMain', 'PanelInfoWindows', 'PanelReady'] as const) refreshPanel(screen);
}

/**
 * The effect plays only over an open info window, and after `take`, which has already refreshed
 * that window.
 */
function grow(cricket: GamerCricketInfo | undefined, effect: 'cuzhishenji' | 'cuzhishengpin') {
  if (!cricket) return;
  take(cricket);
  if (shownPanel('PanelInfoWindows')) PanelAni.show(Config.Data.PanelAni[effect]);
}
