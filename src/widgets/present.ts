import { questions } from '../net';
import { openPanel, type PanelKey, PanelManager, refreshPanel, shownPanel } from '../ui';

/** Opens what a reply was asked for in a hall, or draws it anew. Whoever has gone on from there is not disturbed. */
export function present(key: PanelKey, hall: PanelKey) {
  const place = shownPanel(hall);
  if (shownPanel(key)) refreshPanel(key);
  else if (place?.onTop && !questions.isPassedOver(place)) openPanel(key);
}

/** Opens what the player has tapped for when the answer is there, unless he has tapped to see something else by then. */
export async function openAfter<Reply>(answer: Promise<Reply | undefined>, open: (reply: Reply) => void) {
  const isWanted = PanelManager.choose();
  const reply = await answer;
  if (reply && isWanted()) open(reply);
}
