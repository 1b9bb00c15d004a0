/*
 * Checks what has to arrive before a screen opens: its layouts, its pictures and the letters of
 * its texts. The first two tests write a small bundle into `testFiles`, start loads against it and
 * move the test clock by 10 ms to let them finish. The third puts its own font list in place of
 * the browser's and decides itself when the fonts arrive. Bundle files have to be written before
 * the load that reads them.
 */
import { expect, test, vi } from 'vitest';
import { bundles, log, textureMemory } from '../../engine';
import { headless, testFiles } from '../../engine/testing';
import { createRoot, packages, setTheme } from '..';
import { addPackage } from '../testing';

/**
 * Picks the picture names out of the urls, so "Shop/coin.webp" counts as "coin"; urls that do not
 * match give an empty array, which `flatMap` drops.
 */
const inMemory = () => textureMemory().flatMap(({ url }) => /Shop\/(\w+)/.exec(url)?.[1] ?? []);

test('layouts come alone; a screen brings the pictures of all inside it, and comes also when one is missing', () => {
  const time = headless();
  createRoot();
  const errors = vi.spyOn(log, 'error').mockReturnValue();
  const icons = [null, 'ui://Shop/gem'];
  addPackage('Shop', {
    Screen: {
      children: [
        { name: 'list', kind: 'list', list: { item: 'Shop/Row', flow: 'column' } },
        { name: 'ld', kind: 'loader', steer: [{ controller: 'c', property: 'icon', values: icons }] },
        { name: 'btn', use: { of: 'Shop/Button', set: { icon: { icon: 'ui://Shop/gone' } } } },
      ],
    },
    Row: { children: [{ name: 'tf', kind: 'rich', text: "<img src='ui://Shop/coin'/>[img]ui://Shop/rope[/img]" }] },
    Button: { children: [{ name: 'icon', kind: 'loader' }] },
    Other: { children: [{ name: 'img', kind: 'image', image: { src: 'ui://Shop/moon' } }] },
  });
  // Each picture has a page of its own; one file is missing.
  const names = ['coin', 'gem', 'rope', 'moon', 'gone'];
  // `load` cuts the extension off a page and asks the bundle for the rest, so the index needs the
  // key "Shop/coin" for the page "Shop/coin.webp".
  const pages = names.map((name) => `Shop/${name}.webp`);
  const images = names.map((name, page) => [name, { page, x: 0, y: 0, w: 40, h: 30 }]);
  const index = pages.map((page) => [page.replace('.webp', ''), { image: page }]);
  // The layouts are read back with `get` here, before `comeAnew` removes the package, because
  // `get` returns undefined for a removed one.
  testFiles.set('bundles/fgui/Shop.json', { ...packages.get('Shop'), pages, images: Object.fromEntries(images) });
  testFiles.set('bundles/fgui/index.json', { Shop: { package: 'Shop.json' }, ...Object.fromEntries(index) });
  // The last name, "gone", stays in the index but gets no file, so its load fails.
  for (const page of pages.slice(0, -1)) testFiles.set(`bundles/fgui/${page}`, '');

  const comeAnew = () => {
    packages.remove('Shop');
    bundles.load('fgui', (_, bundle) => packages.load('Shop', bundle!, () => {}));
    time.advance(10);
  };
  comeAnew();
  const moon = packages.image('ui://Shop/moon');
  // The width is 40 pixels at the default density of 2, so 20. Asking for the size loads no
  // pixels.
  expect([moon?.width, inMemory()]).toEqual([20, []]);
  comeAnew();
  // The same object comes back because the reloaded package has the same pages, so `load` keeps
  // its map of pictures.
  expect(packages.image('ui://Shop/moon')).toBe(moon);

  const shown = vi.fn();
  packages.bring('Shop/Screen', shown);
  expect(shown).not.toHaveBeenCalled();
  time.advance(10);
  // "moon" is missing here since only `Other` uses it. The failed "gone" counts as answered too:
  // 10 ms is far below the 3000 ms timeout, so the screen did not open through that.
  expect([shown.mock.calls.length, inMemory().sort()]).toEqual([1, ['coin', 'gem', 'rope']]);
  expect(errors).toHaveBeenCalledTimes(1);
  packages.bring('Shop/Row', shown);
  // The pages of `Row` are in memory by now, so `done` runs within the call.
  expect(shown).toHaveBeenCalledTimes(2);
  errors.mockRestore();
});

test('home begins with its part of a package; whoever needs the rest gets it, whatever comes first', () => {
  const time = headless();
  createRoot();
  const part = (...names: string[]) => {
    const components = Object.fromEntries(names.map((name) => [name, { id: name, name, children: [] }]));
    return { id: 's', name: 'Shop', images: {}, pages: [], components };
  };
  testFiles.set('bundles/fgui/home.json', part('Home'));
  testFiles.set('bundles/fgui/all.json', part('Home', 'Forge'));
  testFiles.set('bundles/fgui/index.json', { Shop: { package: 'all.json' }, 'Shop.home': { json: 'home.json' } });
  const known = () => Object.keys(packages.get('Shop')?.components ?? {});
  const load = (isForHome: boolean) =>
    bundles.load('fgui', (_, bundle) => packages.load('Shop', bundle!, () => {}, isForHome));
  // Each case pairs the order of the loads, true for the home part, with the components known at
  // the end. A full package replaces the part, while a part that comes later leaves the full one
  // alone.
  for (const [order, after] of [
    [[true], ['Home']],
    [
      [true, false],
      ['Home', 'Forge'],
    ],
    [
      [false, true],
      ['Home', 'Forge'],
    ],
  ] as const) {
    // Without this the package of the round before would count as known, and `load` could answer
    // without reading a file.
    packages.remove('Shop');
    order.forEach(load);
    time.advance(10);
    expect(known()).toEqual(after);
  }
});

test('a screen comes with the letters of its texts, in the font of each', async () => {
  headless();
  createRoot();
  const style = (font: string) => ({ font, size: 20, color: '#ffffff' });
  setTheme({
    fonts: { kai: { family: 'Kai', weight: 700 }, song: { family: 'Song', weight: 900 } },
    colors: {},
    text: { plain: style('kai'), title: style('song') },
  });
  addPackage('Mail', {
    Screen: {
      children: [
        { name: 'title', kind: 'text', text: '书信 {n=3}', textStyle: { style: 'title' } },
        { name: 'btn', text: '领取', use: { of: 'Mail/Button' } },
      ],
    },
    Button: { children: [{ name: 'title', kind: 'text', textStyle: { style: 'plain' } }] },
  });
  const asked: string[] = [];
  let arrive = () => {};
  // The executor runs at once, so `arrive` already settles the promise when the test calls it.
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const fonts = Object.assign([{ family: 'Kai' }, { family: 'Song' }], {
    // Says that no letter is loaded yet, so the faces have to ask for theirs.
    check: () => false,
    load(font: string, letters: string) {
      asked.push(`${/"(\w+)"/.exec(font)![1]} ${letters}`);
      return arrival;
    },
  });
  vi.stubGlobal('document', { fonts });
  const shown = vi.fn();
  packages.bring('Mail/Screen', shown);
  // The placeholder `{n=3}` adds no letters. The text of `btn` is asked for in the font of the
  // title inside `Button`, which is "Kai".
  expect([asked, shown.mock.calls.length]).toEqual([['Song 书信', 'Kai 领取'], 0]);
  arrive();
  // Promise callbacks run before the next `setImmediate`, so both fonts have been counted by then.
  await new Promise(setImmediate);
  expect(shown).toHaveBeenCalledTimes(1);
  vi.unstubAllGlobals();
});
