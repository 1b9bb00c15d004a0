import { DataEquip } from '../../data';
import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelEquipCtrl: () => openPanel('PanelEquipCtrl', (panel) => panel.setData(DataEquip.getNotWearEquip()!, true)),
};
