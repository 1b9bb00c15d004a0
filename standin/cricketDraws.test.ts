/*
 * Plays cricket searches through the handler for fresh players, and checks what they cost and what
 * they bring.
 */
import { expect, test } from 'vitest';
import type { ItemDTO } from '../src/proto';
import { Config, count, give } from './game';
import { commands, handlers } from './handlers/cricketDraws';
import { someone, stillWorld } from './testing';

const [grass, silver] = [4020410, 4010020];
const paid = 3;

const newcomer = () => someone(false, stillWorld(7));

test('a search costs a turn of the day or grass, and every fortieth finds a famous cricket', () => {
  const player = newcomer();
  const search = (times: number, drawType: number) => handlers.cricketDraw(player, { times, drawType });
  const [found] = search(1, 1).cricketInfo;
  expect(Config.getCricket(found.cricketId!)!.quality).toBe(2);
  expect(() => search(1, 1)).toThrow();
  expect(() => search(6, 2)).toThrow();

  const [, price] = Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === grass)!.price;
  // Giving the difference, which may be negative, leaves exactly 4 grass and the price of 2 more,
  // whatever a newcomer starts with.
  give(player, [
    [grass, 4 - count(player, grass)],
    [silver, 2 * price - count(player, silver)],
  ]);
  // The grass pays for four searches and the silver for the other two, so both end at 0; the count
  // is 7 because the free search before counts too.
  const { reward, count: times } = search(6, paid);
  expect([reward.length, times, count(player, grass), count(player, silver)]).toEqual([6, 7, 0, 0]);
  expect(() => search(1, paid)).toThrow();

  give(player, [[grass, 40]]);
  // With no crickets held, the find comes as a cricket; a duplicate would come as chips and leave
  // `cricketInfo` empty.
  player.allinfo.userCricketInfo = [];
  commands.GmCricketDraws.run(player, '39');
  const { cricketInfo } = search(1, paid);
  expect(Config.getCricket(cricketInfo[0].cricketId!)!.quality).toBeGreaterThanOrEqual(4);
});

test('who finds a cricket that he has gets its chips', () => {
  const player = newcomer();
  // Owning the whole table makes the find a duplicate, whatever is drawn.
  player.allinfo.userCricketInfo = Config.Data.Cricket.map(({ id }) => ({ cricketId: id }));
  const { reward, cricketInfo } = handlers.cricketDraw(player, { times: 1, drawType: 1 });
  const [{ tplId, tplId2 }]: ItemDTO[] = reward;
  const { starStarUpNeedPropId, composeNeedPropNum } = Config.getCricket(tplId!)!;
  expect([cricketInfo, tplId2]).toEqual([[], starStarUpNeedPropId]);
  expect(count(player, starStarUpNeedPropId)).toBeGreaterThanOrEqual(composeNeedPropNum);
});
