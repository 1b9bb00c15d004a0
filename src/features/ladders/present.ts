import { openPanel, type PanelKey, refreshPanel, shownPanel } from '../../ui';

/** Opens what a reply was asked for, or draws it anew. */
export function present(key: PanelKey) {
  if (shownPanel(key)) refreshPanel(key);
  else openPanel(key);
}
