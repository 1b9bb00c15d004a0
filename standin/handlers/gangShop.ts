/** What the members of a guild do together each day: they talk down one price, and work for one bar. */
import {
  type Command,
  fail,
  give,
  type Handlers,
  type Items,
  long,
  number,
  numberIn,
  type Player,
  push,
  spend,
  sum,
  type World,
} from '../game';
import { beginDay } from '../guildDay';
import { type Guild, guildOf, guilds, personOf } from '../guilds';
import { neighbours } from '../neighbours';
import { leftBehind, sendOn } from './mail';
import { beginTasks, Deed, did, leftOf, standsAt, workLeftOf } from './tasks';

const boughtAlready = 6029;
const haggledAlready = 6031;
/** Who has haggled in one guild waits so long before he does in the next, in seconds. */
const pause = 21_600;
const ingots = 4010020;
const hour = 3600;
/** Groups of the table `Task`: each member's, and the boxes that all fill together. */
const [daily, boxes] = [3, 4];

/** What one member gets off the price, by luck from 0 to 1. When a full guild has been there, the keeper pays. */
function concession({ day, records, level }: Guild, luck: number) {
  const asked = records.reduce((sum, { bamount = 0 }) => sum + bamount, day.shopPrice!);
  return Math.max(Math.round((asked / level.maxMember) * (0.4 + 1.4 * luck)), 1);
}

const recordOf = ({ records }: Guild, { id }: Player) => records.find((record) => record.id === id);

function haggle(guild: Guild, player: Player, luck: number) {
  const { day, records } = guild;
  const bamount = concession(guild, luck);
  const record = { id: player.id, name: player.role.base.name, bamount, beBuy: false };
  records.push(record);
  day.shopPrice! -= bamount;
  guild.tell({ notifyGangShopBargain: { shopPrice: day.shopPrice, record } });
  return bamount;
}

function buy(guild: Guild, player: Player) {
  recordOf(guild, player)!.beBuy = true;
  guild.tell({ notifyGangBargainBuy: { roleid: player.id } });
}

export const handlers = {
  gangShopBargain(player) {
    const guild = guildOf(player);
    const { gangdata } = player.allinfo;
    const now = player.world.now();
    if (recordOf(guild, player)) fail(haggledAlready);
    if (now - number(gangdata.info?.lastBargainTime) < pause) fail('ErrGangShopBargainCD');
    gangdata.info = { ...gangdata.info, lastBargainTime: long(now) };
    const bargainAmount = haggle(guild, player, player.world.random());
    did(player, Deed.haggling);
    return { bargainAmount, shopPrice: guild.day.shopPrice };
  },

  gangShopBuy(player) {
    const guild = guildOf(player);
    const { gangdata } = player.allinfo;
    const { shopPrice = 0, shopItems = [] } = guild.day;
    if (!recordOf(guild, player)) fail('ErrParam');
    if (gangdata.info?.buyCount) fail(boughtAlready);
    if (shopPrice > 0) spend(player, [[ingots, shopPrice]]);
    gangdata.info = { ...gangdata.info, buyCount: 1 };
    buy(guild, player);
    const goods: Items = shopItems.map(({ tplId = 0, count }) => [tplId, number(count)]);
    return { items: give(player, shopPrice < 0 ? [...goods, [ingots, -shopPrice]] : goods) };
  },

  gangUnBargainRoles(player) {
    const guild = guildOf(player);
    return { roles: guild.members.filter((member) => !recordOf(guild, member)).map(personOf) };
  },
} satisfies Handlers;

export function start(player: Player) {
  beginTasks(player, daily);
  beginTasks(player, boxes);
}

/** What his day in the guild has brought. Who has done nothing has no part in the boxes that the others have filled. */
function settle(player: Player) {
  const lists = player.allinfo.taskLists.filter(({ group }) => group === daily || group === boxes);
  if (!lists.find(({ group }) => group === daily)?.tasks?.some(({ progress }) => number(progress))) return;
  if (player.allinfo.gangdata.gang) {
    // What the others have not taken either counts for him, too.
    const { day, members } = guildOf(player);
    fillBoxes(player, (day.activeCoin ?? 0) + sum(members.map((member) => workLeftOf(member, daily))));
  }
  sendOn(player, leftBehind, ...[daily, boxes].map((group) => () => leftOf(player, group)));
  // He may join another guild today, where the same tasks go on.
  for (const groupTask of lists) push(player, { notifyResetGroupTask: { groupTask } });
}

/** Who has to go keeps what he has done. */
export function changedGuild(player: Player) {
  if (!player.allinfo.gangdata.gang) settle(player);
}

export function newDay(player: Player) {
  const { gangdata } = player.allinfo;
  if (gangdata.gang) settle(player);
  start(player);
  gangdata.info = { ...gangdata.info, lastBargainTime: long(0), buyCount: 0 };
}

/** A number from 0 to 1 that stays the same. */
const luckOf = (...seeds: number[]) =>
  ((seeds.reduce((mix, seed) => (mix * 7919 + seed) % 104_729, 17) * 31) % 1000) / 1000;

/** What a neighbour does for his guild in one day. */
const work = [
  [4010280, 60],
  [4010290, 25],
  [4010300, 40],
];

/** Most neighbours come early in the day. Each haggles and works once; half of them buy some hours later. */
function visit(guild: Guild, member: Player, time: number) {
  const today = number(guild.day.lastTime);
  const comes = luckOf(member.id, today, 1) ** 2 * 20 * hour;
  if (time < comes) return;
  const record = recordOf(guild, member);
  if (!record) {
    haggle(guild, member, luckOf(member.id, today, 2));
    guild.earn(member, work);
  } else if (!record.beBuy && member.id % 2 && time > comes + 3 * hour) buy(guild, member);
}

function begin(guild: Guild, world: World) {
  Object.assign(guild.day, beginDay(world));
  guild.records.length = 0;
  // What yesterday's tasks have brought is counted by now.
  for (const { allinfo } of guild.members) allinfo.gangdata.role!.devote = 0;
  guild.tell({ gangDayReset: { day: guild.day, boss: guild.boss } });
}

export function live(world: World) {
  const { today } = world;
  for (const guild of guilds(world).values()) {
    if (number(guild.day.lastTime) !== today) begin(guild, world);
    for (const member of guild.members) {
      if (neighbours(world).has(member.id)) visit(guild, member, world.now() - today);
      else fillBoxes(member, guild.day.activeCoin!);
    }
  }
}

/** The boxes of the guild stand where its work stands, also for who has just joined. */
function fillBoxes(player: Player, activity: number) {
  const tasks = player.allinfo.taskLists.find(({ group }) => group === boxes)?.tasks ?? [];
  if (tasks.some(({ drawed, progress }) => !drawed && number(progress) !== activity))
    standsAt(player, Deed.guildWork, activity);
}

export const commands: Record<string, Command> = {
  GmSecretShop: {
    page: '帮会',
    rows: () => [
      {
        name: '秘市',
        tips: '众人都来还价、干活，或一切从头来过',
        choices: [
          ['众人都来', '1'],
          ['重新开张', '0'],
        ],
      },
    ],
    run(player, text) {
      const { world, allinfo } = player;
      const guild = guildOf(player);
      if (numberIn(text))
        for (const { id } of guild.members) {
          const neighbour = neighbours(world).get(id);
          if (neighbour) visit(guild, neighbour, 24 * hour);
        }
      else {
        begin(guild, world);
        Object.assign(allinfo.gangdata.info!, { lastBargainTime: long(0), buyCount: 0 });
      }
    },
  },
  GmSecretPrice: {
    page: '帮会',
    rows: ({ allinfo: { gangdata } }) => [
      {
        name: '秘市的价钱',
        param: `${Math.max(gangdata.day?.shopPrice ?? 0, 0)}`,
        choices: [['掌柜倒贴', '-']],
      },
    ],
    run(player, text) {
      guildOf(player).day.shopPrice = text === '-' ? -30 : numberIn(text);
    },
  },
};
