/*
 * Takes one cricket from its making through feeding to its first star; each step builds on the
 * level, chips and powder that the one before has left.
 */
import { expect, test } from 'vitest';
import { Config, count, give } from './game';
import { handlers } from './handlers/crickets';
import { someone, stillWorld } from './testing';

const [first] = [4080001];
const powder = 4010250;

test('a cricket is made of its chips, and fed up to what its star allows', () => {
  const player = someone(false, stillWorld(7));
  const ask = () => handlers.cricketSynthesis(player, { cricketId: first });
  expect(ask).toThrow('857');
  give(player, [[first, 30]]);
  const [born] = ask().cricketInfo;
  expect(count(player, first)).toBe(20);
  expect(born).toMatchObject({ cricketId: first, level: 1, star: 0, quality: 1 });
  // 20 chips are left and the first took 10, so it is owning the cricket that refuses a second
  // one.
  expect(ask).toThrow();

  // 30 and 50 for the next two levels.
  give(player, [[powder, 100]]);
  // Of the 100 powder, 30 pay for level 2 and 50 for level 3; the 20 left do not reach level 4 and
  // stay with the player.
  const { cricketInfo: fed } = handlers.cricketUpgrade(player, { cricketId: first, isOneKey: true });
  expect([fed.level, count(player, powder)]).toEqual([3, 20]);
  expect(fed.atk).toBeGreaterThanOrEqual(born.atk!);

  give(player, [[powder, 10_000]]);
  handlers.cricketUpgrade(player, { cricketId: first, isOneKey: true });
  expect(() => handlers.cricketUpgrade(player, { cricketId: first })).toThrow('855');

  const power = player.role.base.power;
  expect(handlers.cricketStar(player, { cricketId: first }).cricketInfo).toMatchObject({ star: 1, level: 10 });
  expect(player.role.base.power).not.toEqual(power);
  // Level 10 was the limit without a star, so 11 shows that the star has raised it.
  expect(handlers.cricketUpgrade(player, { cricketId: first }).cricketInfo.level).toBe(11);
  expect(Config.getCricket(first)!.multiStarUpNeedPropNum[0]).toBe(10);
});
