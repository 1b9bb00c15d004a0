/** `npm start`: the built client with a game server; `--dev` follows every change of layouts, pictures and code. */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { startServer } from './server';

type Page = (request: IncomingMessage, response: ServerResponse) => void;

const wanted = Number(process.env.PORT) || 8080;
const isDev = process.argv.includes('--dev');
let follow: Page | undefined;

async function start(port: number): ReturnType<typeof startServer> {
  try {
    return await startServer({ port, page: isDev ? (request, response) => follow?.(request, response) : undefined });
  } catch (error) {
    const isTaken = (error as NodeJS.ErrnoException).code === 'EADDRINUSE';
    if (!isTaken || port === wanted + 20) throw error;
    return start(port + 1);
  }
}

const { address, http } = await start(wanted);
if (isDev) {
  const { createServer } = await import('vite');
  const vite = await createServer({ server: { middlewareMode: true, hmr: { server: http } } });
  // It makes new ones when its settings change.
  follow = (request, response) => vite.middlewares(request, response);
}
console.log(`The game is at ${address}`);

// The world is in memory only: what goes wrong with one player takes it from nobody.
process.on('uncaughtException', (error) => console.error('The server goes on after a fault:', error));
