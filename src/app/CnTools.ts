const digits = (value: number, numerals: readonly string[]) =>
  `${Math.abs(value)}`.replace(/\d/g, (digit) => numerals[+digit]);

/** Numbers as players read them. */
export class CnTools {
  static readonly cnNums = [...'零一二三四五六七八九'];
  static readonly cnNums_fan = [...'零壹贰叁肆伍陆柒捌玖'];

  /** Digit by digit: 10 is "一零". */
  static getNumStr(value: number) {
    return digits(value, CnTools.cnNums);
  }

  static getNumStr_fan(value: number) {
    return digits(value, CnTools.cnNums_fan);
  }

  /** From a million on with a unit and at most two decimals, which are cut and not rounded. */
  static formatNum(value: number) {
    if (value < 1e6) return `${value}`;
    const [unit, name] = value < 1e8 ? [1e4, '万'] : value < 1e12 ? [1e8, '亿'] : [1e12, '万亿'];
    return `${Math.floor(value / (unit / 100)) / 100}${name}`;
  }
}
