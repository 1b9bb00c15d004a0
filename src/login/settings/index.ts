/*
 * Passes seven panel classes to registerPanels in one call; shorthand properties make each
 * import's name its key, so renaming an import changes the key too.
 */
import { registerPanels } from '../../ui';
import { PanelYinSiXieYi, PanelYongHuXieYi } from './agreements';
import { PanelChangeName } from './PanelChangeName';
import { PanelConvertibility } from './PanelConvertibility';
import { PanelNotice } from './PanelNotice';
import { PanelSetting } from './PanelSetting';
import { PanelWeixin } from './PanelWeixin';

export function registerSettings() {
  registerPanels({
    PanelSetting,
    PanelChangeName,
    PanelConvertibility,
    PanelNotice,
    PanelYinSiXieYi,
    PanelYongHuXieYi,
    PanelWeixin,
  });
}
