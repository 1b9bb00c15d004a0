import { ask, GameServerSenderNew } from '../../net';
import { openPanel } from '../../ui';
import { PanelYyqComplete } from './PanelYyqComplete';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  async PanelYyqComplete() {
    PanelYyqComplete.nowShowId = 3;
    await ask('yueYaSpringStageRank', 3);
    openPanel('PanelYyqComplete');
  },
  PanelYyqRankList: () => GameServerSenderNew.yueYaSpringRank(),
};
