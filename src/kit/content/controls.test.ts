import { beforeEach, describe, expect, test, vi } from 'vitest';
import { headless } from '../../engine/testing';
import {
  type Button,
  type ComboBox,
  createRoot,
  type List,
  type ProgressBar,
  packages,
  root,
  type ScrollPane,
  type Slider,
  type TextField,
  type TextInput,
} from '..';
import type { BarData, ChildData, ComponentData } from '../data';
import { addPackage, finger } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(() => {
  time = headless();
  createRoot();
});

const title = { kind: 'text' as const, name: 'title', text: '', w: 100, textStyle: { style: 'body' } };

/** Some controls of one kind, 100 × 100, one below the other. */
function create<T>(control: Partial<ComponentData>, uses: Partial<ChildData>[] = [{}]): T[] {
  addPackage('P', {
    Control: { ...control, children: (control.children ?? [title]) as ChildData[] },
    View: {
      height: 1000,
      children: uses.map((use, i) => ({ name: `c${i}`, y: i * 100, ...use, use: { ...use.use, of: 'P/Control' } })),
    },
  });
  return root.addChild(packages.create('P', 'View')).children as T[];
}

describe('a button', () => {
  test('swallows clicks nearer than its interval to the last one that counted', () => {
    const [button] = create<Button>({ kind: 'button', button: { mode: 'check' } });
    const heard: boolean[] = [];
    button.on('click', () => heard.push(button.selected));
    button.clickItv = 1000;
    finger.tapOn(button);
    time.advance(600);
    finger.tapOn(button);
    button.clickItv = 1000;
    time.advance(600);
    finger.tapOn(button);
    expect(heard).toEqual([true, false]);
    button.resetClickItv();
    finger.tapOn(button);
    time.advance(1000);
    button.setClickItvTmNow();
    finger.tapOn(button);
    expect(heard).toEqual([true, false, true]);
  });

  test('flips before "changed" and before its click handlers; code flips it silently', () => {
    const [check, kept] = create<Button>({ kind: 'button', button: { mode: 'check' } }, [{}, {}]);
    const heard: unknown[] = [];
    check.on('click', () => heard.push(['click', check.selected]));
    check.on('changed', () => heard.push(['changed', check.selected]));
    check.selected = true;
    check.selected = false;
    expect(heard).toEqual([]);
    finger.tapOn(check);
    expect(heard).toEqual([
      ['changed', true],
      ['click', true],
    ]);
    expect(kept.selected).toBe(false);
  });

  test('is one of several when it is a radio button', () => {
    const buttons = create<Button>({ kind: 'button', button: { mode: 'radio' } }, [
      { use: { of: '', selected: true } },
      {},
    ]);
    finger.tapOn(buttons[1]);
    finger.tapOn(buttons[1]);
    expect(buttons.map((button) => button.selected)).toEqual([false, true]);
  });

  test('leaves the tabs of other pages alone', () => {
    const tab = (controller: string, page: number) => ({
      use: { of: 'P/Tab' },
      y: page * 100,
      link: { controller, page },
    });
    addPackage('P', {
      Tab: { kind: 'button', button: { mode: 'radio' } },
      View: {
        controllers: [
          { name: 'c_kind', pages: ['a', 'b'] },
          { name: 'c_rank', pages: ['a', 'b'] },
        ],
        children: [tab('c_kind', 0), tab('c_kind', 1), { ...tab('c_rank', 0), x: 100 }].map((each) => ({
          name: '',
          ...each,
        })),
      },
    });
    const tabs = root.addChild(packages.create('P', 'View')).children as Button[];
    finger.tapOn(tabs[1]);
    expect(tabs.map((each) => each.selected)).toEqual([false, true, true]);
  });

  test('shows its own pages for what it goes through', () => {
    const controllers = [{ name: 'c_button', pages: ['up', 'down', 'selected', 'disabled'] }];
    const [button] = create<Button>({ kind: 'button', controllers });
    const page = () => button.controller('button')?.page;
    const seen = [page()];
    finger.down(50, 50);
    seen.push(page());
    finger.up(50, 50);
    button.selected = true;
    seen.push(page());
    button.enabled = false;
    seen.push(page());
    button.enabled = true;
    seen.push(page());
    expect(seen).toEqual(['up', 'down', 'selected', 'disabled', 'selected']);
    expect(button._isGreyed).toBe(false);
  });

  test('has a title that is a template, and counts for the finger as one object', () => {
    const inner = { ...title, kind: 'rich' as const, text: '{a} 级', x: 90, w: 60 };
    const [button] = create<Button>({ kind: 'button', children: [inner] as ChildData[] });
    const clicked = vi.fn();
    button.on('click', clicked);
    button.setVars('[40]');
    expect(button.child<TextField>('title')!._setting.letters.join('')).toBe('[40] 级');
    button.title = '出发';
    expect([button.text, button.title]).toEqual(['出发', '出发']);
    finger.tap(120, 10);
    finger.tap(95, 10);
    expect(clicked).toHaveBeenCalledOnce();
  });
});

describe('a bar', () => {
  const bar = { name: 'bar', x: 10, y: 10, w: 80, h: 20 };

  test.each([
    ['percent', [5, 4], '100%', 80],
    ['value/max', [5, 4], '5/4', 80],
    ['value', [2.7, 4], '2', 54],
    ['percent', [3, 0], '100%', 80],
    ['percent', [-1, 4], '0%', 0],
    ['value', [Number.NaN, 4], '0', 0],
  ] as [BarData['title'], [number, number], string, number][])(
    'draws %s of %j inside its limits',
    (kind, [value, max], text, width) => {
      const [made] = create<ProgressBar>({ kind: 'bar', bar: { title: kind }, children: [bar, title] as ChildData[] });
      made.max = max;
      made.value = value;
      expect([made.value, made.title, made.child('bar')?.width]).toEqual([value, text, width]);
      made.title = '未开炉';
      expect(made.title).toBe('未开炉');
    },
  );

  test('grows from the side that the layout names, and with its own size', () => {
    const [made] = create<ProgressBar>({ kind: 'bar', bar: { from: 'bottom' }, children: [bar] as ChildData[] });
    made.value = 25;
    const filling = made.child('bar')!;
    expect([filling.y, filling.height]).toEqual([25, 5]);
    made.height = 180;
    expect([filling.y, filling.height]).toEqual([85, 25]);
  });
});

test('a slider keeps what is written, reads inside its limits, and tells only what the player does', () => {
  const [slider] = create<Slider>({ kind: 'slider', slider: { whole: true }, children: [] });
  const heard: number[] = [];
  slider.on('changed', () => heard.push(slider.value));
  slider.value = 300;
  slider.min = 1;
  expect(slider.value).toBe(100);
  slider.max = 501;
  expect([slider.value, heard]).toEqual([300, []]);
  finger.down(50, 50);
  finger.move(50.01, 50);
  finger.move(400, 50);
  finger.up(400, 50);
  expect(heard).toEqual([251, 501]);
});

test('a drop-down opens its choices, and tells only what the player picks', () => {
  addPackage('Q', {
    Row: { kind: 'button', height: 40, children: [title] },
    Popup: { children: [{ kind: 'list', name: 'list', list: { item: 'Q/Row', flow: 'column' } }] },
  });
  const [combo] = create<ComboBox>({ kind: 'combo', combo: { popup: 'Q/Popup' } });
  const heard: string[] = [];
  combo.on('changed', () => heard.push(combo.value));
  combo.items = ['甲', '乙', '丙'];
  combo.values = ['1', '2', '3'];
  expect([combo.selectedIndex, combo.value]).toEqual([-1, '']);
  combo.value = '2';
  finger.tapOn(combo);
  const popup = root.childAt(root.childCount - 1)!;
  const rows = (popup as Button).child<List>('list')!.rows<Button>();
  expect([popup.height, rows.map((row) => [row.title, row.selected])]).toEqual([
    120,
    [
      ['甲', false],
      ['乙', true],
      ['丙', false],
    ],
  ]);
  finger.tapOn(rows[2]);
  expect([combo.text, heard, popup.onStage]).toEqual(['丙', ['3'], false]);
  combo.items = ['甲', '乙', '丁'];
  expect([combo.text, combo.selectedIndex]).toEqual(['丁', 2]);
  combo.items = ['甲'];
  expect([combo.text, combo.selectedIndex, heard.length]).toEqual(['', -1, 1]);
  finger.tapOn(combo);
  finger.tapOn(combo);
  expect(popup.onStage).toBe(false);
});

test('an input keeps to its limits, tells what the player types, and nothing that code writes', () => {
  const make = (input: ChildData['input']) => {
    addPackage('P', { View: { children: [{ kind: 'input', name: 'ipt', text: '{a}', input }] } });
    return root.addChild(packages.create('P', 'View')).child<TextInput>('ipt')!;
  };
  const input = make({ maxLength: 3, prompt: '输入侠名' });
  const heard: string[] = [];
  input.on('input', () => {
    heard.push(input.text);
    if (input.text === '坏') input.text = '';
  });
  expect(input.text).toBe('{a}');
  input.text = '';
  finger.tapOn(input);
  expect(input.focused).toBe(true);
  expect([input._typed('沈砚秋水'), input._typed('沈砚秋剑'), input._typed('坏')]).toEqual(['沈砚秋', '沈砚秋', '']);
  expect(heard).toEqual(['沈砚秋', '坏']);
  input.blur();
  expect(input.focused).toBe(false);
  expect(make({ digits: true })._typed('1a２3\n')).toBe('13');
});

describe('a scroll pane', () => {
  const inner = (w: number, h: number) => ({ name: 'inner', w, h });
  const pane = (axis: 'x' | 'y' | 'both') => {
    const [made] = create<Button & { scroll: ScrollPane }>({
      scroll: { axis, padding: [0, 0, 10, 20] },
      children: [inner(300, 400)] as ChildData[],
    });
    return made;
  };

  test('stays on its content, which follows the children within the call', () => {
    const made = pane('both');
    const { scroll } = made;
    scroll.set(-5, 1000);
    expect([scroll.x, scroll.y]).toEqual([0, 320]);
    made.child('inner')!.height = 600;
    scroll.toBottom();
    scroll.toRight();
    expect([scroll.x, scroll.y]).toEqual([210, 520]);
    made.child('inner')!.height = 100;
    expect(scroll.y).toBe(20);
    scroll.y = Number.NaN;
    expect(scroll.y).toBe(0);
  });

  test('takes movements along its axis that it can follow, unless that is switched off', () => {
    const made = pane('y');
    const drag = (dx: number, dy: number) => {
      finger.down(50, 50);
      finger.move(50 + dx, 50 + dy);
      finger.up(50 + dx, 50 + dy);
      time.advance(2000);
      return made.scroll.y;
    };
    expect([drag(-30, 5), drag(0, -30)]).toEqual([0, 30]);
    made.scroll.byTouch = false;
    expect(drag(0, -30)).toBe(30);
    made.scroll.set(0, 200, true);
    time.advance(1000);
    expect(made.scroll.y).toBe(200);
  });
});
