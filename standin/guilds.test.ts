/*
 * Checks guilds through their own methods and through the handlers of the hunt, in worlds whose
 * clock the tests move themselves. Each test takes the first guild of its world and lets players
 * join it; from then on they share its day and boss objects, so a change made in one place is seen
 * from the other. The numbers expected from refusal are the codes with which a call fails.
 */
import { expect, test } from 'vitest';
import { long, number } from './game';
import { guildOf, guilds } from './guilds';
import { changedGuild, handlers, live, newDay } from './handlers/gangBoss';
import { beastOf } from './hunts';
import { refusal, someone, stillWorld } from './testing';

test('guilds have people in them; who joins shares their records, who leaves takes nothing along', () => {
  const world = stillWorld();
  const [one, other] = [10001, 10002].map((id) => someone(false, world, id));
  const [guild] = guilds(world).values();
  expect([guilds(world).size, guild.roles[0].ganginfo?.type, guild.gang.members]).toEqual([
    5,
    'GT_Master',
    guild.members.length,
  ]);
  expect([number(guild.gang.power) > 0, refusal(() => guildOf(one))]).toEqual([true, 6018]);

  guild.applicants.push(one);
  guild.join(one);
  guild.join(other, 'GT_Elite');
  // Changed after both have joined: the new price reaches the other player because his gangdata
  // holds the same day object, not a copy.
  guild.day.shopPrice = 5;
  expect([guild.applicants, guildOf(one), other.allinfo.gangdata.day?.shopPrice]).toEqual([[], guild, 5]);
  expect(refusal(() => guildOf(other, 'GT_Master'))).toBe(6019);
  guild.leave(one);
  expect([one.allinfo.gangdata.gang, guild.members.includes(one)]).toEqual([undefined, false]);
});

test('the hunt takes what a day allows, counts for all, and has a new beast in the morning', () => {
  const player = someone(true);
  const { world } = player;
  world.setClock(world.points[0].last + 12 * 3600);
  const [guild] = guilds(world).values();
  guild.join(player);
  expect(refusal(() => handlers.gangBossChallenge(player))).toBe(6041);
  // Joining has set this to the present, and the hunt was refused with 6041; with 0 he counts as a
  // member of long standing.
  player.allinfo.gangdata.role!.joinTime = long(0);

  const others = handlers.gangBossAttackList(player).records.length;
  const hp = number(guild.boss.bossHp);
  // Two hunts are allowed in a day and a third is refused. The damage in the second answer
  // accounts for all that the beast has lost after both.
  const [, { damage }] = [handlers.gangBossChallenge(player), handlers.gangBossChallenge(player)];
  expect([others > 0, number(guild.boss.bossHp)]).toEqual([true, hp - number(damage)]);
  expect(refusal(() => handlers.gangBossChallenge(player))).toBe(6042);
  expect(handlers.gangBossChallengeReward(player).GangReward).toBeGreaterThan(0);
  expect(refusal(() => handlers.gangBossChallengeReward(player))).toBeGreaterThan(0);

  world.ahead += 24 * 3600;
  newDay(player);
  expect(number(guild.boss.bossHp)).toBe(beastOf(guild).hp);
  expect(handlers.gangBossChallenge(player).damage).toBeDefined();

  // Who has to go takes his share along.
  guild.leave(player);
  changedGuild(player, guild);
  expect(player.allinfo.gangdata.info!.bossInfo!.gangReward).toBeGreaterThan(0);
});

test('the drums of a day are told in their order, though somebody looks for the first time at noon', () => {
  const player = someone(true);
  const { world } = player;
  world.setClock(world.points[0].last + 12 * 3600);
  const [guild] = guilds(world).values();
  guild.join(player);
  player.isInGame = true;
  for (let seconds = 0; seconds < 40; seconds++, world.ahead++) live(world);
  const times = handlers.gangBossInspireList(player).records.map(({ inspireTime }) => number(inspireTime));
  expect(times.length).toBeGreaterThan(2);
  // Newest first. The sort works on a copy, since sorting the list itself would make the
  // comparison hold in any case.
  expect(times).toEqual([...times].sort((a, b) => b - a));
});
