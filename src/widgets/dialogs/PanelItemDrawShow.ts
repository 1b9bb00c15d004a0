/*
 * Presents a single item by icon and name, with an animation on top for one particular id. A tap
 * on the background closes it.
 */
import { App } from '../../app';
import { Config } from '../../config';
import { root } from '../../kit';
import { BasePanel, SpineResLoad } from '../../ui';
import type { UI_PanelItemDrawShow } from '../../ui/views/Common';
import { showItemName } from '../item/itemName';

/** A special item shows itself; some have a scene of their own. */
export class PanelItemDrawShow extends BasePanel<UI_PanelItemDrawShow> {
  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.comBg, () => this.hide());
  }

  setItemId(itemId: number) {
    const { comAni, comItem, tfName } = this.panel.body;
    comItem.component.setItem_justID(itemId);
    showItemName(tfName, Config.getItem(itemId));
    // Set on every call, so an ordinary item shown later in the same panel hides the scene again.
    comAni.visible = itemId === Config.Data.ConstItemId.ZhongQiu2024;
    if (comAni.visible)
      SpineResLoad.loadSpine(App.resItemAni, 'Fx_ui_huodong2024zhongq', (data) => {
        // Runs when the skeleton has been loaded; playing has to wait for its data.
        comAni.component.setData(data);
        comAni.component.play('start', false, 1);
      });
    root.lockClick(1);
  }
}
