import { ask } from '../../net';
import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelTongJiLingAssist: () => void ask('bountyPublishList'),
  PanelTongJiLingFight: () => void ask('bountyFightRecord'),
  async PanelTongJiLingHelp() {
    const [help] = (await ask('bountyPublishList'))?.infoList ?? [];
    openPanel('PanelTongJiLingHelp', (panel) => panel.setData(help as object, 0));
  },
};
