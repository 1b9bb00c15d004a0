import { onAccountChange } from '../../data';
import { timer } from '../../engine';
import { netEvents } from '../../net';
import { PanelEvents, refreshPanel } from '../../ui';
import { forgetAsked } from '../../widgets/event/activityEntry';
import { foldBar, startBar, updateBar } from './bar';
import { registerEntries } from './entries';

/** Answers come in swarms, in ms. */
const calm = 200;

let isDue = false;
function updateSoon() {
  if (isDue) return;
  isDue = true;
  timer.once(calm, () => {
    isDue = false;
    updateBar();
  });
}

/** What they offer changes with the day, and with doors that open. */
const ofTheDay = ['PanelActWeekAward', 'PanelActSysOpenAward', 'PanelMedia'] as const;

/** The bar of activities at home. */
export function register() {
  registerEntries();
  startBar();
  PanelEvents.onPanelOpen('PanelMain', startBar);
  // What the player did last may have got lost with the line, or its answer.
  netEvents.on('loginData', forgetAsked);
  for (const event of ['activities', 'loginData', 'heard'] as const) netEvents.on(event, updateSoon);
  netEvents.on('activities', () => ofTheDay.forEach(refreshPanel));
  PanelEvents.onAnyPanelClose(updateSoon);
  onAccountChange('redPoints', () => {
    foldBar();
    forgetAsked();
  });
}
