import { Config } from '../../../config';
import { ease, stopTweens, tween } from '../../../engine';
import { type KitObject, root } from '../../../kit';
import { PanelManager, PanelNames } from '../../../ui';
import type { UI_PanelMain } from '../../../ui/views/Main';

/** Where a task is worked at, by its type: a thing at home, or the way to a screen, which opens at once. */
const places: Record<number, ((home: UI_PanelMain) => readonly [KitObject, 'opens'?]) | undefined> = {
  1: ({ comTabs }) => [comTabs.btnDuanZao],
  2: ({ comTabs }) => [comTabs.btnDuanZao],
  3: ({ btnLevel }) => [btnLevel, 'opens'],
  4: ({ comTabs }) => [comTabs.btnForge, 'opens'],
  5: ({ comTabs }) => [comTabs.btnForge, 'opens'],
  9: ({ comRankLevel }) => [comRankLevel.btnTupo, 'opens'],
  12: ({ comScene }) => [comScene.comBox],
  26: ({ comTabs }) => [comTabs.btnJianghulu, 'opens'],
  31: ({ btnFriends }) => [btnFriends, 'opens'],
  52: ({ btnLevel }) => [btnLevel, 'opens'],
  53: ({ btnGongFa }) => [btnGongFa, 'opens'],
};

/** Leads the player to where a task is done. */
export function leadTo(taskId: number) {
  const home = PanelManager.getPanel(PanelNames.PanelMain)?.panel as UI_PanelMain | undefined;
  const [place, opens] = (home && places[Config.getTask(taskId)?.type ?? 0]?.(home)) ?? [];
  if (!place) return;
  if (opens) root.press(place);
  else beckon(place);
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
