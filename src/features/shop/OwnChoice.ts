/*
 * Draws the packs whose contents the player picks and decides what a tap on one does: buy, ask for
 * the missing choice, or open the panel for choosing. update fetches the packs, and the renderer
 * and the tap handler work from them.
 */
import { toast } from '../../app';
import { Config, Const } from '../../config';
import { PayTools } from '../../data';
import type { List } from '../../kit';
import { type BasePanel, ListRender, openPanel } from '../../ui';
import type { UI_ComOptional } from '../../ui/views/Activity';
import { drawPack, type Pack, packsOf, takePack } from '../../widgets/event/packs';

/** Type in `payment`. */
const ownChoice = 6;

/** Here a drawer tells its limit, not what is left of it. */
export function drawDrawer(row: Parameters<typeof drawPack>[0], pack: Pack) {
  const goods = drawPack(row, pack);
  // Must follow drawPack, so that the full limit is what stays in the text.
  if (pack.product) row.tfLimitNum.setVars(pack.product.limit);
  return goods;
}

/** The packs that a player completes himself. */
export class OwnChoice {
  packs: Pack[] = [];

  constructor(
    screen: BasePanel,
    private readonly list: List<UI_ComOptional>,
  ) {
    list.itemRenderer = (i, row) => {
      ListRender.render_UI_ComFundIcon(row.listAwards, drawDrawer(row, this.packs[i]));
      const { id = 0 } = this.packs[i].product ?? {};
      ListRender.render_UI_ComFundIcon(row.listChooseAwards, PayTools.getPaymentSelectedItems(id, true));
      // A tap on what was chosen is one on the choice.
      for (const cell of row.listChooseAwards.children) cell.touchable = false;
    };
    screen.addStageListItemClick(list, (row, { initiator }) => {
      const pack: Pack = row.data;
      const { id } = pack.product ?? {};
      // An id of -1 marks a place still empty, so [7, -1] is not ready to buy. A pack without a
      // product has nothing to choose and counts as complete.
      const isComplete = !id || !PayTools.getPaymentSelectedIds(id).includes(-1);
      if (initiator === row.btnBuy && isComplete) takePack(row.btnBuy, pack);
      else if (initiator === row.btnBuy) toast(Config.Data.Lang.actPayNeedChoose);
      else if (initiator === row.listChooseAwards && id && row.c_get_is_no)
        openPanel('PanelActDiyItemChoose', (panel) => panel.setData(id));
    });
  }

  update() {
    // Set before numItems, because the renderer reads this.packs by index.
    this.packs = packsOf(ownChoice, Const.shopItemsIds.ZiXuanFree);
    this.list.numItems = this.packs.length;
  }
}
