import { GameServerSenderNew } from '../../../net';
import { openPanel } from '../../../ui';

/** How the picture book opens screens that come with an answer of the server. */
export const scenes = {
  PanelGangFightInspire: () => openPanel('PanelGangFight', () => GameServerSenderNew.gangBossInspireList()),
  PanelGangFightRank: () => openPanel('PanelGangFight', () => GameServerSenderNew.gangBossAttackList()),
};
