import type { ItemChange } from '../app';
import { EventBus } from '../engine';

/** Tells those who show it what the server has changed, once the player state knows. */
export const netEvents = new EventBus<{
  /** The player state is filled, after every login and every return of the connection. */
  loginData: [];
  /** The server has said something, and everybody has taken it in. */
  heard: [];
  /** New counts in the bag. */
  items: [changes: (ItemChange & { id: number })[]];
  /** What is open, or to be claimed, in the activities may have changed. */
  activities: [];
}>();
