/*
 * Draws the sign-in lanterns from the login count and the last day taken, and signs in when a lit
 * one is tapped. The list and the separate last lantern share `light` and `draw`, so both follow
 * the same states.
 */
import { Config, type SevendaysNoviceSignRow } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import { BasePanel, ListRender, PanelManager } from '../../ui';
import type { UI_ComWeekAward, UI_PanelActWeekAward } from '../../ui/views/Activity';

/** A lantern for each of the first seven days. */
export class PanelActWeekAward extends BasePanel<UI_PanelActWeekAward> {
  protected override onInit() {
    const { comBg, body } = this.panel;
    this.addStageClickBeside(comBg, () => PanelManager.disposePanelByKey('PanelActWeekAward'));
    this.addStageListItemClick(body.list, (night) => this.light(night));
    this.addStageClick(body.item_last, () => this.light(body.item_last));
  }

  private light(night: UI_ComWeekAward) {
    // The request names no day: each lantern that can be lit sends the same one.
    if (night.c_canGet_is_yes) ask(night, 'sevenDaySign');
  }

  override update() {
    const { list, item_last } = this.panel.body;
    const days = Config.Data.SevendaysNoviceSign;
    for (const [i, night] of list.rows().entries()) if (days[i]) this.draw(night, days[i]);
    this.draw(item_last, days.at(-1)!);
  }

  private draw(night: UI_ComWeekAward, { id, awards }: SevendaysNoviceSignRow) {
    const { totalLogin, sevenDayId } = Datas.numRecord;
    ListRender.render_UI_ComFundIcon(night.list, awards);
    // With `totalLogin` 3 and `sevenDayId` 2, days 1 and 2 are taken, day 3 can be lit and day 4
    // is still shut. The lines below read this page back, so it is set first.
    night.c_canGet.page = totalLogin < id ? 'no' : sevenDayId >= id ? 'geted' : 'yes';
    // A tap on the gift of a lantern that can be lit lights it.
    night.list.touchable = !night.c_canGet_is_yes;
    for (const cell of night.list.rows()) cell.c_award.page = night.c_canGet_is_geted ? 'yes' : 'no';
  }
}
