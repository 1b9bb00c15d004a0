import { BasePanel } from '../../ui';
import type { UI_PanelAniNormal } from '../../ui/views/Common';

/** One figure over the whole screen, driven by whoever shows it. */
export class PanelAniNormal extends BasePanel<UI_PanelAniNormal> {}
