import { openPanel, type PanelKey, refreshPanel, shownPanel } from '../ui';

/** Opens what a reply was asked for in a hall, or draws it anew. Whoever has gone on from there is not disturbed. */
export function present(key: PanelKey, hall: PanelKey) {
  if (shownPanel(key)) refreshPanel(key);
  else if (shownPanel(hall)?.onTop) openPanel(key);
}
