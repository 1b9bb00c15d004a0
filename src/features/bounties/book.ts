import { ask } from '../../net';
import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  async PanelTongJiLingAssist() {
    await ask('bountyPublishList');
    openPanel('PanelTongJiLingAssist');
  },
  async PanelTongJiLingFight() {
    await ask('bountyFightRecord');
    openPanel('PanelTongJiLingFight');
  },
  async PanelTongJiLingHelp() {
    const [help] = (await ask('bountyPublishList'))?.infoList ?? [];
    openPanel('PanelTongJiLingHelp', (panel) => panel.setData(help as object, 0));
  },
};
