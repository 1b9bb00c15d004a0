import type { ItemChange } from '../app';
import { EventBus } from '../engine';

/** Changes of the player state, emitted after the state was updated. */
export const netEvents = new EventBus<{
  /** The player state was loaded, after each login and reconnect. */
  loginData: [];
  /** All listeners have handled a message from the server. */
  heard: [];
  /** Changed item counts. */
  items: [changes: (ItemChange & { id: number })[]];
  /** Open activities, or rewards to claim in them, may have changed. */
  activities: [];
  /** The player is no longer in a guild, nor in events that are only for members. */
  guildLost: [];
}>();
