import { randomUUID } from 'node:crypto';
import type { RawData, WebSocket } from 'ws';
import { ErrorCode } from '../src/net/ErrorCode';
import { type C2S, decodeC2S, encodeS2C, type S2C } from '../src/proto/server';
import { fail, flush, Refusal, store } from './game';
import type { Player } from './player';
import type { World } from './world';

/** For requests that nobody answers yet: without a text of its own the player sees the number, and the log the name. */
const unknown = 404;
/** Errors that come with a reply which tells them, too. */
const told = [ErrorCode.ErrGangHasAsk, ErrorCode.ErrGangDevoteLack];

/**
 * What the client that has the role now is known by when it comes back: the last it has shown, and those after it, which
 * may have got lost on their way.
 */
const sessions = store((_: Player): string[] => []);

type Name = keyof S2C;

/** `gamerMailReadC2S` asks for `mailRead`. */
function nameOf(member: string) {
  const name = member.replace(/^gamer|C2S$/g, '');
  return (name[0].toLowerCase() + name.slice(1)) as Name;
}

/** Answers the requests of one client until its connection closes. */
export function answer(world: World, socket: WebSocket) {
  let player: Player | undefined;

  const send = (message: S2C) => {
    const frame = encodeS2C(message);
    const { delay, silent } = world.trouble;
    if (silent) return;
    if (delay) setTimeout(() => socket.send(frame), delay);
    else socket.send(frame);
  };

  const login = ({ id, session, resession }: NonNullable<C2S['gamerLoginC2S']>): S2C => {
    const wanted = world.players.get(id ?? 0) ?? fail('ErrLoginReConnSession');
    const isCurrent = wanted.account.session === session;
    const known = sessions(wanted);
    const shown = resession ? known.indexOf(resession) : -1;
    if (resession && (shown < 0 || !isCurrent)) {
      // While its line was down another one has logged in, or taken the role over: it does not take it back unasked.
      setImmediate(() => socket.close());
      return { notifyLoginOther: {} };
    }
    if (!isCurrent) fail('ErrLoginReConnSession');
    if (!resession) wanted.send?.({ notifyLoginOther: {} });
    wanted.hangUp?.();
    player = wanted;
    player.isInGame = false;
    player.lastSeen = world.now();
    player.send = send;
    player.hangUp = () => socket.close();
    player.main.session = randomUUID();
    known.splice(0, resession ? shown : known.length);
    known.push(player.main.session);
    player.main.level = player.role.base.level;
    player.lastLogin = world.now();
    return { login: { main: player.main } };
  };

  const reply = (name: Name, request: object): S2C => {
    if (name === 'login') return login(request);
    if (!player) fail('ErrNeedsLogin');
    if (name === 'loginGetData') return { loginGetData: player.loginData };
    const handler = world.handlers[name] as ((player: Player, request: object) => object) | undefined;
    if (handler) return { [name]: handler(player, request) };
    console.warn(`No handler answers "${name}"`, request);
    throw new Refusal(unknown);
  };

  const replyOrError = (name: Name, request: object): S2C => {
    try {
      return reply(name, request);
    } catch (error) {
      const isRefusal = error instanceof Refusal;
      if (!isRefusal) console.error(`"${name}" failed:`, error);
      world.faults.push(`"${name}": ${isRefusal ? error.message : (error as Error).stack}`);
      const code = isRefusal ? error.code : ErrorCode.ErrServer;
      return { error: code, ...(told.includes(code) && { [name]: { error: code } }) };
    }
  };

  socket.on('message', (frame: RawData) => {
    for (const [member, request] of requestsIn(frame)) {
      world.keepTime();
      const message = replyOrError(nameOf(member), request);
      if (player) flush(player);
      send(message);
      if (player && message.loginGetData) {
        player.isInGame = true;
        world.enter(player);
      }
    }
  });

  socket.on('close', () => {
    if (player?.send !== send) return;
    player.isInGame = false;
    player.lastSeen = world.now();
    player.send = player.hangUp = undefined;
  });
  socket.on('error', (error) => console.warn('A line broke:', error.message));
}

function requestsIn(frame: RawData): [member: string, request: object][] {
  try {
    return Object.entries(decodeC2S(new Uint8Array(frame as Buffer)));
  } catch (error) {
    console.warn('A frame is broken:', error);
    return [];
  }
}
