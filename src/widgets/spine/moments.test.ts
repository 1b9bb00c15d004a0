/*
 * Plays the short-lived animations of the game on a clock turned by hand: the popup that counts a
 * change of power, effects laid over a screen, and the plaque of the home screen. Their files are
 * answered by the test, so it decides whether a figure comes early, late or not at all. The panels
 * are reached through static members and would outlive a test, which is why each one ends with
 * resets before the clock is restored.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SoundPlayer } from '../../app';
import { useTables } from '../../config/testing';
import { registerData } from '../../data';
import { log } from '../../engine';
import { headless } from '../../engine/testing';
import { type Component, packages, root } from '../../kit';
import { finger } from '../../kit/testing';
import { SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelPowUpAni } from '../../ui/views/Common';
import type { UI_ComRankLevel } from '../../ui/views/Main';
import { useScreens } from '../testing';
import { PanelAni } from './PanelAni';
import { PanelAniNormal } from './PanelAniNormal';
import { PanelPowUpAni } from './PanelPowUpAni';
import { figure, localFiles } from './testing';

let time: ReturnType<typeof headless>;

beforeEach(async () => {
  time = headless();
  // The clip 'cut' tells an event 'hit'; this row gives that name a sound file.
  useTables({ Sound: { hit: 'hit.mp3' } as never });
  await useScreens('Main');
  registerData();
});
afterEach(() => {
  PanelAni.reset();
  PanelPowUpAni.reset();
  PanelAniNormal.dispose();
  SpineResLoad.releaseAll();
  vi.restoreAllMocks();
  time.restore();
});

// The popup of the combat power

const popup = () => root.tipLayer.children[0] as UI_PanelPowUpAni | undefined;
/** What is seen of the power, a gain, a loss. */
const texts = () => {
  // Throws when no popup is open, so callers must have shown one.
  const { tfValue, tfChangeAdd, tfChangeCut } = popup()!.comAni;
  return [tfValue, tfChangeAdd, tfChangeCut].map((text) => (text.visible && text.alpha > 0 ? text.text : ''));
};

/** The popup with its figure, which the first one brings along. */
function powerFigure() {
  // The bundle must be registered before the popup asks for its figure. After the answer the popup
  // is hidden again, so a test starts with none on screen but with the figure at hand.
  const files = localFiles();
  PanelPowUpAni.show(0, 1);
  time.advance(100);
  files.answer(undefined, figure('xia', 'shang'));
  PanelPowUpAni.hide();
}

// The second row is written in units of 万, ten thousand: 9,000,000 less 2,500,000 is 6,500,000,
// shown as 650万. A gain plays 'shang', a loss 'xia'.
test.each([
  ['rises', 1000, 150, '+150', '', '1150', 'shang'],
  ['falls', 9e6, -2.5e6, '', '-250万', '650万', 'xia'],
])('power that %s is counted, and gone when its clip is over', (_, old, change, gain, loss, now, clip) => {
  powerFigure();
  PanelPowUpAni.show(old, change);
  expect(texts()).toEqual(['', '', '']);
  // The clip tells 'show' at 100 ms and 'change' at 300 ms. At 150 ms the difference is seen; at
  // 450 ms it has gone and the new power stands; at 550 ms the clip of 500 ms is over.
  time.advance(150);
  expect(texts().slice(1)).toEqual([gain, loss]);
  // Touches go through it.
  expect(root._objectAt(390, 300)).toBe(root);
  time.advance(300);
  expect(texts()).toEqual([now, '', '']);
  expect(popup()!.comAni.component.skeleton.animation).toBe(clip);
  time.advance(100);
  expect(popup()).toBeUndefined();
});

test('collected changes are one popup, or none when they come to nothing', () => {
  powerFigure();
  const collect = (...changes: number[]) => {
    PanelPowUpAni.startCachePow();
    // Each change starts from the power that the one before has left, as in the game's own calls:
    // 1000, then 1100 for the changes 100 and 50.
    changes.reduce((old, change) => {
      PanelPowUpAni.show(old, change);
      return old + change;
    }, 1000);
    expect(popup()).toBeUndefined();
    PanelPowUpAni.stopCachePow();
  };
  collect();
  // About 0.1 remains of these two, too little for a popup.
  collect(0.3, -0.2);
  expect(popup()).toBeUndefined();
  collect(100, 50);
  time.advance(150);
  expect(texts()).toEqual(['1000', '+150', '']);
  PanelPowUpAni.hide();
  // Stopping once more must not show the collected sum a second time.
  PanelPowUpAni.stopCachePow();
  expect(popup()).toBeUndefined();
});

test('a popup whose figure cannot be loaded ends silently', () => {
  // No file is answered here, so no clip can end the popup; it has to go by itself, between 850
  // and 950 ms.
  PanelPowUpAni.show(1000, 150);
  time.advance(850);
  expect(popup()).toBeDefined();
  time.advance(100);
  expect(popup()).toBeUndefined();
});

// Effects over screens

/** A screen with an effect that is being loaded over it, and what the effect leaves to do. */
function playOver() {
  const files = localFiles();
  const host = PanelAniNormal.show();
  time.advance(400);
  const done = vi.fn();
  PanelAni.forbidClick = true;
  PanelAni.showWithSpineData(SpineData.instance.Fx_ui_yueyaquanjibai, 'cut', host.panel, 375, 667);
  PanelAni.onceOnClose = done;
  // The figure is held back until the test calls `arrive`, so that things can happen while the
  // effect still loads.
  return { host, done, arrive: () => files.answer(undefined, figure('cut')) };
}

test('an effect keeps touches away while it plays, sounds, and leaves what waited for it to run', () => {
  const sound = vi.spyOn(SoundPlayer.inst, 'playOneShot').mockImplementation(() => {});
  const { host, done, arrive } = playOver();
  const tapped = vi.fn();
  // Makes the bare area of the panel take taps; otherwise the missing tap below could prove
  // nothing.
  host.panel.opaque = true;
  host.panel.on('click', tapped);
  arrive();
  const { panel } = PanelAni.instance()!;
  expect([panel.onStage, panel.ani.x, panel.ani.y]).toEqual([true, 375, 667]);
  finger.tap(300, 300);
  // 450 ms lie after the 'hit' at 250 ms, which sounds, and before the end at 500 ms, so the tap
  // is still kept away and `done` waits.
  time.advance(450);
  expect([tapped.mock.calls.length, done.mock.calls.length]).toEqual([0, 0]);
  expect(sound).toHaveBeenCalledWith(expect.stringContaining('/sound/hit.mp3'));
  time.advance(100);
  finger.tap(300, 300);
  expect([tapped.mock.calls.length, done.mock.calls.length]).toEqual([1, 1]);
  // The effect has let go of its panel already, while the panel itself is given up to 200 ms more
  // to be disposed.
  expect([PanelAni.instance(), PanelAni.forbidClick]).toEqual([null, false]);
  time.advance(200);
  expect(panel.isDisposed).toBe(true);
});

// The arrays in the rows just put calls in order, as their elements are evaluated from left to
// right. Whatever cuts the effect short, `done` must run exactly once and `forbidClick` must be
// lifted, or the game would stay locked.
test.each<[string, (play: ReturnType<typeof playOver>) => void]>([
  ['its screen goes while it loads', ({ host, arrive }) => [host.dispose(), arrive()]],
  ['its screen goes while it plays', ({ host, arrive }) => [arrive(), time.advance(100), host.dispose()]],
  ['its screen is closed while it plays', ({ host, arrive }) => [arrive(), time.advance(100), host.hide()]],
  [
    'another one takes its place',
    ({ host, arrive }) => [arrive(), PanelAni.showWithAST(figure('cut'), 'cut', host.panel)],
  ],
  ['it lacks the clip', ({ host }) => PanelAni.showWithAST(figure(), 'cut', host.panel)],
])('an effect that cannot end as planned still leaves nothing undone: %s', (_, happen) => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(log, level).mockImplementation(() => {});
  const play = playOver();
  happen(play);
  time.advance(4000);
  expect(play.done).toHaveBeenCalledTimes(1);
  expect([PanelAni.instance(), PanelAni.forbidClick]).toEqual([null, false]);
});

test('an entry plays in the middle of its target, moved and sized as it says; without a screen it is over at once', () => {
  const files = localFiles();
  // File, clip, target and placement. The last holds the shift in x and y and the two scales, as
  // numbers or as texts: from the middle at 375, 667 the effect moves to 385, 647.
  const entry = [['lamp'], ['cut'], ['PanelAniNormal-panel'], ['10', -20, 2, '0.5']];
  const done = vi.fn();
  PanelAni.onceOnClose = done;
  PanelAni.show(entry, 'bundle://localRemoteRes/spine/cuzhi');
  // With no screen open the target cannot be found: the callback runs within the call, and no file
  // is asked for.
  expect([done.mock.calls.length, files.asked]).toEqual([1, []]);

  PanelAniNormal.show();
  PanelAni.show(entry, 'bundle://localRemoteRes/spine/cuzhi');
  const { panel, baseResDir } = PanelAni.instance()!;
  const { x, y, scaleX, scaleY } = panel.ani;
  expect([x, y, scaleX, scaleY, baseResDir]).toEqual([385, 647, 2, 0.5, 'bundle://localRemoteRes/spine/cuzhi']);
  expect(files.asked).toEqual(['spine/cuzhi/lamp']);
});

// The plaque of the home screen

test('the plaque swings by itself, carries its buttons, and comes back from its great moments', () => {
  const files = localFiles();
  const view = root.addChild(packages.create('Main', 'ComRankLevel')) as Component & UI_ComRankLevel;
  view.setXY(50, 100);
  time.advance(100);
  files.answer(undefined, figure('daiji01', 'daiji02', 'shengji', 'tupo'));
  const { component: plaque } = view;
  // The clip is read before the clock moves on, and `[0]` keeps just the clip. Sixty rounds of
  // slightly more than a clip make it practically certain that both idle clips turn up.
  const seen = new Set(Array.from({ length: 60 }, () => [plaque.skeleton.animation, time.advance(510)][0]));
  expect(seen).toEqual(new Set(['daiji01', 'daiji02']));

  const tapped = vi.fn();
  view.btnTupo.on('click', tapped);
  // The button follows a bone that stands 100 to the right and 200 below the origin; with the view
  // at 50, 100 that is 150, 300.
  finger.tap(150, 300);
  expect(tapped).toHaveBeenCalledTimes(1);

  // Index 2 is 'shengji' in the list of the layout. Its end calls `playIdle`, so after 600 ms an
  // idle clip is back.
  plaque.playIdx(2, false, () => plaque.playIdle());
  expect(plaque.skeleton.animation).toBe('shengji');
  time.advance(600);
  expect(plaque.skeleton.animation).toMatch(/daiji/);
});
