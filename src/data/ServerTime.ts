import { DateTimeTools, LongTools } from '../app';
import { clock, log } from '../engine';
import { encodeEPoint, type PointDataOne } from '../proto';

const hour = 3600;
const day = 24 * hour;

const modulo = (value: number, length: number) => ((value % length) + length) % length;

/** The server's clock, in seconds since 1970: set by the server now and then, running on the device's clock in between. */
export class ServerTime {
  private static preUpdateValue?: number;
  private static preUpdateLocalTm = 0;
  /** When the server's day, week and month end. 0 until the server has told. */
  static dayEndTm = 0;
  static weekEndTm = 0;
  static monthEndTm = 0;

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

  /** 1 for Monday to 7 for Sunday. */
  static getDayOfWeek() {
    return ServerTime.date.getUTCDay() || 7;
  }

  static getDayOfMonth() {
    return ServerTime.date.getUTCDate();
  }

  /** The midnight at which the server's day of that time began. */
  static midnightBefore(stamp: number) {
    return stamp - modulo(stamp + ServerTime.ahead, day);
  }

  /** Midnight of a date at the server's place. */
  static midnightOf([year, month, date]: readonly number[]) {
    return Date.UTC(year, month - 1, date) / 1000 - ServerTime.ahead;
  }

  static isToday(stamp: number) {
    return ServerTime.midnightBefore(stamp) === ServerTime.midnightBefore(ServerTime.getServerTime());
  }

  /** Its UTC parts are the server's calendar. */
  private static get date() {
    return clock.date((ServerTime.getServerTime() + ServerTime.ahead) * 1000);
  }

  /**
   * How far the server's clocks are ahead of UTC: players may live in other time zones. Its day ends at midnight;
   * until it has told when, the device's zone counts.
   */
  private static get ahead() {
    if (!ServerTime.dayEndTm) return -clock.date().getTimezoneOffset() * 60;
    // Zones reach from 10 hours behind to 13 hours ahead.
    const behind = 10 * hour;
    return modulo(behind - ServerTime.dayEndTm, day) - behind;
  }
}
