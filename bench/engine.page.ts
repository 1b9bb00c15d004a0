import { Sprite, Texture } from 'pixi.js';
import { EventBus, ease, frame, startRenderer, stopAllTweens, tween } from '../src/engine';

const frames = 60;

/** Time that our own work takes in a frame, without waiting for the graphics card. */
export default async function measure() {
  const { stage, ready } = startRenderer();
  await ready;
  let began = 0;
  let moving = 0;
  const offBegin = frame.on('tween', () => {
    began = performance.now();
  });
  const things = Array.from({ length: 1000 }, (_, i) =>
    stage.addChild(new Sprite({ texture: Texture.WHITE, x: i % 700 })),
  );
  for (const thing of things) tween(thing).to(60, { x: 300, y: 900, alpha: 0.5 }, ease.sineInOut).start();
  const offEnd = frame.on('clip', () => {
    moving += performance.now() - began;
  });
  for (let i = 0; i < frames; i++) await new Promise(requestAnimationFrame);
  offBegin();
  offEnd();
  stopAllTweens();

  const bus = new EventBus();
  let heard = 0;
  for (let i = 0; i < 100; i++) bus.on('hit', () => heard++, { i });
  const start = performance.now();
  for (let i = 0; i < 1000; i++) bus.emit('hit', i);
  return { tweens: moving / frames, events: performance.now() - start };
}
