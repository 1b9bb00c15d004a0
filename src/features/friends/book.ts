import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelFriendsInfo: () => openPanel('PanelFriendsInfo', (info) => info.update(3)),
  PanelFriendsChance: () => openPanel('PanelFriendsChance', (chances) => chances.update(1)),
};
