import { timer } from './engine';
import { registerFeatures } from './generated/atHome';
import * as catalogue from './generated/catalogue';
import { join } from './generated/widgets';
import { gatherUnheard } from './proto';
import { PanelEvents, PanelNames, useCatalogue } from './ui';
import { registerDialogs } from './widgets/dialogs';
import { registerWidgets } from './widgets/register';

/** Home comes first, so long. */
const headStart = 1000;

/** All that lies behind the login. */
export function registerGame() {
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
}
