import { calls, toast } from '../../../app';
import { Config } from '../../../config';
import { boxCapacity, boxCount, Datas } from '../../../data';
import { ease, stopTweens, tween } from '../../../engine';
import { type KitObject, root } from '../../../kit';
import { madePanel, openPanel } from '../../../ui';
import { UI_ComBeckon } from '../../../ui/views/Common';
import type { UI_PanelMain } from '../../../ui/views/Main';

/** A thing at home, or the way to a screen, which opens at once. */
type Place = (home: UI_PanelMain) => readonly [KitObject?, 'opens'?];

/** Where exercise goes on: with all the experience of a realm by a breakthrough, with a full box by emptying it. */
export const anvil: Place = (home) => {
  if (!Datas.canExerciseByLevelExpRealm) return [home.comRankLevel.btnTupo, 'opens'];
  if (boxCount() >= boxCapacity()) return [home.comScene.comBox];
  if (home.c_exercise_is_idle) return [home.comTabs.btnDuanZao];
  toast('炉火正旺，且再练一会儿');
  return [];
};

/** Points at the way into the next realm. */
export const breakthrough: Place = ({ comRankLevel }) => [comRankLevel.btnTupo];

/** Where a task is worked at, by its type. */
const places: Record<number, Place | undefined> = {
  1: anvil,
  2: anvil,
  3: ({ btnLevel }) => [btnLevel, 'opens'],
  4: ({ comTabs }) => [comTabs.btnForge, 'opens'],
  5: ({ comTabs }) => [comTabs.btnForge, 'opens'],
  9: ({ comRankLevel }) => [comRankLevel.btnTupo, 'opens'],
  12: (home) => (boxCount() ? [home.comScene.comBox] : anvil(home)),
  26: ({ comTabs }) => [comTabs.btnJianghulu, 'opens'],
  31: ({ btnFriends }) => [btnFriends, 'opens'],
  52: () => {
    openPanel('PanelLevel', (panel) => panel.startAtJingYing());
    return [];
  },
  53: ({ btnGongFa }) => [btnGongFa, 'opens'],
};

/** Leads the player to where a task is done. */
export const leadTo = (taskId: number) => leadToPlace(places[Config.getTask(taskId)?.type ?? 0]);

export function leadToPlace(place?: Place) {
  const screen = madePanel('PanelMain');
  const [target, opens] = (screen && place?.(screen.panel)) ?? [];
  if (!target) return;
  if (opens) root.press(target);
  // The smith may have come to his limit while the player is elsewhere.
  else if (screen?.onTop && target.node.activeInHierarchy && !calls.guide?.isStrict()) beckon(target);
}

let arrow: UI_ComBeckon | undefined;

/** The object swells twice, beside an arrow that stays until the next touch. */
function beckon(object: KitObject) {
  calls.guide?.makeRoom();
  if (!arrow || arrow.isDisposed) arrow = UI_ComBeckon.createInstance();
  arrow.name = 'arrow';
  const side = freeSideOf(object);
  arrow.c_side.page = side;
  root.openPopup(arrow, object, side);
  const swell = (scale: number) => ({ scaleX: scale, scaleY: scale });
  stopTweens(object);
  tween(object)
    .to(0.18, swell(1.12), ease.sineOut)
    .to(0.18, swell(1), ease.sineInOut)
    .to(0.18, swell(1.12), ease.sineOut)
    .to(0.3, swell(1), ease.backOut)
    .start();
}

/** Above buttons at the edges stand others. */
function freeSideOf(object: KitObject) {
  const middle = object.toGlobal({ x: object.width / 2 - object._anchor.x, y: 0 }).x / root.width;
  return middle < 0.3 ? 'right' : middle > 0.7 ? 'left' : 'above';
}
