import { PanelLoading } from './dialogs';

/** Says that something is on its way, and keeps taps from what lies below; the result takes it away. */
export function showBusy(): () => void {
  PanelLoading.show();
  return () => PanelLoading.hide();
}
