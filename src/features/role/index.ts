import { registerPanels } from '../../ui';
import { PanelSkin } from './wardrobe/PanelSkin';

/** Who the player is, and who the others are. */
export function registerRole() {
  registerPanels({ PanelSkin });
}
