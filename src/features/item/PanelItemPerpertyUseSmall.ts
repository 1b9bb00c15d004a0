import type { ItemRow } from '../../config';
import { DataItem } from '../../data';
import { ask, netEvents, questions } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelItemPerpertyUseSmall } from '../../ui/views/Bag';
import { connectSlider, setMost } from '../../widgets/item/howMany';
import { showItemName } from '../../widgets/item/itemName';

/** Uses up some of an item, and is gone as soon as the server is asked. */
export class PanelItemPerpertyUseSmall extends Dialog<UI_PanelItemPerpertyUseSmall> {
  conf!: ItemRow;

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    const { btnUse, btnMax, sliderNum } = body;
    connectSlider(this, body);
    this.addStageClick(btnMax, () => {
      sliderNum.value = sliderNum.max;
    });
    this.addStageClick(btnUse, () => {
      if (!sliderNum.value) return;
      // Not closed where this use has to wait for another one.
      const isFree = !questions.isAsked('itemUse');
      ask(btnUse, 'itemUse', this.conf.id, sliderNum.value);
      if (isFree) this.close();
    });
    this.addStageEvent(netEvents, 'items', () => this.lookAgain());
    this.goWithScreen();
  }

  /** The use that has closed it may be answered after it was opened anew. */
  override lookAgain() {
    if (DataItem.getItemCountNum(this.conf.id) !== this.panel.body.sliderNum.max) this.setData(this.conf);
  }

  setData(conf: ItemRow) {
    this.conf = conf;
    const { ldIcon, tfName, tfDesc, sliderNum } = this.panel.body;
    const count = DataItem.getItemCountNum(conf.id);
    ldIcon.component.setData(conf.id, count);
    showItemName(tfName, conf, 'paper');
    tfDesc.text = conf.desc;
    setMost(sliderNum, count, count);
  }
}
