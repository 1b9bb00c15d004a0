/*
 * Tries names that must be refused, each with its own error code, then one that is accepted,
 * through the `rename` handler.
 */
import { expect, test } from 'vitest';
import { give } from './game';
import { handlers } from './handlers/role';
import { neighbours } from './neighbours';
import { refusal, someone, stillWorld } from './testing';

test('a name is short, and nobody else has it; a guild knows its master by it', () => {
  const world = stillWorld();
  const [player, other] = [1, 2].map((id) => someone(true, world, id));
  give(player, [[4020050, 1]]);
  const rename = (name?: string) => handlers.rename(player, { name });
  const [neighbour] = neighbours(world).values();
  // In turn: nothing, only blanks, nine characters, then names that are refused as taken, the
  // first of them despite a trailing blank.
  const names = [undefined, ' 　', '铁匠铁匠铁匠铁匠铁', `${other.role.base.name} `, neighbour.role.base.name, '铁匠3'];
  expect(names.map((name) => refusal(() => rename(name)))).toEqual([19003, 19003, 19002, 19004, 19004, 19004]);
  // The test keeps this object, so it sees the new `masterName` written into it.
  const gang = { masterid: 1, masterName: player.role.base.name };
  player.allinfo.gangdata.gang = gang;
  expect(rename(' 柳五更')).toEqual({ name: '柳五更' });
  expect(gang.masterName).toBe('柳五更');
});
