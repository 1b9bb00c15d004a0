import { madePanel, registerPanels } from '../ui';
import { publish } from './hooks';
import { hearInput } from './input';
import { PanelFontSizeGen } from './PanelFontSizeGen';
import { PanelGm } from './PanelGm';

let isThere = false;

/** The tools of those who may command the server: a panel, the browser's console, and keys. */
export function register() {
  if (!isThere) {
    isThere = true;
    registerPanels({ PanelFontSizeGen, PanelGm });
    publish();
    hearInput();
  }
  const home = madePanel('PanelMain');
  if (home) home.panel.btnGm.visible = true;
}
