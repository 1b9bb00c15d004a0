/*
 * Lets the player fill the places of one pack from a pool of awards. setData loads the saved
 * choice and the pool, update draws both lists, and each tap changes the local choice until btnYes
 * sends it. Both lists are matched by index, so their rows must stay in the order of chosen and
 * pool.
 */
import { Config, type DiyAwardsPoolRow } from '../../config';
import { PayTools } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActDiyItemChoose } from '../../ui/views/Activity';

/** A place with nothing in it. */
const empty = -1;

/** The player chooses what goes into a pack. */
export class PanelActDiyItemChoose extends Dialog<UI_PanelActDiyItemChoose> {
  private paymentId = 0;
  /** Rows of `DiyAwardsPool`, one for each place. */
  private chosen: number[] = [];
  private pool: DiyAwardsPoolRow[] = [];
  /**
   * Index in chosen of the marked place, whose item is described below the lists.
   */
  private current = 0;
  /** What comes next goes there when every place is taken: the first one, unless the player has tapped another. */
  private next = 0;

  protected override onInit() {
    const { listChoosed, listItems, btnYes, btnNo } = this.panel.body;
    this.addStageListItemClick(listChoosed, (row) => {
      this.current = this.next = listChoosed.rows().indexOf(row);
      this.mark();
    });
    this.addStageListItemClick(listItems, (row) => this.choose(this.pool[listItems.rows().indexOf(row)].id));
    this.addStageClick(btnNo, () => this.close());
    this.addStageClick(btnYes, async () => {
      // Empty places are left out, so [5, -1, 8] is sent as [5, 8]. The panel stays open when the
      // request does not succeed.
      const wanted = this.chosen.filter((id) => id !== empty);
      if (await ask(btnYes, 'optionalSelect', this.paymentId, wanted)) this.close();
    });
    this.goWithScreen();
  }

  setData(paymentId: number) {
    const [type] = Config.getpayment(paymentId)?.diyAwards ?? [];
    this.paymentId = paymentId;
    this.chosen = PayTools.getPaymentSelectedIds(paymentId);
    // A row without a limit is open to everyone; otherwise its first rule decides. An unknown
    // payment has no type and leaves the pool empty.
    this.pool = Config.Data.DiyAwardsPool.filter(
      ({ typeId, limit }) => typeId === type && (!limit.length || PayTools.isLimitByRule(limit[0])),
    );
    // Starts at the first empty place, or at the first place when all are taken.
    this.current = Math.max(this.chosen.indexOf(empty), 0);
    this.next = 0;
  }

  override update() {
    const { listChoosed, listItems } = this.panel.body;
    const awards = this.chosen.map((id) => Config.getDiyAwardsPool(id)?.award ?? [empty, 1]);
    ListRender.render_UI_ComItemIcon(listChoosed, awards);
    ListRender.render_UI_ComItemIcon(
      listItems,
      this.pool.map(({ award }) => award),
    );
    for (const { component } of [...listChoosed.rows(), ...listItems.rows()]) component.clickTipAble = false;
    this.mark();
  }

  /** A second tap puts it back. */
  private choose(id: number) {
    const known = this.chosen.indexOf(id);
    const free = this.chosen.indexOf(empty);
    // An award already chosen is found first, then an empty place, then next. With [5, 8] full and
    // the second place tapped, choosing 9 gives [5, 9]; tapping 9 again gives [5, -1].
    this.current = known >= 0 ? known : free >= 0 ? free : this.next;
    this.chosen[this.current] = known < 0 ? id : empty;
    this.next = 0;
    this.update();
  }

  private mark() {
    const { listChoosed, listItems, tfName, tfDesc } = this.panel.body;
    for (const [i, icon] of listChoosed.rows().entries()) icon.c_choose.page = i === this.current ? 'yes' : 'no';
    for (const [i, icon] of listItems.rows().entries())
      icon.c_award.page = this.chosen.includes(this.pool[i].id) ? 'yes' : 'no';
    const [item] = Config.getDiyAwardsPool(this.chosen[this.current])?.award ?? [];
    // An empty place finds no award, so the default texts invite the player to fill it.
    const { name = '尚空一格', desc = '在柜上点选一件，放进这一格。' } = Config.getItem(item ?? empty) ?? {};
    tfName.text = name;
    tfDesc.text = desc;
  }
}
