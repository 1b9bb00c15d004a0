import type { GamerSettings } from '../proto';

/** What the player state asks of the floors above it. Each of them puts its answer in; until then these hold. */
export const stateHooks = {
  /** Sends the settings of the role in use. False if they did not leave: they go out after its next login. */
  sendSettings: (_settings: GamerSettings): boolean => false,
  /** Why a feature is still locked, by its row in `sysOpen`; no text when it is open. */
  getSysOpenInfo: (_sysOpenId: number): string => '',
  /** Hears how often the player has done something today. */
  doDayActionCount: (_code: number, _count: number): void => {},
};
