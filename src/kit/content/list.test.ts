/*
 * Drives a list with a simulated finger and a clock moved by hand, and checks which rows exist,
 * where they stand, what is selected and which events are heard. The tests build their list
 * through `create`, whose renderer leaves the index in `row.data`, so that rows can be told apart
 * later. Writing `numItems` draws within the call, so a check may follow a write directly. Double
 * taps, glides and the way back from past an edge depend on time, which passes through
 * `time.advance`.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { log } from '../../engine';
import { headless } from '../../engine/testing';
import { type Button, type Component, createRoot, type List, packages, root } from '..';
import type { ChildData, ComponentData, ListData } from '../data';
import { addPackage, finger } from '../testing';

let time: ReturnType<typeof headless>;
beforeEach(() => {
  time = headless();
  createRoot();
});

/** A list of 100 × 200 whose rows are 100 × 50 and hold a button. */
function create(list: Partial<ListData> = {}, child: Partial<ChildData> = {}, row: Partial<ComponentData> = {}) {
  // The inner button begins at x 80 of a row, so a tap at x 10 meets the row itself and one at
  // (85, 5) the button. `list` is spread last: a test can replace the flow, or take scrolling away
  // with `scroll: undefined`.
  addPackage('P', {
    Inner: { kind: 'button', width: 20, height: 20 },
    Row: { height: 50, ...row, children: [{ name: 'btn', x: 80, w: 20, h: 20, use: { of: 'P/Inner' } }] },
    View: {
      width: 300,
      height: 300,
      children: [
        {
          kind: 'list',
          name: 'list',
          h: 200,
          ...child,
          list: { item: 'P/Row', flow: 'column', scroll: { axis: 'y' }, ...list },
        },
      ],
    },
  });
  const made = root.addChild(packages.create('P', 'View')).child<List>('list')!;
  const drawn: number[] = [];
  // A test that sets its own renderer replaces this one, and then nothing more is recorded in
  // `drawn`.
  made.itemRenderer = (index, row: Component) => {
    drawn.push(index);
    row.data = index;
  };
  // Empties the record as it reads it, so a call returns just the indices drawn since the call
  // before.
  const take = () => drawn.splice(0);
  return { list: made, drawn: take };
}

const button = { kind: 'button' } as const;
const placesOf = (list: List) => list.rows().map(({ data, x, y }) => [data, x, y]);

describe('a list', () => {
  // The handler shortens the list, which sets `shrunkAt` to the current time. The second tap comes
  // with no time in between and must leave the count at 2; 300 ms later a tap counts again.
  test('from which a tap has taken a row does not lose the next one to a double tap', () => {
    const { list } = create({}, {}, button);
    list.on('itemClick', () => list.numItems--);
    list.numItems = 3;
    finger.tap(10, 10);
    finger.tap(10, 10);
    expect(list.numItems).toBe(2);
    time.advance(300);
    finger.tap(10, 10);
    expect(list.numItems).toBe(1);
  });

  // Here the number of rows stays 3, so `shrunkAt` is not touched. What ends the double tap is
  // `draw`: it sees the row's data change from one string to another and calls `endWorkIn`.
  test('that a tap has sorted anew keeps the second half of a double tap from the row that came there', () => {
    const { list } = create({}, {}, button);
    const order = ['a', 'b', 'c'];
    const heard: string[] = [];
    list.itemRenderer = (index, row) => {
      row.data = order[index];
    };
    list.on('itemClick', (row) => {
      heard.push(row.data);
      // Turns a, b, c into b, c, a, so the row under the finger shows b from now on.
      if (row.data === 'a') order.push(order.shift()!);
      list.numItems = order.length;
    });
    list.numItems = 3;
    for (let i = 0; i < 2; i++) finger.tap(10, 10);
    expect(heard).toEqual(['a']);
    time.advance(300);
    // A tap on b leaves the order alone, the row keeps its data, and so both taps are heard.
    for (let i = 0; i < 2; i++) finger.tap(10, 10);
    expect(heard).toEqual(['a', 'b', 'b']);
  });

  test('draws its rows within the write, and leaves each at its index', () => {
    const { list, drawn } = create({ gapY: 10 });
    list.data = ['a', 'b', 'c'];
    // Reads `row.parent`, which works because `take` adds a row to the list before `draw` runs.
    list.itemRenderer = (index, row: Component) => {
      row.name = (row.parent as List).data[index];
    };
    list.numItems = 3;
    expect(list.rows().map((row) => [row.name, row.y])).toEqual([
      ['a', 0],
      ['b', 60],
      ['c', 120],
    ]);
    // Going from 3 to 2 puts the last row into the pool, and going back to 3 takes it out again,
    // so the same rows are expected.
    const before = list.rows();
    list.numItems = 3;
    list.numItems = 2;
    list.numItems = 3;
    expect(list.rows()).toEqual(before);
    list.numItems = 0;
    expect([list.childCount, drawn()]).toEqual([0, []]);
  });

  // Without row 1, row 2 moves up to 50 and, at a height of 80, pushes row 3 to 130. Showing row 1
  // again adds its 50, which makes 180.
  test('closes up for hidden rows and follows those that grow', () => {
    const { list } = create();
    list.numItems = 4;
    list.rows()[1].visible = false;
    list.rows()[2].height = 80;
    expect([list.rows()[2].y, list.rows()[3].y]).toEqual([50, 130]);
    list.rows()[1].visible = true;
    expect(list.rows()[3].y).toBe(180);
  });

  // The list is 250 × 200 here and holds three rows of 100 × 50. Centring 300 in 250 would begin
  // at -25, but content that is too long begins at 0. `around` shares the free 50 among three
  // rows, half of each share above its row: 8.33, 75 and 141.67, rounded.
  test.each([
    ['row', { flow: 'row', gapX: 4 }, [0, 0], [104, 0], [208, 0]],
    ['grid', { flow: 'grid', columns: 2, gapX: 4, gapY: 6 }, [0, 0], [104, 0], [0, 56]],
    ['grid of what fits', { flow: 'grid' }, [0, 0], [100, 0], [0, 50]],
    ['grid in columns', { flow: 'grid-x', columns: 2, scroll: { axis: 'x' } }, [0, 0], [0, 50], [100, 0]],
    ['centred row', { flow: 'row', align: 'center', scroll: undefined }, [-25 + 25, 0], [100, 0], [200, 0]],
    ['middle of a column', { valign: 'middle', align: 'right' }, [150, 25], [150, 75], [150, 125]],
    ['column that fills its room', { valign: 'around' }, [0, 8], [0, 75], [0, 142]],
  ] as [string, Partial<ListData>, number[], number[], number[]][])('places a %s', (_, layout, ...places) => {
    const { list } = create(layout, { w: 250 });
    list.numItems = 3;
    expect(list.rows().map(({ x, y }) => [x, y])).toEqual(places);
  });

  // A row counts as near while it is less than its own length from the view. At 500 the view ends
  // at 700, so rows starting after 400 and before 750 are rendered: 9 to 14.
  test('does not render what is far from the view', () => {
    const { list } = create();
    const shown = () => list.rows().flatMap(({ data, display }) => (display.culled ? [] : [data]));
    list.numItems = 30;
    expect(shown()).toEqual([0, 1, 2, 3, 4]);
    list.scroll!.y = 500;
    expect(shown()).toEqual([9, 10, 11, 12, 13, 14]);
    // The rows now left out are given back instead of culled, so those that exist and those that
    // are rendered become the same.
    list.virtual = true;
    expect(shown()).toEqual(list.rows().map(({ data }) => data));
  });

  // Rows from the layout never pass through the renderer, hence the empty record. The controller
  // named `c_state` in the data is found as `state`.
  test('has rows that are written by hand', () => {
    const rows = [{ name: 'first', pages: { c_state: 'on' } }, { set: { btn: { hidden: true } } }];
    const controllers = [{ name: 'c_state', pages: ['off', 'on'] }];
    const { list, drawn } = create({ rows }, {}, { controllers });
    const made = list.rows();
    expect([list.numItems, drawn(), made[1].y]).toEqual([2, [], 50]);
    expect([made[0].name, made[0].controller('state')?.page, made[1].child('btn')?.visible]).toEqual([
      'first',
      'on',
      false,
    ]);
  });

  // Ten rows take 500 in a view of 200, so row 9 cannot go beyond 300; with six rows the limit
  // falls to 100.
  test('scrolls to a row as soon as there are rows, also from inside a renderer', () => {
    const { list } = create();
    list.numItems = 10;
    list.scrollTo(3);
    expect(list.scroll?.y).toBe(150);
    list.scrollTo(9);
    expect(list.scroll?.y).toBe(300);
    list.numItems = 6;
    expect(list.scroll?.y).toBe(100);
    // Drawing keeps the list busy, so `scrollTo` stores its target in `wanted`, and `redraw`
    // carries it out once the rows are placed.
    list.itemRenderer = (index) => index === 1 && list.scrollTo(1);
    list.numItems = 6;
    expect(list.scroll?.y).toBe(50);
  });
});

describe('a click on a row', () => {
  // A button row is chosen before its own handlers run, so these already see index 1 and
  // `selected`.
  test('is told for every part of it, after the row has been marked and its own handlers', () => {
    const { list } = create({ select: 'single' }, {}, button);
    const heard: unknown[] = [];
    list.numItems = 3;
    const [, row] = list.rows<Button>();
    row.on('click', () => heard.push(['own', list.selectedIndex, row.selected]));
    list.on('itemClick', (clicked: Component, event) => heard.push([clicked.data, event.initiator === row]));
    finger.tap(10, 60);
    finger.tap(10, 60);
    expect(heard).toEqual([
      ['own', 1, true],
      [1, true],
      ['own', 1, true],
      [1, true],
    ]);
    // `itemClick` must not hang on a handler that the row's owner can remove: one more event makes
    // five.
    row.offAll();
    finger.tap(10, 60);
    expect(heard.length).toBe(5);
  });

  // `root.press` has to get through although clicks are locked at that moment.
  test('comes from code as from a finger, whatever covers or locks the row', () => {
    const { list } = create({ select: 'single' }, {}, button);
    const heard: unknown[] = [];
    list.numItems = 3;
    (list as List<Button>).on('itemClick', (row, event) =>
      heard.push([row.data, row.selected, event.initiator === row]),
    );
    root.lockClick();
    root.press(list.rows()[1]);
    root.unlockClick();
    expect(heard).toEqual([[1, true, true]]);
  });

  test('is told for inner buttons too, but not when it is swallowed, scrolled away or made by code', () => {
    const { list } = create({ select: 'single' });
    const heard: unknown[] = [];
    list.numItems = 10;
    list.on('itemClick', (row: Component, event) => heard.push([row.data, event.initiator.name]));
    const inner = list.rows()[0].child<Button>('btn')!;
    // Makes the second of two immediate taps on the inner button go unheard.
    inner.clickItv = 1000;
    finger.tap(85, 5);
    finger.tap(85, 5);
    expect(heard).toEqual([[0, 'btn']]);
    // Moving 40 upwards scrolls the list, so lifting the finger is no click.
    finger.down(10, 60);
    finger.move(10, 20);
    finger.up(10, 20);
    list.selectedIndex = 2;
    expect(heard.length).toBe(1);
  });

  // The redraw leaves row 1 at its place with the same data, so `draw` does not end the press
  // under way.
  test('reaches the row through a press that spans a redraw', () => {
    const { list } = create({ virtual: true });
    const heard: unknown[] = [];
    list.numItems = 100;
    list.on('itemClick', (row: Component) => heard.push(row.data));
    finger.down(10, 60);
    list.numItems = 100;
    finger.up(10, 60);
    expect(heard).toEqual([1]);
  });
});

describe('the selection', () => {
  // The selection is kept by index and written to the rows whenever they are drawn. Without a
  // `select` mode `draw` leaves `selected` alone, so a check button keeps the state its tap gave
  // it.
  test('stays when the rows are drawn again, and leaves check buttons alone without a mode', () => {
    const { list } = create({ select: 'single' }, {}, button);
    list.numItems = 3;
    list.selectedIndex = 2;
    list.numItems = 3;
    expect(list.rows<Button>().map((row) => row.selected)).toEqual([false, false, true]);
    expect(list.selectedRow).toBe(list.rows()[2]);
    list.selectedIndex = -1;
    expect([list.selectedIndex, list.selectedRow]).toEqual([-1, undefined]);

    const free = create({}, {}, { ...button, button: { mode: 'check' } }).list;
    free.numItems = 2;
    finger.tap(10, 10);
    free.numItems = 2;
    expect(free.rows<Button>().map((row) => row.selected)).toEqual([true, false]);
  });

  // `_choose` toggles the index: row 0 is added, row 1 is added, then row 0 is removed.
  test('of several rows takes a mark away with the second tap', () => {
    const { list } = create({ select: 'multiple' }, {}, button);
    list.numItems = 3;
    for (const y of [10, 60, 10]) finger.tap(10, y);
    expect(list.rows<Button>().map((row) => row.selected)).toEqual([false, true, false]);
  });
});

describe('a virtual list', () => {
  // Rows are built 20 beyond the view. At the top that reaches 220, which takes in row 4 at 200;
  // at 25000 it runs from 24980 to 25220, which is rows 499 to 504.
  test('has only the rows in view, drawn when they come there', () => {
    const { list, drawn } = create({ virtual: true });
    list.numItems = 1000;
    expect(drawn()).toEqual([0, 1, 2, 3, 4]);
    list.scrollTo(500);
    expect(list.rows().map((row) => row.data)).toEqual([499, 500, 501, 502, 503, 504]);
    expect(list.rows()[1].y).toBe(25000);
    const count = drawn().length;
    // Row 499 is now out of reach and is recycled as 505, the one row that needs drawing.
    list.scroll!.y += 50;
    expect([count, drawn()]).toEqual([6, [505]]);
    // Disposing a row also takes it out of `built`, so the redraw finds its place empty and fills
    // it. It is drawn after the others, which is why the record is sorted.
    list.rows()[3].dispose();
    list.redraw();
    expect(drawn().sort()).toEqual([500, 501, 502, 503, 504, 505]);
    list.numItems = 2;
    expect([placesOf(list), list.scroll?.y]).toEqual([
      [
        [0, 0, 0],
        [1, 0, 50],
      ],
      0,
    ]);
  });

  // All 30 rows are taken over at first, then those outside the view go into the pool and five
  // remain.
  test('may become one at any time', () => {
    const { list, drawn } = create();
    list.numItems = 30;
    drawn();
    list.virtual = true;
    expect(list.childCount).toBe(5);
    list.numItems = 30;
    expect(drawn().length).toBe(5);
  });

  // Rows count as 50 high until they are drawn; then `keepSize` notes the true height and the
  // places are worked out anew. Heights of 30, 100 and 30 put row 3 at 160.
  test('moves the rest when a row takes its height while it is drawn', () => {
    const { list } = create({ virtual: true });
    list.itemRenderer = (index, row: Component) => {
      row.data = index;
      row.height = index % 2 ? 100 : 30;
    };
    list.numItems = 100;
    expect(placesOf(list).slice(0, 4)).toEqual([
      [0, 0, 0],
      [1, 0, 30],
      [2, 0, 130],
      [3, 0, 160],
    ]);
    // Drawing the last rows changes the length of the content, yet the end of row 99 must still
    // meet the lower edge of the view.
    list.scroll?.toBottom();
    const last = list.rows().at(-1)!;
    expect([last.data, last.y + last.height]).toEqual([99, list.scroll!.y + 200]);
  });

  // Places go below zero: the view from -150 starts at place -2, which shows index 2 at -200. Four
  // rows make a round of 400, so 100,000 is the start of round 250 and shows index 0 there.
  test('can loop', () => {
    const { list, drawn } = create({ virtual: true, loop: true, flow: 'row', scroll: { axis: 'x' } }, { w: 250 });
    list.numItems = 4;
    drawn();
    list.scroll!.x = -150;
    expect(placesOf(list)).toEqual([
      [2, -200, 0],
      [3, -100, 0],
      [0, 0, 0],
      [1, 100, 0],
    ]);
    list.scroll!.x = 100_000;
    expect(placesOf(list)[1]).toEqual([0, 100_000, 0]);
  });
});

test('a thrown list glides, stops at its end and tells so', () => {
  const { list } = create({ virtual: true });
  const heard: string[] = [];
  list.numItems = 10;
  for (const type of ['scroll', 'scrollEnded'] as const) list.on(type, () => heard.push(type));
  finger.down(50, 150);
  for (let y = 140; y > 20; y -= 20) {
    time.advance(16);
    finger.move(50, y);
  }
  // Read before the finger lifts, so that any further way is due to the glide.
  const { y } = list.scroll!;
  finger.up(50, 30);
  expect(y).toBeGreaterThan(90);
  time.advance(50);
  expect(list.scroll!.y).toBeGreaterThan(y + 10);
  time.advance(3000);
  expect([list.scroll!.y, heard.at(-1), heard.filter((type) => type === 'scrollEnded').length]).toEqual([
    300,
    'scrollEnded',
    1,
  ]);
  // Pulled past its edge it follows with resistance and comes back.
  finger.down(50, 150);
  // The finger goes 100 further from the end at 300, but the content follows by just 40.
  finger.move(50, 50);
  expect(list.scroll!.y).toBe(340);
  finger.up(50, 50);
  time.advance(1000);
  expect(list.scroll!.y).toBe(300);
});

// Time runs on after the list is disposed in mid-glide, and neither that nor a late `scrollTo` may
// log an error.
test('a list can go while it glides', () => {
  const { list } = create({ virtual: true });
  const error = vi.spyOn(log, 'error').mockReturnValue();
  list.numItems = 10;
  finger.down(50, 150);
  finger.move(50, 50);
  time.advance(16);
  finger.up(50, 20);
  list.dispose();
  time.advance(1000);
  list.scrollTo(0);
  expect(error).not.toHaveBeenCalled();
});
