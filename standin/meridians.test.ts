/*
 * Condenses qi from a hundred pills until the sea is full, then checks that one more try throws
 * and changes neither qi nor pills.
 */
import { expect, test } from 'vitest';
import { Config, count, long } from './game';
import { handlers, start } from './handlers/meridians';
import { someone } from './testing';

const pill = 4020230;

test('a full sea of qi takes no breath and no pill; what is drawn before that is kept', () => {
  const player = someone();
  start(player);
  player.allinfo.items = [{ tplId: pill, count: long(100) }];
  const { maxNum } = Config.getMeridiansLevel(1)!;
  const stored = () => player.allinfo.zhenQiList!.length;
  handlers.meridiansCondensateGas(player, { num: 1 });
  // Starting from 1, tens give 11, 21 and so on, so the last draw can pass `maxNum`.
  while (stored() < maxNum) handlers.meridiansCondensateGas(player, { num: 10 });
  const [kept, pills] = [stored(), count(player, pill)];
  // One pill per qi: 31 stored would leave 69.
  expect([kept + pills, kept > maxNum]).toEqual([100, true]);
  expect(() => handlers.meridiansCondensateGas(player, { num: 1 })).toThrow('851');
  expect([stored(), count(player, pill)]).toEqual([kept, pills]);
});
