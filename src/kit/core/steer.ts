import { ease, type Movement, TweenGroup } from '../../engine';
import type { SteerData } from '../data';
import type { KitObject } from './object';

/** Tweens that pages start: a group of their own, so that they go on when those of the game are stopped. */
const moves = new TweenGroup();

/** Properties that are written under other names; the others are fields of the object. */
const fields: Record<string, (value: number[]) => Partial<KitObject>> = {
  xy: ([x, y]) => ({ x, y }),
  size: ([width, height]) => ({ width, height }),
  scale: ([scaleX, scaleY]) => ({ scaleX, scaleY }),
};

/** What the pages of one controller do to one property of an object. */
export class Steer {
  private hides = false;
  private movement?: Movement<KitObject>;
  private offset = [0, 0];

  constructor(
    private readonly object: KitObject,
    private readonly data: SteerData,
  ) {
    object._steers ??= [];
    object._steers.push(this);
  }

  apply(page: number, animated = true) {
    const { object, data, offset } = this;
    const value = data.values[page];
    if (data.property === 'show') {
      if (!value === this.hides) return;
      this.hides = !value;
      object._hidingPages += value ? -1 : 1;
      object._updateShown();
      return;
    }
    if (value === null || value === undefined) return;
    const values = fields[data.property]?.((value as number[]).map((number, i) => number + offset[i])) ?? {
      [data.property]: value,
    };
    this.movement?.stop();
    if (data.move && animated && typeof value !== 'string' && object.onStage) {
      const { seconds, ease: name } = data.move;
      this.movement = moves
        .tween(object)
        .to(seconds, values as Record<string, number>, ease[name as keyof typeof ease])
        .start();
    } else Object.assign(object, values);
  }

  /** A follow rule has moved and resized the object: the places and sizes of all pages go along. */
  shift(property: 'xy' | 'size', x: number, y: number) {
    if (this.data.property !== property) return;
    this.offset = [this.offset[0] + x, this.offset[1] + y];
  }
}
