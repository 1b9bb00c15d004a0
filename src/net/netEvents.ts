import { EventBus } from '../engine';

/** Tells how the game on the server comes and goes. */
export const netEvents = new EventBus<{
  /** The connection is gone; it comes back by itself, but what was asked is not answered any more. */
  lost: [];
  /** The player state is filled, after every login and every return of the connection. */
  loginData: [];
}>();
