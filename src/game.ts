import { Datas } from './data';
import { log, timer } from './engine';
import { registerFeatures } from './generated/atHome';
import * as catalogue from './generated/catalogue';
import { join } from './generated/widgets';
import { netEvents } from './net';
import { gatherUnheard, learnMessages } from './proto';
import { readS2C } from './proto/generated/readers';
import { writeC2S } from './proto/generated/writers';
import { PanelEvents, PanelNames, useCatalogue } from './ui';
import { registerDialogs } from './widgets/dialogs';
import { registerWidgets } from './widgets/register';

/** How long the other features wait after the home screen has opened, in ms. */
const headStart = 1000;

/** Starts everything that is needed after the login. */
export function registerGame() {
  learnMessages({ readS2C, writeC2S });
  useCatalogue(catalogue);
  join();
  registerWidgets();
  registerDialogs();
  registerFeatures();
  gatherUnheard(true);
  const loadRest = () =>
    timer.once(headStart, () => {
      catalogue.loadFeatures().then(() => gatherUnheard(false), loadRest);
    });
  PanelEvents.onPanelOpen(PanelNames.PanelMain, loadRest, undefined, true);
  // Who may command the server has his tools at hand; nobody else loads them.
  netEvents.on('loginData', () => {
    if (Datas.isDeveloper) import('./devtools').then(({ register }) => register(), log.warn);
  });
}
