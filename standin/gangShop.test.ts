import { expect, test } from 'vitest';
import { Config, count, give, long, number } from './game';
import { guilds } from './guilds';
import { changedGuild, handlers, live, newDay, start } from './handlers/gangShop';
import { handlers as mail } from './handlers/mail';
import { handlers as taskHandlers } from './handlers/tasks';
import { refusal, someone } from './testing';

const ingots = 4010020;

function begin() {
  const player = someone();
  const { world } = player;
  world.setClock(world.points[0].last + 60);
  const [guild, other] = guilds(world).values();
  guild.join(player);
  start(player);
  return { world, player, guild, other };
}

test('a member haggles once and buys once, at the price that all have made', () => {
  const { world, player, guild, other } = begin();
  const { shopPrice: asked = 0 } = guild.day;
  expect(refusal(() => handlers.gangShopBuy(player))).toBeDefined();
  const { bargainAmount, shopPrice } = handlers.gangShopBargain(player);
  expect([shopPrice, refusal(() => handlers.gangShopBargain(player))]).toEqual([asked - bargainAmount, 6031]);
  expect(refusal(() => handlers.gangShopBuy(player))).toBeDefined();

  // All neighbours come in the course of the day, and one of them does not take it twice.
  world.ahead += 23 * 3600;
  live(world);
  live(world);
  expect([guild.records.length, handlers.gangUnBargainRoles(player).roles]).toEqual([guild.members.length, []]);
  expect(Math.abs(guild.day.shopPrice!)).toBeLessThan(asked / 2);

  give(player, [[ingots, 2000]]);
  const price = guild.day.shopPrice!;
  handlers.gangShopBuy(player);
  expect([count(player, ingots), refusal(() => handlers.gangShopBuy(player))]).toEqual([2000 - price, 6029]);

  // Who changes his guild has to wait before he haggles there.
  guild.leave(player);
  other.join(player);
  world.ahead -= 20 * 3600;
  expect(refusal(() => handlers.gangShopBargain(player))).toBe(6030);

  world.ahead += 24 * 3600;
  newDay(player);
  live(world);
  expect(handlers.gangShopBargain(player).bargainAmount).toBeGreaterThan(0);
});

test("what one claims for his work fills everybody's boxes", () => {
  const { player, guild, world } = begin();
  const tasksOf = (group: number) => player.allinfo.taskLists.find((list) => list.group === group)!.tasks!;
  for (const task of tasksOf(3)) task.progress = long(100);
  const before = guild.day.activeCoin!;
  taskHandlers.groupTaskCommit(player, { group: 3, taskIds: tasksOf(3).map(({ taskId }) => taskId!) });
  expect(guild.day.activeCoin).toBe(before + 80);
  live(world);
  expect(number(tasksOf(4)[0].progress)).toBe(guild.day.activeCoin);
});

test('the letter at midnight has the boxes that all have earned together, also with what nobody has taken', () => {
  const { player, guild, world } = begin();
  const friend = someone(false, world, 10002);
  guild.join(friend);
  start(friend);
  const tasksOf = ({ allinfo }: typeof player, group: number) =>
    allinfo.taskLists.find((list) => list.group === group)!.tasks!;
  const [first] = tasksOf(player, 4);
  const { needNum } = Config.getTask(first.taskId!)!;
  guild.day.activeCoin = needNum[0] - 100;
  for (const member of [player, friend]) for (const task of tasksOf(member, 3)) task.progress = long(100);
  newDay(player);
  expect([first.drawed, number(first.progress)]).toEqual([true, needNum[0] + 60]);
});

test('whoever has to leave his guild keeps what he has done there today', () => {
  const { player, guild } = begin();
  const [task] = player.allinfo.taskLists.find(({ group }) => group === 3)!.tasks!;
  task.progress = long(100);
  player.world.changedGuild = changedGuild;
  guild.leave(player);
  expect([task.drawed, mail.mailList(player).mails.length]).toEqual([true, 1]);
});
