import { GameServerSenderNew } from '../../net';
import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelZxlRankListNew: () => GameServerSenderNew.pickStarMonsterRank(3),
  PanelZxlDetails() {
    GameServerSenderNew.pickStarMonsterRank(2);
    setTimeout(() => openPanel('PanelZxlDetails', (panel) => panel.setData(2, 2)), 1500);
  },
};
