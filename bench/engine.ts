/*
 * Has the engine's page timed in a browser and turns its two pairs of timings into one figure
 * each, ours before the bare library's.
 */
import { inBrowser } from '../tools/browser.ts';
import { figure } from '../tools/figure.ts';

type Sides = [ours: number[], bare: number[]];

export default async function engine() {
  const { tweens, events } = await inBrowser<{ tweens: Sides; events: Sides }>('bench/engine.page.ts');
  return [
    figure('tweens', 'a frame of 1000 movements of 3 values', ...tweens, 'bare tween.js'),
    figure('events', '100 000 calls of listeners', ...events, "PixiJS's emitter"),
  ];
}
