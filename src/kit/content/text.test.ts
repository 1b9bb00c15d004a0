/*
 * Checks how texts are filled, broken into lines, sized and set again, using fields built the way
 * the program builds them. Each test puts one layout child into a package, creates the component
 * from it and reads back text, size or `_setting`. Headless time, root and theme are made anew
 * before every test. The expected numbers rest on the theme's size of 20 and line height of 30.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { headless } from '../../engine/testing';
import { createRoot, markup, packages, type RichText, root, setTheme, type TextField, type TextInput } from '..';
import type { ChildData, TextData } from '../data';
import { addPackage } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(() => {
  time = headless();
  createRoot();
  setTheme({
    fonts: { kai: { family: 'Kai', weight: 700 } },
    colors: { gold: '#ffbc48' },
    text: { body: { font: 'kai', size: 20, color: '#ffffff', lineHeight: 30 } },
  });
});

/** A text of 20 units a Chinese letter and 10 for others. */
function create<T extends TextField>(text: string, style: Partial<TextData> = {}, child: Partial<ChildData> = {}): T {
  // `child` is spread last, so a test can replace kind, place or size. With no `auto` in the
  // style, a plain text takes its size from its letters, and zero width and height do no harm.
  const data = { kind: 'text' as const, name: 'tf', x: 0, y: 0, w: 0, h: 0, text, ...child };
  addPackage('P', { View: { children: [{ ...data, textStyle: { style: 'body', ...style } }] } });
  return root.addChild(packages.create('P', 'View')).child<T>('tf')!;
}

const createRich = (text: string) => create<RichText>(text, {}, { kind: 'rich' });
/** The stretches of one colour, and the pictures. */
const runsOf = (field: RichText) =>
  [...new Set(field._setting.runs)].map(({ text, color, inlay }) => inlay?.url ?? (color ? [text, color] : text));

describe('a template', () => {
  test('is filled in one pass: a player called "{b}" stays "{b}"', () => {
    const field = create('{a} 击败 {b}，{a} 连胜 {c=3} 场{d}');
    expect(field.text).toBe('{a} 击败 {b}，{a} 连胜 3 场{d}');
    // Values go by position: `undefined` leaves `c` at its initial 3, and `$&` arrives literally
    // because the template replaces through a function.
    field.setVars('{b}', '$&', undefined, '{constructor}');
    expect(field.text).toBe('{b} 击败 $&，{b} 连胜 3 场{constructor}');
    // Only `undefined` is skipped, so 0 is written, while `a` and `d` keep their values from the
    // call before.
    field.setVars(undefined, 0, 10);
    expect(field.text).toBe('{b} 击败 0，{b} 连胜 10 场{constructor}');
  });

  test('outlives plain texts, and gives way to the next template', () => {
    const field = create('战力 {a=0}');
    field.text = '未开炉';
    expect(field.text).toBe('未开炉');
    field.setVars(5);
    expect(field.text).toBe('战力 5');
    field.text = '{a} 级';
    field.setVars(7);
    expect(field.text).toBe('7 级');
    field.plainText = '{a} 大侠';
    expect(field.text).toBe('{a} 大侠');
    // `plainText` has not touched the template, so the 8 goes into `{a} 级`.
    field.setVars(8);
    expect(field.text).toBe('8 级');
  });
});

test('a line of an input ends where its field does', () => {
  const input = create<TextInput>('百炼成钢', {}, { kind: 'input', w: 50, h: 30 });
  const drawn = () => input._endOf(input._setting.lines[0]);
  // A width of 50 holds two letters of 20; a third would reach 60.
  expect(drawn()).toBe(2);
  input.text = '百炼';
  expect(drawn()).toBe(2);
});

describe('a rich text', () => {
  test('reads colours, pictures and breaks', () => {
    const field = createRich(
      "得 [color=#ff0000]赤铜[color=gold]锭[/color][/color]<img src='ui://P/ore' width='20' height='40'/>[img]ui://P/ore[/img]<br/>完",
    );
    expect(runsOf(field)).toEqual(['得 ', ['赤铜', '#ff0000'], ['锭', 'gold'], 'ui://P/ore', 'ui://P/ore', '\n完']);
    // The first line is as high as its tallest picture, 40, and the second keeps the line height
    // of 30.
    expect([field.width, field.height]).toEqual([30 + 60 + 20 + 30, 40 + 30]);
  });

  test('never reads markup in what others write, unless told so', () => {
    const evil = "[color=#ff0000]<img src='https://x'/>\\[img]y[/img]";
    const field = createRich('[color=gold]{a}[/color]{b}');
    field.setVars(evil, markup('[color=#00ff00]金[/color]'));
    expect(runsOf(field)).toEqual([
      [evil, 'gold'],
      ['金', '#00ff00'],
    ]);
    // Two values that form a tag only when joined must stay letters too.
    field.setVars('[col', 'or=gold]');
    expect(field._setting.letters.join('')).toBe('[color=gold]');
    field.plainText = evil;
    expect([field.text, field._setting.runs]).toEqual([evil, undefined]);
  });
});

describe('the size of a text', () => {
  test('is right on the line after the write, and keeps the aligned edge', () => {
    const field = create('断岳刀');
    expect([field.width, field.height, field.textWidth]).toEqual([60, 30, 60]);
    field.text = '刀\n1';
    expect([field.width, field.height]).toEqual([20, 60]);
    const centred = create('刀', { align: 'center' }, { x: 100, w: 40 });
    // The centre stays at 120: shrinking from 40 to 20 moves x by half the difference, 10. Growing
    // to 60 then moves it by -20, to 90.
    expect([centred.x, centred.width]).toEqual([110, 20]);
    centred.text = '断岳刀';
    expect([centred.x, centred.width]).toEqual([90, 60]);
  });

  test('follows the lines, which never begin with closing marks nor cut words', () => {
    const field = create('', { auto: 'height' }, { w: 80 });
    const lines = (text: string) => {
      field.text = text;
      const { letters, lines } = field._setting;
      return lines.map(({ from, to }) => letters.slice(from, to).join(''));
    };
    // Four letters fill the 80 units, but the comma may not begin a line, so the break falls back
    // to before 日.
    expect(lines('炉火三日，不熄')).toEqual(['炉火三', '日，不熄']);
    expect(lines('得“断岳刀，炼”')).toEqual(['得“断岳', '刀，炼”']);
    // A space stays in the line it ends but does not count in that line's width.
    expect(lines('ab cdefgh ij')).toEqual(['ab ', 'cdefgh ', 'ij']);
    expect(lines('abcdefghijkl')).toEqual(['abcdefgh', 'ijkl']);
    expect(lines('我abcdefgh')).toEqual(['我', 'abcdefgh']);
    expect([field.width, field.height]).toEqual([80, 60]);
    // Words stay whole and no letter alone, unless that takes one more line.
    expect(lines('买些木炭回来')).toEqual(['买些木炭', '回来']);
    // A full stop does not keep 了 company, so the break moves from the fourth letter to the third.
    expect(lines('此战又胜了。')).toEqual(['此战又', '胜了。']);
    expect(lines('又买些木炭')).toEqual(['又买些', '木炭']);
    // Ending before 匣子 would leave five letters, 100 units, and need a third line, so the plain
    // breaking wins.
    expect(lines('得木炭匣子三木炭')).toEqual(['得木炭匣', '子三木炭']);
  });

  test('shrinks the letters where the room is fixed', () => {
    const field = create('断岳刀', { auto: 'shrink', single: true }, { w: 45, h: 30 });
    // Three letters fit 45 units at size 15, yet `fontSize` still tells the size asked for.
    expect([field.width, field.textWidth, field.fontSize]).toEqual([45, 45, 20]);
    field.text = '刀';
    expect(field.textWidth).toBe(20);
  });
});

test('a text is set once more when the last of its letters has arrived', async () => {
  const there = new Set('刀');
  const fonts = Object.assign([{ family: '"Kai"' }], {
    check: (_font: string, letter: string) => there.has(letter),
    load: () => Promise.resolve([]),
  });
  vi.stubGlobal('document', { fonts });
  const [field, other] = [create('断岳刀'), create('刀')];
  // Breaking lines again makes a new object, so identity shows whether a text was set anew.
  const settings = [field._setting, other._setting];
  const wait = async () => {
    time.advance(10_000);
    // Lets promises that are already resolved run their callbacks before the test looks.
    await new Promise(setImmediate);
  };
  for (const letter of '断岳') {
    await wait();
    expect(field._setting).toBe(settings[0]);
    there.add(letter);
  }
  await wait();
  const { _setting: anew } = field;
  await wait();
  expect([anew === settings[0], field._setting === anew, other._setting === settings[1]]).toEqual([false, true, true]);
  vi.unstubAllGlobals();
});

test('writes to a disposed text do nothing', () => {
  const field = create('{a}');
  // Later writes must stop short of breaking lines, since that would watch the font again after
  // `dispose` has ended the watch.
  field.dispose();
  field.text = 'x';
  field.color = 'gold';
  field.fontSize = 30;
  field.setVars(1);
  expect(field.isDisposed).toBe(true);
});
