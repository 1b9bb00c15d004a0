import { GameServerSenderNew } from '../../net';
import { openPanel } from '../../ui';
import { PanelYyqComplete } from './PanelYyqComplete';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelYyqComplete() {
    PanelYyqComplete.nowShowId = 3;
    GameServerSenderNew.yueYaSpringStageRank(3);
    openPanel('PanelYyqComplete');
  },
  PanelYyqRankList() {
    GameServerSenderNew.yueYaSpringRank();
    openPanel('PanelYyqRankList');
  },
};
