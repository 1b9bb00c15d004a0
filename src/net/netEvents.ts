import type { ItemChange } from '../app';
import { EventBus } from '../engine';

/** Emitted after the player state has changed, for screens that show it. */
export const netEvents = new EventBus<{
  /** The player state is filled, after every login and every return of the connection. */
  loginData: [];
  /** All listeners have handled a message of the server. */
  heard: [];
  /** New counts in the bag. */
  items: [changes: (ItemChange & { id: number })[]];
  /** What is open, or to be claimed, in the activities may have changed. */
  activities: [];
  /** The player has no guild any more, and no place where only members have one. */
  guildLost: [];
}>();
