/*
 * Adds up the attributes of the qi that lies in points and shows the sums in a basic and a
 * fighting list. The caller chooses whose records are counted, and they are kept so that update
 * can draw them again.
 */
import { LongTools } from '../../app';
import { ConfigTools, Datas } from '../../data';
import type { ZhenQiDTO } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelMeridiansProperty } from '../../ui/views/Main';
import { basics, basicText, fighting, fillProperties } from '../../widgets/properties';
import { idOf } from './ComMeridiansZhenQi';

/** What the true qi in the points adds up to, the player's own or another's. */
export class PanelMeridiansProperty extends Dialog<UI_PanelMeridiansProperty> {
  private records: readonly ZhenQiDTO[] = [];

  updateView_mine() {
    // The whole collection may be passed, because totalsOf leaves out what lies in no point.
    this.updateView_others(Datas.allData.zhenQiList);
  }

  updateView_others(records: readonly ZhenQiDTO[] = []) {
    // Stored before update, which reads the field and takes no argument.
    this.records = records;
    this.update();
  }

  override update() {
    const { listPropertyBase, listPropertyFight } = this.panel.body;
    const totals = totalsOf(this.records);
    fillProperties(listPropertyBase, basics, (id, row) => row.tfValue.setVars(basicText(id, totals.get(id))));
    fillProperties(listPropertyFight, fighting, (id, row) =>
      row.tfValue.setVars(ConfigTools.getPropertyAddStr(id, totals.get(id) ?? 0, false, false)),
    );
  }
}

function totalsOf(records: readonly ZhenQiDTO[]) {
  const totals = new Map<number, number>();
  for (const { pulseId, position, mainAttrList, attrList = [] } of records) {
    // Stored qi has no channel or position and adds nothing.
    if (!pulseId || !position) continue;
    // Main and further attributes go into one sum per property: a main 10 and a further 5 of the
    // same property give 15.
    for (const attribute of mainAttrList ? [mainAttrList, ...attrList] : attrList)
      totals.set(idOf(attribute), (totals.get(idOf(attribute)) ?? 0) + LongTools.toNumber(attribute.addValue));
  }
  return totals;
}
