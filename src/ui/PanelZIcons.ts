import { BasePanel } from './BasePanel';
import { PanelNames } from './PanelNames';
import type { UI_PanelZIcons } from './views/ZIcon';

/** The screen of the icon package. */
export class PanelZIcons extends BasePanel<UI_PanelZIcons> {
  static readonly PanelKey = PanelNames.PanelZIcons;
}
