import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createInterface } from 'node:readline';
import { fileURLToPath } from 'node:url';
import WebSocket from 'ws';
import { encode, membersOf } from '../src/proto/codec';
import { readS2C } from '../src/proto/generated/readers';
import { writeC2S } from '../src/proto/generated/writers';
import type { C2S } from '../src/proto/server';
import { figure } from '../tools/figure';

const crowdSize = 200;
const rounds = 5;
/** Ms that a player looks at what came before he taps again. */
const pause = 400;

/** What one does in an evening, in the order in which one does it. Refusals are answers, too. */
const evening: ((id: number) => C2S)[] = [
  (id) => ({ gamerExerciseC2S: { id } }),
  (id) => ({ gamerExerciseC2S: { id } }),
  (id) => ({ gamerExerciseC2S: { id } }),
  (id) => ({ gamerReceiveExerciseAwardC2S: { id } }),
  (id) => ({ gamerLevelUpC2S: { id } }),
  (id) => ({ gamerMainTaskCommitC2S: { id } }),
  (id) => ({ gamerAttackStageC2S: { id } }),
  (id) => ({ gamerMailListC2S: { id } }),
  (id) => ({ gamerGetUserInfoC2S: { id, queryId: id } }),
  (id) => ({ serverTimeC2S: { id } }),
];

/** Logs in from the first call on, plays, and leaves. Gives how long each answer took on the line to the game, in ms. */
async function play(address: string, code: string) {
  const waits: number[] = [];
  const call = async (path: string) => (await fetch(address + path)).json();
  const { session } = await call(`/register?name=${code}`);
  const { roles } = await call(`/newrole?session=${session}&server=1&skin=1`);
  const { roleId: id } = await call(`/userole?session=${session}&id=${roles[0].id}`);

  const line = new WebSocket(`${address.replace('http', 'ws')}/proxy`);
  await once(line, 'open');
  let answered = () => {};
  line.on('message', (frame: Buffer) => {
    const names = Array.from(membersOf(readS2C, new Uint8Array(frame)), ([name]) => name);
    if (!names.some((name) => /notify/i.test(name))) answered();
  });
  const ask = (request: C2S) =>
    new Promise<void>((done) => {
      const start = performance.now();
      answered = () => {
        waits.push(performance.now() - start);
        done();
      };
      line.send(encode(writeC2S, request));
    });
  await ask({ gamerLoginC2S: { id, session } });
  await ask({ gamerLoginGetDataC2S: { id } });
  for (let round = 0; round < rounds; round++) {
    for (const request of evening) {
      await ask(request(id));
      await new Promise((done) => setTimeout(done, pause * Math.random() * 2));
    }
  }
  line.close();
  await once(line, 'close');
  return waits;
}

/** How long players of the small server wait for an answer when a crowd plays, against a player who is alone. */
export default async function crowd() {
  const main = fileURLToPath(new URL('../standin/main.ts', import.meta.url));
  const server = spawn(process.execPath, ['--import', 'tsx', main], { env: { ...process.env, PORT: '18080' } });
  try {
    const [greeting] = (await once(createInterface(server.stdout), 'line')) as [string];
    const address = /http\S+/.exec(greeting)![0];
    const alone = await play(address, 'alone');
    const start = performance.now();
    const waits = (await Promise.all(Array.from({ length: crowdSize }, (_, i) => play(address, `crowd${i}`)))).flat();
    const seconds = (performance.now() - start) / 1000;
    const inTurn = [...waits];
    waits.sort((a, b) => a - b);
    const slow = waits[Math.floor(waits.length * 0.99)];
    const what = `${crowdSize} players, ${Math.round(waits.length / seconds)} answers a second, one in a hundred above ${slow.toFixed(1)} ms, most`;
    return [figure('crowd', what, inTurn, alone, 'alone')];
  } finally {
    server.kill();
  }
}
