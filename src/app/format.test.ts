/*
 * Pins down the exact texts and numbers that the formatting helpers give: amounts, 64-bit values,
 * times, placeholders, text sizes, counting numbers and Base64. Most cases are tables of an input
 * and its expected results, chosen at the borders where the form changes. The clock is driven by
 * hand, so that what depends on the present time or on frames comes out the same in every run.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { type HandClock, headless } from '../engine/testing';
import { Base64 } from './Base64';
import { CnTools } from './CnTools';
import { DateTimeTools } from './DateTimeTools';
import { LongTools } from './LongTools';
import { StrExt } from './StrExt';
import { TextFiledSize } from './TextFiledSize';
import { TweenAni } from './TweenAni';

let time: HandClock;
beforeEach(() => {
  time = headless();
});
afterEach(() => time.restore());

// Amounts stay plain digits below a million, and negative ones do so at any size tried here.
// Decimals are cut off, not rounded: 99,999,999 gives 9999.99万, where rounding would give 10000万.
test.each([
  [-5_000_000, '-5000000'],
  [999_999, '999999'],
  [1_000_000, '100万'],
  [1_234_567, '123.45万'],
  [99_999_999, '9999.99万'],
  [100_000_000, '1亿'],
  [999_999_999_999, '9999.99亿'],
  [1_000_000_000_000, '1万亿'],
  [1_029_999_999_999, '1.02万亿'],
])('%d is shown as %s', (value, text) => {
  expect(CnTools.formatNum(value)).toBe(text);
});

// Ten is written as one and zero, without a word for ten, and a minus sign is dropped. The method
// is handed to `map` on its own, so it has to work without `this`.
test('numerals go digit by digit', () => {
  expect([0, 10, 25, -7].map(CnTools.getNumStr)).toEqual(['零', '一零', '二五', '七']);
  expect(CnTools.getNumStr_fan(25)).toBe('贰伍');
});

describe('64-bit values', () => {
  // The key is high half, then low half, both signed. For -5,000,000,000 the high half is -1.16
  // rounded down to -2; the remainder 3,589,934,592 is past the signed range and is stored as
  // -705,032,704. The last row is the limit up to which a number is exact.
  test.each([
    [0, '0', '0_0'],
    [-1, '-1', '-1_-1'],
    [3_000_000_000, '3000000000', '0_-1294967296'],
    [-5_000_000_000, '-5000000000', '-2_-705032704'],
    [2 ** 53, '9007199254740992', '2097152_0'],
  ])('%d goes there and back', (value, text, key) => {
    const long = LongTools.numberToLong(value);
    expect(LongTools.toNumber(long)).toBe(value);
    expect(LongTools.toString(long)).toBe(text);
    expect(LongTools.toHLString(long)).toBe(key);
  });

  // With all 64 bits set, the flag alone decides between -1 and the greatest unsigned value, so
  // `equals` has to compare it too. The text is exact because it is computed with BigInt.
  test('unsigned and absent values', () => {
    const greatest = { low: -1, high: -1, unsigned: true };
    expect(LongTools.toString(greatest)).toBe('18446744073709551615');
    expect(LongTools.equals(greatest, { ...greatest, unsigned: false })).toBe(false);
    expect(LongTools.equals(greatest, { ...greatest })).toBe(true);
    expect(LongTools.equals(greatest, null)).toBe(false);
    expect([undefined, null, 7].map((value) => LongTools.toString(value))).toEqual(['0', '0', '7']);
    expect([undefined, null, 7].map(LongTools.toNumber)).toEqual([0, 0, 7]);
    expect([undefined, LongTools.fromInt(0), greatest].map(LongTools.isZeroOrNull)).toEqual([true, true, false]);
  });
});

describe('times', () => {
  // Built from local time, so the expected texts hold in any time zone. `Date` counts months from
  // 0, the result from 1.
  const stamp = new Date(2024, 0, 7, 5, 4, 3).getTime() / 1000;

  test('stamps', () => {
    expect(DateTimeTools.getDateTimeStr(stamp)).toEqual({ year: 2024, month: 1, day: 7, hour: 5, min: 4, sec: 3 });
    expect(DateTimeTools.getSecFormatYYYYMMDD(stamp)).toBe('20240107');
    expect(DateTimeTools.getSecFormatMMDDHHmmss(stamp)).toBe('01月07日 05:04:03');
    expect(DateTimeTools.getSecFormatMMDDHHmmss_new(stamp)).toBe('05:04:03');
  });

  // 90061 s is one day, one hour, one minute and one second. The first two forms let hours or
  // minutes grow past their usual range, and the third drops minutes and seconds once there is a
  // whole day. Fractions are cut off, and negative durations count as 0.
  test.each([
    [90061, '25:01:01', '1501:01', '1天1小时'],
    [3725, '01:02:05', '62:05', '01:02:05'],
    [59.9, '00:00:59', '00:59', '00:00:59'],
    [-5, '00:00:00', '00:00', '00:00:00'],
  ])('a duration of %d s', (seconds, hours, minutes, days) => {
    expect(DateTimeTools.getSecFormatHHmmss(seconds)).toBe(hours);
    expect(DateTimeTools.getSecFormatmmss(seconds)).toBe(minutes);
    expect(DateTimeTools.getSecFormatHHmmssByDayHour(seconds)).toBe(days);
  });

  // January 7, 2024 is a Sunday, and at its midnight seven full days are left, so the week begins
  // on Sunday. One second before the day ends, six days and that second remain: 518,401.
  test('what is left of the day and the week', () => {
    time = headless(new Date(2024, 0, 7).getTime());
    expect([DateTimeTools.getTodayRemainSec(), DateTimeTools.getWeekRemainSec()]).toEqual([86400, 604800]);
    time.advance(86_399_000);
    expect([DateTimeTools.getTodayRemainSec(), DateTimeTools.getWeekRemainSec()]).toEqual([1, 518401]);
  });
});

// A value that looks like a placeholder, or like a replacement pattern such as `$&`, goes in
// unchanged. A placeholder without a value stays visible, while 0 counts as a value. Brackets in
// one's own placeholders are matched literally, not as a character class.
test('placeholders are filled once and literally', () => {
  expect(StrExt.replacePlaceholder('{a}打{b}，{a}胜', ['{b}', '$&'])).toBe('{b}打$&，{b}胜');
  expect(StrExt.replacePlaceholder('{a}/{b}', [0])).toBe('0/{b}');
  expect(StrExt.replacePlaceholder('你好[name]', ['小李'], ['[name]'])).toBe('你好小李');
});

test('chat texts are measured by character', () => {
  // Copied, because every measurement returns the same `retSize` object and would overwrite the
  // one before.
  const count = (text: string, width = 251) => ({ ...TextFiledSize.count(undefined, width, text) });
  // An empty text has no lines but still the height of one.
  expect(count('')).toEqual({ lines: [], width: 0, height: 31.5 });
  // Neither the space nor the W is in the table of widths, so each counts as a full 22.
  expect(count('打 W')).toEqual({ lines: ['打 W'], width: 66, height: 31.5 });
  expect(count('a\n`')).toEqual({ lines: ['a', '`'], width: 8.68, height: 63 });
  // The third character would reach 66, so it moves to a new line. The width is then the full 50,
  // although the lines themselves take 44. The emoji is one character, not two halves.
  expect(count('铁匠铺😀', 50)).toEqual({ lines: ['铁匠', '铺😀'], width: 50, height: 63 });
  const large = { font: 'body', fontSize: 44 };
  // With a field, the font's own advances count: together 1.5 times the size of 44. The line
  // height doubles along with the size.
  expect(TextFiledSize.count(large, 100, '打W')).toEqual({ lines: ['打W'], width: 66, height: 63 });
});

// Halfway through the second the number is at half its way, so it moves evenly. Values are rounded
// because frames need not fall exactly on the half.
test('a number runs to its end', () => {
  const seen: number[] = [];
  let done = 0;
  const update = ({ v }: { v: number }) => seen.push(Math.round(v));
  TweenAni.instance.tweenNumber(0, 60, 1, () => done++, update);
  time.advance(500);
  expect(seen.at(-1)).toBe(30);
  time.advance(500);
  expect([seen.at(-1), done]).toEqual([60, 1]);
});

// One to three bytes cover each case of padding: two signs, one, and none.
test('bytes become Base64', () => {
  expect(['', 'a', 'ab', 'abc'].map((text) => Base64.uint8ArrayToBase64(new TextEncoder().encode(text)))).toEqual([
    '',
    'YQ==',
    'YWI=',
    'YWJj',
  ]);
});
