import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelMeridiansProperty: () => openPanel('PanelMeridiansProperty', (totals) => totals.updateView_mine()),
};
