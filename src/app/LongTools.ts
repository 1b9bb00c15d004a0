import { CnTools } from './CnTools';

/** A 64-bit value of the protocol: two signed halves of 32 bits. */
export interface Int64 {
  low: number;
  high: number;
  unsigned: boolean;
}

/** How 64-bit values reach the screens: decoded, filled in by the client itself, or not sent. */
export type Int64Like = Int64 | number | null | undefined;

const half = 2 ** 32;

export class LongTools {
  static isZeroOrNull(value: Int64Like) {
    return typeof value === 'object' && value ? !value.low && !value.high : !value;
  }

  static equals(a?: Int64 | null, b?: Int64 | null) {
    return a?.low === b?.low && a?.high === b?.high && a?.unsigned === b?.unsigned;
  }

  /** Exact up to 2 to the power 53. */
  static toNumber(value: Int64Like): number {
    if (typeof value !== 'object' || !value) return value ?? 0;
    return (value.unsigned ? value.high >>> 0 : value.high) * half + (value.low >>> 0);
  }

  static toString(value?: Int64Like) {
    if (typeof value !== 'object' || !value) return `${value ?? 0}`;
    const high = BigInt(value.unsigned ? value.high >>> 0 : value.high);
    return `${high * BigInt(half) + BigInt(value.low >>> 0)}`;
  }

  /** Of a whole number in decimal digits; nothing for any other text. */
  static fromString(text: string): Int64 | undefined {
    if (!/^-?\d{1,19}$/.test(text)) return undefined;
    const value = BigInt(text);
    const bits = (from: number) => Number(BigInt.asIntN(32, value >> BigInt(from)));
    return { low: bits(0), high: bits(32), unsigned: false };
  }

  static toFormatString(value: Int64Like) {
    return CnTools.formatNum(LongTools.toNumber(value));
  }

  static numberToLong(value: number): Int64 {
    return { low: value | 0, high: Math.floor(value / half) | 0, unsigned: false };
  }
  static readonly fromNumber = LongTools.numberToLong;
  /** @contract */
  static readonly fromInt = LongTools.numberToLong;

  /** Key for maps and for sorting. */
  static toHLString(value: Int64) {
    return `${value.high}_${value.low}`;
  }
}
