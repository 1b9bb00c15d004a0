/** Companions: who is visited becomes a friend; gifts bring him closer, until he teaches his art. */
import type { Book, DrawBook } from '../../src/proto/server';
import { type Command, Config, fail, give, type Handlers, known, numberIn, type Player, push, spend } from '../game';
import { countPower } from '../power';
import { Deed, did } from './tasks';

const [letter, paper, knot] = [4020250, 4020280, 4020900];
const withVideo = 1;

const bookOf = ({ allinfo }: Player, id = 0) => allinfo.books.find((book) => book.id === id);
/**
 * A level without a row counts as last, too, so nobody is raised beyond the table.
 */
const isLast = (level: number) => !Config.getFriendsLevel(level)?.next;

/** Whom a visit leads to, by the chances that the screen shows. */
function meet({ world }: Player, group: number) {
  const chances = Config.getFriendsDrawRate_group(group);
  // The draw is weighted by drawRate; a group that yields nobody is refused.
  return (world.oneOf(chances, ({ drawRate }) => drawRate) ?? fail('ErrParam')).friendId;
}

function befriend(player: Player, id: number): Book {
  // A book of level 0 may exist already, for somebody seen but not befriended. It is used again,
  // so there is one book for each friend.
  const book = bookOf(player, id) ?? { id };
  if (!player.allinfo.books.includes(book)) player.allinfo.books.push(book);
  book.level = 1;
  countPower(player);
  // A copy goes out, so later changes to the stored book do not reach an answer already built.
  return { ...book };
}

/** An old friend has a knot to give, which wins somebody else over; when nobody is left, fine paper. */
function visit(player: Player, group: number): DrawBook {
  const id = meet(player, group);
  const friend = bookOf(player, id);
  if (!friend?.level) return { book: befriend(player, id) };
  // Strangers are sought among all friends, not only in the visited group, and a book of level 0
  // still counts as one.
  const hasStrangers = Config.Data.Friends.some(({ id }) => !bookOf(player, id)?.level);
  const [item] = give(player, [hasStrangers ? [knot, 1] : [paper, 10]]);
  return { book: { ...friend }, item };
}

export const handlers = {
  bookDraw(player, { groupId = 1, times = 1, drawType }) {
    const { numberRecord } = player;
    // One visit at a time. Both this and an empty group are refused before a letter is spent or a
    // video counted.
    if (times !== 1 || !Config.getFriendsDrawRate_group(groupId).length) fail('ErrParam');
    if (drawType === withVideo) {
      // Visits with a video cost no letter but have a daily limit, which newDay opens again.
      if (numberRecord.bookAdCount >= Config.Data.ConstServer.friendsDrawAdLimit) fail('ErrTimesUsedUp');
      numberRecord.bookAdCount++;
    } else spend(player, [[letter, 1]]);
    did(player, Deed.companions);
    return { datas: [visit(player, groupId)], drawType };
  },

  bookBuy(player, { tplId = 0 }) {
    const { activityNeed } = Config.getFriends(tplId) ?? fail('ErrParam');
    // Refused before spending, also because befriend would set a grown friendship back to level 1.
    if (bookOf(player, tplId)?.level) fail('ErrParam');
    spend(player, [activityNeed]);
    return { data: befriend(player, tplId) };
  },

  bookUp(player, { tplId = 0 }) {
    const book = bookOf(player, tplId) ?? fail('ErrParam');
    const { level = 0 } = book;
    if (!level || isLast(level)) fail('ErrParam');
    // Costs are listed from the first rise on: from level 1 to 2 is entry 0, hence level - 1.
    spend(player, [Config.getFriends(tplId)!.levelUpNeed[level - 1]]);
    book.level = level + 1;
    countPower(player);
    return { data: { ...book } };
  },

  bookReward(player, { tplId = 0 }) {
    const book = bookOf(player, tplId) ?? fail('ErrParam');
    // The reward is for the last level only, and bGet lets it be taken once.
    if (!book.level || !isLast(book.level)) fail('ErrParam');
    if (book.bGet) fail('ErrRewardDrawn');
    book.bGet = true;
    return { tplId, reward: give(player, Config.getFriends(tplId)!.reward) };
  },
} satisfies Handlers;

/** The first letter is written already; who has come far has friends in every school. */
export function start(player: Player) {
  const { Friends } = Config.Data;
  if (player.isRich) {
    // Every third id is left out, so strangers remain. The rest are spread over levels 1 to 4: id
    // 7 gets 1 + 3 = 4, id 8 gets 1.
    player.allinfo.books = Friends.filter(({ id }) => id % 3).map(({ id }) => ({ id, level: 1 + (id % 4) }));
  } else
    give(player, [
      [letter, 1],
      [paper, 10],
    ]);
}

export function newDay(player: Player) {
  const { numberRecord } = player;
  // Also run by GmLetters, which relies on it to reset the videos and tell the client.
  numberRecord.bookAdCount = 0;
  push(player, { notifyNumberRecord: { numberRecord } });
}

export const commands: Record<string, Command> = {
  GmFriends: {
    page: '侠侣',
    rows: () => [
      {
        name: '名册',
        tips: '人人都到这般情谊，真传未授；0 为见过而未结交',
        param: '1',
        choices: [
          ['素不相识', ''],
          ['见过', '0'],
          ['相熟', '1'],
          ['生死', '4'],
        ],
      },
    ],
    run(player, level) {
      // An empty choice means no books at all, while '0' is a filled string and gives books of
      // level 0.
      const reached = level ? known(Config.getFriendsLevel(numberIn(level))).level : undefined;
      const { Friends } = Config.Data;
      // The books are built anew without bGet, so the reward of the last level can be taken again.
      player.allinfo.books = reached === undefined ? [] : Friends.map(({ id }) => ({ id, level: reached }));
      countPower(player);
    },
  },
  GmLetters: {
    page: '侠侣',
    rows: () => [{ name: '寻访', tips: '书简、宣纸、同心结各得这么多，今日的视频寻访重来', param: '10' }],
    run(player, count) {
      const more = numberIn(count);
      give(
        player,
        [letter, paper, knot].map((item) => [item, more]),
      );
      newDay(player);
    },
  },
};
