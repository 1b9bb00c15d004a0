import type { KitObject } from '../../../kit';
import { PanelManager } from '../../../ui';

/** "dx,dy,scale x,scale y"; what is missing changes nothing. */
export const offsetOf = (text = '') => [0, 0, 1, 1].map((usual, i) => Number(text.split(',')[i] || usual));

/** The middle of a control on the screen. */
export function middleOf(path?: string) {
  const target: KitObject | undefined = path ? PanelManager.getPanelTargetInfo(path)?.target : undefined;
  if (!target) return undefined;
  const { x, y } = target._anchor;
  return target.toGlobal({ x: target.width / 2 - x, y: target.height / 2 - y });
}

interface Stage {
  ani: KitObject;
  defPos: KitObject;
}

/** Puts an animation over a control or in the middle: `where` is a path and an offset, or the offset alone. */
export function place({ ani, defPos }: Stage, where: readonly string[]) {
  const [dx, dy, sx, sy] = offsetOf(where.at(-1));
  const { x, y } = (where.length > 1 && middleOf(where[0])) || defPos;
  ani.setXY(x + dx, y + dy);
  ani.setScale(sx, sy);
}
