/*
 * Shows one school's companions as cards, in the order chosen in the combo box. Showing the book,
 * clicking a tab and changing the order all end in udpateShow, which refills `companions` and then
 * sets the list counts. Both renderers look up their row by index, so the arrays must be right
 * before a count is set.
 */
import { App } from '../../app';
import { Config, type FriendsRow } from '../../config';
import { DataLocal, Datas } from '../../data';
import { BaseComponent, openPanel } from '../../ui';
import type { UI_ComFriendCardNew, UI_ComFriendsBook } from '../../ui/views/Friends';
import { bookOf, companionsOf, isClaimable, isNew, levelOf, orders, seen } from './rules';

/** The book: all companions of a school, whom the player has won over and whom not. */
export class ComFriendsBook extends BaseComponent<UI_ComFriendsBook> {
  /**
   * A tab's index is also the index in this array, so both must keep the same order.
   */
  private readonly schools = Config.Data.KungFuSchool.filter(({ show_jhc }) => show_jhc);
  private companions: readonly FriendsRow[] = [];

  constructor(ui: UI_ComFriendsBook) {
    super(ui);
    const { listSchool, listPeople, comboSort } = ui;
    comboSort.items = [...orders];
    comboSort.on('changed', () => this.udpateShow());
    listSchool.itemRenderer = (i, tab) => {
      const { id, name } = this.schools[i];
      // A book without an id is looked up as 0, and a friend that isn't found has no school to
      // match.
      const isOfSchool = (friend = 0) => Config.getFriends(friend)?.schoolId === id;
      tab.title = name;
      tab.data = id;
      tab.c_new.page = DataLocal.data.newFriendIds.some(isOfSchool) ? 'yes' : 'no';
      tab.c_hint.page = Datas.allData.books.some((book) => isOfSchool(book.id) && isClaimable(book)) ? 'yes' : 'no';
    };
    listSchool.on('itemClick', () => this.udpateShow());
    listPeople.itemRenderer = (i, card) => this.drawCard(card, this.companions[i]);
    listPeople.on('itemClick', (card: UI_ComFriendCardNew) => {
      card.c_new_to_no();
      openPanel('PanelFriendsInfo', (info) => info.update(card.data));
    });
  }

  /** Begins where somebody is new. */
  protected override onShow() {
    const { listSchool, comboSort } = this.ui;
    comboSort.selectedIndex = 0;
    listSchool.numItems = this.schools.length;
    const withNew = listSchool.rows().findIndex(({ c_new }) => c_new.page === 'yes');
    // Without a new companion findIndex gives -1, which becomes 0, the first tab.
    listSchool.selectedIndex = Math.max(withNew, 0);
    this.udpateShow();
  }

  udpateShow() {
    const { listSchool, listPeople, comboSort } = this.ui;
    const school = this.schools[Math.max(listSchool.selectedIndex, 0)];
    this.companions = companionsOf(school.id, orders[Math.max(comboSort.selectedIndex, 0)]);
    listPeople.numItems = this.companions.length;
    // Setting the count again draws the tabs anew, so their marks follow the current state.
    listSchool.numItems = this.schools.length;
  }

  private drawCard(card: UI_ComFriendCardNew, { id, name, pic, schoolId }: FriendsRow) {
    const level = levelOf(id);
    card.data = id;
    card.ldHead.url = App.getFriendsImgBody(pic);
    card.tfName.text = name;
    card.tfLevel.text = Config.getFriendsLevel(level)?.name ?? '';
    card.c_show.page = DataLocal.data.friend_lastGift[schoolId] === id ? 'yes' : 'no';
    card.c_unlock.page = level ? 'yes' : 'no';
    // Asked before seen() is told of this companion below; the other way round the mark could be
    // lost before it is shown.
    card.c_new.page = isNew(id) ? 'yes' : 'no';
    card.c_hint.page = isClaimable(bookOf(id) ?? {}) ? 'yes' : 'no';
    seen([id]);
  }
}
