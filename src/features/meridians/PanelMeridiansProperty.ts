import { CnTools, LongTools } from '../../app';
import { Config, type IdStrPropertyNameRow } from '../../config';
import { ConfigTools, Datas } from '../../data';
import type { ZhenQiDTO } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelMeridiansProperty } from '../../ui/views/Main';
import { idOf } from './ComMeridiansZhenQi';

/** From this id on, properties are shares in hundredths of a percent. */
const firstShare = 15;

/** What the true qi in the points adds up to, the player's own or another's. */
export class PanelMeridiansProperty extends Dialog<UI_PanelMeridiansProperty> {
  private records: readonly ZhenQiDTO[] = [];

  updateView_mine() {
    this.updateView_others(Datas.allData.zhenQiList);
  }

  updateView_others(records: readonly ZhenQiDTO[] = []) {
    this.records = records;
    this.update();
  }

  override update() {
    const { listPropertyBase, listPropertyFight } = this.panel.body;
    const { IdStrPropertyName: rows } = Config.Data;
    const totals = totalsOf(this.records);
    const base = rows.filter(({ type, showid }) => type === 1 && showid === 1);
    const fight = [
      ...rows.filter(({ type }) => type === 2),
      ...rows.filter(({ type, showid }) => type === 3 && showid === 1),
    ];
    listPropertyBase.itemRenderer = (i, row) => {
      row.tfName.text = base[i].name;
      row.tfValue.text = baseText(base[i], totals.get(base[i].id));
    };
    listPropertyFight.itemRenderer = (i, row) => {
      const { id, name } = fight[i];
      row.tfName.text = name;
      row.tfValue.text = ConfigTools.getPropertyAddStr(id, totals.get(id) ?? 0, false, false);
    };
    listPropertyBase.numItems = base.length;
    listPropertyFight.numItems = fight.length;
  }
}

function totalsOf(records: readonly ZhenQiDTO[]) {
  const totals = new Map<number, number>();
  for (const { pulseId, position, mainAttrList, attrList = [] } of records) {
    if (!pulseId || !position) continue;
    for (const attribute of mainAttrList ? [mainAttrList, ...attrList] : attrList)
      totals.set(idOf(attribute), (totals.get(idOf(attribute)) ?? 0) + LongTools.toNumber(attribute.addValue));
  }
  return totals;
}

function baseText({ id }: IdStrPropertyNameRow, total?: number) {
  if (id >= firstShare) return `${((total ?? 0) / 100).toFixed(2)}%`;
  return total === undefined ? '0.00' : CnTools.formatNum(total);
}
