import { PanelLoading } from './dialogs';

/** Shows that something is loading, and blocks touches until the result is called. */
export function showBusy(): () => void {
  PanelLoading.show();
  return () => PanelLoading.hide();
}
