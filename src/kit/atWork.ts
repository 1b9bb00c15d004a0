import { timer, tween } from '../engine';
import { Image } from './content';
import { colorOf, packages } from './core';
import type { KitObject } from './core/object';
import { works } from './core/works';

/** What is at work lies in the dark. */
const shade = 0x9c9088;
/** Who is quicker needs no sign. */
const pause = 150;
/** One round of the sign, in seconds. */
const round = 1.1;
const largest = 72;

/**
 * The object shows that it is at work on what the player asked, and takes no clicks until the result of this call is
 * called. A row of a list rests sooner when it comes to show something else, by its `data`.
 */
export function atWork(object: KitObject): () => void {
  works.get(object)?.();
  object.isAtWork = true;
  object.display.tint = shade;
  let sign: Image | undefined;
  const wait = timer.once(pause, () => {
    if (packages.get('Theme')) sign = showSign(object);
  });
  const end = () => {
    if (works.get(object) !== end) return;
    works.delete(object);
    timer.cancel(wait);
    object.node.off('destroyed', end);
    sign?.dispose();
    object.isAtWork = false;
    object.display.tint = colorOf(object.color);
  };
  works.set(object, end);
  object.node.on('destroyed', end);
  return end;
}

/** Embers that run in a circle over the middle of the object; in a long one at its end, beside the words. */
function showSign({ display, width, height }: KitObject) {
  const sign = new Image();
  const size = Math.min(0.8 * (Math.min(width, height) || largest), largest);
  sign.src = 'ui://Theme/spinner';
  sign.setPivot(0.5, 0.5, true);
  sign.setSize(size, size);
  sign.setXY(width > 2.5 * height ? width - height / 2 : width / 2, height / 2);
  sign.display.isLight = true;
  display.addChild(sign.display);
  const turn = () => {
    sign.rotation = 0;
    tween(sign).to(round, { rotation: 360 }).call(turn).start();
  };
  turn();
  return sign;
}
