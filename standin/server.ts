import { readdirSync } from 'node:fs';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';
import { fileURLToPath } from 'node:url';
import { WebSocketServer } from 'ws';
import type { S2C } from '../src/proto/server';
import { loginCalls } from './accounts';
import { followEvents } from './events';
import { type Feature, type Handlers, push } from './game';
import { answer } from './lines';
import { pageIn } from './page';
import { timeOf } from './player';
import { World } from './world';

export interface Options {
  /** 0, the default: any free one. */
  port?: number;
  /** Equal seeds give equal chance, and begin at the same time of the same day. */
  seed?: number;
  /** Whether new players are guided, which is usual; else they know their way around. */
  isGuided?: boolean;
  /** Serves the page; without it the built client comes. */
  page?: (request: IncomingMessage, response: ServerResponse) => void;
}

const builtPage = pageIn(fileURLToPath(new URL('../dist/', import.meta.url)));

/**
 * A small game server for play and tests: the page, the login calls and the game's own line on one port of this
 * machine. The result is what a test steers it with.
 */
export async function startServer({ port = 0, seed, isGuided = true, page = builtPage }: Options = {}) {
  const features = await loadFeatures();
  const commands = new Map(Object.values(features).flatMap(({ commands = {} }) => Object.entries(commands)));
  const world = new World(joinHandlers(features), seed, commands);
  world.guides = isGuided;
  const calls = loginCalls(world, Object.values(features));

  const http = createServer((request, response) => {
    const [path, text] = request.url!.split('?');
    const call = calls[path];
    if (!call) return page(request, response);
    const query = new URLSearchParams(text);
    const reply = world.trouble.login?.(path, query) ?? call(query);
    setTimeout(() => {
      response.writeHead(typeof reply === 'number' ? reply : 200, { 'Content-Type': 'application/json' });
      response.end(typeof reply === 'object' ? JSON.stringify(reply) : `${reply}`);
    }, world.trouble.delay ?? 0);
  });

  const sockets = new WebSocketServer({ noServer: true });
  sockets.on('connection', (socket) => {
    if (world.trouble.hangUp) socket.close();
    else answer(world, socket);
  });
  /** Who asked for a line, until it is there. */
  const callers = new Set<Duplex>();
  http.on('upgrade', (request, socket, head) => {
    callers.add(socket);
    socket.on('close', () => callers.delete(socket));
    socket.on('error', () => socket.destroy());
    const { refuse, ignore, delay = 0 } = world.trouble;
    if (refuse || !request.url?.startsWith('/proxy')) return socket.destroy();
    if (ignore) return;
    setTimeout(() => {
      if (!socket.destroyed) sockets.handleUpgrade(request, socket, head, (line) => sockets.emit('connection', line));
    }, delay);
  });

  await new Promise<void>((resolve, reject) => http.once('error', reject).listen(port, '127.0.0.1', resolve));

  world.enter = (player) => {
    for (const { enter } of Object.values(features)) enter?.(player);
  };
  world.gained = (...news) => {
    for (const { gained } of Object.values(features)) gained?.(...news);
  };
  world.sold = (...news) => {
    for (const { sold } of Object.values(features)) sold?.(...news);
  };
  world.changedGuild = (...news) => {
    for (const { changedGuild } of Object.values(features)) changedGuild?.(...news);
  };
  world.over = (...news) => {
    for (const { over } of Object.values(features)) over?.(...news);
  };
  const newDay = (passed: readonly number[]) => {
    const points = timeOf(world).points.filter(({ id }) => passed.includes(id));
    for (const player of world.players.values()) {
      for (const { newDay } of Object.values(features)) attempt(() => newDay?.(player));
      push(player, { notifyPointUpdate: { points } });
    }
  };
  const meet = (until: number) => {
    for (const { meet } of Object.values(features))
      if (meet) for (const player of world.players.values()) attempt(() => meet(player, until));
  };
  let { points } = world;
  world.keepTime = () => {
    const now = world.points;
    const passed = now.filter(({ last }, i) => last !== points[i].last).map(({ id }) => id);
    if (passed.length) {
      world.isNewWeek = now[1].last > points[1].last;
      points = now;
      meet(world.today);
      newDay(passed);
    }
    meet(world.now());
    followEvents(world);
  };
  world.followClock = () => {
    world.keepTime();
    for (const { live } of Object.values(features)) attempt(() => live?.(world));
  };
  const ticking = setInterval(() => world.followClock(), 1000);

  return {
    world,
    http,
    address: `http://127.0.0.1:${(http.address() as AddressInfo).port}`,
    /** Open lines to the game. */
    get lines() {
      return sockets.clients.size;
    },
    /** Cuts every line without a word. */
    drop() {
      for (const line of sockets.clients) line.terminate();
    },
    /** Tells all players something of the server's own accord. */
    push(message: S2C) {
      for (const player of world.players.values()) push(player, message);
    },
    /** Sends what may be no message at all. */
    sendBytes(bytes: Uint8Array) {
      for (const line of sockets.clients) line.send(bytes);
    },
    /** Moves the server's clock, past as many resets as there are. */
    passTime(seconds: number) {
      world.setClock(world.now() + seconds);
    },
    async close() {
      clearInterval(ticking);
      for (const line of sockets.clients) line.terminate();
      for (const caller of callers) caller.destroy();
      http.closeAllConnections();
      await new Promise((resolve) => http.close(resolve));
    },
  };
}

/** What goes wrong in one feature, or with one player, is told, and takes the clock from nobody else. */
function attempt(turn: () => void) {
  try {
    turn();
  } catch (error) {
    setImmediate(() => {
      throw error;
    });
  }
}

/** Every file in `handlers/` is a feature. */
async function loadFeatures() {
  const folder = new URL('handlers/', import.meta.url);
  const files = readdirSync(folder).filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'));
  const modules = files.map(async (file) => [file, await import(new URL(file, folder).href)] as const);
  return Object.fromEntries(await Promise.all(modules)) as Record<string, Feature>;
}

function joinHandlers(features: Record<string, Feature>) {
  const owners: Record<string, string> = {};
  for (const [file, { handlers }] of Object.entries(features)) {
    for (const name of Object.keys(handlers)) {
      if (owners[name]) throw new Error(`"${name}" is answered in ${owners[name]} and in ${file}`);
      owners[name] = file;
    }
  }
  return Object.assign({}, ...Object.values(features).map(({ handlers }) => handlers)) as Handlers;
}
