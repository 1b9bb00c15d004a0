/*
 * Sells room on the bench in two ways: a limited number of purchases for ingots, and a bonus with
 * the card for life. The pages set in update decide whether the buttons answer. A purchase is
 * confirmed first and then sent; the answer stores the new count and calls update again.
 */
import { Config } from '../../config';
import { DataEquip, Datas } from '../../data';
import { ask } from '../../net';
import { Dialog, openPanel } from '../../ui';
import type { UI_PanelEquipPosBuy } from '../../ui/views/Main';
import { PanelAlert } from '../../widgets/dialogs';

/** More room in the store of new pieces: for ingots, or with the card for life. */
export class PanelEquipPosBuy extends Dialog<UI_PanelEquipPosBuy> {
  protected override onInit() {
    const { comBuyUseDiamond, comBuyYearsCard } = this.panel.body;
    const { btnBuyUseDiamond } = comBuyUseDiamond;
    this.addStageClick(btnBuyUseDiamond, () => {
      // The page is yes once all purchases are used up, and the button then does nothing.
      if (comBuyUseDiamond.c_state_is_yes) return;
      const { equipBlankOpenParams, equipBlankOpenOnceNum } = Config.Data.ConstServer;
      // The question names the price and how many places one purchase adds.
      const values = [equipBlankOpenParams[1], equipBlankOpenOnceNum];
      const buy = () => void ask(btnBuyUseDiamond, 'buyEquipBlankResult');
      PanelAlert.showWithContentsArgs(Config.Data.Lang.diamondBuyEquipPosTip, values, buy);
    });
    this.addStageClick(comBuyYearsCard.btnGoBuyYearsCard, () => {
      if (comBuyYearsCard.c_state_is_no) openPanel('PanelActPayCardLife');
    });
  }

  override update() {
    const { tfInfo, comBuyUseDiamond, comBuyYearsCard } = this.panel.body;
    const { equipBlankOpenParams, equipBlankOpenOnceNum, equipBlankPermanentCardNum } = Config.Data.ConstServer;
    const [item, price, most] = equipBlankOpenParams;
    // With a limit of 5 and 3 bought, 2 are left; a count above the limit still gives 0.
    const left = Math.max(most - Datas.role.forging.buyEquipBlank, 0);
    tfInfo.setVars(DataEquip.equipBagPosNum);
    comBuyUseDiamond.c_state.page = left ? 'no' : 'yes';
    comBuyUseDiamond.btnBuyUseDiamond.comNeed.component.setData(item, price);
    comBuyUseDiamond.tfBuyLimit.setVars(left);
    comBuyUseDiamond.tfAdd.setVars(equipBlankOpenOnceNum);
    comBuyYearsCard.tfAdd.setVars(equipBlankPermanentCardNum);
    // With the card the page is yes, and its button no longer leads to the offer.
    comBuyYearsCard.c_state.page = Datas.isLifeVip ? 'yes' : 'no';
  }
}
