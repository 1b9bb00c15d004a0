import { expect, test } from 'vitest';
import { number } from './game';
import { handlers } from './handlers/neijia';
import { someone, stillWorld } from './testing';

test('the inner armour gives its chance, as the realm counts it', () => {
  const player = someone(false, stillWorld(7));
  handlers.armorBuy(player, { tplid: 4010 });
  const hits = (realmId: number) => {
    player.role.base.realmId = realmId;
    handlers.armorUse(player, { tplid: 4010 });
    return number(player.allinfo.playerProps.find(({ type }) => type === 'P_Hit')?.val);
  };
  // 1 % in its first form, of 500 and of 1500 points.
  expect([hits(1010), hits(1070)]).toEqual([5, 15]);
});
