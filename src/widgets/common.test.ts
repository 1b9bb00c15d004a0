/*
 * Checks the shared components as a whole: that each can be created, switched through its pages
 * and disposed without a warning or an error, that clicks sound where they should, and that the
 * layout project builds. The tests run on a headless clock, so time passes only when a test
 * advances it.
 */
import { fileURLToPath } from 'node:url';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Project } from '../../tools/layout/project';
import { App, SoundPlayer } from '../app';
import { useRealTables } from '../config/testing';
import { registerData } from '../data';
import { log } from '../engine';
import { headless } from '../engine/testing';
import { packages, root } from '../kit';
import { finger } from '../kit/testing';
import { registerWidgets } from './register';
import { useScreens } from './testing';

let time: ReturnType<typeof headless>;

beforeEach(async () => {
  time = headless();
  useRealTables();
  await useScreens();
});
afterEach(() => {
  vi.restoreAllMocks();
  time.restore();
});

test('every shared component stands on stage in each of its pages without a complaint', () => {
  // Warnings and errors are collected here instead of being printed; the list must be empty after
  // each component.
  const complaints: unknown[][] = [];
  for (const level of ['warn', 'error'] as const)
    vi.spyOn(log, level).mockImplementation((...things) => void complaints.push(things));

  for (const { name, controllers = [] } of Object.values(packages.get('Common')!.components)) {
    const view = packages.create('Common', name);
    root.addChild(view);
    // Lets work that was put off to a later frame run while the view is still on stage.
    time.advance(50);
    for (const { name: controller, pages } of controllers)
      pages.forEach((_, page) => {
        view.controller(controller)!.selectedIndex = page;
      });
    view.dispose();
    // Time goes on after the disposal too, so that a callback left behind by the view can still
    // complain.
    time.advance(50);
    // Taking the complaints out empties the list for the next component, and the name tells which
    // one failed.
    expect(complaints.splice(0), name).toEqual([]);
  }
});

test('buttons have a click sound, but not the backdrop of a dialog', () => {
  registerData();
  registerWidgets();
  const heard = vi.spyOn(SoundPlayer.inst, 'playOneShot').mockReturnValue();
  for (const name of ['ComBgMaskDark', 'BtnNormal']) finger.tapOn(root.addChild(packages.create('Common', name)));
  // Two taps, one sound: the single call belongs to the button.
  expect(heard.mock.calls).toEqual([[App.getSoundPath('click.mp3')]]);
});

test('the shared layouts are built without a problem', () => {
  const { problems } = new Project(fileURLToPath(new URL('../..', import.meta.url))).build();
  expect(problems.filter(({ file }) => file.includes('/Common/'))).toEqual([]);
});
