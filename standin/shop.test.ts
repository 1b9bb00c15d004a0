/*
 * Plays a customer of the shop: the tests make a player, set the world's clock or an event's stage
 * where that matters, call the handlers and compare what he is refused or holds. `refusal` turns a
 * thrown error into its code and gives undefined when the call went through, so both outcomes can
 * be compared as values.
 */
import { expect, test } from 'vitest';
import { events } from './events';
import { Config, count, give, number } from './game';
import { start as joinGuild } from './handlers/gang';
import { handlers, newDay, start } from './handlers/shop';
import { refusal, someone } from './testing';

const [ingots, rings, festivalPoints] = [4010020, 4010170, 4010100];
const tooMany = 544;

test('what is limited for a day, a week or for ever can be had again in its time', () => {
  const player = someone();
  const { world } = player;
  give(
    player,
    [ingots, rings, festivalPoints].map((currency) => [currency, 1e6]),
  );
  const shelves = [1, 2, 9, 28];
  // Not a mere question: it uses up the whole limit unless an entry exists, and where the limit
  // still had room the last call would buy one more.
  const isSoldOut = (shelf: number) => {
    const { id, limitNum } = Config.getShopItems_type(shelf)[0];
    if (!player.ShopInfo.some(({ key }) => key === id)) handlers.shopBuy(player, { tplId: id, count: limitNum });
    return refusal(() => handlers.shopBuy(player, { tplId: id, count: 1 })) === tooMany;
  };
  // Purchases are remembered as entries in `ShopInfo`, so a shelf that is missing here after
  // `newDay` can be bought from again.
  const leftAt = (time: number) => {
    world.setClock(time);
    newDay(player);
    const known = new Set(player.ShopInfo.map(({ key }) => Config.getShopItems(key!)!.type));
    return shelves.filter((shelf) => known.has(shelf));
  };
  world.setClock(world.points[1].last + 60);
  events(world).qiYao.enter(1);
  start(player);
  expect(shelves.every(isSoldOut)).toBe(true);
  expect(leftAt(world.points[0].next + 60)).toEqual([2, 9, 28]);
  // Nobody was there on Monday.
  expect(leftAt(world.points[1].next + 90_000)).toEqual([9]);
});

test('what helps in a contest, or in one of its stages, is not sold when that is over', () => {
  const player = someone(true);
  joinGuild(player);
  const { ShiWangYuanBao, BronzeMenFree } = Config.Data.ConstShopId;
  const [fight] = Config.Data.ShopItems.filter(({ items }) => items[0][0] === 4010260);
  const all = events(player.world);
  for (const money of [ingots, Config.Data.ConstItemId.daiBi]) give(player, [[money, 1e6]]);
  const buy = (tplId: number) => refusal(() => handlers.shopBuy(player, { tplId, count: 1 }));
  const pay = (payId: number) => refusal(() => handlers.payToken(player, { payId }));
  for (const [event, first, last, act] of [
    [all.lionKing, 1, 7, () => buy(ShiWangYuanBao)],
    [all.tongRenXiang, 1, 7, () => buy(BronzeMenFree)],
    [all.southGate, 3, 3, () => buy(fight.id)],
    [all.cricketGambling, 1, 5, () => pay(12430)],
  ] as const) {
    const before = count(player, ingots);
    // The stage after the last open one, or 0 where there is none: for the South Gate, open in 3
    // alone, that is 4 if it has more than four stages.
    event.enter(last + 1 < event.kind.stages.length ? last + 1 : 0);
    expect(act()).toBe(19017);
    event.enter(0);
    expect(act()).toBe(19017);
    expect(count(player, ingots)).toBe(before);
    event.enter(first);
    expect(act()).toBeUndefined();
  }
  // Who has no guild only watches.
  const guest = someone(true, player.world, 10002);
  // Stage 3 is open in both contests, so the guest is refused with 860 and not with 19017.
  all.cricketGambling.enter(3);
  all.lionKing.enter(3);
  give(guest, [[Config.Data.ConstItemId.daiBi, 1e6]]);
  expect([12430, 13703].map((payId) => refusal(() => handlers.payToken(guest, { payId })))).toEqual([860, 860]);
});

test('an offer for a shortage comes only so often a day', () => {
  const player = someone();
  const { sort, maxTriggerNum } = Config.Data.TriggerActivity[0];
  const comes = () => {
    // Without this step an old `triggerTime` could equal the present and pass for a new offer.
    player.world.setClock(player.world.now() + 600);
    const { triggerTime } = handlers.triggerPaymentEvent(player, { sortId: sort });
    return number(triggerTime) === player.world.now();
  };
  const all = Array.from({ length: maxTriggerNum }, () => true);
  // The spread runs first, so the extra call comes last: a `maxTriggerNum` of 3 would give true,
  // true, true, false.
  expect([...all.map(comes), comes()]).toEqual([...all, false]);
  player.world.setClock(player.world.today + 90_000);
  expect(comes()).toBe(true);
});

test('a pack of own choice brings what was chosen when it was ordered', async () => {
  const player = someone(true);
  start(player);
  const { id, diyAwards, limit } = Config.Data.payment.find(({ diyAwards, limit }) => diyAwards.length && limit > 1)!;
  const [pool, places] = diyAwards as number[];
  const offers = Config.Data.DiyAwardsPool.filter(({ typeId }) => typeId === pool);
  // Taken from both ends of the pool, since an award in both choices would grow twice and break
  // the sums at the end.
  const choices = [offers.slice(0, places), offers.slice(-places)];
  const held = () => choices.map((choice) => choice.map(({ award }) => count(player, award[0])));
  const before = held();
  for (const choice of choices) {
    // The second selection is made before anything is delivered, so each order has to keep its
    // own.
    handlers.optionalSelect(player, { productId: id, selectId: choice.map(({ id }) => id) });
    handlers.requestPayment(player, { productId: id });
  }
  expect([limit, held()]).toEqual([2, before]);
  player.isInGame = true;
  // Real time passes here, which `setClock` does not move.
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(held()).toEqual(choices.map((choice, i) => choice.map(({ award }, j) => before[i][j] + award[1])));
});
