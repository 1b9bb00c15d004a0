import { GameServerSenderNew } from '../../../net';

/** How the picture book opens screens that come with an answer of the server. */
export const scenes = {
  PanelGangFightInspire: () => GameServerSenderNew.gangBossInspireList(),
  PanelGangFightRank: () => GameServerSenderNew.gangBossAttackList(),
};
