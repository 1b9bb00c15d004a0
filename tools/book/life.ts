import { clock } from '../../src/engine/index.ts';
import {
  GameServerSenderNew,
  type GameWebScocket,
  NewLoginRunnerData,
  NewServerMsgRunnerCtrl,
  netEvents,
} from '../../src/net/index.ts';
import { decodeS2C, ProtoData } from '../../src/proto/index.ts';
import { loginCalls } from '../../standin/accounts.ts';
import { type Feature, flush, type Handlers } from '../../standin/game.ts';
import { answer } from '../../standin/lines.ts';
import { World } from '../../standin/world.ts';

// The small server was written for Node.
globalThis.setImmediate ??= ((fn: (...args: unknown[]) => void, ...args: unknown[]) =>
  setTimeout(fn, 0, ...args)) as never;

/** Lets a player who has plenty of everything into the game, who can log in again; the small server lives on the same page. */
export function enterGame(features: Feature[]) {
  const handlers: Handlers = Object.assign({}, ...features.map((feature) => feature.handlers));
  const commands = new Map(features.flatMap(({ commands = {} }) => Object.entries(commands)));
  const world = new World(handlers, 1, commands);
  world.ahead = Math.round((clock.now() - Date.now()) / 1000);
  loginCalls(world, features)['/register'](new URLSearchParams({ name: 'rich' }));
  const [player] = world.players.values();
  // Drops the messages of the preparation.
  flush(player);

  let hear = (_frame: Uint8Array) => {};
  const line = {
    on: (event: string, listener: typeof hear) => {
      if (event === 'message') hear = listener;
    },
    send(frame: Uint8Array) {
      decodeS2C(frame);
      netEvents.emit('heard');
    },
    close() {},
  };
  answer(world, line as never);
  // An answer never comes before the question is whole.
  const client = { send: (frame: Uint8Array) => queueMicrotask(() => hear(frame)), isConnected: true, disconnect() {} };
  GameServerSenderNew.gameWs = client as unknown as GameWebScocket;
  NewServerMsgRunnerCtrl.runInstance();
  NewLoginRunnerData.instance.useRole = { id: player.id } as never;
  const logIn = () => {
    const { session } = ProtoData.instance.login?.main ?? {};
    GameServerSenderNew.login(player.account.session, '', session);
    GameServerSenderNew.loginGetData();
  };
  logIn();
  return logIn;
}
