import { Datas } from '../../data';
import { decodeQiYaoType } from '../../proto';
import { openPanel } from '../../ui';
import { eventOf, lastReached, singleEvent } from './rules';

const reachedNow = (kind: number) => [lastReached(eventOf(decodeQiYaoType[kind])), lastReached(singleEvent())];

/**
 * Called before a draw that counts for this `TargetType`; what it returns announces the target that the draw has
 * reached, to players from a level on.
 */
export function watchDraw(kind: number, level: number) {
  const before = reachedNow(kind);
  return () => {
    if (!Datas.hasLevel(level)) return;
    for (const [i, id] of reachedNow(kind).entries())
      if (id && id !== before[i]) openPanel('PanelQiYaoTaskTip', (tip) => tip.setTaskId(id));
  };
}
