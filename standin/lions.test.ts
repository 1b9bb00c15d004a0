/*
 * Runs whole lion-king contests on a player who has joined the first guild, and compares the
 * handlers' replies with the state in `contest(world)`. Time passes by raising `world.ahead` and
 * calling `live`, which lets the others fight and the rounds change; `enter` jumps straight to a
 * stage. `recordOf` gives the player's strength and uses, which some tests set by hand or by
 * command to reach a limit quickly.
 */
import { beforeEach, expect, test } from 'vitest';
import { events, usualStage } from './events';
import { Config, count, give, long, number, type Player as PlayerType } from './game';
import { guilds } from './guilds';
import { handlers as guildHandlers } from './handlers/gang';
import { commands, handlers, live } from './handlers/lionKing';
import { handlers as roleHandlers } from './handlers/role';
import { contest, lionOf, recordOf } from './lions';
import { refusal, someone } from './testing';
import type { World } from './world';

const { gangQuery } = guildHandlers;
const { getUserInfo } = roleHandlers;
let world: World;
let player: PlayerType;

beforeEach(() => {
  player = someone();
  world = player.world;
  player.role.base.power = long(5000);
  const [guild] = guilds(world).values();
  guild.join(player);
});

const until = (stage: number) => {
  // Steps of 60 let the others strike along the way, as they would by the clock; it stops less
  // than one step behind the start of the stage.
  while (events(world).lionKing.stage < stage) {
    world.ahead += 60;
    live(world);
  }
};

test('twenty lions fight in three rounds by the clock; the better half of a group rises, and the best one wins', () => {
  events(world).lionKing.enter(1);
  const own = lionOf(player)!;
  expect([contest(world).lions.size, contest(world).isFighting, number(recordOf(player).gangId)]).toEqual([
    20,
    false,
    own.id,
  ]);
  const groups: number[][] = [];
  for (const stage of [3, 5, 7]) {
    until(stage);
    expect(contest(world).isFighting).toBe(true);
    groups.push(contest(world).groups.map((number) => contest(world).group(number).length));
    // `until` may have overshot by nearly 60, so staying 120 short of a full stage keeps the clock
    // within the fight.
    world.ahead += usualStage - 120;
    live(world);
    // Who comes in the last minute still finds lions to strike.
    const { lions, groups: now } = contest(world);
    const standing = [...lions.values()].filter((lion) => lion.standing);
    expect(now.filter((number) => !standing.some(({ group }) => group === number))).toEqual([]);
    until(stage + 1);
    // Stages 4 and 6 already gather the next round, which empties `blows`; after the third round
    // nothing is gathered, so its blows remain.
    expect(contest(world).blows.length > 0).toBe(stage === 7);
  }
  // The player is its strongest member, not its master.
  expect(own.master).toBe(player.allinfo.gangdata.gang?.masterName);
  // Of each five, three rise: 12 go to the middle court as 6 and 6, and 8 stay below as 4 and 4.
  // Then two of each four and three of each six rise, which leaves 4 below, 3 + 3 + 4 = 10 in the
  // middle as 5 and 5, and 6 in the high court.
  expect(groups).toEqual([
    [5, 5, 5, 5],
    [4, 4, 6, 6],
    [4, 5, 5, 6],
  ]);
  const { ranking, bestFighters } = contest(world);
  expect([ranking[0].court, ranking[0].points >= ranking[1].points, bestFighters.length > 20]).toEqual([3, true, true]);
  expect(handlers.lionKingInfo(player)).toMatchObject({ maxNum: 20, gangs: [{ id: ranking[0].id }, {}, {}] });
  // Lions from elsewhere are numbered from 9001; their guilds and members exist only in the
  // contest, yet can be looked up like others.
  const guest = ranking.find(({ id }) => id > 9000)!;
  const { gang, roles } = gangQuery({ world } as PlayerType, { gangid: guest.id });
  expect([gang.name, roles.length]).toEqual([guest.name, guest.fighters.length]);
  const { info } = getUserInfo(player, { queryId: roles[0].data?.id });
  expect([info.base?.name, info.equips?.length]).toEqual([guest.master, expect.any(Number)]);
  world.ahead += usualStage;
  live(world);
  expect(refusal(() => handlers.lionKingSelectGang(player, {}))).toBe(903);
  // A stage earlier than the one reached, or a contest already closed, makes `contest` start a new
  // one with no points.
  events(world).lionKing.enter(1);
  expect(contest(world).ranking[0].points).toBe(0);
});

test('a blow falls on who stands, costs strength, then tokens, which get dearer; strength comes back', () => {
  events(world).lionKing.enter(3);
  const { gangList } = handlers.lionKingEnterFight(player, {});
  const own = lionOf(player)!;
  const { gangId } = gangList.find((lion) => number(lion.gangId) !== own.id)!;
  const fight = (fightType: number) => handlers.lionKingFight(player, { gangId, fightType, fightUserId: 1 });
  const most = Config.getLionKingConst(9)!.value;
  expect(refusal(() => handlers.lionKingSelectGang(player, { gangId: own.id }))).toBe(905);
  // While lions stand a target has to be named; without one the call is refused.
  expect(refusal(() => handlers.lionKingSelectGang(player, {}))).toBe(913);

  const { roleInfo } = handlers.lionKingSelectGang(player, { gangId });
  const result = handlers.lionKingFight(player, { gangId, fightType: 1, fightUserId: roleInfo?.base?.id });
  // The one struck first is either among the fallen or still standing as `roleInfo`, depending on
  // how hard the blow was.
  const next = result.killRoleInfo[0] ?? result.roleInfo;
  expect([result.isSame, next.base?.id, number(next.damage) > 0]).toEqual([true, roleInfo?.base?.id, true]);
  // Nobody with id 1 is up, so the second blow falls on whoever stands, and `isSame` tells that it
  // was not the one aimed at.
  expect([result.lionKingUserInfo.power, fight(1).isSame]).toEqual([most - 1, false]);

  commands.GmLionKing.run(player, 'tire');
  expect(refusal(() => fight(1))).toBeTruthy();
  const [, token] = (Config.getLionKingConst(4)!.value2 as number[][])[0];
  give(player, [[token, 10]]);
  const held = count(player, token);
  recordOf(player).useNum = 5;
  fight(2);
  const first = held - count(player, token);
  fight(2);
  // After five uses the next costs 1 token and the one after it 2, together 3.
  expect([first, held - count(player, token)]).toEqual([1, 3]);

  world.ahead += Config.getLionKingConst(8)!.value * 2;
  // Strength was at 0; each pause that has passed gives back one point.
  expect(recordOf(player).power).toBe(2);
});

test('crackers strike whole lions; when all have fallen only that of the officials is left', () => {
  // Somebody else on the server is stronger.
  someone(false, world, 10002).role.base.power = long(70_001);
  // The strongest player sets the league when the round is gathered, so he has to be there before.
  // The root of 5000 × 70,001 is about 18,708.4, which `strengthOf` rounds up to 18,709; without
  // rounding, harm would be a fraction.
  events(world).lionKing.enter(3);
  const [cracker] = Config.getLionKingConst(18)!.value1;
  give(player, [[cracker, 1]]);
  const { gangIds } = handlers.lionKingTenFight(player);
  expect(contest(world).blows.every(({ harm }) => Number.isInteger(harm))).toBe(true);
  expect([gangIds.length, count(player, cracker)]).toEqual([Config.getLionKingConst(20)!.value1[0], 0]);
  commands.GmLionKing.run(player, 'fall');
  give(player, [[cracker, 1]]);
  // A refused cracker is not used up.
  expect([refusal(() => handlers.lionKingTenFight(player)), count(player, cracker)]).toEqual([908, 1]);
  // The same call without a guild is refused while others stand; now it leads to the officials'
  // lion, which has no defenders who could fall.
  expect(handlers.lionKingSelectGang(player, {})).toMatchObject({ isSystem: true });
  expect(handlers.lionKingFight(player, {})).toMatchObject({ isSystem: true, killRoleInfo: [] });
});
