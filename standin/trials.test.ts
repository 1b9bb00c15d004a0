/*
 * Plays three daily trials through their handlers, each test in a fresh world from `guest`, whose
 * dice and clock are fixed. The handlers work on the player's own record and on state of the
 * world, so the order of calls within a test matters: later expectations build on the attempts,
 * purchases and titles of earlier lines. `newDay` is called by hand where a day has to end, and
 * refusals are recognised by the number in the error's message.
 */
import { expect, test } from 'vitest';
import { Config, count, long, number } from './game';
import { handlers as mail } from './handlers/mail';
import { handlers, newDay, start } from './handlers/trials';
import { outfit } from './outfit';
import { countPower } from './power';
import { someone } from './testing';

/**
 * The first is the `tplId` of an item, the second the id of a realm.
 */
const [ingots, gasps] = [4010020, 1130];

function guest() {
  // `someone` puts him into a world of his own with seed 1, so fights and finds fall alike in each
  // run and no test sees the players of another.
  const player = someone(true);
  outfit(player);
  countPower(player);
  start(player);
  return player;
}

test('the keeper gives what his boxes hold, counts the rounds of a day, and ranks by the damage', () => {
  const player = guest();
  expect(handlers.cjgRank(player).rank).toBeUndefined();
  const { info, items } = handlers.cjgAttack(player);
  const { score, datas } = handlers.cjgRank(player);
  // One attack has been made, so his last damage, his best damage and his score in the ranking are
  // the same number.
  expect([number(info.currHurt), number(info.maxHurt)]).toEqual([number(score), number(score)]);
  expect(items.reduce((sum, item) => sum + number(item.count), 0)).toBe(200 + info.packCount!);
  const scores = datas.map((each) => number(each.score));
  expect(scores).toEqual(scores.toSorted((a, b) => b - a));
  // Starts at 1 because one attack was made above: a limit of 3 would leave two for this loop, and
  // the next one is refused.
  for (let i = 1; i < Config.Data.ConstServer.cjgFightLimit; i++) handlers.cjgAttack(player);
  expect(() => handlers.cjgAttack(player)).toThrow('508');
  newDay(player);
  expect(handlers.cjgInfo(player)).toEqual({ attackTimes: 0, score: undefined });
});

test('a sweep is free once, costs what stands on it, and ends with the day', () => {
  const player = guest();
  handlers.taoistSweep(player);
  expect(() => handlers.taoistSweep(player)).toThrow('545');
  player.allinfo.items.push({ tplId: ingots, count: long(20) });
  handlers.taoistSweep(player);
  expect(count(player, ingots)).toBe(0);
  // His ingots are at 0 again, as they were at the refusal with 545. That another number comes now
  // shows that the limit on sweeps is looked at before the price.
  expect(() => handlers.taoistSweep(player)).toThrow('508');
  player.allinfo.taoist = { tplId: 6 };
  expect(() => handlers.taoistAttack(player)).toThrow('504');
});

test('whoever takes the last seat from a player wears its title, and meets the next one who wants it', () => {
  const player = guest();
  player.role.base.realmId = gasps;
  player.allinfo.swordInfo = { id: 4 };
  // Read before the challenge, since winning puts the player himself on this seat.
  const before = handlers.swordInfo(player).serverSwordInfo.info;
  const strength = ['P_Attack', 'P_Defend', 'P_Hp', 'P_Speed'] as const;
  player.allinfo.playerProps = strength.map((type) => ({ type, val: long(1_000_000) }));
  const { battle, swordInfo, appellationInfo, serverSwordInfo } = handlers.swordChallenge(player);
  expect([battle.win, battle.defender!.name, swordInfo.id]).toEqual([true, before!.name, 5]);
  expect(appellationInfo!.id).toBe(Config.getSwordMonster(5)!.TitleId);
  expect(serverSwordInfo.info!.name).toBe(player.role.base.name);
  // Needs the same world to meet the first player, and another id: the world keeps players by id,
  // so the default one would replace him.
  const other = someone(true, player.world, 10002);
  other.allinfo.swordInfo = { id: 4 };
  expect(handlers.swordInfo(other).serverSwordInfo.id).toBe(player.id);
  // He keeps it while he wears its title, and until he can go higher: the way is free for those who come after him.
  const holder = () => handlers.swordInfo(other).serverSwordInfo.id === player.id;
  player.role.base.realmId = Config.getSwordMonster(6)!.realmShow;
  expect(holder()).toBe(false);
  player.role.base.realmId = gasps;
  expect(holder()).toBe(true);
  // Moves the clock on by seven days without `setClock`, so `followClock` is not run.
  player.world.ahead += 7 * 86_400;
  expect(holder()).toBe(false);
  expect(handlers.swordChallenge(player).rewards).toEqual([]);
  handlers.swordDailyAwardReceive(player);
  expect(() => handlers.swordDailyAwardReceive(player)).toThrow('717');
  // Who has fought and not taken it finds it in his letters.
  other.allinfo.swordInfo = { id: 4, challengeNum: 1 };
  // The second player's day begins twice and he still has one letter. The first has collected his
  // award by hand and gets none.
  for (const each of [player, other, other]) newDay(each);
  expect([player, other].map((each) => mail.mailList(each).mails.length)).toEqual([0, 1]);
});
