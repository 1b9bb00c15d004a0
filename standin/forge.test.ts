/*
 * Checks by the forge handlers that a gift can be told from a forged piece by its source, and that
 * a sale pays for each piece once.
 */
import { expect, test } from 'vitest';
import type { EquipDTO } from '../src/proto';
import { count, give, long, number } from './game';
import { handlers } from './handlers/forge';
import { forgeGift } from './smith';
import { refusal, someone } from './testing';

const [silver, charcoal] = [4010010, 4020010];

test('the gift of a task is no forged piece, which the smith may melt unseen', () => {
  const player = someone();
  give(player, [[charcoal, 1]]);
  expect(forgeGift(player).source).not.toBe(handlers.forging(player, {}).equips[0].source);
});

test('a piece is paid once, also when it is named twice', () => {
  const player = someone();
  give(player, [[charcoal, 1]]);
  const [piece] = handlers.forging(player, {}).equips;
  // An equal piece under the next id: what it brings alone is the right price for the first, so no
  // price needs to be written here.
  const twin = { ...piece, id: long(number(piece.id) + 1) };
  player.allinfo.equips.push(twin);
  const sell = (...equipId: EquipDTO['id'][]) => {
    const before = count(player, silver);
    const { rmEquipId } = handlers.sellEquips(player, { equipId: equipId.map((id) => id!) });
    return [count(player, silver) - before, rmEquipId.length];
  };
  // The first sale names one id twice and must match the twin's in silver and in the number of
  // pieces removed.
  expect(sell(piece.id, piece.id)).toEqual(sell(twin.id));
  expect(refusal(() => sell(piece.id))).toBeDefined();
});
