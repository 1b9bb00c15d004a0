import { DateTimeTools, LongTools } from '../app';
import { clock, log } from '../engine';
import { encodeEPoint, type PointDataOne } from '../proto';

const day = 86400;
/** Not all servers tell what a new day resets: after so many ms nobody waits for that. */
const longestNotice = 60_000;

/** The server's clock, in seconds since 1970: set by the server now and then, running on the device's clock in between. */
export class ServerTime {
  private static preUpdateValue?: number;
  private static preUpdateLocalTm = 0;
  /** When the server's day, week and month end. 0 until the server has told. */
  static dayEndTm = 0;
  static weekEndTm = 0;
  static monthEndTm = 0;
  /** When the game has found the day over that ended then. */
  private static over = { dayEndTm: 0, at: 0 };

  /** Takes seconds or milliseconds. No value is no time: the clock runs on. */
  static updateServerTime(value: number) {
    if (!value) return;
    const isMs = value >= new Date(2024, 0, 1).getTime();
    ServerTime.preUpdateValue = isMs ? Math.round(value / 1000) : value;
    ServerTime.preUpdateLocalTm = clock.now();
  }

  /** If the device clock was set back, time stands still until the server sends its own. */
  static getServerTime() {
    const told = ServerTime.preUpdateValue;
    if (told === undefined) return Math.round(clock.now() / 1000);
    return Math.round(told + Math.max(clock.now() - ServerTime.preUpdateLocalTm, 0) / 1000);
  }

  /** Takes the server's resets. A daily one also says what time it was then. */
  static updatePointDate(points: readonly PointDataOne[] = []) {
    for (const { id, lastrefresh, nextrefresh } of points) {
      const next = LongTools.toNumber(nextrefresh);
      if (id === encodeEPoint.DayRefresh) {
        ServerTime.updateServerTime(LongTools.toNumber(lastrefresh));
        ServerTime.dayEndTm = next;
      } else if (id === encodeEPoint.WeekRefresh) ServerTime.weekEndTm = next;
      else if (id === encodeEPoint.MonthRefresh) ServerTime.monthEndTm = next;
      else continue;
      log.info('服务器重置点:', id, next);
    }
  }

  static getDayRemainTime() {
    return ServerTime.dayEndTm - ServerTime.getServerTime();
  }

  /**
   * A new day has begun, and the server's notice of what it resets is still on its way: what the player sees is of
   * yesterday. A device that has slept since then waits no less for it.
   */
  static isDayChanging(longest = longestNotice) {
    const { dayEndTm } = ServerTime;
    if (!dayEndTm || ServerTime.getDayRemainTime() > 0) return false;
    if (ServerTime.over.dayEndTm !== dayEndTm) ServerTime.over = { dayEndTm, at: clock.ticks() };
    return clock.ticks() - ServerTime.over.at < longest;
  }

  /** Tells one day from the next: by the clock, and by what the server has told. */
  static get today() {
    const { dayEndTm } = ServerTime;
    return `${dayEndTm} ${Math.floor((ServerTime.getServerTime() - (dayEndTm % day)) / day)}`;
  }

  static getDayPassSec() {
    return day - ServerTime.getDayRemainTime();
  }

  static getWeekRemainTime() {
    return ServerTime.weekEndTm - ServerTime.getServerTime();
  }

  static getMonthRemainTime() {
    return ServerTime.monthEndTm - ServerTime.getServerTime();
  }

  static getDayRemainTimeHHmmss() {
    return DateTimeTools.getSecFormatHHmmss(ServerTime.getDayRemainTime());
  }

  /** 1 for Monday to 7 for Sunday, in the device's time zone. */
  static getDayOfWeek() {
    return ServerTime.date.getDay() || 7;
  }

  static getDayOfMonth() {
    return ServerTime.date.getDate();
  }

  private static get date() {
    return clock.date(ServerTime.getServerTime() * 1000);
  }
}
