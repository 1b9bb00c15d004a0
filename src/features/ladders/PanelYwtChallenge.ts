/*
 * Shows the opponents from the arenaTargets slot as cards and starts fights against them. Tapping
 * a card's button checks the token and sends the request; the answer reaches
 * Hd_ServerMsgListenerYwt, which stores new targets and refreshes this dialog after the fight. The
 * list is locked while a fight or an exchange is under way, so one request cannot overtake
 * another.
 */
import { CnTools, calls, LongTools } from '../../app';
import { Config, Const } from '../../config';
import { Count, DataItem, Datas } from '../../data';
import { timer } from '../../engine';
import { ask } from '../../net';
import { ProtoData, type RankDataDTO } from '../../proto';
import { Dialog, ListRender } from '../../ui';
import type { UI_ComCard, UI_PanelYwtChallenge } from '../../ui/views/FightYwt';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { exchange, holdWhileAsked } from './holdWhileAsked';

/** Points by which an opponent may be ahead and still count as an equal, or as a rival. */
const [equal, rival] = [50, 100];

/** Opponents in the Martial Arena, one of whom the player may fight for points. */
export class PanelYwtChallenge extends Dialog<UI_PanelYwtChallenge> {
  protected override onInit() {
    const { btnRefresh, comChallenge, list } = this.panel.body;
    list.itemRenderer = (i, card) => this.drawCard(card, targets()[i]);
    this.addStageClick(comChallenge.btnAdd, () => calls.shop?.buyGoods(Config.Data.ConstShopId.YanWuLing));
    this.addStageClick(btnRefresh, () => {
      const [money, price] = Config.Data.ConstServer.ywtRefreshNeed;
      // The money is checked before anything is sent. A tap while the list is already locked does
      // nothing, as exchange returns at once.
      if (DataItem.isItemEnough(money, price)) exchange(list, () => ask(btnRefresh, 'arenaRefresh'));
      else ComTipsCtrl.showItemLess(money);
    });
  }

  override update() {
    const { comPow, comNeedCoin, list, c_vacant } = this.panel.body;
    const [money, price] = Config.Data.ConstServer.ywtRefreshNeed;
    comPow.tfPow.setVars(CnTools.formatNum(LongTools.toNumber(Datas.role.base.power)));
    comNeedCoin.component.setData(money, price);
    list.numItems = targets().length;
    c_vacant.page = targets().length ? 'no' : 'yes';
    // They step up one after the other.
    for (const [i, card] of list.rows().entries()) {
      card.visible = false;
      // The first card appears after 30 ms, the third after 90. The dialog may be closed in
      // between, hence the look at isDisposed.
      timer.once(30 * i + 30, () => {
        if (!card.isDisposed) card.visible = true;
      });
    }
  }

  private drawCard(card: UI_ComCard, { id = 0, info = {}, score }: RankDataDTO) {
    const { tfName, tfPow, tfScore, c_number, listReward, comHead, btnFight } = card;
    // Negative when the opponent has fewer points than the player.
    const ahead = LongTools.toNumber(score) - LongTools.toNumber(ProtoData.instance.arenaRank?.score);
    tfName.plainText = info.name ?? '';
    comHead.component.setData(info.skin, info.realmId, info.id);
    tfPow.tfPow.setVars(
      CnTools.formatNum(info.skin ? LongTools.toNumber(info.power) : Count.countMonsterPow(info.id!)),
    );
    tfScore.setVars(LongTools.toNumber(score));
    // With 1480 points of one's own, an opponent at 1530 is 50 ahead and green, one at 1562 is 82
    // ahead and blue, and one at 1581 is 101 ahead and purple.
    c_number.page = ahead <= equal ? 'green' : ahead <= rival ? 'blue' : 'purple';
    ListRender.render_UI_ComItemIcon(listReward, Config.Data.ConstServer.ywtFightReward as [number, number][]);
    comHead.offAll('click');
    if (info.skin) comHead.on('click', () => ask(comHead, 'getUserInfo', id));
    // A card can be drawn again on every update, so the old handler has to go first. Otherwise one
    // tap would send several challenges, some with the id of an earlier opponent.
    btnFight.offAll('click');
    btnFight.on('click', () => this.challenge(card, id));
  }

  private challenge({ btnFight }: UI_ComCard, id: number) {
    const token = Const.ItemId.YanWuLing;
    if (DataItem.getItemCountNum(token) < 1) ComTipsCtrl.showItemLess(token);
    else holdWhileAsked(this.panel.body.list, ask(btnFight, 'arenaAttack', id));
  }
}

const targets = () => ProtoData.instance.arenaTargets?.targets ?? [];
