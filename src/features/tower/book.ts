import { GameServerSenderNew } from '../../net';
import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelZxlRankListNew: () => openPanel('PanelZxlRankListNew', (ranking) => ranking.panel.body.c_tab_to_foe()),
  PanelZxlDetails() {
    GameServerSenderNew.pickStarMonsterRank(2);
    openPanel('PanelZxlDetails', (panel) => panel.setData(2, 2));
  },
};
