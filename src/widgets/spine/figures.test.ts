/*
 * Drives the figure components of the "Common" package on a clock that is turned by hand, with
 * made-up skeletons whose clips last half a second. A test puts a view under the root, hands data
 * to its component or answers the load that its layout texts start, then moves the clock and
 * compares clips, callbacks and sounds. Tables and screens are set up before each test, and spies
 * and clock are put back after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SoundPlayer } from '../../app';
import { Config } from '../../config';
import { useTables } from '../../config/testing';
import { log } from '../../engine';
import { headless } from '../../engine/testing';
import { packages, root } from '../../kit';
import type { UI_ComSpineAutoLoad, UI_ComSpineFrame, UI_ComSpineRole } from '../../ui/views/Common';
import { useScreens } from '../testing';
import { figure, localFiles } from './testing';

let time: ReturnType<typeof headless>;

beforeEach(async () => {
  time = headless();
  useTables({
    CharacterRes: [
      {
        id: 1,
        h_idle: [
          ['breathe', 50],
          ['stretch', 50],
        ],
        useSkin: ['armour'],
        weaponType: 2,
      },
    ],
  });
  await useScreens();
});
afterEach(() => {
  vi.restoreAllMocks();
  time.restore();
});

/**
 * The caller names the generated view type; the cast is not checked, so type and name must belong
 * together.
 */
function create<View extends { component: object }>(name: string) {
  const view = packages.create('Common', name);
  root.addChild(view);
  return view as unknown as View & typeof view;
}

test('a figure plays only what it has data for', () => {
  const view = create<UI_ComSpineFrame>('ComSpineFrame');
  const { component: ani } = view;
  const warn = vi.spyOn(log, 'warn').mockImplementation(() => {});
  expect([ani.loaded, ani.play('cut', false), ani.getAniDuration('cut')]).toEqual([false, 'e2', 0]);
  ani.setData(figure('cut'));
  expect([ani.loaded, ani.play('cut', false), ani.getAniDuration('cut')]).toEqual([true, 'R', 0.5]);

  // What comes after the view has gone is refused in silence.
  view.dispose();
  ani.setData(figure('cut'));
  expect(ani.play('cut', false)).toBe('e1');
  ani.setSlotVisible('sword', false);
  ani.stop();
  time.advance(1000);
  // The spy was set before the first `play`, so this count covers the whole test, including the
  // calls after `dispose`.
  expect(warn).toHaveBeenCalledTimes(2);
});

test('what figures tell together is heard once, and nothing from below another screen', () => {
  const playEffect = vi.spyOn(SoundPlayer, 'playEffect').mockImplementation(() => {});
  const [one, other] = [create<UI_ComSpineFrame>('ComSpineFrame'), create<UI_ComSpineFrame>('ComSpineFrame')];
  for (const { component } of [one, other]) component.playSound('sd_land');
  expect(playEffect.mock.calls).toEqual([['sd_land']]);
  // The clock moves on first, so that the silence below comes from the hidden display and not from
  // two sounds at the same moment.
  time.advance(100);
  one.display.renderable = false;
  one.component.playSound('sd_land');
  expect(playEffect).toHaveBeenCalledTimes(1);
});

test('the end of a clip is told once, for its own track and its own name', () => {
  const { component: ani } = create<UI_ComSpineFrame>('ComSpineFrame');
  const ended = vi.fn();
  ani.setData(figure('cut', 'rest', 'glow'));
  ani.play('rest', true, 1, () => ended('rest'));
  time.advance(400);
  // A clip on another track must not use up the callback that waits for 'rest'.
  ani.playInChan(1, 'glow', false, 2);
  time.advance(50);
  expect(ended).not.toHaveBeenCalled();
  // At 1450 ms 'rest' has passed its end twice, at 500 and at 1000 ms, yet the callback has run
  // once.
  time.advance(1000);
  expect(ended.mock.calls).toEqual([['rest']]);

  // Another clip takes the track: its end drops the callback.
  ani.play('cut', false, 1, () => ended('cut'));
  ani.play('rest', true);
  time.advance(600);
  // Now 'cut' does reach its end, 500 ms into the 600, but the callback of the earlier `play` must
  // be gone: the count stays at one.
  ani.play('cut', false);
  time.advance(600);
  expect(ended).toHaveBeenCalledTimes(1);

  // Loops that call themselves again go on with a clip that the figure lacks.
  vi.spyOn(log, 'warn').mockImplementation(() => {});
  ani.play('fly', false, 1, () => ended('fly'));
  time.advance(200);
  expect(ended).toHaveBeenLastCalledWith('fly');
});

test('events go to all, then to the callback of their name', () => {
  const { component: ani } = create<UI_ComSpineFrame>('ComSpineFrame');
  const heard: string[] = [];
  ani.setData(figure('cut'));
  ani.onAnyEvent = (entry, event) => heard.push(`${entry.clip}: ${event.name}`);
  ani.addEventListenerList(['hit', 'land'], () => heard.push('once'));
  ani.play('cut', true);
  time.advance(1000);
  // The loop of 500 ms tells 'hit' at 250 and at 750 ms. `onAnyEvent` hears both and comes first;
  // the listener of the list is used up by the first.
  expect(heard).toEqual(['cut: hit', 'once', 'cut: hit']);

  ani.removeAllEventListener();
  // The 'hit' at 1250 ms leaves no trace in the list: the removal silences `onAnyEvent` as well,
  // until the next `addEventListener`. The hits at 1750 and 2250 ms then give the four entries
  // below.
  time.advance(500);
  ani.addEventListener('hit', () => heard.push('for good'), false);
  time.advance(1000);
  expect(heard.slice(3)).toEqual(['cut: hit', 'for good', 'cut: hit', 'for good']);
});

test('a role stands with its first idle clip, then with any, until something else ends', () => {
  const { component: role } = create<UI_ComSpineRole>('ComSpineRole');
  role.setResConf(Config.getCharacterRes(1)!);
  // An idle clip asked for before the data is there must do no harm; the call after `setData` is
  // the one that starts it.
  role.playIdle();
  role.setData(figure('breathe', 'stretch', 'cut'));
  role.playIdle();
  const seen = Array.from({ length: 40 }, () => {
    const clip = role.skeleton.animation;
    // Slightly longer than a clip, so each reading finds the next one. Over 40 rounds the extra 5
    // ms add up to 200 ms, less than a clip.
    time.advance(505);
    return clip;
  });
  expect(seen[0]).toBe('breathe');
  expect(new Set(seen)).toEqual(new Set(['breathe', 'stretch']));
  role.play('cut', false);
  // Long enough for 'cut' to end twice over: no idle clip may follow unless `playIdle` is called
  // again.
  time.advance(1200);
  expect([role.skeleton.animation, role.weaponType]).toEqual(['cut', '2']);
});

function describeFigure(autoPlay = true) {
  const view = create<UI_ComSpineAutoLoad>('ComSpineAutoLoad');
  // Blanks and line breaks are stripped from the texts, and the list is split at both kinds of
  // comma, so these give 'spine/effect/lamp', 'burn' and three clips.
  view.tfSpinePath.text = 'spine/effect/\n lamp ';
  view.tfAni.text = ' burn\n';
  view.aniList.text = 'burn，flare, out';
  if (!autoPlay) view.c_autoPlay.page = 'false';
  return view;
}

test('a figure that its layout describes loads when its files are there, and plays while it is seen', () => {
  const view = describeFigure();
  // The bundle is not there yet, so the check that runs every 100 ms keeps waiting; the first one
  // after `localFiles` asks for the file.
  time.advance(500);
  const files = localFiles();
  time.advance(100);
  expect([files.asked, view.component.aniList]).toEqual([['spine/effect/lamp'], ['burn', 'flare', 'out']]);
  expect(view.tfSpinePath.isDisposed).toBe(true);
  files.answer(undefined, figure('burn', 'flare', 'out'));
  const { skeleton } = view.component;
  const now = () => skeleton.animation;
  expect([view.component.loaded, now()]).toEqual([true, 'burn']);

  view.c_aniList.page = '2';
  expect(now()).toBe('out');
  // The list has the indices 0 to 2, so page 3 has no clip and the last one goes on.
  view.c_aniList.page = '3';
  expect(now()).toBe('out');
  view.visible = false;
  expect(now()).toBe('');
  view.visible = true;
  expect(now()).toBe('out');
});

test('without auto play it waits for its caller; gone before its files come, it takes nothing', () => {
  const files = localFiles();
  const view = describeFigure(false);
  const error = vi.spyOn(log, 'error').mockImplementation(() => {});
  // The texts are read 100 ms after creation; until then the list is empty and even index 0 finds
  // nothing.
  view.component.playIdx(0);
  expect(error).toHaveBeenCalledWith('没有指定索引的动画', 0);
  time.advance(100);
  files.answer(undefined, figure('burn'));
  view.visible = false;
  view.visible = true;
  expect(view.component.skeleton.animation).toBe('');

  const early = describeFigure();
  // Disposed within the first 100 ms, this view has its timer cancelled and asks for no file. The
  // later one has asked already, and its answer is dropped, which makes two requests in all with
  // that of the first view.
  early.dispose();
  const late = describeFigure();
  time.advance(100);
  late.dispose();
  files.answer(undefined, figure('burn'));
  expect([files.asked.length, late.component.loaded]).toEqual([2, false]);
});
