/*
 * The screen of the Hero Ring: the top three, the opponents around the player, and the ways into
 * fights, logs, awards and the shop. It draws from the heroTargets slot, and requests come back
 * through Hd_ServerMsgListenerYxl, which refreshes it. Opponents are challenged by their position
 * in the frame, so the frame is locked while they may change or a fight is being judged. A tick
 * keeps the countdown to the next token going and asks the server when one is due.
 */
import { calls, DateTimeTools, downwards, LongTools, toast } from '../../app';
import { Config } from '../../config';
import { Count, DataItem, Datas } from '../../data';
import type { KitObject } from '../../kit';
import { ask } from '../../net';
import { type BaseRoleDTO, ProtoData, type RankDataDTO } from '../../proto';
import { BasePanel, openPanel, PanelEvents, PanelManager } from '../../ui';
import { FguiImg_Common } from '../../ui/views/Common';
import type { UI_ComYxlRole, UI_ComYxlRoleTop3, UI_PanelYxl } from '../../ui/views/FightYxl';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { showRoleFigure, showTitle, withRealm } from '../../widgets/rank/roles';
import { hasYxlCjjl, hasYxlExchange } from './calls';
import { exchange, holdWhileAsked } from './holdWhileAsked';
import { isAboveAllShown, isTokenDue, ladder, stateOf, untilNextToken } from './ladder';

/** The shelf of the exchange that takes the ring's own money. */
const ringShop = 2;
/**
 * Handed to the shop by the add button, and also when a fight fails for want of tokens.
 */
const tokensOnSale = 109990010;

/** The Hero Ring: its first three, and the player's stretch of the ladder. */
export class PanelYxl extends BasePanel<UI_PanelYxl> {
  /** When the token was due for which the server was asked last. */
  private askedFor = 0;

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    const { comRoleTop1, comRoleTop2, comRoleTop3, btnRefresh, btnLogs, BtnOrd, btnAward, btnShop } = panel;
    this.addStageClick(panel.btnBack, () => PanelYxl.dispose());
    this.addStageClick(panel.comChallenge.btnAdd, buyTokens);
    this.addStageClick(btnLogs, () => ask(btnLogs, 'heroLog'));
    this.addStageClick(BtnOrd, () => ask(BtnOrd, 'heroRank'));
    this.addStageClick(btnAward, () => openPanel('PanelYxlWeekDayAwardAchieve'));
    this.addStageClick(btnShop, () => openPanel('PanelExchangeShop', (shop) => shop.setShopItemType(ringShop)));
    this.addStageClick(btnRefresh, () => {
      // Comes before the look at the money, so the player is not told that he lacks some for an
      // exchange that could bring nobody new.
      if (isAboveAllShown()) return toast('排在你前面的都在台上了，无人可换');
      const [, item, price] = Config.Data.ConstServer.yxlRefreshMaxItemIdNum;
      if (DataItem.isItemEnough(item, price)) exchange(panel.comRoleFrame, () => ask(btnRefresh, 'heroRefresh'));
      else ComTipsCtrl.showItemLess(item);
    });
    for (const slot of [comRoleTop1, comRoleTop2, comRoleTop3]) this.addStageClick(slot, () => showCard(slot));
    for (const [place, slot] of this.slots.entries()) {
      const { btnFight, btnQuickFightX1, btnQuickFightX5 } = slot;
      this.addStageClick(slot, ({ initiator }) => {
        // A tap on one of the three buttons also reaches the slot around them. Without this test,
        // every fight would ask for the opponent's card as well.
        if (![btnFight, btnQuickFightX1, btnQuickFightX5].includes(initiator as typeof btnFight)) showCard(slot);
      });
      // The place is the position in the frame, counted from 0, and is what the server gets
      // instead of an id. It stays right only as long as slots and ladder entries are in the same
      // order.
      this.addStageClick(btnFight, () => this.clickFight(slot, place));
      this.addStageClick(btnQuickFightX1, () => clickQuickFight(btnQuickFightX1, 1));
      this.addStageClick(btnQuickFightX5, () => clickQuickFight(btnQuickFightX5, 5));
    }
    this.tick('yxlRecover', () => this.tickYwlAddTm());
  }

  private get slots() {
    return this.panel.comRoleFrame.children as UI_ComYxlRole[];
  }

  protected override onShown() {
    super.onShown();
    // Opened in another way than through its gate.
    if (!ProtoData.instance.heroTargets) ask('heroTargets', true);
    // A reward may have been claimed or money spent in the panel that closes, so both hints are
    // worked out again. The listener is removed in onHide with the same function and owner.
    PanelEvents.onAnyPanelClose(this.updateRed, this);
  }

  protected override onHide() {
    super.onHide();
    PanelEvents.offAnyPanelClose(this.updateRed, this);
  }

  override lookAgain() {
    super.lookAgain();
    ask('heroTargets', true);
  }

  /** Places have changed. Nobody is challenged meanwhile: the server counts them in the new order. */
  lookRound() {
    // If the frame is already locked by a fight or another exchange, nothing is asked here.
    exchange(this.panel.comRoleFrame, () => ask('heroTargets', true));
  }

  override update() {
    const { comRoleTop1, comRoleTop2, comRoleTop3, comDiamond, tfRefreshNum } = this.panel;
    const [most, item, price] = Config.Data.ConstServer.yxlRefreshMaxItemIdNum;
    const top = ProtoData.instance.heroTargets?.rankdatas ?? [];
    for (const [i, slot] of [comRoleTop1, comRoleTop2, comRoleTop3].entries()) {
      // The top is counted from 0.
      if (top[i]) draw(slot, top[i], (top[i].rank ?? 0) + 1);
      // The data is set by draw, so a slot stays hidden until it has had an entry. One that was
      // drawn before keeps its last entry if the new list has none for it.
      slot.visible = !!slot.data;
    }
    const entries = ladder();
    for (const [i, slot] of this.slots.entries()) {
      // With three entries, slots 0 to 2 are shown and the rest hidden. Hidden slots are skipped,
      // as there is no entry to draw them from.
      slot.visible = i < entries.length;
      if (!slot.visible) continue;
      draw(slot, entries[i], entries[i].rank);
      slot.c_state.page = stateOf(entries[i]);
    }
    comDiamond.component.setData(item, price);
    tfRefreshNum.setVars(Datas.allData.hero.refreshTimes, most);
    this.updateRed();
    this.tickYwlAddTm();
  }

  updateRed() {
    const { btnAward, btnShop } = this.panel;
    btnAward.c_hint.page = hasYxlCjjl() ? 'yes' : 'no';
    btnShop.c_hint.page = hasYxlExchange() ? 'yes' : 'no';
  }

  /** When a token is due, the server is asked once; it hands them out as it is asked. */
  tickYwlAddTm() {
    const { tfTmAdd } = this.panel;
    const left = untilNextToken();
    // At 0 there is nothing to count down to, so the text goes away.
    tfTmAdd.visible = !!left;
    if (left) tfTmAdd.setVars(...DateTimeTools.getSecHHmmssList(left));
    const last = LongTools.toNumber(Datas.allData.hero.lastItemCheckTime);
    // The time of the last check serves as the mark of a request. As long as it stays the same,
    // later ticks ask no more; once the server has sent a new one, the next due token can be asked
    // for.
    if (!isTokenDue() || this.askedFor === last) return;
    // Set before the request goes out. The answer refreshes the panel, and update comes through
    // here again, which would otherwise ask once more while the token still counts as due.
    this.askedFor = last;
    ask('heroTargets', true);
  }

  private clickFight({ btnFight }: UI_ComYxlRole, place: number) {
    // One token is enough for a fight. Without it no request is sent: the player is told what he
    // lacks, and the shop opens.
    if (hasTokens(1)) return void holdWhileAsked(this.panel.comRoleFrame, ask(btnFight, 'heroAttack', place));
    const token = Config.getItem(Config.Data.ConstItemId.YingXiongLing);
    ComTipsCtrl.showFormat(Config.Data.Lang.txtItemLess, token?.name);
    buyTokens();
  }
}

const hasTokens = (count: number) => DataItem.isItemEnough(Config.Data.ConstItemId.YingXiongLing, count);
const buyTokens = () => calls.shop?.buyGoods(tokensOnSale);

/** The server counts the tokens; who lacks them can buy some. */
async function clickQuickFight(button: KitObject, times: 1 | 5) {
  // The request goes out without counting tokens first. The shop is offered only if it fails, the
  // tokens are indeed too few, and the panel of the button is still on top, so it does not open
  // over another screen.
  const isDone = await ask(button, 'heroFastAttack', times);
  if (!isDone && !hasTokens(times) && PanelManager.getTargetPanel(button)?.onTop) buyTokens();
}

/** Characters of the story have no card. */
function showCard(slot: UI_ComYxlRole | UI_ComYxlRoleTop3) {
  // The slot holds the role that draw put there. An empty slot gives no skin and so asks for
  // nothing.
  const { id = 0, skin }: BaseRoleDTO = slot.data ?? {};
  if (skin) ask(slot, 'getUserInfo', id);
}

/**
 * Fills either kind of slot, the top three or the frame, and leaves the role in slot.data for
 * showCard and for the visibility of the top three. Everything is set anew on each call, because a
 * slot passes from one opponent to another.
 */
function draw(slot: UI_ComYxlRole | UI_ComYxlRoleTop3, { info, serverName = '' }: RankDataDTO, rank = 0) {
  const role = withRealm(info);
  const realm = Config.getRealmTable(role.realmId!);
  const power = role.skin ? role.power : Count.countMonsterPow(role.id!);
  const hasTitle = showTitle(slot.ldTitle, role);
  slot.data = role;
  // A rank of 0 means no place and is shown as a dash.
  slot.tfRank.text = `${rank || '-'}`;
  slot.tfName.plainText = downwards(role.name ?? '');
  slot.tfRealmName.text = downwards(realm?.name ?? '');
  // An unknown realm clears the icon, or that of the previous opponent would remain.
  slot.ldRealmIcon.url = realm ? FguiImg_Common.GetImgUrl(realm.icon) : '';
  slot.tfPow.tfPow.setVars(LongTools.toFormatString(power));
  slot.tfServerName.plainText = serverName;
  // One kind of slot has a controller for the title, which sets its page; the other just shows or
  // hides the loader.
  if ('c_title' in slot) slot.c_title.page = hasTitle ? 'yes' : 'no';
  else slot.ldTitle.visible = hasTitle;
  showRoleFigure(slot.comRole, role);
}
