import type { FollowData } from '../data';
import type { KitObject } from './object';

export interface Frame {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A layout constraint: the object follows when its parent or a sibling changes its size or place. */
export class Follower {
  constructor(
    private readonly object: KitObject,
    private readonly target: KitObject,
    private readonly rule: FollowData,
    /** Where the layout has put the target; a text may have got another size since. */
    private before: Frame,
  ) {
    this.update();
  }

  update() {
    const { object, rule, before } = this;
    const now = this.frame();
    this.before = now;
    const { x, y, width, height } = frameOf(object);
    const [moveX, growX] = follow(rule.x, before.x, before.width, now.x, now.width, x, width);
    const [moveY, growY] = follow(rule.y, before.y, before.height, now.y, now.height, y, height);
    if (moveX || moveY || growX || growY) object._follow(moveX, moveY, growX, growY);
  }

  /** The target as the object sees it: a parent begins at its own corner. */
  private frame(): Frame {
    const { target, object } = this;
    if (target === object.parent) return { x: 0, y: 0, width: target.width, height: target.height };
    return frameOf(target);
  }
}

function frameOf(object: KitObject): Frame {
  const { width, height } = object;
  return { x: object.x - object._anchor.x, y: object.y - object._anchor.y, width, height };
}

/** How far an object moves and grows along one axis, when its target went from one place and length to others. */
function follow(
  rule: FollowData['x'] | FollowData['y'],
  from: number,
  fromLength: number,
  to: number,
  toLength: number,
  place: number,
  length: number,
): [move: number, grow: number] {
  switch (rule) {
    case 'left':
    case 'top':
      return [to - from, 0];
    case 'center':
    case 'middle':
      return [to - from + (toLength - fromLength) / 2, 0];
    case 'right':
    case 'bottom':
      return [to - from + toLength - fromLength, 0];
    case 'width':
    case 'height':
      return [0, toLength - fromLength];
    case 'share': {
      const share = fromLength ? toLength / fromLength : 1;
      return [to + (place - from) * share - place, length * (share - 1)];
    }
    default:
      return [0, 0];
  }
}
