import { questions } from '../net';
import { openPanel, type PanelKey, PanelManager, refreshPanel, shownPanel } from '../ui';

/** For replies: opens screen `key`, or redraws it; not when the player has left the screen `hall` that asked. */
export function present(key: PanelKey, hall: PanelKey) {
  const place = shownPanel(hall);
  if (shownPanel(key)) refreshPanel(key);
  else if (place?.onTop && !questions.isPassedOver(place)) openPanel(key);
}

/**
 * Opens a screen when the reply to its request has come, unless the player has tapped to open another one meanwhile.
 */
export async function openAfter<Reply>(answer: Promise<Reply | undefined>, open: (reply: Reply) => void) {
  const isWanted = PanelManager.choose();
  const reply = await answer;
  if (reply && isWanted()) open(reply);
}
