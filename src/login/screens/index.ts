/*
 * Hands the login's four panels to registerPanels, keyed by their class names, when
 * registerLoginScreens is called.
 */
import { registerPanels } from '../../ui';
import { PanelFirstChooseRole } from './PanelFirstChooseRole';
import { PanelLogin } from './PanelLogin';
import { PanelLoginAlert } from './PanelLoginAlert';
import { PanelLoginCode } from './PanelLoginCode';

export function registerLoginScreens() {
  registerPanels({ PanelLogin, PanelLoginAlert, PanelLoginCode, PanelFirstChooseRole });
}
