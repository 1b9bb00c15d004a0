import { DateTimeTools, type Int64, LongTools } from '../../../app';
import { ServerTime } from '../../../data';

/** How long something may still be worn; it ends at a time of the server's clock, or never. */
export function timeLeft(expireTime?: Int64 | number | null) {
  const end = LongTools.toNumber(expireTime);
  if (!end) return '永久有效';
  return `剩余时间:${DateTimeTools.getSecFormatHHmmssByDayHour(end - ServerTime.getServerTime())}`;
}
