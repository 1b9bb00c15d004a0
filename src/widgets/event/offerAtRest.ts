import { calls } from '../../app';
import { clock, log, timer } from '../../engine';
import { root } from '../../kit';
import { questions } from '../../net';
import { BasePanel, openPanel, PanelEvents, type PanelKey, PanelManager, shownPanel } from '../../ui';

/** Between two looks at what the player does, in ms. */
const pause = 1000;
/** From the end of one offer to the next, in ms. */
const peace = 30_000;
/** Until then a finger may be on its way to the next thing, in ms. */
const calm = 1500;

/** What nobody has asked for, and whether it still holds. The first comes first. */
const offers = new Map<PanelKey, () => boolean>();
let waiting = 0;
let lastOffer = -peace;

/** The player is at home, has stopped tapping, reads nothing, waits for nothing, and is led nowhere. */
const isAtRest = () =>
  clock.ticks() - lastOffer >= peace &&
  !!shownPanel('PanelMain')?.onTop &&
  !BasePanel.isOpening &&
  !PanelManager.isBringing() &&
  !questions.isAwaited &&
  !root.hasPopup &&
  root._touch.sinceClick >= calm &&
  !calls.guide?.isLeading();

/** Opens an offer as soon as the player is at rest: never over a result, or what he is just doing. */
export function offerAtRest(key: PanelKey, isStillOpen: () => boolean) {
  offers.set(key, isStillOpen);
  look();
}

function look() {
  for (const [key, isStillOpen] of offers) if (!isStillOpen()) offers.delete(key);
  const [key] = offers.keys();
  if (!key) return;
  if (!isAtRest()) return lookAgain();
  // Nobody waits for it, so nobody sees it load.
  PanelManager.load(key, (error) => {
    if (error) {
      log.warn('An offer does not load:', key, error);
      offers.delete(key);
    } else if (isAtRest() && offers.delete(key)) {
      openPanel(key);
      PanelEvents.onPanelClose(key, () => (lastOffer = clock.ticks()), offers, true);
    }
    lookAgain();
  });
}

function lookAgain() {
  timer.cancel(waiting);
  waiting = timer.once(pause, look);
}

/** The next account has offers of its own. */
export function forgetOffers() {
  offers.clear();
  lastOffer = -peace;
  timer.cancel(waiting);
}
