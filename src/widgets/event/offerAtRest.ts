import { calls } from '../../app';
import { clock, log, timer } from '../../engine';
import { root } from '../../kit';
import { questions } from '../../net';
import { BasePanel, openPanel, PanelEvents, type PanelKey, PanelManager, shownPanel } from '../../ui';
import { PanelAni } from '../spine/PanelAni';

/** Interval of the checks whether the player is idle, in ms. */
const pause = 1000;
/** Cooldown after an offer, in ms. */
const peace = 30_000;
/** Time since the last tap after which the player counts as idle, in ms. */
const calm = 1500;

/** Queue of pop-up offers, with the check whether they still hold. */
const offers = new Map<PanelKey, () => boolean>();
let waiting = 0;
let lastOffer = -peace;

/** Idle: at home with nothing open, celebrated, loading or pending, no recent tap, and no tutorial. */
const isAtRest = () =>
  clock.ticks() - lastOffer >= peace &&
  !!shownPanel('PanelMain')?.onTop &&
  !PanelAni.instance() &&
  !BasePanel.isOpening &&
  !PanelManager.isBringing() &&
  !questions.isAwaited &&
  !root.hasPopup &&
  root._touch.sinceClick >= calm &&
  !calls.guide?.isLeading();

/** Queues an offer that opens as soon as the player is idle: never over a result, or what he is just doing. */
export function offerAtRest(key: PanelKey, isStillOpen: () => boolean) {
  offers.set(key, isStillOpen);
  look();
}

function look() {
  for (const [key, isStillOpen] of offers) if (!isStillOpen()) offers.delete(key);
  const [key] = offers.keys();
  if (!key) return;
  if (!isAtRest()) return lookAgain();
  // Loaded in the background, without a mask: nobody has asked for it.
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

/** For a change of account. */
export function forgetOffers() {
  offers.clear();
  lastOffer = -peace;
  timer.cancel(waiting);
}
