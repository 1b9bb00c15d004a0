import { type Container, Matrix } from 'pixi.js';

/** What can follow a bone: any object that stands in a picture tree and can be placed in its parent. */
export interface Pinnable {
  readonly display: Container;
  readonly width: number;
  readonly height: number;
  readonly pivotX: number;
  readonly pivotY: number;
  readonly pivotIsAnchor: boolean;
  readonly isDisposed: boolean;
  /** In degrees. */
  rotation: number;
  setXY(x: number, y: number): void;
  setScale(x: number, y: number): void;
}

export interface Pin {
  name: string;
  /** −1 while the figure has no such bone. */
  bone: number;
  object: Pinnable;
}

const place = new Matrix();
const way = new Matrix();

/** Puts the object's pivot on its bone, whatever stands between the figure and the object's parent. */
export function putOn({ bone, object }: Pin, world: Float32Array, figure: Container) {
  const parent = object.isDisposed ? null : object.display.parent;
  if (bone < 0 || !parent) return;
  // The bone's y points up, the object's down.
  const w = bone * 6;
  place.set(world[w], world[w + 1], -world[w + 2], -world[w + 3], world[w + 4], world[w + 5]);
  if (!climb(figure, parent, place)) {
    climb(parent, null, way.identity());
    place.prepend(way.invert());
  }
  const mirrored = place.a * place.d < place.b * place.c ? -1 : 1;
  const { width, height, pivotX, pivotY, pivotIsAnchor } = object;
  object.setScale(Math.hypot(place.a, place.b) * mirrored, Math.hypot(place.c, place.d));
  object.rotation = (Math.atan2(place.b * mirrored, place.a * mirrored) * 180) / Math.PI;
  object.setXY(place.tx - (pivotIsAnchor ? 0 : pivotX * width), place.ty - (pivotIsAnchor ? 0 : pivotY * height));
}

/** The transform from `from` up to its ancestor `to`; false if `to` is none: then `matrix` is relative to the top. */
function climb(from: Container, to: Container | null, matrix: Matrix) {
  for (let step: Container | null = from; step && step !== to; step = step.parent) {
    step.updateLocalTransform();
    matrix.prepend(step.localTransform);
    if (step.parent === to) return true;
  }
  return false;
}
