import { LongTools } from '../../app';
import { timer } from '../../engine';
import { ask, GameServerSenderNew } from '../../net';
import type { LionKingGangBattleInfoToClient } from '../../proto';
import { openPanel, type PanelKey } from '../../ui';

const stages = { fight: 3, prizes: 8 };

/** Leads a new contest into a stage; a state brings what would take long to reach. */
function enter(stage: number, then: () => unknown, state = 'rest') {
  for (const each of [1, stage]) {
    GameServerSenderNew.execGm('GmEvent', `lionKing&${each}`);
    GameServerSenderNew.execGm('GmLionKing', state);
  }
  // What the server tells of a new stage closes screens.
  timer.once(300, then);
}

const at = (stage: number, key: PanelKey, state?: string) => () => enter(stage, () => openPanel(key), state);

/** The lions of the others. */
const withRivals = (then: (lions: LionKingGangBattleInfoToClient[]) => unknown) => () => {
  enter(stages.fight, async () => {
    const { gangList = [], myGang } = (await ask('lionKingEnterFight', 0)) ?? {};
    then(gangList.filter(({ gangId }) => !LongTools.equals(gangId, myGang?.gangId)));
  });
};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelShiWangMain: at(stages.prizes, 'PanelShiWangMain'),
  PanelShiWangZhengBa: at(stages.fight, 'PanelShiWangZhengBa', 'fall'),
  PanelShiWangFight: withRivals(async ([{ gangId }]) => {
    const target = await ask('lionKingSelectGang', gangId!);
    if (target) openPanel('PanelShiWangFight', (panel) => panel.setTarget(target));
  }),
  PanelShiWangBaoZhu: withRivals((lions) => openPanel('PanelShiWangBaoZhu', (panel) => panel.setTargets(lions))),
  PanelShiWangReadyWindows: withRivals((lions) =>
    openPanel('PanelShiWangReadyWindows', (panel) => panel.setTargets(lions)),
  ),
  PanelShiWangFenZu: () => openPanel('PanelShiWangFenZu', (panel) => panel.setGroups([1, 2, 5, 6], 5, 2)),
};
