/*
 * Keeps a counter for each thing in the box and sends the counters together when the player
 * confirms. setData() resets or keeps them and has the rows drawn; each row passes its buttons and
 * typed number to one function that holds the sum within the boxes owned. After each change the
 * total and the state of the panel are brought up to date.
 */
import { Config, type ItemRow } from '../../config';
import { DataItem, Datas, DatasExtKungfu } from '../../data';
import { ask } from '../../net';
import type { UI_ComItemNumChoose, UI_PanelItemPerpertyChoose } from '../../ui/views/Bag';
import { fitWindowToList } from '../../widgets/fit';
import { stepWhileHeld } from '../../widgets/item/howMany';
import { itemType } from '../../widgets/item/inform';
import { showItemName } from '../../widgets/item/itemName';
import { UseDialog } from './UseDialog';

/** Opens boxes of which the player chooses the contents: one thing for each box. */
export class PanelItemPerpertyChoose extends UseDialog<UI_PanelItemPerpertyChoose> {
  /** How many boxes there are. */
  itemTotal = 0;
  /** How often each thing in the box was chosen. */
  private chosen: number[] = [];
  /**
   * Filled by the rows as they are drawn, two for each drawing.
   */
  private stops: (() => void)[] = [];

  protected override onInit() {
    super.onInit();
    const { list, btnUse } = this.panel.body;
    list.itemRenderer = (i, row) => this.drawRow(row, i);
    // A button held down must not go on counting while the list moves.
    this.addStageEvent(list, 'scroll', () => {
      for (const stop of this.stops) stop();
    });
    this.useBy(btnUse, () => {
      // The key is the position in the box's data, not an item id, and things chosen zero times
      // are sent too.
      const chosen = this.chosen.map((val, key) => ({ key, val }));
      return this.choosedNum ? ask(btnUse, 'itemUse2', this.conf.id, chosen) : undefined;
    });
  }

  get choosedNum() {
    return this.chosen.reduce((sum, count) => sum + count, 0);
  }

  override setData(conf: ItemRow, keepsChoice = false) {
    super.setData(conf);
    const { body } = this.panel;
    this.itemTotal = DataItem.getItemCountNum(conf.id);
    // A kept choice must still fit: with 5 chosen and 4 boxes left, all counters go back to zero.
    // Counters go by position, so keeping them makes sense for the same box only.
    if (!keepsChoice || this.choosedNum > this.itemTotal) this.chosen = conf.data.map(() => 0);
    // Emptied before the list is filled, because drawing the rows adds new entries.
    this.stops = [];
    body.ldIcon.component.setItem_justID(conf.id);
    showItemName(body.tfName, conf, 'paper');
    body.tfDesc.text = conf.desc;
    body.list.numItems = conf.data.length;
    this.showTotal();
    fitWindowToList(body, body.list);
  }

  private drawRow(row: UI_ComItemNumChoose, i: number) {
    const [id, count] = this.conf.data[i];
    const item = Config.getItem(id);
    row.comIcon.comItem.component.setData(id, count);
    row.comIcon.comItem.c_num.page = count > 1 ? 'show' : 'hide';
    showItemName(row.comIcon.tfName, item);
    row.c_learn.page = knowledgeOf(id);
    row.c_have.page = item?.type === itemType.cricket && isOwned(id) ? 'yes' : 'no';
    row.tfNum.text = `${this.chosen[i]}`;
    // Limits a row to what the others leave: with 5 boxes and 3 chosen elsewhere, a wish for 4
    // becomes 2, and one below zero becomes 0.
    const choose = (wanted: number) => {
      const others = this.choosedNum - this.chosen[i];
      this.chosen[i] = Math.max(0, Math.min(wanted, this.itemTotal - others));
      row.tfNum.text = `${this.chosen[i]}`;
      this.showTotal();
    };
    this.stops.push(
      stepWhileHeld(this, row.btnAdd, () => choose(this.chosen[i] + 1)),
      stepWhileHeld(this, row.btnCut, () => choose(this.chosen[i] - 1)),
    );
    // A typed 2.7 counts as 2, and text that is no number as 0.
    this.addStageEvent(row.tfNum, 'inputEnded', () => choose(Math.trunc(Number(row.tfNum.text)) || 0));
  }

  private showTotal() {
    const { tfAllChooseInfo, c_state } = this.panel.body;
    tfAllChooseInfo.text = `${this.choosedNum}/${this.itemTotal}`;
    c_state.page = this.choosedNum ? 'yes' : 'no';
  }
}

/** Of the art that the pages belong to: once it has its highest rank, more of them are of no use. */
function knowledgeOf(page: number) {
  // A thing that no art needs for its ranks gives 'no', like an art not yet learned.
  const art = Config.Data.KungFu.find(({ multiLevelUpNeedPropId }) => multiLevelUpNeedPropId === page);
  if (!art || !DatasExtKungfu.isKungfuLearned(art.id)) return 'no';
  return DatasExtKungfu.isKungfuMaxRank(art.id) ? 'full' : 'yes';
}

const isOwned = (cricket: number) => Datas.allData.userCricketInfo.some(({ cricketId }) => cricketId === cricket);
