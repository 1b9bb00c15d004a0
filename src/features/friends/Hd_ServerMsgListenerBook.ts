import { Config } from '../../config';
import { DataLocal, DataLocalDay, Datas } from '../../data';
import { type Handlers, ServerMsgListener, showItems } from '../../net';
import type { Book } from '../../proto';
import { shownPanel } from '../../ui';
import { bookOf } from './rules';
import { tellVisit } from './tellVisit';

/** Brings what the server says about companions into the player state, and the screens up to date. */
export class Hd_ServerMsgListenerBook extends ServerMsgListener {
  protected readonly handlers = {
    BookDraw({ datas = [], drawType }) {
      DataLocalDay.data.countLinMo++;
      if (drawType === 1) Datas.numRecord.bookAdCount++;
      for (const { book } of datas) if (book) Datas.updateFriend(book);
      DataLocal.save();
      const screen = shownPanel('PanelFriends');
      if (screen) screen.showDrawn();
      else tellVisit();
    },

    BookUp({ data }) {
      DataLocalDay.data.countGanWu++;
      if (data) grow(data, true);
    },

    BookBuy({ data }) {
      if (data) grow(data, false);
    },

    BookReward({ tplId = 0, reward = [] }) {
      const book = bookOf(tplId);
      if (book) book.bGet = true;
      showItems(reward);
      shownPanel('PanelFriendsInfo')?.update();
      shownPanel('PanelFriends')?.updateRedPoint();
    },
  } satisfies Handlers;
}

/** Who was given something last comes first in the book of his school. */
function grow(book: Book, isLevelUp: boolean) {
  const { id = 0 } = book;
  Datas.updateFriend(book);
  const info = shownPanel('PanelFriendsInfo');
  const school = Config.getFriends(id)?.schoolId;
  if (info && school) DataLocal.data.friend_lastGift[school] = id;
  DataLocal.save();
  // Whoever has turned to somebody else meanwhile stays with him.
  info?.update(undefined, isLevelUp);
  shownPanel('PanelFriends')?.updateRedPoint();
}
