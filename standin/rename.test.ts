import { expect, test } from 'vitest';
import { give, type Player } from './game';
import { handlers } from './handlers/role';
import { Player as Role } from './player';
import { refusal } from './testing';
import { World } from './world';

test('a name is short, and nobody else has it; a guild knows its master by it', () => {
  const world = new World({}, 1);
  const make = (id: number): Player => {
    const player = new Role(world, { uid: id, code: '', session: '', players: [] }, id, 1, 1, true);
    world.players.set(id, player);
    return player;
  };
  const [player, other] = [make(1), make(2)];
  give(player, [[4020050, 1]]);
  const rename = (name?: string) => handlers.rename(player, { name });
  const names = [undefined, ' 　', '铁匠铁匠铁匠铁匠铁', `${other.role.base.name} `];
  expect(names.map((name) => refusal(() => rename(name)))).toEqual([19003, 19003, 19002, 19004]);
  const gang = { masterid: 1, masterName: player.role.base.name };
  player.allinfo.gangdata.gang = gang;
  expect(rename(' 柳三更')).toEqual({ name: '柳三更' });
  expect(gang.masterName).toBe('柳三更');
});
