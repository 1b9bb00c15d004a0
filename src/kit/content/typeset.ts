import type { Face } from './fonts';

/** A picture that stands in a line of text like a letter. */
export interface Inlay {
  url: string;
  width: number;
  height: number;
}

/** A stretch of text in one colour, or a picture. */
export interface Run {
  text: string;
  color?: string;
  inlay?: Inlay;
}

export interface Line {
  /** The letters from `from` to before `to` stand in this line. */
  from: number;
  to: number;
  width: number;
  height: number;
}

/** A text broken into lines, in design units. */
export interface Setting {
  letters: string[];
  /** Place of each letter from the start of its line. */
  xs: number[];
  lines: Line[];
  width: number;
  height: number;
  /** The run of each letter; missing where the text is all one run. */
  runs?: Run[];
}

export interface Measures {
  face: Face;
  size: number;
  lineHeight: number;
  letterSpacing: number;
  /** Longer lines are broken; infinite for texts that only break where they say so. */
  width: number;
}

/** May not begin a line. */
const closing = new Set('，。、；：？！）》」』】〕〉”’…—～·%％℃,.;:?!)]}>');
/** May not end a line. */
const opening = new Set('（《「『【〔〈“‘([{<￥$');
const firstWide = '\u2e80';

/** Tolerance for rounding errors in sums of widths. */
const rounding = 0.01;

/** Whether a line may end between these two letters. */
function breaksBetween(before: string, after: string) {
  if (after === ' ') return false;
  if (before === ' ') return true;
  if (closing.has(after) || opening.has(before)) return false;
  return before >= firstWide || after >= firstWide;
}

const joined = /[\u0300-\u036f\u{1f1e6}-\u{1f1ff}\u{1f3fb}-\u{1f3ff}]|\u200d|\ufe0f/u;

/** What a reader sees as one letter each, emoji of several parts included. */
function lettersOf(text: string) {
  if (!joined.test(text) || !Intl.Segmenter) return [...text];
  return Array.from(new Intl.Segmenter().segment(text), ({ segment }) => segment);
}

/** Stands for a picture among the letters. */
const inlayMark = '\ufffc';

export function typeset(text: string | readonly Run[], measures: Measures): Setting {
  const setting: Setting = { letters: [], xs: [], lines: [], width: 0, height: 0 };
  if (typeof text === 'string') setting.letters = lettersOf(text);
  else {
    setting.runs = [];
    for (const run of text) {
      for (const letter of run.inlay ? [inlayMark] : lettersOf(run.text)) {
        setting.letters.push(letter);
        setting.runs.push(run);
      }
    }
  }
  const { letters, runs } = setting;
  const paragraphs = letters.filter((letter) => letter === '\n').length + 1;
  breakLines(setting, measures);
  if (setting.lines.length === paragraphs || !Intl.Segmenter) return setting;
  const whole: Setting = { letters, runs, xs: [], lines: [], width: 0, height: 0 };
  breakLines(whole, measures, wordStarts(letters));
  return whole.lines.length > setting.lines.length ? setting : whole;
}

let segmenter: Intl.Segmenter | undefined;

/** The letters at which words begin. */
function wordStarts(letters: readonly string[]) {
  segmenter ??= new Intl.Segmenter('zh', { granularity: 'word' });
  const starts = new Set<number>();
  let letter = 0;
  let unit = 0;
  for (const { index } of segmenter.segment(letters.join(''))) {
    while (unit < index) unit += letters[letter++].length;
    starts.add(letter);
  }
  return starts;
}

/** A line may be this many letters shorter to keep a word whole. */
const mostGiven = 2;

/** The last letter of a paragraph does not stand alone. */
function isAlone(letters: readonly string[], at: number) {
  let end = at + 1;
  while (end < letters.length && closing.has(letters[end])) end++;
  return end === letters.length || letters[end] === '\n';
}

/** `words`: where words begin; lines end there if that costs no more than a little room. */
function breakLines(
  setting: Setting,
  { face, size, lineHeight, letterSpacing, width }: Measures,
  words?: ReadonlySet<number>,
) {
  const { letters, xs, lines, runs } = setting;
  const wraps = width < Number.POSITIVE_INFINITY;
  let from = 0;
  let x = 0;
  /** The last place where the line may end, and how long it would be. */
  let breakAt = 0;

  const endLine = (to: number, next: number) => {
    let last = to;
    while (last > from && letters[last - 1] === ' ') last--;
    const end = last > from ? xs[last - 1] + advance(last - 1) : 0;
    let height = lineHeight;
    if (runs) for (let i = from; i < to; i++) height = Math.max(height, runs[i].inlay?.height ?? 0);
    lines.push({ from, to, width: end, height });
    setting.width = Math.max(setting.width, end);
    setting.height += height;
    from = breakAt = next;
  };
  /** Where a line ends that may end here: before a word, if one begins nearby. */
  const before = (last: number) => {
    const isFit = (at: number) => breaksBetween(letters[at - 1], letters[at]) && !isAlone(letters, at);
    const places = Array.from({ length: mostGiven + 1 }, (_, given) => last - given).filter((at) => at > from + 1);
    return places.find((at) => words?.has(at) && isFit(at)) ?? places.find(isFit) ?? last;
  };
  const advance = (i: number) => runs?.[i].inlay?.width ?? face.boxOf(letters[i]).advance * size;

  for (let i = 0; i < letters.length; i++) {
    const letter = letters[i];
    if (letter === '\n') {
      xs.push(x);
      endLine(i, i + 1);
      x = 0;
      continue;
    }
    const step = advance(i);
    if (wraps && i > from && breaksBetween(letters[i - 1], letter)) breakAt = i;
    while (wraps && x + step > width + rounding && i > from && letter !== ' ') {
      const possible = breakAt > from ? breakAt : i;
      const start = words ? before(possible) : possible;
      const moved = start < i ? xs[start] : x;
      endLine(start, start);
      for (let k = start; k < i; k++) xs[k] -= moved;
      x -= moved;
    }
    xs.push(x);
    x += step + letterSpacing;
  }
  endLine(letters.length, letters.length);
}
