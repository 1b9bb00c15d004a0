/*
 * Turns the server's messages about the Hero Ring into changes of the shared data, then redraws
 * the screens that read it. Replies to requests and notices that come unasked are handled alike:
 * store first, refresh afterwards. A changed place is not worked out here. The handlers ask for
 * the targets again, and that answer redraws the ring.
 */
import { calls } from '../../app';
import { Datas } from '../../data';
import { GameServerSenderNew, type Handlers, ServerMsgListener, showItems } from '../../net';
import { ProtoData } from '../../proto';
import { openPanel, refreshPanel, shownPanel } from '../../ui';
import { present } from '../../widgets/present';
import { ownRank } from './ladder';

/** The Hero Ring, where the winner takes the loser's place. */
export class Hd_ServerMsgListenerYxl extends ServerMsgListener {
  protected readonly handlers = {
    HeroTargets() {
      refreshPanel('PanelYxl');
      refreshPanel('PanelYxlWeekDayAwardAchieve');
    },
    HeroRank: () => present('PanelYxlRankList', 'PanelYxl'),
    HeroLog() {
      present('PanelYxlLogs', 'PanelYxl');
      // Whoever has attacked the player may stand in his place.
      GameServerSenderNew.heroTargets(true);
    },

    HeroRefresh({ targets }) {
      Datas.allData.hero.refreshTimes++;
      // Only the opponents are replaced. The spread keeps the other fields, such as the rankdatas
      // from which PanelYxl draws its first three.
      ProtoData.instance.heroTargets = { ...ProtoData.instance.heroTargets, targets };
      refreshPanel('PanelYxl');
    },

    HeroAttack({ battle, newRank = 0, rewards, lastItemCheckTime }) {
      const { hero } = Datas.allData;
      // Read before the targets are asked for again, so that the win screen can set the old place
      // against the new one.
      const rankBefore = ownRank();
      GameServerSenderNew.heroTargets(true);
      hero.lastItemCheckTime = lastItemCheckTime;
      // A smaller number is a better place, and 0 means none. With 112 stored, a newRank of 98
      // replaces it, while 130 or 0 leaves it alone.
      if (newRank && (!hero.maxRank || newRank < hero.maxRank)) hero.maxRank = newRank;
      if (!battle) return;
      calls.fight?.show(battle, {
        colours: 8,
        onResult: () => refreshPanel('PanelYxl'),
        showVictory: (leave) =>
          openPanel('PanelYxlFightWin', (result) => {
            result.setData(battle, rankBefore, newRank, rewards);
            result.onClose = leave;
          }),
      });
    },

    HeroFastAttack({ rewards, lastItemCheckTime }) {
      Datas.allData.hero.lastItemCheckTime = lastItemCheckTime;
      showItems(rewards);
      refreshPanel('PanelYxl');
    },

    HeroAchieve({ items, tplId = [] }) {
      Datas.allData.hero.heroAchieves.push(...tplId);
      showItems(items);
      refreshPanel('PanelYxlAchieve');
      refreshPanel('PanelYxlWeekDayAwardAchieve');
    },

    NotifyHero({ log }) {
      if (!log) return;
      // The new entry goes to the end, which PanelYxlLogs shows as its top row.
      ProtoData.instance.heroLog = { logs: [...(ProtoData.instance.heroLog?.logs ?? []), log] };
      refreshPanel('PanelYxlLogs');
      shownPanel('PanelYxl')?.lookRound();
    },
  } satisfies Handlers;
}
