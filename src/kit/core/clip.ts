import { type Container, Graphics } from 'pixi.js';

/** Masks a display to the rectangle from its origin; without a size the mask is removed. */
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
