import { timer } from '../engine';
import { root } from '../kit';
import { PanelEvents, type PanelKey, PanelManager } from '../ui';

const pause = 500;

/** Taps for the player: the way to the result, what comes then, and the next stage. */
const taps: Partial<Record<PanelKey, string>> = {
  PanelFightMain: 'btnShowRst',
  PanelFightWinItemGet: 'comBg',
  PanelFightRstFail: 'comBg',
};

/** Fights stage after stage, as long as it is on. */
export function autoFight(isOn: boolean) {
  PanelEvents.offAnyPanelOpen(opened);
  if (!isOn) return;
  PanelEvents.onAnyPanelOpen(opened);
  if (PanelManager.getTopPanelKey() === 'PanelLevel') attack();
}

function opened(key: PanelKey) {
  // Some opponents speak first.
  if (key === 'PanelGuideDialog') return void timer.once(pause, () => PanelManager.hidePanelByKey(key));
  const button = taps[key];
  if (!button) return;
  timer.once(pause, () => {
    tap(key, button);
    if (key !== 'PanelFightMain') attack();
  });
}

const attack = () => timer.once(pause, () => tap('PanelLevel', 'btnAtk'));

function tap(key: PanelKey, button: string) {
  if (!PanelManager.getPanel(key)?.onStage) return;
  const { target } = PanelManager.getPanelTargetInfo(`${key}-panel-${button}`) ?? {};
  if (target) root.press(target);
}
