/*
 * The slider counts whole things, while the server is asked in chips. setData() works out how many
 * can be made and sets the slider, and the cost shown and sent is derived from its value.
 */
import type { ItemRow } from '../../config';
import { DataItem, usesLeft } from '../../data';
import { ask } from '../../net';
import type { UI_PanelItemPerpertyCombine } from '../../ui/views/Bag';
import { connectSlider, mostAtOnce, setMost } from '../../widgets/item/howMany';
import { showItemName } from '../../widgets/item/itemName';
import { chipsNeeded } from './bag';
import { UseDialog } from './UseDialog';

/** Makes whole things out of chips. */
export class PanelItemPerpertyCombine extends UseDialog<UI_PanelItemPerpertyCombine> {
  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    connectSlider(this, body, () => this.showCost());
    this.useBy(body.btnUse, () =>
      body.sliderNum.value ? ask(body.btnUse, 'itemUse', this.conf.chipId, this.cost) : undefined,
    );
  }

  /**
   * The item shown is the whole thing, but what gets used up is its chip.
   */
  protected override get usedId() {
    return this.conf.chipId;
  }

  /** In chips. */
  private get cost() {
    return this.panel.body.sliderNum.value * chipsNeeded(this.conf.chipId);
  }

  override setData(conf: ItemRow, keepsChoice = false) {
    super.setData(conf);
    const { body } = this.panel;
    const { chipId } = conf;
    // The cap for one request applies to chips, before the division: 25 chips at 10 each make 2.
    const enough = Math.floor(Math.min(DataItem.getItemCountNum(chipId), mostAtOnce) / chipsNeeded(chipId));
    const most = Math.min(enough, usesLeft(conf.id));
    body.ldIcon.component.setItem_justID(conf.id);
    showItemName(body.tfName, conf, 'paper');
    body.tfDesc.text = conf.desc;
    body.ldIconHave.component.setItem_justID(chipId);
    body.c_have.page = most ? 'yes' : 'no';
    for (const control of [body.btnAdd, body.btnCut, body.btnUse]) control.enabled = !!most;
    body.sliderNum.touchable = !!most;
    // If nothing can be made, the slider has a maximum of 1 but stands at 0, so the cost is 0 and
    // no request goes out.
    setMost(body.sliderNum, most || 1, most && ((keepsChoice && body.sliderNum.value) || 1));
    this.showCost();
  }

  private showCost() {
    const { sliderNum, tfHave, tfMake } = this.panel.body;
    const { chipId } = this.conf;
    const held = DataItem.getItemCountNum(chipId);
    sliderNum.tfChipHaveNum.text = `${held}`;
    sliderNum.tfUseChipNum.text = `${this.cost}`;
    tfMake.setVars(sliderNum.value);
    // At zero the price of a single thing is shown instead of 0.
    tfHave.setVars(held, this.cost || chipsNeeded(chipId));
  }
}
