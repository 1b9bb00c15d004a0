import { beforeEach, expect, test, vi } from 'vitest';
import type { S2C } from '../src/proto/server';
import { Config, count, flush, long, number, type Player } from './game';
import { type Guild, guildOf, guilds } from './guilds';
import { commands, handlers, live } from './handlers/gang';
import { refusal, someone } from './testing';
import { World } from './world';

const gold = 4010020;

let world: World;
let lastId = 10_000;
const make = () => someone(true, world, ++lastId);
let player: Player;
let guild: Guild;
beforeEach(() => {
  vi.useFakeTimers();
  world = new World({}, 1);
  player = make();
  [guild] = guilds(world).values();
  Object.assign(guild.gang, { autoJoin: false, realmId: 0 });
});

const join = () => handlers.gangJoin(player, { gangid: guild.gang.id });

test('who knocks is let in after a while, and only once', () => {
  expect([join().error, join().error]).toEqual([undefined, 6014]);
  vi.advanceTimersByTime(10_000);
  live(world);
  expect([guild.members.includes(player), guild.applicants, guild.day.dayJoin]).toEqual([true, [], 1]);
  expect(refusal(join)).toBe(6010);
});

test.each<[string, number, () => unknown]>([
  ['too weak', 6016, () => (guild.gang.realmId = Config.Data.RealmTable.at(-1)!.id)],
  ['just left another one', 6011, () => (player.allinfo.lastQuitGangTime = long(world.now() - 60))],
  ['finds no seat free', 6020, () => (guild.gang.level = 1)],
  ['came late today', 6044, () => (guild.day.dayJoin = Config.Data.ConstServer.gangDayJoinLimit)],
])('nobody joins who is %s', (_, code, prepare) => {
  guild.gang.autoJoin = true;
  prepare();
  expect(refusal(join)).toBe(code);
  expect(player.allinfo.gangdata.gang).toBeUndefined();
});

test('a founder pays for a name that nobody has, under a flag that everybody may raise', () => {
  player.allinfo.items = [{ tplId: gold, count: long(700) }];
  const found = (name: string, flag: number) => refusal(() => handlers.gangCreate(player, { name, flag }));
  expect([found(guild.gang.name!, 1), found('七个字的帮会名', 1), found('铁炉堂', 4)]).toEqual([6001, 6003, 6012]);
  expect(count(player, gold)).toBe(700);
  expect([found('铁炉堂', 3), count(player, gold)]).toEqual([undefined, 200]);
  const own = [...guilds(world).values()].at(-1)!;
  expect([own.gang.masterid, number(own.gang.id), player.allinfo.gangdata.role?.type]).toEqual([
    player.id,
    6,
    'GT_Master',
  ]);
});

test('a guild that is founded after another has ended inherits nothing of it', () => {
  const found = (name: string) => {
    const founder = make();
    founder.allinfo.items = [{ tplId: gold, count: long(700) }];
    handlers.gangCreate(founder, { name, flag: 1 });
    return guildOf(founder);
  };
  const first = found('铁炉堂');
  first.disband();
  const next = found('断剑门');
  expect([next.id > first.id, next.boss]).toEqual([true, first.boss]);
});

test('who is taken in elsewhere stands at no other door any more, and the leaders there know it', () => {
  const master = make();
  guild.join(master);
  guild.appoint(master, 'GT_Master');
  const heard: S2C[] = [];
  master.send = (message) => void heard.push(message);
  join();
  [...guilds(world).values()][1].join(player);
  flush(master);
  expect(heard.at(-1)?.gangAskList).toEqual({ list: [] });
});

test('when a master goes the next one leads', () => {
  commands.GmGang.run(player, '4');
  const led = [...guilds(world).values()].find(({ gang }) => gang.masterid === player.id)!;
  commands.GmGang.run(player, '0');
  expect([led.gang.masterid, led.roles[0].ganginfo?.type]).toEqual([led.members[0].id, 'GT_Master']);
});

test('a flag that was won comes down when its time is over', () => {
  const { gang } = guild;
  guild.win(Config.getGangFlag(6)!);
  gang.flag = 6;
  live(world);
  expect(gang.flags).toHaveLength(1);
  world.ahead += 15 * 86_400;
  live(world);
  expect([gang.flags, gang.flag]).toEqual([[], 1]);
});

test('lists tell how strong a guild is now, whoever of it looks', () => {
  guild.join(player);
  player.role.base.power = long(9_000_000);
  expect(number(handlers.gangList(player).list[0].power)).toBeGreaterThan(9_000_000);
});
