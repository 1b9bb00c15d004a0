import { clock } from '../engine';

const two = (value: number) => `${value}`.padStart(2, '0');
const parts = (...values: number[]) => values.map((value) => two(Math.max(Math.floor(value), 0)));
const minute = 60;
const hour = 3600;
const day = 86400;

/** Times as players read them, in the device's time zone. A stamp is seconds since 1970. */
export class DateTimeTools {
  /** Shared by all conversions: read it before the next one. */
  static readonly date = new Date(0);

  static getDateBySecTemp(stamp: number) {
    DateTimeTools.date.setTime(stamp * 1000);
    return DateTimeTools.date;
  }

  static getDateTimeStr(stamp: number) {
    const date = DateTimeTools.getDateBySecTemp(stamp);
    return {
      year: date.getFullYear(),
      month: date.getMonth() + 1,
      day: date.getDate(),
      hour: date.getHours(),
      min: date.getMinutes(),
      sec: date.getSeconds(),
    };
  }

  /** The date as "20260603": the same text for stamps of one day. */
  static getSecFormatYYYYMMDD(stamp: number) {
    const { year, month, day } = DateTimeTools.getDateTimeStr(stamp);
    return `${year}`.padStart(4, '0') + two(month) + two(day);
  }

  static getSecFormatMMDDHHmmss(stamp: number) {
    const { month, day } = DateTimeTools.getDateTimeStr(stamp);
    return `${two(month)}月${two(day)}日 ${DateTimeTools.getSecFormatMMDDHHmmss_new(stamp)}`;
  }

  /** Only the time: the end of a range whose start carries the date. */
  static getSecFormatMMDDHHmmss_new(stamp: number) {
    return DateTimeTools.getSecHHmmssListBySecStamp(stamp).join(':');
  }

  static getSecHHmmssListBySecStamp(stamp: number) {
    const { hour, min, sec } = DateTimeTools.getDateTimeStr(stamp);
    return [two(hour), two(min), two(sec)];
  }

  // Durations; one that is over is 0

  /** Hours go on after 24. */
  static getSecFormatHHmmss(seconds: number) {
    return DateTimeTools.getSecHHmmssList(seconds).join(':');
  }

  /** Minutes go on after 60. */
  static getSecFormatmmss(seconds: number) {
    return parts(seconds / minute, seconds % minute).join(':');
  }

  static getSecHHmmssList(seconds: number) {
    return parts(seconds / hour, (seconds % hour) / minute, seconds % minute);
  }

  /** From one day on only days and hours. */
  static getSecFormatHHmmssByDayHour(seconds: number) {
    if (seconds < day) return DateTimeTools.getSecFormatHHmmss(seconds);
    return `${Math.floor(seconds / day)}天${Math.floor((seconds % day) / hour)}小时`;
  }

  static getTodayRemainSec() {
    const now = clock.date();
    return day - now.getHours() * hour - now.getMinutes() * minute - now.getSeconds();
  }

  /** Seconds until the coming Sunday, 00:00. @contract */
  static getWeekRemainSec() {
    return DateTimeTools.getTodayRemainSec() + (6 - clock.date().getDay()) * day;
  }
}
