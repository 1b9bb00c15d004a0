import { madePanel } from './openPanel';

/** Shows or hides the view of the home screen. It stays on stage, so that the smith goes on working. */
export function showHome(visible: boolean) {
  const home = madePanel('PanelMain');
  if (!home || home.panel.visible === visible) return;
  home.panel.visible = visible;
  if (visible) home.comeBack();
}
