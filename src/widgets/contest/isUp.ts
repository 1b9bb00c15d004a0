import { type Int64Like, LongTools } from '../../app';
import { ServerTime } from '../../data';

/** Tolerance for the clock of the server, in seconds. */
const ahead = 2;

/** A stage that ends then is over: the server names the next one in a moment, and refuses what belongs to this one. */
export function isUp(end?: Int64Like) {
  const time = LongTools.toNumber(end);
  return time > 0 && ServerTime.getServerTime() + ahead >= time;
}
