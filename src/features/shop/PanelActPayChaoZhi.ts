/*
 * Fills one of two lists, as the page of c_tab tells: the ready packs, which this dialog draws
 * itself, or those of one's own choice, which it leaves to an OwnChoice on listZiXuan. Turning the
 * page simply runs update, which fills the list in view and renews the red hints on the tabs in
 * both cases. The two clocks show what is left of the server's day and are set by the tick that
 * onShown starts.
 */
import { Const } from '../../config';
import { PayTools, ServerTime } from '../../data';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelActPayChaoZhi } from '../../ui/views/Activity';
import { type Pack, packsOf, takePack, wasBoughtToday } from '../../widgets/event/packs';
import { drawDrawer, OwnChoice } from './OwnChoice';

/** The mall's cabinet: packs for money, and on the second page those that the player completes himself. */
export class PanelActPayChaoZhi extends Dialog<UI_PanelActPayChaoZhi> {
  private packs: Pack[] = [];
  private choice!: OwnChoice;

  protected override onInit() {
    const { c_tab, listChaoZhi, listZiXuan } = this.panel.body;
    listChaoZhi.itemRenderer = (i, row) => ListRender.render_UI_ComFundIcon(row.list, drawDrawer(row, this.packs[i]));
    this.choice = new OwnChoice(this, listZiXuan);
    this.addStageChanged(c_tab, () => this.update());
    this.addStageListItemClick(listChaoZhi, (row, { initiator }) => {
      // The initiator is the part of the row that was tapped; a tap beside the button buys nothing
      // here.
      if (initiator === row.btnBuy) takePack(row.btnBuy, row.data);
    });
  }

  protected override onShown() {
    super.onShown();
    this.tick('time', () => this.countDown());
  }

  override update() {
    const { c_tab_is_ZiXuan, listChaoZhi, tabYuanBao, tabCaoZhi, tabZiXuan } = this.panel.body;
    if (c_tab_is_ZiXuan) this.choice.update();
    else {
      // The packs must be in place before numItems is set, since the renderer looks them up by the
      // row's index.
      this.packs = packsOf(4, Const.shopItemsIds.ChaoZhiFree, wasBoughtToday);
      listChaoZhi.numItems = this.packs.length;
    }
    tabYuanBao.component.updateRed();
    tabCaoZhi.c_hint.page = PayTools.hasRedChaoZhi ? 'yes' : 'no';
    tabZiXuan.c_hint.page = PayTools.hasRedZiXuan ? 'yes' : 'no';
  }

  private countDown() {
    const { tfTime, tfZiXuanTime } = this.panel.body;
    for (const text of [tfTime, tfZiXuanTime]) text.setVars(ServerTime.getDayRemainTimeHHmmss());
  }

  /** It opens again on the page where the player left it. */
  protected override close() {
    this.hide();
  }
}
