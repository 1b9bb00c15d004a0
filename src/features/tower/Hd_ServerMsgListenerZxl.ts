import { calls } from '../../app';
import { Datas } from '../../data';
import { type Handlers, questions, ServerMsgListener, showItems } from '../../net';
import type { PickStarDTO } from '../../proto';
import { openPanel, refreshPanel, shownPanel } from '../../ui';
import { entryOf } from '../../widgets/item/rewards';
import { nextLevel } from './level';

/** Tells the colours of these fights from others. */
const colours = 8;
/** From this level of the role on the next fight begins by itself, after so many seconds. */
const [climberLevel, pause] = [101, 3];

/** The tower: fights, floors that are passed at once, and who has climbed how high. */
export class Hd_ServerMsgListenerZxl extends ServerMsgListener {
  protected readonly handlers = {
    PickStarInfo: ({ info }) => take(info),

    PickStarSweep({ items, info }) {
      take(info);
      showItems(items);
    },

    // Who has left the tower, or turned away from the keepers, is not called back.
    PickStarRank: () => shownPanel('PanelZxlNew') && openPanel('PanelZxlRankListNew', (panel) => panel.showPlayer()),

    PickStarMonsterRank({ day = 1 }) {
      const ranking = shownPanel('PanelZxlRankListNew');
      if (ranking?.panel.body.c_tab_is_foe) ranking.showMonster(day);
    },

    PickStarAttack({ battle, items = [] }) {
      // A report that comes twice must not count twice.
      if (!battle || !questions.isAsked('pickStarAttack')) return;
      const level = nextLevel();
      if (battle.win && level) {
        const { pickStarInfo } = Datas.allData;
        pickStarInfo.stageId = level.id;
        pickStarInfo.maxStageId = Math.max(pickStarInfo.maxStageId, level.id);
      }
      calls.fight?.show(battle, {
        colours,
        onLeave: () => refreshPanel('PanelZxlNew'),
        showVictory: (leave) =>
          openPanel('PanelFightWinItemGet', (result) => {
            result.setData(items.map(entryOf));
            result.onClose = leave;
            const next = nextLevel();
            if (next && Datas.hasLevel(climberLevel)) result.setAutoClose_ZXL(pause, next.simpleName);
          }),
      });
    },
  } satisfies Handlers;
}

function take(info?: PickStarDTO) {
  Datas.allData.pickStarInfo = { stageId: 0, maxStageId: 0, ...info };
  refreshPanel('PanelZxlNew');
}
