/*
 * Lets the player choose with a slider how many of an item he gives, sends that number and closes
 * when it is answered. `setData` has to come before the rest: it stores the item and the count
 * held, which `lookAgain` compares with the bag whenever items change.
 */
import type { ItemRow } from '../../../config';
import { DataItem } from '../../../data';
import { ask, netEvents } from '../../../net';
import { Dialog } from '../../../ui';
import type { UI_PanelShiWangJuanXian } from '../../../ui/views/ShiWang';
import { connectSlider, setMost } from '../../../widgets/item/howMany';
import { showItemName } from '../../../widgets/item/itemName';

/** How many threads the player gives. */
export class PanelShiWangJuanXian extends Dialog<UI_PanelShiWangJuanXian> {
  private item!: ItemRow;
  /**
   * The count at the last draw; a different one in the bag means that the slider is out of date.
   */
  private held = 0;

  protected override onInit() {
    const { body } = this.panel;
    const { btnUse, btnMax, sliderNum } = body;
    connectSlider(this, body, () => this.showChosen());
    this.addStageClick(btnMax, () => {
      sliderNum.value = sliderNum.max;
      this.showChosen();
    });
    this.addStageClick(btnUse, async () => {
      // Nothing is sent for 0, and without an answer the panel stays open with the choice.
      if (sliderNum.value && (await ask(btnUse, 'lionKingDonate', 2, sliderNum.value))) this.close();
    });
    // While the button is at work its own handler decides whether to close, so the change of items
    // is left alone.
    this.addStageEvent(netEvents, 'items', () => btnUse.isAtWork || this.lookAgain());
    this.goWithScreen();
  }

  /** Some may have been given by a request whose answer came late, or got lost. */
  override lookAgain() {
    const count = DataItem.getItemCountNum(this.item.id);
    // With 10 held and 4 chosen, a rise to 12 keeps the 4, while a fall to 7 starts again at 1. An
    // unchanged count leaves the slider as it is.
    if (!count) this.close();
    else if (count !== this.held) this.setData(this.item, count > this.held);
  }

  setData(item: ItemRow, keepsChoice = false) {
    this.item = item;
    const { ldIcon, tfName, tfDesc, sliderNum } = this.panel.body;
    const count = DataItem.getItemCountNum(item.id);
    this.held = count;
    ldIcon.component.setData(item.id, count);
    showItemName(tfName, item, 'paper');
    tfDesc.text = item.desc;
    sliderNum.tfChipHaveNum.text = `${count}`;
    // The old choice is read here before the slider gets its new limit; a choice of 0 becomes 1.
    setMost(sliderNum, count, (keepsChoice && sliderNum.value) || 1);
    this.showChosen();
  }

  private showChosen() {
    const { sliderNum } = this.panel.body;
    sliderNum.tfUseChipNum.text = `${sliderNum.value}`;
  }
}
