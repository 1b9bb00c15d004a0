import { Easing, Group, Tween } from '@tweenjs/tween.js';
import { EventEmitter } from 'pixi.js';
import { EventBus, ease, frame, stopAllTweens, tween } from '../src/engine';
import { byTurns } from '../tools/figure';

const count = 1000;
const frames = 100;
const things = () => Array.from({ length: count }, () => ({ x: 0, y: 0, alpha: 1 }));
const goal = { x: 300, y: 900, alpha: 0.5 };

/** What the engine adds to the libraries: a frame of many tweens, and many calls of listeners. */
export default async function measure() {
  const spent: [number[], number[]] = [[], []];
  let start = 0;
  const begin = () => {
    start = performance.now();
  };
  const group = new Group();
  for (const thing of things()) {
    group.add(new Tween(thing).to(goal, 60_000).easing(Easing.Sinusoidal.InOut).start(0));
  }
  let now = 0;
  frame.on('tween', begin);
  for (const thing of things()) tween(thing).to(60, goal, ease.sineInOut).start();
  frame.on('clip', () => {
    spent[0].push(performance.now() - start);
    begin();
    now += 16;
    group.update(now);
    spent[1].push(performance.now() - start);
  });
  for (let i = 0; i < frames; i++) await new Promise(requestAnimationFrame);
  stopAllTweens();

  const bus = new EventBus();
  const bare = new EventEmitter();
  let heard = 0;
  for (let i = 0; i < 100; i++) {
    const owner = { i };
    bus.on('hit', () => heard++, owner);
    bare.on('hit', () => heard++, owner);
  }
  const emit = (target: { emit(name: string, value: number): unknown }) => () => {
    for (let i = 0; i < count; i++) target.emit('hit', i);
  };
  return { tweens: spent, events: byTurns(emit(bus), emit(bare)) };
}
