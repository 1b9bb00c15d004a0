import { calls } from '../app';
import { PanelManager, PanelNames } from '../ui';
import type { UI_PanelMain } from '../ui/views/Main';

/** Screens that cover home hide it: the smith works on behind them. */
export function showHome(visible: boolean) {
  const home = PanelManager.getPanel(PanelNames.PanelMain)?.panel as UI_PanelMain | undefined;
  if (!home || home.visible === visible) return;
  home.visible = visible;
  if (!visible) return;
  // The change of power that was being shown is old by now.
  home.comPow.c_show_to_value();
  calls.guide?.on('pageOpenElseWay', PanelNames.PanelMain);
}
