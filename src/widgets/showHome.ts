import { madePanel } from '../ui';

/** Screens that cover home hide it: the smith works on behind them. */
export function showHome(visible: boolean) {
  const home = madePanel('PanelMain');
  if (!home || home.panel.visible === visible) return;
  home.panel.visible = visible;
  if (visible) home.comeBack();
}
