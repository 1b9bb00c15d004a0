import { BasePanel } from '../../ui';
import type { UI_PanelZIcons } from '../../ui/views/ZIcon';

/** Keeps the package of the icons among the screens; it has nothing to show. @contract */
export class PanelZIcons extends BasePanel<UI_PanelZIcons> {}
