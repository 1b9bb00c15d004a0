import { EventBus } from '../engine';

/** Tells who waits for something from the server. */
export const netEvents = new EventBus<{
  /** The connection is gone; it comes back by itself, but what was asked is not answered any more. */
  lost: [];
}>();
