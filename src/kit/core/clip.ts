import { type Container, Graphics } from 'pixi.js';

/** Cuts a display off outside the rectangle from its origin; without a size it is whole again. */
export function setClip(display: Container, width?: number, height = 0) {
  let mask = display.mask as Graphics | null;
  if (width === undefined) {
    display.mask = null;
    mask?.destroy();
    return;
  }
  if (!mask) {
    mask = new Graphics();
    display.addChildAt(mask, 0);
    display.mask = mask;
  }
  mask.clear().rect(0, 0, width, height).fill(0xffffff);
}
