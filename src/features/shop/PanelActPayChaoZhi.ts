import { toast } from '../../app';
import { Config, Const } from '../../config';
import { PayTools, ServerTime } from '../../data';
import { Dialog, ListRender, openPanel } from '../../ui';
import type { UI_PanelActPayChaoZhi } from '../../ui/views/Activity';
import { drawPack, type Pack, packsOf, takePack, wasBoughtToday } from '../../widgets/event/packs';

const { ChaoZhiFree, ZiXuanFree } = Const.shopItemsIds;

/** Here a drawer tells its limit, not what is left of it. */
function drawDrawer(row: Parameters<typeof drawPack>[0], pack: Pack) {
  const goods = drawPack(row, pack);
  if (pack.product) row.tfLimitNum.setVars(pack.product.limit);
  return goods;
}

/** The mall's cabinet: packs for money, and on the second page those that the player completes himself. */
export class PanelActPayChaoZhi extends Dialog<UI_PanelActPayChaoZhi> {
  private packs: Pack[] = [];

  protected override onInit() {
    const { c_tab, listChaoZhi, listZiXuan } = this.panel.body;
    listChaoZhi.itemRenderer = (i, row) => ListRender.render_UI_ComFundIcon(row.list, drawDrawer(row, this.packs[i]));
    listZiXuan.itemRenderer = (i, row) => {
      ListRender.render_UI_ComFundIcon(row.listAwards, drawDrawer(row, this.packs[i]));
      const { id = 0 } = this.packs[i].product ?? {};
      ListRender.render_UI_ComFundIcon(row.listChooseAwards, PayTools.getPaymentSelectedItems(id, true));
      // A tap on what was chosen is one on the choice.
      for (const cell of row.listChooseAwards.children) cell.touchable = false;
    };
    this.addStageChanged(c_tab, () => this.update());
    this.addStageListItemClick(listChaoZhi, (row, { initiator }) => {
      if (initiator === row.btnBuy) takePack(row.btnBuy, row.data);
    });
    this.addStageListItemClick(listZiXuan, (row, { initiator }) => {
      const pack: Pack = row.data;
      const { id } = pack.product ?? {};
      const isComplete = !id || !PayTools.getPaymentSelectedIds(id).includes(-1);
      if (initiator === row.btnBuy && isComplete) takePack(row.btnBuy, pack);
      else if (initiator === row.btnBuy) toast(Config.Data.Lang.actPayNeedChoose);
      else if (initiator === row.listChooseAwards && id && row.c_get_is_no)
        openPanel('PanelActDiyItemChoose', (panel) => panel.setData(id));
    });
  }

  protected override onShown() {
    super.onShown();
    this.tick('time', () => this.countDown());
  }

  override update() {
    const { c_tab, listChaoZhi, listZiXuan, tabYuanBao, tabCaoZhi, tabZiXuan } = this.panel.body;
    const isOwnChoice = c_tab.page === 'ZiXuan';
    this.packs = isOwnChoice ? packsOf(6, ZiXuanFree) : packsOf(4, ChaoZhiFree, wasBoughtToday);
    (isOwnChoice ? listZiXuan : listChaoZhi).numItems = this.packs.length;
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
