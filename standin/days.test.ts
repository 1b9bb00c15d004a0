import { expect, test, vi } from 'vitest';
import { playSeasons } from '../bench/month.seasons';
import { Visitor } from '../bench/month.visitor';
import { questions } from '../src/net';
import { decodeS2C } from '../src/proto';
import { encodeS2C, type S2C } from '../src/proto/server';
import { flush, type Player } from './game';
import { timeOf } from './player';
import { begin, client, differences } from './reload';

type Answer = (player: Player, request: object) => object;

const day = 86_400;
/** On which day he comes, at which hour, and for how many minutes. */
const visits = [
  [1, 19, 170],
  [2, 12, 30],
  [2, 20, 60],
  [3, 20, 60],
  [4, 20, 60],
];

test('whoever never logs in again knows after each visit what a login would tell him', async () => {
  const { world, player, pass, login, memory, end } = await begin('newcomer');
  await login();
  const { send } = player;
  const { handlers } = world;
  // A visit is played at one go. The client hears afterwards what was said, and when.
  const frames: Uint8Array[] = [];
  const keep = (message: S2C) =>
    void frames.push(encodeS2C({ serverTime: { time: timeOf(world).time } }), encodeS2C(message));
  const kept = Object.entries(handlers as Record<string, Answer>).map(([name, answer]): [string, Answer] => [
    name,
    (player, request) => {
      const reply = answer(player, request);
      flush(player);
      keep({ [name]: reply });
      return reply;
    },
  ]);
  const answers = { ...handlers };
  const visitor = new Visitor(player);
  for (const [today, hour, minutes] of visits) {
    world.setClock(world.openedAt + (today - 1) * day + hour * 3600);
    await pass();
    player.send = keep;
    Object.assign(handlers, Object.fromEntries(kept));
    visitor.visit(minutes, playSeasons, () => {});
    flush(player);
    Object.assign(handlers, answers);
    player.send = send;

    const asked = vi.spyOn(questions, 'isAsked').mockReturnValue(true);
    for (const frame of frames.splice(0)) decodeS2C(frame);
    asked.mockRestore();
    // He rises as soon as he can, and looks whether tokens have come back.
    client.levelUp();
    client.heroTargets();
    await pass();
    const known = memory();
    await login();
    expect.soft(differences(known, memory()), `day ${today}, ${hour} h`).toEqual([]);
  }
  await end();
});
