import { expect, test } from 'vitest';
import { number } from './game';
import { handlers } from './handlers/bounties';
import { someone, stillWorld } from './testing';

test('calls for help end with their day, and new ones come', () => {
  const world = stillWorld();
  const player = someone(true, world);
  const heard = () => handlers.bountyPublishList(player).infoList.map(({ BountyId }) => number(BountyId));
  const before = heard();
  world.setClock(world.today + 86_400 + 1);
  const after = heard();
  expect([before.length, after.length, after.some((id) => before.includes(id))]).toEqual([6, 6, false]);
});
