/*
 * Draws one item with its icon, name and description, and under them the id and count pairs of its
 * `data`.
 */
import { Config, type ItemRow } from '../../config';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelContents } from '../../ui/views/Common';
import { fitWindowToList } from '../fit';
import { showItemName } from '../item/itemName';

/** What is in a box. */
export class PanelContents extends Dialog<UI_PanelContents> {
  itemId = 0;
  itemNum = 0;
  conf: ItemRow | null = null;

  setData(itemId: number, itemNum: number) {
    this.itemId = itemId;
    this.itemNum = itemNum;
    this.update();
  }

  override update() {
    const { body } = this.panel;
    this.conf = Config.getItem(this.itemId);
    // An unknown id ends here, so the panel keeps showing what an earlier call has drawn.
    if (!this.conf) return;
    const { desc, data } = this.conf;
    body.ldIcon.component.setData(this.itemId, this.itemNum);
    showItemName(body.tfName, this.conf, 'paper');
    body.tfDesc.setVars(desc);
    ListRender.render_UI_ComItemIcon(
      body.list,
      data.map(([id, count]) => [id, count]),
    );
    // Comes last, as the window is fitted to the list just filled.
    fitWindowToList(body, body.list);
  }
}
