import { GameServerSenderNew } from '../../net';
import { PanelYyqComplete } from './PanelYyqComplete';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelYyqComplete() {
    PanelYyqComplete.nowShowId = 3;
    GameServerSenderNew.yueYaSpringStageRank(3);
  },
  PanelYyqRankList: () => GameServerSenderNew.yueYaSpringRank(),
};
