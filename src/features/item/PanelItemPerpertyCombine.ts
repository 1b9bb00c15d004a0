import type { ItemRow } from '../../config';
import { DataItem } from '../../data';
import { netEvents } from '../../net';
import { Dialog } from '../../ui';
import type { UI_PanelItemPerpertyCombine } from '../../ui/views/Bag';
import { connectSlider, mostAtOnce, setMost } from '../../widgets/item/howMany';
import { showItemName } from '../../widgets/item/itemName';
import { chipsNeeded } from './bag';
import { use } from './use';

/** Makes whole things out of chips. */
export class PanelItemPerpertyCombine extends Dialog<UI_PanelItemPerpertyCombine> {
  conf!: ItemRow;

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    connectSlider(this, body, () => this.showCost());
    this.addStageClick(body.btnUse, async () => {
      if (!body.sliderNum.value) return;
      if (await use(body.btnUse, this.conf.chipId, this.cost)) this.close();
      else if (this.onStage) this.lookAgain();
    });
    this.addStageEvent(netEvents, 'items', () => body.btnUse.isAtWork || this.lookAgain());
  }

  /** In chips. */
  private get cost() {
    return this.panel.body.sliderNum.value * chipsNeeded(this.conf.chipId);
  }

  /** Pieces may have been joined by a request whose answer got lost. */
  override lookAgain() {
    if (`${DataItem.getItemCountNum(this.conf.chipId)}` !== this.panel.body.sliderNum.tfChipHaveNum.text)
      this.setData(this.conf);
  }

  setData(conf: ItemRow) {
    this.conf = conf;
    const { body } = this.panel;
    const { chipId } = conf;
    const most = Math.floor(Math.min(DataItem.getItemCountNum(chipId), mostAtOnce) / chipsNeeded(chipId));
    body.ldIcon.component.setItem_justID(conf.id);
    showItemName(body.tfName, conf, 'paper');
    body.tfDesc.text = conf.desc;
    body.ldIconHave.component.setItem_justID(chipId);
    body.c_have.page = most ? 'yes' : 'no';
    for (const control of [body.btnAdd, body.btnCut, body.btnUse]) control.enabled = !!most;
    body.sliderNum.touchable = !!most;
    setMost(body.sliderNum, most || 1, most ? 1 : 0);
    this.showCost();
  }

  private showCost() {
    const { sliderNum, tfHave, tfMake } = this.panel.body;
    const { chipId } = this.conf;
    const held = DataItem.getItemCountNum(chipId);
    sliderNum.tfChipHaveNum.text = `${held}`;
    sliderNum.tfUseChipNum.text = `${this.cost}`;
    tfMake.setVars(sliderNum.value);
    tfHave.setVars(held, this.cost || chipsNeeded(chipId));
  }
}
