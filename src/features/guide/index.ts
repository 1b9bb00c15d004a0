import { onAccountChange } from '../../data';
import { timer } from '../../engine';
import { netEvents } from '../../net';
import { madePanel, PanelEvents, type PanelKey, PanelNames } from '../../ui';
import { updateAllButtons } from './buttonLocks';
import { GuideHandlerData } from './GuideHandlerData';
import { comeHome, enter, hearTouches, startWaitEvent } from './triggers';

/** What the game has to ask or tell: nothing may lie over it. */
const alerts: readonly PanelKey[] = [PanelNames.PanelAlert, PanelNames.PanelLoginAlert];

/** Guides begin where the player goes, and where he does not know how to go on. */
export function register() {
  const data = GuideHandlerData.instance;
  PanelEvents.onAnyPanelOpen((key) => {
    hearTouches();
    if (alerts.includes(key) && !data.isAsking) data.breakWeak();
    // Home is entered when it can be seen: see below.
    if (key === PanelNames.PanelMain) data.updateBtnStateOnPanelOpen(key);
    else enter(key);
    startWaitEvent();
  });
  PanelEvents.onAnyPanelClose((key) => {
    startWaitEvent();
    if (!key.startsWith('PanelGuide')) timer.once(1, onClose);
  });
  // They may bring another level, or steps of a guide.
  netEvents.on('loginData', () => {
    updateAllButtons();
    timer.once(1000, onClose);
  });
  onAccountChange('guide', () => data.stop?.());
}

/** Perhaps it was the last one over the home screen. */
function onClose() {
  const home = madePanel('PanelMain');
  if (home?.onTop && home.panel.visible && !GuideHandlerData.instance.guideing) comeHome();
}
