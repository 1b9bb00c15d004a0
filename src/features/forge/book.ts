/*
 * Opens two screens of the forge with the data they need, one set made up, the other taken from
 * the player's own pieces.
 */
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataEquip } from '../../data';
import { ProtoData } from '../../proto';
import { openPanel } from '../../ui';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelOfflineEquipAlert() {
    const items = [{ tplId: Config.Data.ConstItemId.YinLiang, count: LongTools.numberToLong(3600) }];
    // Set before the panel opens, whose update reads it: 120 blows make 1200 experience.
    ProtoData.instance.offlineForgingResult = { count: 120, items, equips: [{}, {}, {}] };
    openPanel('PanelOfflineEquipAlert');
  },
  PanelEquipCtrl: () => openPanel('PanelEquipCtrl', (panel) => panel.setData(DataEquip.getNotWearEquip()!, true)),
};
