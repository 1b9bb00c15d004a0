import { Config } from '../../config';
import { ConfigTools } from '../../data';
import { log } from '../../engine';
import { Dialog } from '../../ui';
import type { UI_ComDataInfo, UI_PanelRolePropertyInfo } from '../../ui/views/Common';
import { fitWindowToList } from '../fit';

/** Room for the words that stand in place of the properties. */
const emptyHeight = 120;

/** What properties add up to, by their names. */
export class PanelRolePropertyInfo extends Dialog<UI_PanelRolePropertyInfo> {
  private _arrList: readonly (readonly number[])[] = [];

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    body.list.itemRenderer = (i, row) => this.drawRow(row, this._arrList[i]);
  }

  /** Pairs of property id and value. */
  setData(properties: readonly (readonly number[])[]) {
    const { body } = this.panel;
    this._arrList = properties;
    body.list.numItems = properties.length;
    body.tfEmpty.visible = !properties.length;
    fitWindowToList(body, body.list, emptyHeight);
  }

  private drawRow(row: UI_ComDataInfo, [id, exact]: readonly number[]) {
    const property = Config.getIdStrPropertyName(id);
    if (!property) log.warn('找不到属性名称:', id);
    row.tfName.text = property?.name ?? '';
    row.tfValue.text = property ? ConfigTools.getPropertyAddStrJustNum(id, Math.round(exact)) : '';
  }
}
