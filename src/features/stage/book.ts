import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelChapterReward: () => openPanel('PanelChapterReward', (panel) => panel.setData(false)),
};
