import { random, tween } from '../../engine';
import type { KitObject } from '../../kit';

/** Lets an ember climb from the ground, sway and go out, again and again until its movements are stopped. */
export function rise(ember: KitObject, pause = 0) {
  const seconds = 4 + 3 * random();
  const climb = 45 * seconds;
  const sway = 60 * (random() - 0.5);
  const size = 0.4 + 0.6 * random();
  const wait = pause * random();
  ember.visible = true;
  ember.alpha = 0;
  ember.setScale(size, size);
  ember.setXY(750 * random(), 1100 - 420 * random());
  tween(ember)
    .wait(wait)
    .by(seconds * 0.3, { alpha: 0.9, x: sway, y: -climb * 0.3 })
    .by(seconds * 0.7, { alpha: -0.9, x: -sway, y: -climb * 0.7 })
    .call(() => rise(ember))
    .start();
}
