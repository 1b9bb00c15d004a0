import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { build } from './index.ts';

let root: string;
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'bundles-'));
});
afterEach(() => rmSync(root, { recursive: true }));

function put(file: string, content = file) {
  mkdirSync(dirname(join(root, file)), { recursive: true });
  writeFileSync(join(root, file), content);
}
const index = (bundle: string) => JSON.parse(readFileSync(join(root, '.cache/bundles', bundle, 'index.json'), 'utf8'));

test('files lie under names that tell their content, and what has gone leaves nothing behind', async () => {
  put('assets/fgui/Mail/PanelMail.xml');
  put('assets/fgui/Mail/atlas.json');
  put('assets/fgui/Mail/atlas-0.webp');
  put('assets/resources/config/Item.json');
  put('.cache/packages/fgui/Mail.package.json');
  put('.cache/packages/resources/config/config.json');
  expect((await build(root)).sort()).toEqual(['fgui', 'resources']);
  expect(Object.keys(index('fgui'))).toEqual(['Mail', 'Mail/atlas-0']);
  expect(Object.keys(index('resources'))).toEqual(['config/config']);
  expect(await build(root)).toEqual([]);

  const before = index('fgui')['Mail/atlas-0'].image;
  put('assets/fgui/Mail/atlas-0.webp', 'another picture');
  rmSync(join(root, '.cache/packages/resources'), { recursive: true });
  expect(await build(root)).toEqual(['fgui']);
  const after = index('fgui')['Mail/atlas-0'].image;
  expect(after).toMatch(/^Mail\/atlas-0\.\w{8}\.webp$/);
  expect(after).not.toBe(before);
  expect(readdirSync(join(root, '.cache/bundles/fgui/Mail'))).toEqual([after.slice(5)]);
  expect(readdirSync(join(root, '.cache/bundles'))).toEqual(['fgui']);
});

test('figures share the picture that their atlases name', async () => {
  put('assets/localRemoteRes/spine/figures@1.5x.webp');
  for (const name of ['smith', 'monk']) {
    put(`assets/localRemoteRes/spine/role/${name}.atlas`, '../figures@1.5x.webp\nsize: 8,8\n');
    put(`assets/localRemoteRes/spine/role/${name}.json`);
  }
  await build(root);
  const { 'spine/figures': figures, 'spine/role/monk': monk, 'spine/role/smith': smith } = index('localRemoteRes');
  expect(Object.keys(monk).sort()).toEqual(['atlas', 'image', 'json']);
  expect([monk.image, smith.image]).toEqual([figures.image, figures.image]);
  expect(figures.image).toMatch(/@1\.5x\.webp$/);
});

test('a bundle that cannot be right is refused with the file that is wrong', async () => {
  put('assets/main/x.png');
  put('assets/main/x.jpg');
  await expect(build(root)).rejects.toThrow(/x\.png: the bundle has another image "x"/);
  rmSync(join(root, 'assets/main/x.jpg'));
  put('assets/main/y.atlas', 'gone.png');
  await expect(build(root)).rejects.toThrow(/y\.atlas: there is no picture "gone\.png"/);
  put('assets/main/y.atlas', 'x.png');
  put('assets/main/z.psd');
  await expect(build(root)).rejects.toThrow(/z\.psd: no bundle holds this kind of file/);
});
