import { Config, type ItemRow } from '../../config';
import { ConfigTools, DataItem } from '../../data';
import { type KitObject, type List, root } from '../../kit';
import { openPanel, shownPanel } from '../../ui';
import { type UI_ComCuZhiAbility, UI_ComItemPropertyNormal } from '../../ui/views/Bag';
import { fitList, fitView } from '../fit';

/** Types of items of which the tip tells more. */
const cricket = 12;
const look = 20;

/** The tooltip of an item; it closes at the next touch elsewhere. */
class ItemTip {
  view?: UI_ComItemPropertyNormal;
  private itemId = 0;

  /** With `details` it also tells what a cricket can become, and offers to try a look on. */
  show(anchor: KitObject, item: ItemRow, details = false) {
    this.view ??= this.create();
    const { view } = this;
    const type = details ? item.type : 0;
    this.itemId = item.id;
    view.ldIcon.component.setItemId(item.id);
    if (type === look) view.c_role_to_yes();
    else view.c_role_to_no();
    if (type === cricket) {
      view.c_tab_to_cuzhi();
      showRange(view.list, item.id);
    } else view.c_tab_to_ordinary();
    view.tfName.text = item.name;
    if (Config.Data.ConstClient.hideHasNumItemIds.includes(item.id)) view.c_showHasNum_to_no();
    else view.c_showHasNum_to_yes();
    view.tfNum.text = `${DataItem.getItemCountNum(item.id)}`;
    view.tfDesc.text = item.desc;
    view.btnFrom.visible = !!item.from.length && !shownPanel('PanelItemFrom');
    view.c_quality.selectedIndex = item.quality - 1;
    fitView(view, view.g_all);
    root.openPopup(view, anchor);
  }

  hide() {
    if (this.view?.onStage) root.closePopup(this.view);
  }

  dispose() {
    this.hide();
    this.view?.dispose();
    this.view = undefined;
  }

  private create() {
    const view = UI_ComItemPropertyNormal.createInstance();
    view.btnShow.on('click', () => {
      this.hide();
      openPanel('PanelRoleShow', (panel) => panel.setData(this.itemId));
    });
    view.btnFrom.on('click', () => {
      this.hide();
      openPanel('PanelItemFrom', (panel) => panel.setItemId(this.itemId));
    });
    return view;
  }
}

/** One instance for the whole game: there is never a second tooltip open. */
export const itemTip = new ItemTip();

/** Each property of a cricket without a star and with all of them. */
function showRange(list: List, id: number) {
  const { propertyLevelAdd = [], starLevelRange = 0 } = Config.getCricket(id) ?? {};
  const rows = [...propertyLevelAdd].sort(([a], [b]) => a - b);
  list.itemRenderer = (i, row) => {
    const [property, base, perStar] = rows[i];
    (row as UI_ComCuZhiAbility).tfAttr.setVars(
      ConfigTools.getPropertyAddStr(property, Math.round(base)),
      ConfigTools.getPropertyAddStrJustNum(property, Math.round(base + perStar * starLevelRange)),
    );
  };
  list.numItems = rows.length;
  fitList(list);
}
