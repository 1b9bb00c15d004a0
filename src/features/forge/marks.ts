import { LongTools } from '../../app';
import { DataArmor, DataEquip, DataRefine, Datas } from '../../data';
import type { EquipDTO } from '../../proto';
import { madePanel, shownPanel } from '../../ui';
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

const isWaiting = (piece?: EquipDTO) => !!piece && DataEquip.waiting.some(({ id }) => LongTools.equals(id, piece.id));

/** The player looks at a piece, or the server has not heard yet what he wants to do with it. */
export const isDeciding = () => isWaiting(madePanel('PanelEquipCtrl')?.equipData);

/** Nobody decides on a piece that does not wait any more: it was sold unseen, or on a line that broke. */
export function forgetGonePiece() {
  const dialog = shownPanel('PanelEquipCtrl');
  if (dialog?.equipData && !isWaiting(dialog.equipData)) dialog.hide();
}
