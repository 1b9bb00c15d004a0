import { LongTools } from '../../app';
import { timer } from '../../engine';
import { ask, GameServerSenderNew } from '../../net';
import type { LionKingGangBattleInfoToClient } from '../../proto';
import { openPanel, type PanelKey } from '../../ui';

const stages = { fight: 3, prizes: 8 };

/** Leads the contest into a stage; a state brings what would take long to reach. */
function enter(stage: number, state = 'rest') {
  GameServerSenderNew.execGm('GmEvent', `lionKing&${stage}`);
  GameServerSenderNew.execGm('GmLionKing', state);
}

const at = (stage: number, key: PanelKey) => () => {
  enter(stage);
  openPanel(key);
};

/** The lions of the others, when the server's news of the stage has come. */
const withRivals = (then: (lions: LionKingGangBattleInfoToClient[]) => unknown) => () => {
  enter(stages.fight);
  timer.once(300, async () => {
    const { gangList = [], myGang } = (await ask('lionKingEnterFight', 0)) ?? {};
    then(gangList.filter(({ gangId }) => !LongTools.equals(gangId, myGang?.gangId)));
  });
};

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelShiWangMain: at(stages.prizes, 'PanelShiWangMain'),
  PanelShiWangZhengBa: at(stages.fight, 'PanelShiWangZhengBa'),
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
