import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelActDiyItemChoose: () => openPanel('PanelActDiyItemChoose', (panel) => panel.setData(10610)),
};
