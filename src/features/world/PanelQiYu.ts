/*
 * Shows the people met on the way as cards and carries out what a tap on one means. update reads
 * the adventures and has the list draw them; each card keeps its adventure in data, where choose
 * finds it again. Between updates a tick redraws the cards that are cooling down. Nothing here
 * changes the player state: a request goes out, and the server's answer stores the new tasks and
 * refreshes the screen.
 */
import { App, calls, DateTimeTools, StrExt } from '../../app';
import { Config } from '../../config';
import { DataItem, PayTools } from '../../data';
import { ask } from '../../net';
import { BasePanel, openPanel } from '../../ui';
import type { UI_ComEvent, UI_PanelQiYu } from '../../ui/views/QiYu';
import { ComTipsCtrl, PanelAlert } from '../../widgets/dialogs';
import { showPicture } from '../../widgets/item/picture';
import { type Adventure, getAdventures, getState, getWait, Offer } from './adventures';

/** Chance encounters: people on the way who give, barter or sell something. */
export class PanelQiYu extends BasePanel<UI_PanelQiYu> {
  protected override readonly coversHome = true;
  /**
   * Index i here belongs to child i of the list; countDown relies on it.
   */
  private adventures: Adventure[] = [];

  protected override onInit() {
    super.onInit();
    const { list, btnClose } = this.panel;
    list.itemRenderer = (index, card) => drawCard(card, this.adventures[index]);
    this.addStageListItemClick(list, (card) => this.choose(card));
    this.addStageClick(btnClose, () => PanelQiYu.dispose());
  }

  protected override onShown() {
    super.onShown();
    this.tick('cooling', () => this.countDown());
  }

  override update() {
    this.adventures = getAdventures();
    // Comes after the adventures are set, since the renderer reads them by index.
    this.panel.list.numItems = this.adventures.length;
    this.panel.tfEmpty.visible = !this.adventures.length;
  }

  /**
   * Once the wait is over, drawState turns the page to 'yes' and the card is passed over from then
   * on.
   */
  private countDown() {
    this.adventures.forEach((adventure, i) => {
      const card = this.panel.list.childAt(i)!;
      if (card.c_state_is_no) drawState(card, adventure);
    });
  }

  private choose({ c_state, data }: UI_ComEvent) {
    const { offer, event } = data as Adventure;
    if (c_state.page === 'lockNoVip') openPanel('PanelActPayCardLife');
    if (c_state.page !== 'yes') return;
    if (offer.taskType === Offer.gift) this.take(event.id);
    else if (offer.taskType === Offer.exchange) {
      const [cost, need] = offer.condition[0];
      // A new day brings other people.
      const now = () => getAdventures().find((each) => each.event === event && each.offer === offer);
      // Compares config rows, not the task, which each notice from the server replaces. If the
      // offer is gone, the terms are undefined.
      const terms = () => (now() ? termsOf(data) : undefined);
      PanelAlert.showWithContentsArgs(Config.Data.Lang.qiyuExchangeTips, terms, () => {
        // Counted when the player agrees, as the items may have changed while the question stood
        // open.
        if (DataItem.isItemEnough(cost, need)) this.take(event.id);
        else ComTipsCtrl.showItemLess(cost);
      });
    } else {
      const product = Config.getpayment(offer.condition[0][0]);
      if (product) calls.shop?.buyProduct(product.id, product.productId);
    }
  }

  private take(eventId: number) {
    ask(this.panel.list, 'adventureEventTaskReceive', eventId);
  }
}

/** What the player gets: of a purchase the first part. */
const gainOf = ({ offer }: Adventure) =>
  (offer.taskType === Offer.purchase ? Config.getpayment(offer.condition[0][0])?.awards : offer.reward)?.[0] ?? [0, 0];

const nameOf = (id: number) => Config.getItem(id)?.name ?? '';

/** Name and number of what is given, then of what is asked for it. */
function termsOf(adventure: Adventure) {
  const [gain, count] = gainOf(adventure);
  // A gift may have no condition; cost and need are then undefined.
  const [cost, need] = adventure.offer.condition[0] ?? [];
  return [nameOf(gain), count, nameOf(cost), need];
}

function drawCard(card: UI_ComEvent, adventure: Adventure) {
  const { offer } = adventure;
  const isSold = offer.taskType === Offer.purchase;
  const [gain, count] = gainOf(adventure);
  const item = Config.getItem(gain);
  card.data = adventure;
  // Qualities count from 1, pages from 0.
  card.c_quality.selectedIndex = offer.quality - 1;
  card.ldHeadIcon.url = App.getResPath(offer.showHead);
  showPicture(card.ld, App.getItemIconPath(item?.icon ?? ''), item?.name ?? '');
  card.tfNumber.text = `${count}`;
  card.tfContent.text = isSold ? offer.mark : StrExt.replacePlaceholder(offer.mark, termsOf(adventure));
  card.c_sold.page = isSold ? 'yes' : 'no';
  if (isSold) card.tfPrice.text = PayTools.priceOf(offer.condition[0][0]);
  drawState(card, adventure);
}

function drawState(card: UI_ComEvent, adventure: Adventure) {
  card.c_state.page = getState(adventure);
  if (!card.c_state_is_no) return;
  card.tfTime.text = DateTimeTools.getSecFormatmmss(getWait(adventure));
  // With refreshNum 5 and one refresh used, 5 - 1 + 1 = 5 is shown.
  card.tfLessCount.setVars(adventure.event.refreshNum - (adventure.task.refreshTime ?? 0) + 1);
}
