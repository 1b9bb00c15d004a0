import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { build, dateOf } from './index.ts';

const schema = `# What lies in the bag.
Item(type) id name:text type:1|3 price:item from:Place* icon:@bag drops:[text,number]* data:number**
Place id title:text
Lang {text} hello bye:text*
`;

const right = {
  Item: ['{"id": 1, "name": "炭", "price": [2, 30], "from": [5]}', '{"id": 2, "name": "铁", "icon": "iron"}'],
  Place: ['{"id": 5, "title": "后山"}'],
};

let root: string;
beforeAll(() => {
  root = mkdtempSync(join(tmpdir(), 'tables-'));
  for (const folder of ['src/config', 'assets/resources/config', 'assets/localRemoteRes/bag'])
    mkdirSync(join(root, folder), { recursive: true });
  writeFileSync(join(root, 'src/config/tables.txt'), schema);
  writeFileSync(join(root, 'assets/localRemoteRes/bag/iron@2x.webp'), '');
});
afterAll(() => rmSync(root, { recursive: true }));

const problemsOf = (tables: Record<string, string[]>, lang = '{"hello": "你好", "bye": ["慢走"]}') => {
  for (const [name, rows] of Object.entries({ ...right, ...tables }))
    writeFileSync(join(root, `assets/resources/config/${name}.json`), `[\n${rows.join(',\n')}\n]`);
  writeFileSync(join(root, 'assets/resources/config/Lang.json'), lang);
  return build(root).problems.map((problem) => problem.replaceAll('assets/resources/config/', ''));
};

test('rows are written as cells in the order of the columns, with what they leave out', () => {
  expect(problemsOf({})).toEqual([]);
  expect(JSON.parse(readFileSync(join(root, '.cache/packages/resources/config/config.json'), 'utf8'))).toEqual({
    Item: [
      [1, '炭', 0, [2, 30], [5], '', [], []],
      [2, '铁', 0, [], [], 'iron', [], []],
    ],
    Place: [[5, '后山']],
    Lang: { hello: '你好', bye: ['慢走'] },
  });
});

test.each([
  ['{"id": 3, "nme": "x"}', 'Item.json:4: nme: there is no such column.'],
  ['{"id": 3, "name": 4}', 'Item.json:4: name: expected a text, found 4.'],
  ['{"id": 3, "type": "4"}', 'Item.json:4: type: expected a number, found "4".'],
  ['{"id": 3, "type": 4}', 'Item.json:4: type: expected one of 1, 3, found 4.'],
  ['{"id": 3, "from": 5}', 'Item.json:4: from: expected a list, found 5.'],
  ['{"id": 3, "from": [5, 6]}', 'Item.json:4: from[1]: Place has no row 6.'],
  ['{"id": 3, "price": [1]}', 'Item.json:4: price: expected 2 values in a list, found [1].'],
  ['{"id": 3, "price": [9, 1]}', 'Item.json:4: price[0]: Item has no row 9.'],
  ['{"id": 3, "icon": "gold"}', 'Item.json:4: icon: there is no "gold" in bag.'],
  ['{"id": 3, "from": []}', 'Item.json:4: name: is missing.'],
  ['{"id": 3, "drops": [["a", 1], ["b", "c"]]}', 'Item.json:4: drops[1][1]: expected a number, found "c".'],
  ['{"id": 3, "name": "盒", "type": 3, "data": [[9, 1]]}', 'Item.json:4: Item has no row 9.'],
  [
    '{"id": 3, "name": "盒", "type": 3, "data": [[1]]}',
    'Item.json:4: data: a box needs what it holds, each as [item, count].',
  ],
  ['{"id": 2, "name": "钢"}', 'Item.json:4: id 2 stands twice, also in Item.json:3.'],
  ['{"name": "钢"}', 'Item.json: a row has no id.'],
])('%s', (row, problem) => {
  expect(problemsOf({ Item: [...right.Item, row] })).toEqual([problem]);
});

test('features keep rows and texts of their own, which come after the shared ones', () => {
  const own = (path: string, text: string) => {
    mkdirSync(join(root, 'assets/resources/config/guild'), { recursive: true });
    writeFileSync(join(root, 'assets/resources/config/guild', path), text);
  };
  own('Item.json', '[\n{"id": 1, "name": "煤"},\n{"id": 0, "name": "旗"}\n]');
  own('Lang.json', '{"joined": "入帮", "hello": "帮主好"}');
  expect(problemsOf({})).toEqual([
    'guild/Item.json:2: id 1 stands twice, also in Item.json:2.',
    'guild/Lang.json: hello: stands twice, also in Lang.json.',
  ]);
  own('Item.json', '[{"id": 0, "name": "旗"}]');
  own('Lang.json', '{"joined": "入帮"}');
  expect(problemsOf({})).toEqual([]);
  const built = JSON.parse(readFileSync(join(root, '.cache/packages/resources/config/config.json'), 'utf8'));
  expect(built.Item.map(([id]: number[]) => id)).toEqual([1, 2, 0]);
  expect(built.Lang).toEqual({ hello: '你好', bye: ['慢走'], joined: '入帮' });
  rmSync(join(root, 'assets/resources/config/guild'), { recursive: true });
});

test('objects and files', () => {
  expect(problemsOf({}, '{"hello": ["你好"], "more": "自由的键"}')).toEqual([
    'Lang.json: hello: expected a text, found ["你好"].',
    'Lang.json: bye: is missing.',
  ]);
  expect(problemsOf({}, '[]')).toContain('Lang.json: not an object.');
  expect(problemsOf({}, '{')[0]).toMatch(/^Lang\.json: .*JSON/);
  expect(problemsOf({ Itme: ['{"id": 1}'] })).toEqual(['Itme.json: there is no such table.']);
});

test('the game’s own tables hold', () => {
  expect(build().problems).toEqual([]);
});

test('of two festivals only that of the season is held in these days', () => {
  const dates = (...now: [year: number, month: number, day: number]) =>
    ['newYear-2', 'midAutumn+5'].map((value) => dateOf(value, new Date(now[0], now[1] - 1, now[2], 12)));
  expect(dates(2027, 1, 2)).toEqual([
    [2026, 12, 31],
    [2027, 9, 27],
  ]);
  expect(dates(2027, 6, 1)).toEqual([
    [2028, 2, 4],
    [2027, 6, 6],
  ]);
  expect(dates(2027, 12, 1)).toEqual([
    [2027, 11, 29],
    [2028, 9, 27],
  ]);
  expect(dateOf('newYear')).toBe('newYear');
});
