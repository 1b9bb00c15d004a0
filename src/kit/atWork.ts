import { timer, tween } from '../engine';
import { Image } from './content';
import { colorOf, packages, root } from './core';
import type { KitObject } from './core/object';
import { works } from './core/works';

/** Tint of an object whose request is pending. */
const shade = 0x9c9088;
/** Delay before the spinner appears, in ms: a quick reply shows none. */
const pause = 150;
/** One turn of the spinner, in seconds. */
const round = 1.1;
const largest = 72;
/** What frees the controls that wait for another one. */
const heldUp = new WeakMap<KitObject, (() => void)[]>();

/**
 * Pending state of a control: it is dimmed, shows a spinner and refuses clicks until the returned function is called.
 * In a row of a list it also ends when the row's `data` changes.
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
    if (!object.isDisposed) root._touch.answered(object);
    object.display.tint = colorOf(object.color);
    for (const free of heldUp.get(object) ?? []) free();
    heldUp.delete(object);
  };
  works.set(object, end);
  object.node.on('destroyed', end);
  return end;
}

/** For buttons of which one excludes the others: whether one is at work. The tapped one then shows it, too. */
export function isHeldUp(tapped: KitObject, others: readonly KitObject[]) {
  const busy = others.find(({ isAtWork }) => isAtWork);
  if (!busy || busy === tapped) return !!busy;
  heldUp.set(busy, [...(heldUp.get(busy) ?? []), atWork(tapped)]);
  return true;
}

/** The spinner: over the middle of the object; in a long one at its end, beside the words. */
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
