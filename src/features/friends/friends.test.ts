/*
 * Plays the friends screens as a player would: the tests tap buttons, feed in server messages with
 * `say`, and move a clock by hand. `login` fills the account, `open` shows the main panel, and
 * `look` goes on from there to one companion. Requests are recorded rather than answered, so each
 * test decides when an answer comes, or whether it comes at all. The groups cover visits, the
 * order and marks of the book, and the states of a single companion.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataLocal, Datas, GameSeting, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import type { Book, DrawBook, GamerLoginGetDataS2C } from '../../proto';
import { madePanel, shownPanel } from '../../ui';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';
import { powerChanges } from '../../widgets/spine/testing';
import { play, say } from '../../widgets/testing';
import { PanelFriends } from './PanelFriends';
import { companionsOf, gainsOfAll, jhcHasDrawItem } from './rules';

const long = LongTools.numberToLong;
/**
 * A visit costs a letter, gifts are paid with paper, and the knot is what a visit to an old friend
 * brings in these tests.
 */
const [letter, paper, knot] = [4020250, 4020280, 4020900];
/** Of one school, by rising worth. */
const [ferry, lute, captain] = [1, 3, 4];
const nameOf = (id: number) => Config.getFriends(id)!.name;

/**
 * `play` hands these out anew before each test; `requests` holds names and `sent` the bodies that
 * belong to them.
 */
let time: HandClock;
let requests: string[];
let sent: object[];

// The animation is switched on, and the local marks for new friends and last gifts are emptied, so
// that order and hints depend on what a test itself sets.
beforeEach(async () => {
  ({ time, requests, sent } = await play('friends', 'main', 'item', 'shop'));
  GameSeting.friendGetJumpAni = false;
  Object.assign(DataLocal.data, { newFriendIds: [], friend_lastGift: {} });
});

/**
 * Items are written as id to count and turned into the shape of the login message, with long
 * counts. `rest` is spread last, so a test can add further parts or replace these.
 */
function login(books: Book[], items: Record<number, number> = {}, rest: GamerLoginGetDataS2C = {}) {
  setLoginData({
    role: { base: { id: 7, level: 30, realmId: 1070 } },
    allinfo: { books, items: Object.entries(items).map(([id, count]) => ({ tplId: Number(id), count: long(count) })) },
    ...rest,
  });
}
function open() {
  PanelFriends.show();
  time.advance(400);
  return PanelFriends.instance()!.panel;
}
/**
 * The name and the body of the latest request, side by side for one comparison.
 */
const asked = () => [requests.at(-1), sent.at(-1)];

describe('a visit', () => {
  // An answer with a single entry, for a visit paid with a letter: the request carries `drawType`
  // 2 as well.
  const drawn = (entry: DrawBook) => ({ bookDraw: { datas: [entry], drawType: 2 } });
  /** Changes of power that the player has read. */
  let changes: number[];
  beforeEach(() => {
    changes = powerChanges();
  });

  test('lets the letter fly, then shows who has come and what he adds to the power; a tap leads back', async () => {
    login([], { [letter]: 2 });
    const { comFriendsDraw: gate, g_bottom } = open();
    finger.tapOn(gate.btnGetOne);
    // The second tap comes while the first is unanswered, and must not send another request.
    finger.tapOn(gate.btnGetOne);
    expect(requests.filter((name) => name === 'BookDraw')).toHaveLength(1);
    expect(asked()).toMatchObject(['BookDraw', { groupId: 1, times: 1, drawType: 2 }]);
    // This gain of 40 arrives while the letter flies. It must be held back, so `changes` is still
    // empty after the answer and holds 40 only once the scene has played out.
    PanelPowUpAni.show(860, 40);
    await say(drawn({ book: { id: lute, level: 1 } }));
    expect([gate.c_show.page, gate.g_drawBtns.visible, g_bottom.visible, changes]).toEqual(['idle', false, false, []]);
    time.advance(5000);
    expect([gate.c_show.page, gate.tfFriend.text, gate.g_drawBtns.visible, changes]).toEqual([
      'geted',
      nameOf(lute),
      true,
      [40],
    ]);
    expect(DataLocal.data.newFriendIds).toEqual([lute]);
    finger.tapOn(gate.comScroll);
    expect([gate.c_show.page, g_bottom.visible]).toEqual(['idle', true]);
  });

  test('to an old friend brings a gift, at once for who knows the scroll', async () => {
    // With the animation skipped, the result has to be there right after the answer, without
    // moving the clock.
    GameSeting.friendGetJumpAni = true;
    login([{ id: lute, level: 2 }], { [letter]: 1 });
    const { comFriendsDraw: gate } = open();
    finger.tapOn(gate.btnGetOne);
    await say(drawn({ book: { id: lute, level: 2 }, item: { tplId: knot, count: long(1) } }));
    expect([gate.c_show.page, gate.comItem.component.itemId]).toEqual(['exchanged', knot]);
    // He was in the book already, so he must not be marked as new.
    expect(DataLocal.data.newFriendIds).toEqual([]);
  });

  test.each<[string, () => unknown]>([
    ['is refused', () => say({ error: 500 })],
    ['brings nobody', () => say({ bookDraw: { drawType: 2 } })],
    [
      'is left in the middle',
      async () => {
        // The answer is in, but the panel is thrown away before its scene ends. What `open` then
        // makes must start from the idle state.
        await say(drawn({ book: { id: lute, level: 1 } }));
        PanelFriends.dispose();
        time.advance(400);
        open();
      },
    ],
  ])('that %s leaves the gate as it was, and the power is told again', async (_, end) => {
    login([], { [letter]: 2 });
    finger.tapOn(open().comFriendsDraw.btnGetOne);
    await end();
    const { comFriendsDraw: gate, g_bottom } = PanelFriends.instance()!.panel;
    time.advance(5000);
    expect([gate.c_show.page, gate.g_drawBtns.visible, g_bottom.visible]).toEqual(['idle', true, true]);
    // A visit holds back news of power. Had one of these endings failed to release it, this change
    // would stay unread and the list empty.
    PanelPowUpAni.show(860, 40);
    expect(changes).toEqual([40]);
  });

  test.each([
    ['has left while the letter flew', () => PanelFriends.dispose(), true],
    ['has turned to the book before', () => finger.tapOn(PanelFriends.instance()!.panel.btnSchool), false],
  ])('is told to whoever %s', async (_, go, isAnswered) => {
    // The two cases differ in order: in the first the answer comes before the player leaves, in
    // the second after he has turned away. Either way the knot must be shown in the item panel.
    login([{ id: lute, level: 2 }], { [letter]: 1 });
    finger.tapOn(open().comFriendsDraw.btnGetOne);
    const answer = () => say(drawn({ book: { id: lute, level: 2 }, item: { tplId: knot, count: long(1) } }));
    if (isAnswered) await answer();
    time.advance(400);
    go();
    if (!isAnswered) await answer();
    expect(madePanel('PanelItemGet')?.itemList).toMatchObject([{ id: knot, num: 1 }]);
  });

  test('waits until the last one has been answered, also at another gate that is opened anew', async () => {
    login([], { [letter]: 2 });
    finger.tapOn(open().comFriendsDraw.btnGetOne);
    PanelFriends.dispose();
    const { comFriendsDraw: gate } = open();
    // Neither a new panel nor another group may lift the wait for the open request, so the count
    // of requests stays at one.
    gate.listPoolGroup.selectedIndex = 1;
    finger.tapOn(gate.btnGetOne);
    expect(requests.filter((name) => name === 'BookDraw')).toHaveLength(1);
  });

  test('without a letter leads to the shop; the videos of the day count down, and lure nobody when they are gone', async () => {
    // Two videos are used up and the limit still leaves something, so the hint is on although
    // there is no letter.
    login([], {}, { numberRecord: { bookAdCount: 2 } });
    const { comFriendsDraw: gate, btnDraw } = open();
    finger.tapOn(gate.btnGetOne);
    time.advance(400);
    expect(requests).not.toContain('BookDraw');
    const { price } = Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === letter)!;
    expect([!!shownPanel('PanelBuyItem'), price.length]).toEqual([true, 2]);
    expect([gate.c_hasAd.page, jhcHasDrawItem()]).toEqual(['yes', true]);
    // `drawType` 1 marks a visit paid with a video. It uses up what was left, and the hints at the
    // gate and on the tab must both go out.
    await say({ bookDraw: { datas: [{ book: { id: lute, level: 1 } }], drawType: 1 } });
    expect([gate.c_hasAd.page, btnDraw.c_hint.page, jhcHasDrawItem()]).toEqual(['no', 'no', false]);
  });
});

describe('the book', () => {
  const names = (order: Parameters<typeof companionsOf>[1]) => companionsOf(1, order).map(({ id }) => id);

  test('has first who got the last gift, then new ones and known ones; or the closest', () => {
    login([{ id: ferry, level: 3 }, { id: 2, level: 2 }, { id: lute }]);
    // With no last gift and nobody new, the three he has met come before the captain, whom he has
    // not.
    expect(names('默认').slice(0, 4)).toEqual([lute, 2, ferry, captain]);
    // The lute player has no level and counts as 0, just like the captain, so `showOrder` decides
    // between them.
    expect(names('友好度').slice(0, 3)).toEqual([ferry, 2, captain]);
    Object.assign(DataLocal.data, { newFriendIds: [2], friend_lastGift: { 1: captain } });
    // The last gift outranks everything, even for somebody who is not in the book; the new one
    // follows, then those already known.
    expect(names('默认').slice(0, 4)).toEqual([captain, 2, lute, ferry]);
    expect(names('友好度')[0]).toBe(captain);
  });

  test('opens at the school of somebody new, and says so once', () => {
    login([{ id: 12, level: 1 }]);
    DataLocal.data.newFriendIds = [12];
    const { comFriendsBook: book, btnSchool } = open();
    finger.tapOn(btnSchool);
    time.advance(100);
    expect([book.listSchool.selectedIndex, book.listPeople.rows()[0].c_new.page]).toEqual([2, 'yes']);
    // The first drawing shows the mark and the second finds it gone, both on the person and on his
    // school.
    book.component.udpateShow();
    expect([book.listPeople.rows()[0].c_new.page, book.listSchool.rows()[2].c_new.page]).toEqual(['no', 'no']);
    expect(DataLocal.data.newFriendIds).toEqual([]);
  });

  test('sums up what all give, by property', () => {
    login([{ id: ferry, level: 3 }, { id: 2 }]);
    const [[, first], [, second]] = [Config.getFriends(ferry)!, Config.getFriends(2)!].map(
      ({ addProperty }) => addProperty.find(([property]) => property === 3)!,
    );
    // Level 3 gives the base and two steps, which is three times `first` because base and step are
    // equal here. The second companion has no level and adds his base alone.
    expect(gainsOfAll().find(([property]) => property === 3)).toEqual([3, first * 3 + second]);
  });
});

describe('a companion', () => {
  const rich = { [paper]: 1000, [knot]: 100 };
  // Goes the player's way: to the book, then a tap on the row whose data is the id. The 1500 ms
  // let the numbers finish counting, since the tests read their final text.
  function look(book: Book, items: Record<number, number> = rich) {
    login([book], items);
    const { btnSchool, comFriendsBook } = open();
    finger.tapOn(btnSchool);
    time.advance(100);
    finger.tapOn(comFriendsBook.listPeople.rows().find(({ data }) => data === book.id)!);
    time.advance(1500);
    return shownPanel('PanelFriendsInfo')!.panel.body;
  }

  // The columns are state page, bar value, gains now and next, and the button with its request.
  // One who was only met shows 0 now and 3 next; at level 4 the next value is gone.
  test.each<[string, Book, string, number, string[], string?, string?]>([
    ['was only met', { id: ferry }, 'lock', 0, ['0', '3'], 'btnUnlock', 'BookBuy'],
    ['is a friend', { id: ferry, level: 1 }, 'open', 0, ['3', '6'], 'btnSendGift', 'BookUp'],
    ['is close', { id: ferry, level: 3 }, 'open', 2, ['9', '12'], 'btnSendGift', 'BookUp'],
    ['is ready to teach', { id: ferry, level: 4 }, 'max', 3, ['12'], 'btnConfirm', 'BookReward'],
    ['has taught', { id: ferry, level: 4, bGet: true }, 'geted', 3, ['12']],
  ])('who %s', (_, book, state, progress, values, button, request) => {
    const body = look(book);
    const [{ tfNow, tfNext, c_max }] = body.listProperty.rows();
    expect([body.c_state.page, body.bar.value]).toEqual([state, progress]);
    // At the top level `tfNext` is not filled, so only the present value is compared.
    expect(c_max.page === 'yes' ? [tfNow.text] : [tfNow.text, tfNext.text]).toEqual(values);
    if (!button) return;
    finger.tapOn(body[button as 'btnUnlock']);
    expect(asked()).toMatchObject([request, { tplId: ferry }]);
  });

  test('grows with gifts, comes first in his school from then on, and teaches his art', async () => {
    const body = look({ id: ferry, level: 3 });
    await say({ bookUp: { data: { id: ferry, level: 4 } } });
    // The last gift is kept by school, here under 1. At level 4 he can be claimed, which lights
    // the hint on the school tab until the reward arrives.
    expect([body.c_state.page, DataLocal.data.friend_lastGift]).toEqual(['max', { 1: ferry }]);
    expect(PanelFriends.instance()!.panel.btnSchool.c_hint.page).toBe('yes');
    await say({ bookReward: { tplId: ferry, reward: [{ tplId: 4071013, count: long(10) }] } });
    time.advance(400);
    expect([body.c_state.page, !!shownPanel('PanelItemGet'), Datas.allData.books[0].bGet]).toEqual([
      'geted',
      true,
      true,
    ]);
    expect(PanelFriends.instance()!.panel.btnSchool.c_hint.page).toBe('no');
  });

  test('stays in sight when the thanks of another one come late', async () => {
    const { tfName } = look({ id: ferry, level: 1 });
    // An answer about somebody else must not turn the open panel to him.
    await say({ bookUp: { data: { id: lute, level: 2 } } });
    expect(tfName.text).toBe(nameOf(ferry));
  });

  test('takes no gift that the player lacks', () => {
    // Nine sheets are fewer than the first gift costs, so the tap must end without a request.
    const { btnSendGift } = look({ id: ferry, level: 1 }, { [paper]: 9 });
    finger.tapOn(btnSendGift);
    expect(requests).not.toContain('BookUp');
  });
});
