/** Letters to the player, with what is attached to them. */
import type { GamerMailReadC2S, MailDTO } from '../../src/proto/server';
import { type Handlers, type Items, long, merge, number, type Player, push, Refusal, rewardsOf, store } from '../game';

const coins = 4010010;
const pill = 4020030;
const renameCard = 4020050;
const hour = 3600;
const week = 7 * 24 * hour;
/** All that a moment ends is settled within so many seconds. */
const settling = 60;

const letters = store((): MailDTO[] => []);
/** Of the last one. No other gets it, also when that is gone. */
const numbers = store(() => ({ last: 0 }));

const attached = (items: Items) => merge(items).map(([tplId, count]) => ({ tplId, count: long(count) }));

/** Comes so many hours before now. Words stay for a week, and what is attached until somebody has taken it. */
export function write(player: Player, hours: number, letter: MailDTO, items: Items = []) {
  const sendTime = player.world.now() - hours * hour;
  const mail = {
    ...letter,
    id: long(++numbers(player).last),
    sendTime: long(sendTime),
    expiredTime: items.length ? undefined : long(sendTime + week),
    items: attached(items),
  };
  letters(player).push(mail);
  return mail;
}

/** What a place in a ranking brings, if he has one; each row reaches down to its last rank. */
export function reward(player: Player, type: MailDTO['type'], rank: number | undefined, rows: readonly Prize[]) {
  const row = rank && rows.find(({ rank: first, maxRank: last = first }) => rank <= last!);
  if (row) push(player, { notifyMail: { mail: write(player, 0, { type, params: [`${rank}`] }, row.rewards) } });
}

/** For what has ended, or begun anew, before everything was taken. */
export const leftBehind = {
  type: 'MT_GM',
  subject: '未领的赏物',
  context: '你没来得及领的赏物，都在这里。',
} as const;

/**
 * What he has earned and not taken comes after him: each claim gives its items, or is refused. What ends at the same
 * moment comes in one letter.
 */
export function sendOn(player: Player, letter: MailDTO, ...claims: (() => Items)[]) {
  const items = claims.flatMap((claim) => {
    try {
      return claim();
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      return [];
    }
  });
  if (!items.length) return;
  const isOnItsWay = (mail: MailDTO) =>
    player.world.now() - number(mail.sendTime) < settling &&
    player.news.some(({ notifyMail }) => notifyMail?.mail === mail);
  const same = letters(player).findLast(({ type, subject }) => type === letter.type && subject === letter.subject);
  if (same && isOnItsWay(same))
    same.items = attached([...same.items!.map(({ tplId, count }) => [tplId!, number(count)]), ...items]);
  else push(player, { notifyMail: { mail: write(player, 0, letter, items) } });
}

interface Prize {
  rank?: number;
  maxRank?: number;
  rewards: Items;
}

export function start(player: Player) {
  write(player, 0, { type: 'MT_NEW_PLAYER_WISHES' });
  write(player, 1, { type: 'MT_GM' }, [
    [coins, 200],
    [pill, 10],
  ]);
  if (!player.isRich) return;
  const ranks = ['MT_JJC_DAILY', 'MT_HERO_DAILY', 'MT_CJG_RANK', 'MT_JJC_WEEKLY', 'MT_HERO_WEEKLY'] as const;
  ranks.forEach((type, i) => {
    write(player, 12 * (i + 2), { type, params: [`${3 + 4 * i}`] }, [[coins, 5000 - 800 * i]]);
  });
  const context = '炉火三日不熄，方得此刃。'.repeat(30);
  write(player, 167, { type: 'MT_REGRET', subject: '关于前番炉火不稳一事的始末与赔礼', context }, [[renameCard, 1]]);
}

/** Those that the request names, as far as they are still there. */
function named(player: Player, { list = [] }: GamerMailReadC2S) {
  const ids = list.map(number);
  return letters(player).filter(({ id }) => ids.includes(number(id)));
}

const idsOf = (mails: readonly MailDTO[]) => mails.map(({ id }) => id!);

export const handlers = {
  mailList: (player) => ({
    mails: letters(player).filter(({ expiredTime }) => !expiredTime || number(expiredTime) > player.world.now()),
  }),

  mailRead(player, request) {
    const mails = named(player, request);
    for (const mail of mails) mail.readed = true;
    return { list: idsOf(mails) };
  },

  mailDraw(player, request) {
    const mails = named(player, request).filter(({ items, droped }) => items?.length && !droped);
    const items = mails.flatMap(({ items = [] }) => items.map(({ tplId, count }) => [tplId!, number(count)]));
    // Who has taken what was in it is done with the letter.
    const expiredTime = long(player.world.now() + week);
    for (const mail of mails) Object.assign(mail, { droped: true, readed: true, expiredTime });
    return { list: idsOf(mails), rewards: rewardsOf(player, items) };
  },

  mailDel(player, request) {
    const mails = named(player, request);
    for (const mail of mails) letters(player).splice(letters(player).indexOf(mail), 1);
    return { list: idsOf(mails) };
  },
} satisfies Handlers;
