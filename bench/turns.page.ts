import type { Container } from 'pixi.js';
import { frame, type Screen } from '../src/engine';

/** Frames of one side before the other takes its turn, and those of them that only settle in. */
const turn = 30;
const settling = 6;
const turns = 20;

export interface Side {
  display: Container;
  /** What is other in this frame than in the one before. */
  change(time: number): void;
}

/** Draws two sides by turns, so that other work on the machine slows both; gives the ms of each frame. */
export async function frameTimes({ stage, ready }: Screen, ours: Side, bare: Side) {
  await ready;
  const sides = [ours, bare];
  const spent: [number[], number[]] = [[], []];
  let start = 0;
  let time = 0;
  const sideNow = () => Math.floor(time / turn) % 2;
  const stops = [
    frame.on('layout', () => {
      const { display, change } = sides[sideNow()];
      if (!display.parent) {
        stage.removeChildren();
        stage.addChild(display);
      }
      start = performance.now();
      change(time);
    }),
    frame.on('draw', () => {
      if (time % turn >= settling) spent[sideNow()].push(performance.now() - start);
      time++;
    }),
  ];
  while (time < 2 * turn * turns) await new Promise(requestAnimationFrame);
  for (const stop of stops) stop();
  return { ours: spent[0], bare: spent[1] };
}
