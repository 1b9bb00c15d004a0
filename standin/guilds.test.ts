import { expect, test } from 'vitest';
import { number, type Player as PlayerType } from './game';
import { guildOf, guilds } from './guilds';
import { Player } from './player';
import { World } from './world';

const refusal = (act: () => unknown) => {
  try {
    act();
  } catch (error) {
    return (error as { code: number }).code;
  }
};

test('guilds have people in them; who joins shares their records, who leaves takes nothing along', () => {
  const world = new World({}, 1);
  const make = (id: number): PlayerType =>
    new Player(world, { uid: id, code: '', session: '', players: [] }, id, 1, 1, false);
  const [one, other] = [make(10001), make(10002)];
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
  guild.day.shopPrice = 5;
  expect([guild.applicants, guildOf(one), other.allinfo.gangdata.day?.shopPrice]).toEqual([[], guild, 5]);
  expect(refusal(() => guildOf(other, 'GT_Master'))).toBe(6019);
  guild.leave(one);
  expect([one.allinfo.gangdata.gang, guild.members.includes(one)]).toEqual([undefined, false]);
});
