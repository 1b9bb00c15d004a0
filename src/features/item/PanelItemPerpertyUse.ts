/*
 * Lists the contents of a box, best quality first, and lets a slider set how many boxes to open
 * with one request. setData() sorts the contents before the list draws from them, and sets the
 * slider to the number owned.
 */
import { Config, type ItemRow } from '../../config';
import { DataItem } from '../../data';
import { ask } from '../../net';
import type { UI_PanelItemPerpertyUse } from '../../ui/views/Bag';
import { fitWindowToList } from '../../widgets/fit';
import { connectSlider, setMost } from '../../widgets/item/howMany';
import { itemType } from '../../widgets/item/inform';
import { showItemName } from '../../widgets/item/itemName';
import { UseDialog } from './UseDialog';

/**
 * An item missing from the config counts as quality 0.
 */
const qualityOf = ([id]: readonly number[]) => Config.getItem(id)?.quality ?? 0;

/** Opens as many boxes as the player likes at once, and shows what one of them holds. */
export class PanelItemPerpertyUse extends UseDialog<UI_PanelItemPerpertyUse> {
  private contents: readonly (readonly number[])[] = [];

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    connectSlider(this, body);
    body.sliderNum.c_tab.selectedIndex = 1;
    body.list.itemRenderer = (i, row) => {
      const [id, count] = this.contents[i];
      // An id that the config does not know is drawn as -1.
      row.component.setData(Config.getItem(id) ? id : -1, count);
      row.comIcon.c_num.page = count > 1 ? 'show' : 'hide';
    };
    this.useBy(body.btnUse, () => {
      const { value } = body.sliderNum;
      // With the slider at zero nothing is asked.
      return value ? ask(body.btnUse, 'itemUse', this.conf.id, value) : undefined;
    });
  }

  override setData(conf: ItemRow, keepsChoice = false) {
    super.setData(conf);
    const { body } = this.panel;
    const count = DataItem.getItemCountNum(conf.id);
    body.ldIcon.component.setData(conf.id, count);
    showItemName(body.tfName, conf, 'paper');
    body.tfDesc.text = conf.desc;
    body.c_kind.page = conf.type === itemType.openedBox ? 'lot' : 'all';
    // Sorted as a copy, since sort() works in place and would reorder the config's own row.
    this.contents = [...conf.data].sort((a, b) => qualityOf(b) - qualityOf(a));
    body.list.numItems = this.contents.length;
    // Starts at all boxes; a kept choice of zero also falls back to that.
    setMost(body.sliderNum, count, (keepsChoice && body.sliderNum.value) || count);
    body.c_count.page = count > 1 ? 'many' : 'one';
    // Drops can be looked into before they are held.
    body.btnUse.enabled = !!count;
    fitWindowToList(body, body.list);
  }
}
