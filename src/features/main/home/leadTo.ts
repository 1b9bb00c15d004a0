import { hooks } from '../../../app';
import { Config } from '../../../config';
import { Datas } from '../../../data';
import { ease, stopTweens, tween } from '../../../engine';
import { type KitObject, root } from '../../../kit';
import { PanelManager, PanelNames } from '../../../ui';
import type { UI_PanelMain } from '../../../ui/views/Main';
import { boxCount } from './box';

/** A thing at home, or the way to a screen, which opens at once. */
type Place = (home: UI_PanelMain) => readonly [KitObject?, 'opens'?];

/** Who has all the experience of his realm cannot practise on: his way leads to the next one. */
export const anvil: Place = (home) => {
  if (!Datas.canExerciseByLevelExpRealm) return [home.comRankLevel.btnTupo, 'opens'];
  if (home.c_exercise_is_idle) return [home.comTabs.btnDuanZao];
  hooks.tell('炉火正旺，且再练一会儿');
  return [];
};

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
  52: ({ btnLevel }) => [btnLevel, 'opens'],
  53: ({ btnGongFa }) => [btnGongFa, 'opens'],
};

/** Leads the player to where a task is done. */
export const leadTo = (taskId: number) => leadToPlace(places[Config.getTask(taskId)?.type ?? 0]);

export function leadToPlace(place?: Place) {
  const home = PanelManager.getPanel(PanelNames.PanelMain)?.panel as UI_PanelMain | undefined;
  const [target, opens] = (home && place?.(home)) ?? [];
  if (!target) return;
  if (opens) root.press(target);
  else beckon(target);
}

/** The object swells twice. */
function beckon(object: KitObject) {
  const swell = (scale: number) => ({ scaleX: scale, scaleY: scale });
  stopTweens(object);
  tween(object)
    .to(0.18, swell(1.12), ease.sineOut)
    .to(0.18, swell(1), ease.sineInOut)
    .to(0.18, swell(1.12), ease.sineOut)
    .to(0.3, swell(1), ease.backOut)
    .start();
}
