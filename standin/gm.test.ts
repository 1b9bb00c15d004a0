import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { log } from '../src/engine';
import { decodeS2C } from '../src/proto';
import { encodeS2C, type S2C } from '../src/proto/server';
import { events } from './events';
import { type CommandRow, count, type Player } from './game';
import { startServer } from './server';

let server: Awaited<ReturnType<typeof startServer>>;

beforeEach(async () => {
  vi.spyOn(log, 'info').mockReturnValue();
  server = await startServer({ seed: 1 });
});
afterEach(async () => {
  vi.restoreAllMocks();
  await server.close();
});

/** A player who hears what the server says, as one who is in the game. */
async function enter(code: string) {
  const call = async (path: string) => (await fetch(server.address + path)).json();
  const { session } = await call(`/register?name=${code}`);
  await call(`/newrole?session=${session}&server=1&skin=1`);
  const player = [...server.world.players.values()].at(-1)!;
  const heard: S2C[] = [];
  player.send = (message) => void heard.push(message);
  return { player, heard };
}

const command = (player: Player, cmd: string, param = '') =>
  server.world.handlers.execGm!(player, { cmd, param })?.result ?? '';
const offers = (player: Player) => JSON.parse(command(player, 'GmList')) as (CommandRow & { cmd: string })[];
const told = () => new Promise(setImmediate);

test('every choice of the panel works, and holds afterwards', async () => {
  const { player, heard } = await enter('gm');
  // The panel knows its lines by their names.
  const names = offers(player).map(({ name }) => name);
  expect(names.filter((name, i) => names.indexOf(name) !== i)).toEqual([]);
  for (const { cmd, name, choices = [], now } of offers(player)) {
    for (const [choice, param] of choices) {
      command(player, cmd, param);
      const same = offers(player).find((row) => row.cmd === cmd && row.name === name)!;
      if (now !== undefined && param !== 'cut') expect([name, choice, same.now]).toEqual([name, choice, param]);
      await told();
    }
  }
  // Whatever was said is a message that clients can read.
  for (const message of heard) decodeS2C(encodeS2C(message));
});

test('no input of the panel takes nonsense, or changes anything by it', async () => {
  const { player } = await enter('gm');
  command(player, 'GmGang', '4');
  const rows = offers(player);
  for (const { cmd, name, param } of rows)
    if (param !== undefined) expect(() => command(player, cmd, '错'), name).toThrow('8003');
  expect(offers(player)).toEqual(rows);
});

test('the clock leads an event on, and everybody hears of it', async () => {
  const [{ player }, { heard }] = [await enter('gm'), await enter('guest')];
  command(player, 'GmEvent', 'lionKing&7&60');
  const { lionKing, chessWar, chessWarFirst } = events(server.world);
  const late = await enter('late');
  expect([lionKing.stage, late.player.allinfo.lionKingServerInfo?.stage]).toEqual([7, 7]);
  server.passTime(3600);
  server.passTime(3600);
  await told();
  const stages = heard.flatMap(({ lionKingServerInfoNotify: news }) => news?.serverInfo?.stage ?? []);
  expect([stages, lionKing.isOpen]).toEqual([[7, 8, 0], false]);

  // Both editions are one event to the client.
  command(player, 'GmEvent', 'chessWarFirst&3');
  command(player, 'GmEvent', 'chessWar&1');
  expect([chessWarFirst.stage, chessWar.stage, player.allinfo.chessWarInfo]).toMatchObject([
    0,
    1,
    { isOpen: true, stage: 1, activityType: 2 },
  ]);
});

test('who has no right is refused, and nothing happens', async () => {
  const { player } = await enter('guest');
  const { handlers } = server.world;
  const attempts = [
    () => command(player, 'GmList'),
    () => command(player, 'GmEvent', 'lionKing&3'),
    () => command(player, 'GmAddItem', '4010010&5'),
    () => handlers.setMainTask!(player, { taskId: 1005 }),
    () => handlers.sendWorldMail!(player, { itemlist: '4010010&5' }),
    () => handlers.worldChat!(player, { msg: '!' }),
    () => handlers.testAttack!(player, { tplid: 11001 }),
  ];
  const before = JSON.stringify(player.loginData);
  for (const attempt of attempts) expect(attempt).toThrow('8001');
  expect([JSON.stringify(player.loginData), events(server.world).lionKing.stage]).toEqual([before, 0]);
});

test.each<[cmd: string, param: string, code: number]>([
  ['constructor', '', 8002],
  ['GmEvent', 'constructor&1', 8003],
  ['GmEvent', 'lionKing&9', 8003],
  ['GmSetLevel', '-1', 8003],
  ['GmRefine', '999', 8003],
  ['GmOpenDay', '99999999999', 8003],
  ['GmAddItem', '4010010&5&无此物&1', 8003],
])('%s with "%s" is refused with %i', async (cmd, param, code) => {
  const { player } = await enter('gm');
  const before = count(player, 4010010);
  expect(() => command(player, cmd, param)).toThrow(`${code}`);
  expect(count(player, 4010010)).toBe(before);
});

test('items go by number or by name', async () => {
  const { player } = await enter('gm');
  const before = count(player, 4010010);
  command(player, 'GmAddItem', '银两&5&4010010');
  expect(count(player, 4010010)).toBe(before + 6);
});
