/*
 * Drives skeletons with small hand-made figures and checks what a player can observe: positions of
 * pinned objects, the drawn slot, events and clip ends. The figures come from one shared arm whose
 * clips vary by test, so expected numbers follow from its rest pose. Time moves either by
 * `advance` on the skeleton, in seconds, or by the hand clock, in milliseconds, which reaches the
 * skeleton through its node. The curve cases skip the player and apply a clip straight to a pose.
 */
import { Container, Texture } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ActivityNode, placeholderSkeleton, Skeleton, skeletonData } from '..';
import { type HandClock, headless } from '../testing';
import type { ClipJson } from './clip';
import { Pose } from './pose';

/**
 * The pictures start at 0, 10 and 20 on a page 64 wide. `hand` tells them apart by that left edge,
 * so moving one here breaks its lookup.
 */
const atlas = `hand.png
size: 64, 64
open
bounds: 0, 0, 10, 10
fist
bounds: 10, 0, 10, 10
steel
bounds: 20, 0, 10, 10`;

/** An arm of 20 that points up, with a hand at its root. */
const arm = (animations: Record<string, ClipJson>) =>
  skeletonData(
    atlas,
    {
      bones: [
        { name: 'root' },
        { name: 'arm', parent: 'root', x: 10, rotation: 90, length: 20 },
        { name: 'tip', parent: 'arm', x: 20 },
      ],
      slots: [{ name: 'hand', bone: 'arm', attachment: 'open' }],
      skins: [
        {
          name: 'default',
          attachments: { hand: { open: { width: 10, height: 10 }, fist: { width: 10, height: 10 } } },
        },
        { name: 'iron', attachments: { hand: { open: { path: 'steel', width: 10, height: 10 } } } },
      ],
      animations,
    },
    Texture.EMPTY,
  );

let time: HandClock;
let node: ActivityNode;
beforeEach(() => {
  time = headless();
  node = new ActivityNode(true);
});

// One test replaces `console.warn`; without this the replacement would last into later tests.
afterEach(() => vi.restoreAllMocks());

function player(animations: Record<string, ClipJson>) {
  const skeleton = new Skeleton(node);
  skeleton.data = arm(animations);
  return skeleton;
}

/** Where a bone stands, as an object that is pinned to it sees it. */
function follower(skeleton: Skeleton, bone: string) {
  const display = new Container();
  // Pinning needs an object with a parent, otherwise `putOn` returns early. As siblings, figure
  // and object share one, so the coordinates are those of the figure's parent.
  new Container().addChild(skeleton.display, display);
  // This object is changed in place on every update, so a test keeps it and reads the current
  // position after each step.
  const place = { x: 0, y: 0 };
  skeleton.pin(bone, {
    display,
    width: 0,
    height: 0,
    pivotX: 0,
    pivotY: 0,
    pivotIsAnchor: false,
    isDisposed: false,
    rotation: 0,
    setXY: (x, y) => Object.assign(place, { x: Math.round(x), y: Math.round(y) }),
    setScale() {},
  });
  return place;
}

/** What is drawn last: opacity of the hand, and where its picture begins on the texture. */
const hand = ({ display }: Skeleton) => {
  // A hidden slot keeps its old tint and only has its points zeroed, so opacity must look at the
  // points first. Alpha is the top byte of the tint. A left edge of 10 gives 10 / 64 * 6.4 = 1,
  // which is `fist`.
  const { tint, uvs, positions } = display.elements[0];
  return {
    opacity: positions.some((value) => value) ? (tint >>> 24) / 255 : 0,
    picture: ['open', 'fist', 'steel'][Math.floor(uvs[0] * 6.4)],
  };
};

test('the pose of one clip runs into the next one', () => {
  const skeleton = player({
    low: { bones: { arm: { translate: [{ x: 0 }] } } },
    high: { bones: { arm: { translate: [{ x: 100 }] } } },
  });
  const tip = follower(skeleton, 'arm');
  const seen = (clip: string) => {
    skeleton.setClip(0, clip, false);
    // The steps add up to 0, 0.05 and 0.1 seconds after the change of clip; the step of zero shows
    // the pose before any time has passed.
    return [0, 0.05, 0.05].map((seconds) => {
      skeleton.advance(seconds);
      return tip.x;
    });
  };
  seen('low');
  // The arm rests at x 10 and the clip adds 100. With no blend set, the new pose is there at once.
  expect(seen('high')).toEqual([110, 110, 110]);
  skeleton.blend = 0.1;
  // Over 0.1 seconds the old pose keeps a share of 1, then 0.5, then 0: 110, then 10 + 100 * 0.5 =
  // 60, then 10.
  expect(seen('low')).toEqual([110, 60, 10]);
});

const smooth = [0.42, 0, 0.58, 1];
// Each row holds a title, the rotate keys, the time to read and the expected degrees beyond rest.
// Handles at thirds make time run evenly, so at 0.25 the value is 90 * (3 * 0.25² − 2 * 0.25³) =
// 14.06.
test.each([
  ['straight', [{ value: 0 }, { time: 1, value: 90 }], 0.25, 22.5],
  ['after the last key', [{ value: 0 }, { time: 1, value: 90 }], 3, 90],
  [
    'stepped',
    [
      { value: 5, curve: 'stepped' },
      { time: 1, value: 90 },
    ],
    0.99,
    5,
  ],
  [
    'handles at thirds',
    [
      { value: 0, curve: [1 / 3, 0, 2 / 3, 90] },
      { time: 1, value: 90 },
    ],
    0.25,
    14.06,
  ],
  [
    'as rows',
    [
      [0, 0, 0, 90],
      [1, 90],
    ],
    0.25,
    14.06,
  ],
  [
    'uneven handles',
    [
      { value: 0, curve: [0.42, 0, 0.58, 90] },
      { time: 1, value: 90 },
    ],
    0.25,
    11.63,
  ],
  [
    'older form',
    [
      { angle: 0, curve: smooth },
      { time: 1, angle: 90 },
    ],
    0.25,
    11.63,
  ],
  [
    'older form in four fields',
    [
      { angle: 0, curve: 0.42, c3: 0.58 },
      { time: 1, angle: 90 },
    ],
    0.25,
    11.63,
  ],
  ['older form turns the shorter way', [{ angle: 10 }, { time: 1, angle: 350 }], 0.5, 0],
])('a curve: %s', (_, rotate, at, expected) => {
  const data = arm({ turn: { bones: { arm: { rotate } } } } as Record<string, ClipJson>);
  const pose = new Pose(data);
  pose.apply(data.clip('turn')!, at);
  // A bone has seven numbers and the root comes first, so the arm begins at 7, with rotation
  // third.
  const [, , rotation] = pose.bones.slice(7);
  // Keys add to the rest rotation of 90, which is taken off again. Zero digits allow a difference
  // below 0.5, still enough to tell 11.63 from 14.06.
  expect(rotation - 90).toBeCloseTo(expected, 0);
});

test('events and ends come in their order, loops included, and never from a clip that was replaced', () => {
  const skeleton = player({
    swing: {
      bones: { arm: { rotate: [{ value: 0 }, { time: 1, value: 90 }] } },
      events: [
        { time: 0, name: 'start' },
        { time: 0.5, name: 'hit' },
        { time: 0.5, name: 'clang' },
      ],
    },
    rest: { bones: { arm: { rotate: [{ value: 0 }, { time: 0.4, value: 0 }] } } },
  });
  const heard: string[] = [];
  skeleton.onEvent = ({ clip }, { name }) => heard.push(`${clip} ${name}`);
  skeleton.onComplete = (track, clip) => heard.push(`${clip} ends on ${track}`);
  skeleton.setClip(0, 'swing', true);
  // Two passes within one long step.
  skeleton.advance(1.6);
  const blow = ['swing start', 'swing hit', 'swing clang'];
  // 1.6 seconds cover one full pass and 0.6 of the next, past the events at 0.5 but short of a
  // second end. `splice(0)` also empties the list, so each later check sees only what is new.
  expect(heard.splice(0)).toEqual([...blow, 'swing ends on 0', ...blow]);
  skeleton.setClip(0, 'rest', false);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  skeleton.setClip(1, 'nowhere', false);
  time.advance(200);
  // `rest` lasts 0.4 seconds and is only halfway, while a clip that the figure lacks still reports
  // its end, so whoever waits for it goes on.
  expect(heard.splice(0)).toEqual(['nowhere ends on 1']);
  node.visible = false;
  time.advance(1000);
  // While the node is invisible the clip stands still: a whole second passes without the end of
  // `rest`, which comes only once the node is shown again.
  expect(heard).toEqual([]);
  node.visible = true;
  time.advance(1000);
  expect(heard.splice(0)).toEqual(['rest ends on 0']);
  skeleton.setClip(0, 'swing', false);
  skeleton.onEvent = () => skeleton.setClip(0, 'rest', false);
  skeleton.advance(5);
  // The handler replaces the clip at its first event, so the remaining events and the end of
  // `swing` must not arrive. `rest` does not end either, although the step was far longer than it.
  expect([skeleton.animation, ...heard]).toEqual(['rest']);
});

test('a higher track covers what it moves, pinned objects follow, and the pose stays when all is over', () => {
  const skeleton = player({
    up: { bones: { arm: { translate: [{ y: 0 }, { time: 1, y: 30 }] } }, next: 'down' },
    down: { bones: { arm: { translate: [{ y: -8 }, { time: 1, y: -8 }] } } },
    lie: { bones: { arm: { rotate: [{ value: -90 }, { time: 1, value: -90 }] } } },
  });
  const tip = follower(skeleton, 'root/arm/tip');
  expect(tip).toEqual({ x: 10, y: -20 });
  skeleton.setClip(0, 'up', false);
  skeleton.setClip(1, 'lie', true);
  skeleton.advance(0.5);
  // Halfway, `up` has raised the arm by 15, and `lie` turns it from 90 to 0 degrees, so the tip
  // lies 20 to the right: x 10 + 20, y −15, since y points down on screen.
  expect(tip).toEqual({ x: 30, y: -15 });
  skeleton.clearTrack(1);
  skeleton.advance(0.4);
  expect(tip).toEqual({ x: 10, y: -47 });
  // What comes next is seen, but does not play.
  skeleton.advance(0.2);
  // At 1.1 seconds `up` is over and the first pose of `down` shows: −8 + 20 = 12 upwards, hence y
  // −12.
  expect([tip, skeleton.animation]).toEqual([{ x: 10, y: -12 }, 'up']);
  skeleton.clearTracks();
  skeleton.advance(1);
  expect(tip).toEqual({ x: 10, y: -12 });
});

test('changed slots hold against every clip until another figure comes', () => {
  const fade: ClipJson = {
    slots: {
      hand: {
        rgba: [{ color: 'ffffffff' }, { time: 1, color: 'ffffff00' }],
        attachment: [{ time: 0.6, name: 'fist' }],
      },
    },
  };
  const skeleton = player({ fade });
  skeleton.setClip(0, 'fade', false);
  skeleton.advance(0.5);
  expect(hand(skeleton)).toEqual({ opacity: expect.closeTo(0.5, 1), picture: 'open' });
  skeleton.setSlotColor('hand', 1, 0, 0, 1);
  skeleton.setSkin('iron');
  // A step of zero computes the pose anew without moving the clip on.
  skeleton.advance(0);
  expect(hand(skeleton)).toEqual({ opacity: 1, picture: 'steel' });
  skeleton.setSlotVisible('hand', false);
  skeleton.advance(0.2);
  expect(hand(skeleton).opacity).toBe(0);
  // Shown again, it fades as the clip says; the skin has no fist of its own.
  skeleton.setSlotVisible('hand', true);
  skeleton.advance(0);
  // At 0.7 seconds the fade leaves 0.3, so showing the slot has also ended the colour set earlier.
  // The picture comes from the default skin.
  expect(hand(skeleton)).toEqual({ opacity: expect.closeTo(0.3, 1), picture: 'fist' });
  skeleton.data = arm({ fade });
  // A new figure drops the chosen skin, the slot changes and the running clip, and shows its rest
  // pose without waiting for a step.
  expect(hand(skeleton)).toEqual({ opacity: 1, picture: 'open' });
});

test('a figure that could not be loaded still tells the events and ends that the game waits for', () => {
  const skeleton = new Skeleton(node);
  const heard: string[] = [];
  skeleton.onEvent = (_, { name }) => heard.push(name);
  skeleton.onComplete = (_, clip) => heard.push(clip);
  // The event has no time, so it falls at half the usual 0.6 seconds; 700 milliseconds therefore
  // cover both it and the end.
  skeleton.data = placeholderSkeleton({ ani_open: { name: 'open', evt_show: { name: 'show' } } });
  skeleton.setClip(0, 'open', false);
  time.advance(700);
  skeleton.setClip(0, 'unlisted', false);
  time.advance(700);
  expect(heard).toEqual(['show', 'open', 'unlisted']);
});
