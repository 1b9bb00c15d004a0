import { LongTools } from '../../app';
import { DataArmor, DataEquip, DataRefine, Datas } from '../../data';
import { shownPanel } from '../../ui';
import { benches } from '../../widgets/homeDot';
import { PanelMainIns } from '../main/home/PanelMainIns';
import { ForgeHandlerData, ForgeState } from './auto/ForgeHandlerData';

const pageOf = (isSo: boolean) => (isSo ? 'yes' : 'no');

/** Something in the forge waits for the player. */
export const hasWork = () =>
  DataEquip.canForgeUpgrade() ||
  DataRefine.hasWork ||
  DataArmor.hasWork ||
  (ForgeHandlerData.instance.nowState === ForgeState.Stop && DataEquip.hasNeedCtrlEquip);

/** On every bench the mark of new pieces, and whether their store is full; in the forge what can be made better. */
export function showForgeMarks() {
  if (!Datas.role) return;
  const marks = [DataEquip.hasNeedCtrlEquip, DataEquip.equipBagEmptyPosNum < 1].map(pageOf);
  for (const bench of benches()) {
    [bench.c_Equip.page, bench.c_max.page] = marks;
    if (bench.c_Equip_is_yes) bench.component.sureHasEquipAni();
  }
  PanelMainIns.updater?.updateForgeBtn();
  const forge = shownPanel('PanelForgeEquip');
  forge?.updateExpAndProp();
  forge?.updateRedPoints();
}

/** Nobody decides on a piece that does not wait any more: it was sold or worn on a line that broke. */
export function forgetGonePiece() {
  const dialog = shownPanel('PanelEquipCtrl');
  const id = dialog?.equipData?.id;
  if (id && !DataEquip.waiting.some((piece) => LongTools.equals(piece.id, id))) dialog.hide();
}
