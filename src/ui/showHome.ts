import { madePanel } from './openPanel';

/** Hides the home screen behind one that covers it; the smith goes on working. */
export function showHome(visible: boolean) {
  const home = madePanel('PanelMain');
  if (!home || home.panel.visible === visible) return;
  home.panel.visible = visible;
  if (visible) home.comeBack();
}
