import type { TextField } from '../kit';
import { faceOf } from '../kit/content/fonts';

/** Advance widths at font size 22; every other character is as wide as the size. */
const widths: Record<string, string> = {
  '20.11': '@M',
  '18.05': 'OQ',
  '17.79': 'N',
  '17.62': 'R',
  '17.36': 'HUm',
  '16.67': 'D',
  '16.5': 'X',
  '16.16': 'Gw',
  '15.98': '&C',
  '15.73': '%',
  '15.47': 'Y',
  '15.3': 'K',
  '15.04': 'V',
  '14.87': 'ATZ',
  '14.61': '-=#+<>',
  '13.92': 'B',
  '12.98': 'E',
  '12.29': 'P',
  '12.12': 'L',
  '11.86': '~',
  '11.6': 'F',
  '11.43': 'hnou',
  '11.17': '*|',
  '11': '_bdkpq',
  '10.66': '0123456789Sx',
  '10.48': '{}v',
  '10.23': 'gy',
  '9.97': '\\/$',
  '9.54': 'e',
  '9.37': 'c',
  '8.85': '"z',
  '8.68': 'a',
  '7.73': '?',
  '7.22': '`^Ir',
  '6.62': '[]()Js',
  '6.36': 't',
  '5.93': 'f',
  '5.67': ';,.!:i',
  '5.5': 'j',
  '5.16': 'l',
  '3.87': "'",
};

const usualSize = 22;
const lineHeight = 31.5 / usualSize;

/** Measures chat texts before they are shown. */
export class TextFiledSize {
  private static advances?: Map<string, number>;
  /** Filled by every measurement: read it before the next one. */
  static readonly retSize = { width: 0, height: 0, lines: [] as string[] };

  /** How a field would lay a text out within a width, with lines that break between any two characters. */
  static count(field: Pick<TextField, 'font' | 'fontSize'> | undefined, greatestWidth: number, text: string) {
    const size = field?.fontSize ?? usualSize;
    const result = TextFiledSize.retSize;
    result.lines = text ? [''] : [];
    let widest = 0;
    let width = 0;
    for (const letter of text) {
      if (letter === '\n') {
        width = 0;
        result.lines.push('');
        continue;
      }
      const advance = field ? faceOf(field.font).boxOf(letter).advance * size : TextFiledSize.advance(letter);
      width += advance;
      widest = Math.max(widest, width);
      if (width > greatestWidth) {
        width = advance;
        result.lines.push('');
      }
      result.lines[result.lines.length - 1] += letter;
    }
    result.width = Math.min(widest, greatestWidth);
    result.height = Math.max(result.lines.length, 1) * lineHeight * size;
    return result;
  }

  /** Without a field: as wide as in the font that the texts were written for. */
  private static advance(letter: string) {
    TextFiledSize.advances ??= new Map(
      Object.entries(widths).flatMap(([width, letters]) => [...letters].map((letter) => [letter, +width])),
    );
    return TextFiledSize.advances.get(letter) ?? usualSize;
  }
}
