import { expect, test } from 'vitest';
import { LongTools } from '../src/app';
import { listed } from './handlers/rank';
import { handlers } from './handlers/role';
import { someone } from './testing';

test.each([
  [false, 12],
  [true, 200],
])('rankings are in order and have the player in them; rich: %s', (isRich, length) => {
  const player = someone(isRich);
  const { datas, rank, score } = listed(player, (power) => power);
  const scores = datas.map((data) => LongTools.toNumber(data.score));
  expect([datas.length, new Set(datas.map(({ id }) => id)).size]).toEqual([length, length]);
  expect(scores).toEqual(scores.toSorted((a, b) => b - a));
  expect(datas[rank! - 1]).toMatchObject({ id: player.id, score });

  const people = datas.filter(({ info }) => info?.skin);
  expect(people.length).toBeLessThan(length);
  expect(people.some(({ info }) => info?.appellationId)).toBe(true);
  // Their cards can be opened.
  for (const { id, info } of people)
    expect(handlers.getUserInfo(player, { queryId: id }).info.base.name).toBe(info!.name);
});
