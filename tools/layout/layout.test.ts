import { mkdirSync, mkdtempSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { headless } from '../../src/engine/testing.ts';
import {
  Button,
  type ChildData,
  ComboBox,
  Component,
  createRoot,
  Label,
  type PackageData,
  ProgressBar,
  Slider,
} from '../../src/kit/index.ts';
import { LayoutBuild } from './index.ts';
import { members } from './schema.ts';

const theme = {
  fonts: {},
  colors: { gold: '#ffbc48', bad: '#ff8a5c' },
  text: { body: { font: 'kai', size: 20, color: '#ffffff' }, button: { font: 'song', size: 32, color: '#eeeeee' } },
};
const atlas = {
  pages: ['atlas-0.webp'],
  images: {
    button: { page: 0, x: 0, y: 0, w: 240, h: 240, slice: [40, 40, 40, 40] },
    dot: { page: 0, x: 0, y: 0, w: 68, h: 68 },
  },
};
const shared = `
  <button name="BtnNormal" width="200" height="80" bg="button">
    <controller name="c_hint" pages="no,yes"/><text name="title"/>
  </button>`;

let root = '';
let build: LayoutBuild;
let time = 0;

function write(path: string, content: string) {
  const file = join(root, 'assets', path);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, content);
  utimesSync(file, ++time, time);
}

/** Builds a package `Mail` from one file, and tells what is wrong with it. */
function compile(xml: string) {
  write('fgui/Mail/PanelMail.xml', xml);
  const { changed, problems } = build.run();
  return {
    changed,
    problems: problems.map(({ file, line, reason }) => `${file.split('/').at(-1)}:${line}: ${reason}`),
  };
}

const read = (name = 'Mail'): PackageData =>
  JSON.parse(readFileSync(join(root, `.cache/packages/fgui/${name}.package.json`), 'utf8'));
const child = (component: string, name: string) =>
  read().components[component]!.children.find((each) => each.name === name) as ChildData;

beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'layouts-'));
  build = new LayoutBuild(root);
  write('main/Theme/theme.json', JSON.stringify(theme));
  write('main/Theme/atlas.json', JSON.stringify(atlas));
  write(
    'main/Theme/templates/board.xml',
    '<template width="300"><param name="title"/><slot grow="1" pad="10"/><text name="title" x="0" y="-30" if="{title}">{title}</text></template>',
  );
  write('fgui/Common/Buttons.xml', shared);
});
afterEach(() => rmSync(root, { recursive: true }));

describe('a wrong layout is refused with file, line and reason', () => {
  const inside = (xml: string) => `<component name="ComA" width="100" height="100">\n${xml}\n</component>`;
  it.each([
    ['unknown element', inside('<txt name="a"/>'), '2: unknown element <txt>; did you mean "text"?'],
    ['unknown attribute', inside('<text nmae="a"/>'), '2: <text> has no attribute "nmae"; did you mean "name"?'],
    ['wrong value', inside('<text alpha="half"/>'), '2: alpha="half" should be a number'],
    [
      'unknown choice',
      inside('<row align="middle"/>'),
      '2: align="middle" should be one of left, center, right, between, around',
    ],
    [
      'unknown text style',
      inside('<text style="boddy"/>'),
      '2: there is no text style "boddy" in the theme; did you mean "body"?',
    ],
    ['unknown colour', inside('<text color="#ff0000"/>'), '2: there is no colour "#ff0000" in the theme'],
    ['unknown picture', inside('<image src="dott"/>'), '2: there is no picture "dott"; did you mean "dot"?'],
    [
      'unknown component',
      inside('<use of="BtnNorml"/>'),
      '2: there is no component "BtnNorml"; did you mean "BtnNormal"?',
    ],
    [
      'unknown page',
      inside('<controller name="c_a" pages="x,y"/><image src="dot" show="c_a:z"/>'),
      '2: "c_a" has no page "z", but x, y',
    ],
    ['unknown controller', inside('<image src="dot" show="c_a:z"/>'), '2: there is no controller "c_a"'],
    ['unknown start page', inside('<use of="BtnNormal" c_hint="on"/>'), '2: "c_hint" has no page "on", but no, yes'],
    ['unknown inner child', inside('<use of="BtnNormal"><set name="tf"/></use>'), '2: BtnNormal has no child "tf"'],
    [
      'a name used twice',
      inside('<text name="a"/>\n<image name="a" src="dot"/>'),
      '3: the name "a" is taken in line 2',
    ],
    [
      'a name of the kit',
      inside('<text name="visible"/>'),
      '2: no child can be called "visible": every object has something of that name',
    ],
    ['a component in itself', inside('<use of="ComA"/>'), '2: ComA contains the component in which it stands'],
    [
      'a circle of two',
      `${inside('<use of="ComB"/>')}\n<component name="ComB"><use of="ComA"/></component>`,
      '4: ComA contains the component in which it stands',
    ],
    ['no size', inside('<list name="list" item="BtnNormal"/>'), '2: <list> has no height: give one, or grow'],
    [
      'two components of one name',
      `${inside('')}\n${inside('')}`,
      '4: ComA is already in assets/fgui/Mail/PanelMail.xml, line 1',
    ],
    [
      'no room',
      inside('<row width="50">\n<image src="dot"/><image src="dot"/></row>'),
      '3: <image> is 18 too wide for its place',
    ],
    [
      'what belongs to a place',
      '<component name="ComA" hidden="true"/>',
      '1: "hidden" belongs to the place where ComA stands',
    ],
    ['broken XML', inside('<row>'), '3: unexpected close tag.'],
    ['unknown frame', '<component name="A" frame="bord"/>', '1: unknown template "bord"; did you mean "board"?'],
  ])('%s', (_, xml, message) => {
    expect(compile(xml).problems).toContain(`PanelMail.xml:${message}`);
  });
});

it('knows the names that the kit has taken', () => {
  headless();
  createRoot();
  const classes = {
    component: Component,
    label: Label,
    button: Button,
    combo: ComboBox,
    bar: ProgressBar,
    slider: Slider,
  };
  for (const [kind, Class] of Object.entries(classes)) {
    const taken = new Set<string>();
    for (let each: object = new Class(); each !== Object.prototype; each = Object.getPrototypeOf(each))
      for (const name of Object.getOwnPropertyNames(each)) if (!name.startsWith('_')) taken.add(name);
    expect(
      [...taken].filter((name) => !members[kind].has(name)),
      kind,
    ).toEqual([]);
  }
});

describe('what a layout becomes', () => {
  it('gives the rest of a column to what grows, and lets everything go along with the size', () => {
    const { problems } = compile(`
      <component name="ComA" frame="board" title="题" height="500" gap="10">
        <controller name="c_state" pages="empty,full"/>
        <list name="list" item="ComRow" grow="1" show="c_state:full"/>
        <text name="tfEmpty" grow="1" align="center" show="c_state:empty">空</text>
        <row align="center"><use name="btnOk" of="BtnNormal" title="好" c_hint="yes"/></row>
      </component>
      <component name="ComRow" flow="row" height="60"><text name="tf" grow="1"/><image name="img" src="dot"/></component>`);
    expect(problems).toEqual([]);
    const room = { x: 10, y: 10, w: 280, h: 390, follow: [{ x: 'width', y: 'height' }] };
    expect(child('ComA', 'list')).toMatchObject({ ...room, list: { item: 'Mail/ComRow' } });
    expect(child('ComA', 'tfEmpty')).toMatchObject({ ...room, steer: [{ property: 'show', values: [true, false] }] });
    expect(child('ComA', 'btnOk')).toMatchObject({
      x: 50,
      y: 410,
      follow: [{ x: 'center', y: 'bottom' }],
      text: '好',
      use: { of: 'Common/BtnNormal', pages: { c_hint: 'yes' } },
    });
    expect(child('ComA', 'title').text).toBe('题');
    expect(read().components.ComRow).toMatchObject({ width: 280, height: 60 });
    expect(child('ComRow', 'img')).toMatchObject({ x: 246, y: 13, follow: [{ x: 'right', y: 'middle' }] });
  });

  it('gives neighbours that share a place the room of the highest one', () => {
    compile(`
      <component name="ComA" width="200" height="300">
        <controller name="c_a" pages="x,y"/>
        <text name="tf" grow="1">文</text>
        <list name="list" item="ComRow" flow="row" height="60" show="c_a:x"><when page="c_a:x" grey="true"/></list>
        <text name="tfEmpty" height="40" show="c_a:y">空</text>
      </component>
      <component name="ComRow" width="50" height="50"/>`);
    expect(child('ComA', 'tf')).toMatchObject({ y: 0, h: 240 });
    expect(child('ComA', 'list')).toMatchObject({ y: 240, w: 200, h: 60 });
  });

  it('keeps the usual value of a steered property on all other pages', () => {
    compile(`
      <component name="ComA" width="200" height="100">
        <controller name="c_a" pages="x,y,z"/>
        <text name="tf" x="10" y="20">甲<when page="c_a:y,z" color="bad" dx="5"/><when page="c_a:z" text="丙"/></text>
      </component>`);
    expect(child('ComA', 'tf').steer).toEqual([
      {
        controller: 'c_a',
        property: 'xy',
        values: [
          [10, 20],
          [15, 20],
          [15, 20],
        ],
      },
      { controller: 'c_a', property: 'color', values: ['#ffffff', 'bad', 'bad'] },
      { controller: 'c_a', property: 'text', values: ['甲', '甲', '丙'] },
    ]);
  });

  it('keeps things beside a text that grows, and whole rows together where they close up', () => {
    compile(`
      <component name="ComA" width="400">
        <row><text name="tf">甲</text><image name="img" src="dot"/></row>
        <row align="right"><image name="far" src="dot"/><text name="tfFar">甲</text></row>
        <row name="g_price" live="true" align="center" bg="button"><image name="coin" src="dot"/><text name="tfPrice">9</text></row>
      </component>`);
    expect(child('ComA', 'img').follow).toEqual([{ to: 'tf', x: 'right' }]);
    expect(child('ComA', 'far').follow).toEqual([{ to: 'tfFar', x: 'left' }]);
    expect(child('ComA', 'tfFar')).toMatchObject({
      follow: [{ x: 'right' }],
      textStyle: { align: 'right', auto: 'both' },
    });
    expect(child('ComA', 'g_price')).toMatchObject({
      groupLayout: { flow: 'row', align: 'center' },
      follow: [{ x: 'center' }],
    });
    expect(child('ComA', 'coin')).not.toHaveProperty('follow');
    expect(child('ComA', '')).not.toHaveProperty('group');
  });

  it('makes components of those written in place, and groups of rows with a name', () => {
    compile(`
      <component name="ComA" width="200" height="300" touch="false">
        <component name="comContent" scroll="y" grow="1"><text name="tf" lines="auto">长文</text></component>
        <row name="g_days"><use name="btn{n}" of="BtnNormal" width="50" repeat="0-2"/></row>
      </component>`);
    expect(child('ComA', 'comContent')).toMatchObject({ h: 220, use: { of: 'Mail/ComA_comContent' } });
    expect(read().components.ComA_comContent).toMatchObject({ width: 200, height: 220, scroll: { axis: 'y' } });
    expect(read().components.ComA).toMatchObject({ untouchable: true });
    expect(child('ComA', 'g_days')).toMatchObject({ y: 220, h: 80, follow: [{ x: 'width', y: 'bottom' }] });
    expect(
      read()
        .components.ComA!.children.filter(({ group }) => group === 'g_days')
        .map(({ name, x }) => [name, x]),
    ).toEqual([
      ['btn0', 0],
      ['btn1', 50],
      ['btn2', 100],
    ]);
  });
});

it('tells the compiler what there is: pages, children, the rows of lists and the members of groups', () => {
  compile(`
    <component name="ComA" width="200" height="300">
      <controller name="c_state" pages="empty,full"/>
      <controller name="c_quality" pages="1,2,best"/>
      <list name="list" item="ComRow" grow="1"><use/><use of="BtnNormal"/></list>
      <row name="g_mixed"><row><text name="tf">甲</text></row><use name="btn" of="BtnNormal"/></row>
      <row name="g_closing" live="true"><row><text>甲</text></row><image src="dot" x="0"/></row>
    </component>
    <component name="ComRow" height="60"/>`);
  const views = readFileSync(join(root, 'src/ui/views/Mail/index.ts'), 'utf8');
  for (const line of [
    "c_state: Controller<'empty' | 'full'>;",
    "| 'best'>;",
    'list: List<UI_ComRow | Common.UI_BtnNormal>;',
    'g_mixed: Group<TextField | Common.UI_BtnNormal>;',
    'g_closing: Group<Group<TextField>>;',
    "(name: 'list' | 'g_mixed' | 'tf' | 'btn' | 'g_closing')",
  ])
    expect(views).toContain(line);
});

it('takes pictures from the atlases of all features that share a package', () => {
  const own = (name: string) => ({ pages: ['atlas-0.webp'], images: { [name]: { page: 0, x: 0, y: 0, w: 8, h: 8 } } });
  write('fgui/Mail/atlas.json', JSON.stringify(own('stamp')));
  write('fgui/Mail/news/atlas.json', JSON.stringify(own('board')));
  const xml = '<component name="ComA"><image src="stamp"/><image src="board"/></component>';
  expect(compile(xml).problems).toEqual([]);
  expect(read()).toMatchObject({
    pages: ['Mail/atlas-0.webp', 'Mail/news/atlas-0.webp'],
    images: { stamp: { page: 0 }, board: { page: 1 } },
  });
  write('fgui/Mail/news/atlas.json', JSON.stringify(own('stamp')));
  expect(compile(xml).problems).toEqual([
    'atlas.json:1: the picture "stamp" is in assets/fgui/Mail/atlas.json already',
    'PanelMail.xml:1: there is no picture "board"',
  ]);
});

describe('after a change', () => {
  const user = '<component name="ComA"><use name="btn" of="BtnNormal"/></component>';

  it('makes only what the change touches', () => {
    compile(user);
    expect(build.run().changed).toEqual([]);
    write('fgui/Common/Buttons.xml', shared.replace('pages="no,yes"', 'pages="no,yes,new"'));
    expect(build.run().changed).toEqual(['Common']);
    write('fgui/Common/Buttons.xml', shared.replace('width="200"', 'width="240"'));
    expect(build.run().changed).toEqual(['Common', 'Mail']);
    expect(read().components.ComA!.width).toBe(240);
  });

  it('finds what is missing now, and forgives what is there again', () => {
    expect(compile(user).problems).toEqual([]);
    write('fgui/Common/Buttons.xml', shared.replace('BtnNormal', 'BtnOther'));
    expect(build.run().problems).toMatchObject([
      { line: 1, reason: expect.stringContaining('no component "BtnNormal"') },
    ]);
    write('fgui/Common/Buttons.xml', shared);
    expect(build.run().problems).toEqual([]);
  });

  it('gets out of a circle', () => {
    const other = '<component name="ComB"><use of="ComA"/></component>';
    expect(compile(`<component name="ComA"><use of="ComB"/></component>${other}`).problems).toHaveLength(1);
    expect(compile(`<component name="ComA" width="9" height="9"/>${other}`).problems).toEqual([]);
    expect(read().components.ComB).toMatchObject({ width: 9, height: 9 });
  });
});
