import { calls } from '../../app';
import { timer } from '../../engine';
import { openPanel, shownPanel } from '../../ui';

/** What was learned and not announced yet; the first is on screen. */
let arts: number[] = [];
let next = 0;

let isHeld = false;

/** Between one announcement and the next, in ms. */
const pause = 100;

/** Announces an art as soon as the earlier ones have been seen. Who is being guided is not disturbed. */
export function announce(id: number) {
  if (calls.guide?.isStrict()) return;
  arts.push(id);
  show();
}

export const announced = () => arts[0];

/** The player has seen the first. */
export function seen() {
  arts.shift();
  if (arts.length) next = timer.once(pause, show);
}

/** While the player looks at what else he has found, new arts wait. */
export function holdNewArts(hold: boolean) {
  isHeld = hold;
  show();
}

function show() {
  if (arts.length && !isHeld && !shownPanel('PanelNewKungfu')) openPanel('PanelNewKungfu');
}

/** Nothing appears over the login. */
export function forgetNewArts() {
  timer.cancel(next);
  arts = [];
  isHeld = false;
}
