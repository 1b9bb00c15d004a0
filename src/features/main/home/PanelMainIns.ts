import type { PanelMainAniBg } from './PanelMainAniBg';
import type { PanelMainRole } from './PanelMainRole';
import type { PanelMainUpdater } from './PanelMainUpdater';

/** What others reach of the home screen; unset until it was made. */
export class PanelMainIns {
  static role?: PanelMainRole;
  static updater?: PanelMainUpdater;
  static aniBg?: PanelMainAniBg;
}
