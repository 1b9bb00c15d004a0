import { netEvents } from '../../net';
import { PanelNames, refreshPanel, registerPanels } from '../../ui';
import { PanelAttribute } from './card/PanelAttribute';
import { PanelRoleInfoNew } from './card/PanelRoleInfoNew';
import { PanelRoleKungfu } from './card/PanelRoleKungfu';
import { PanelRoleNeiJia } from './card/PanelRoleNeiJia';
import { PanelSkin } from './wardrobe/PanelSkin';

/** Who the player is, and who the others are. */
export function registerRole() {
  registerPanels({ PanelSkin, PanelRoleInfoNew, PanelAttribute, PanelRoleKungfu, PanelRoleNeiJia });
  netEvents.on('loginData', () => refreshPanel(PanelNames.PanelSkin));
}
