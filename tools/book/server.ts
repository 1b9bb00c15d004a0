/**
 * The picture book's own server: it keeps layouts, code and a browser ready, so that a photograph takes a moment. It
 * brings everything up to date before each answer, and ends by itself when nobody has asked for a while.
 */
import { createReadStream, existsSync, readdirSync, readFileSync, statSync, watch, writeFileSync } from 'node:fs';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { basename, dirname, join, normalize } from 'node:path';
import type { ComponentData, PackageData } from '../../src/kit/data.ts';
import { built as bundles } from '../bundles/index.ts';
import { typeOf } from '../mime.ts';
import { Build, root } from './build.ts';
import { Camera } from './camera.ts';

/** In ms. */
const patience = 5 * 60_000;
const portFile = join(root, '.cache/book.port');

interface Wish {
  /** "Package", "Package/Component,Component", "Package/PanelX?c_state=full" */
  show: string;
  tall?: boolean;
  /** Each page of a screen's controllers, too. */
  states?: boolean;
  /** Screens as their layouts have them, without their code. */
  layout?: boolean;
}

const build = new Build();
const pages = new Set<ServerResponse>();
let asked = Date.now();

const server = createServer(async (request, response) => {
  asked = Date.now();
  const { pathname } = new URL(request.url!, 'http://book');
  if (request.method === 'POST' && pathname === '/photographs') return answer(request, response);
  if (request.method === 'POST' && pathname === '/pixels') return camera.develop(request, response);
  if (pathname === '/changes') return follow(response);
  await firstBuild;
  serve(pathname, response);
});
/** Pages and photographs wait for it. */
const firstBuild = build.run();
await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
const { port } = server.address() as AddressInfo;
const camera = new Camera(`http://127.0.0.1:${port}/`);
const started = stampOf('tools');

writeFileSync(portFile, `${port}`);
const idle = setInterval(() => {
  if (!existsSync(root) || (!pages.size && Date.now() - asked > patience)) end();
}, 1000);

async function end() {
  clearInterval(idle);
  server.close();
  await camera.close();
  process.exit();
}

/** The newest file: the server's own code may be an old one. */
function stampOf(folder: string) {
  const files = readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' });
  return Math.max(
    ...files.filter((file) => file.endsWith('.ts')).map((file) => statSync(join(root, folder, file)).mtimeMs),
  );
}

const packageOf = (name: string): PackageData | undefined => {
  for (const bundle of ['fgui', 'main', 'fguiFirstLogin', 'fguiFirstChooseRole']) {
    const file = join(root, '.cache/packages', bundle, `${name}.package.json`);
    if (existsSync(file)) return JSON.parse(readFileSync(file, 'utf8'));
  }
};

const isScreen = ({ width, height }: ComponentData) => width === 750 && height === 1334;

/** One wish after the other: they share a browser. */
let queue: Promise<unknown> = Promise.resolve();
function answer(request: IncomingMessage, response: ServerResponse) {
  queue = queue.then(async () => {
    const tell = (line: object) => response.write(`${JSON.stringify(line)}\n`);
    try {
      if (stampOf('tools') > started) {
        tell({ old: true });
        response.end();
        return end();
      }
      let body = '';
      for await (const part of request) body += part;
      await photograph(JSON.parse(body), tell);
    } catch (error) {
      tell({ problem: String((error as Error)?.stack ?? error) });
    }
    asked = Date.now();
    response.end();
  });
}

async function photograph({ show, tall, states, layout }: Wish, tell: (line: object) => void) {
  camera.warmUp();
  const { problems } = await firstBuild;
  const change = await build.run();
  change.problems.unshift(...problems.splice(0));
  for (const problem of change.problems) tell({ problem });
  const [what, pages = ''] = show.split('?');
  const [pack, names] = what.split('/');
  const data = packageOf(pack);
  if (!data) return tell({ problem: `There is no package "${pack}".` });
  const wanted = names?.split(',') ?? Object.keys(data.components);
  const unknown = wanted.find((name) => !data.components[name] && name !== 'pictures');
  if (unknown) return tell({ problem: `${pack} has no component "${unknown}".` });
  if (names === 'pictures' && !Object.keys(data.images).length)
    return tell({ problem: `${pack} has no pictures of its own. All may use those of Common and Theme.` });
  const screens = wanted.filter((name) => data.components[name] && isScreen(data.components[name]));

  camera.tell = (problem) => tell({ problem });
  await camera.prepare(
    change,
    change.packages.map((name) => packageOf(name)!),
  );
  for (const name of screens) {
    const size = { height: tall ? 1624 : 1334, layout };
    const end = tall ? '-tall' : '';
    const state = pages && `-${pages.replaceAll(/[^\w]+/g, '-')}`;
    tell({ name: `${name}${state}${end}.png`, ...(await camera.screen(`${pack}/${name}`, pages, size)) });
    for (const page of states ? await camera.pages() : [])
      tell({
        name: `${name}-${page.replace(':', '-')}${end}.png`,
        ...(await camera.screen(`${pack}/${name}`, page, size)),
      });
  }
  const parts = names ? wanted.filter((name) => !screens.includes(name)) : undefined;
  if (parts?.length === 0) return;
  const of = parts ? `${pack}/${parts}` : pack;
  for await (const picture of camera.sheets(of))
    tell({ name: `${parts?.[0] ?? pack}-parts${picture.number}.png`, ...picture });
}

/** A page that is open may ask for a file by its name before the last change. */
function inBundles(path: string) {
  const file = join(bundles, normalize(path));
  const [, start, end] = /^(.*\.)\w{8}(\.[\w.]+)$/.exec(basename(file)) ?? [];
  if (existsSync(file) || !start || !existsSync(dirname(file))) return file;
  const now = readdirSync(dirname(file)).find((name) => name.startsWith(start) && name.endsWith(end));
  return now ? join(dirname(file), now) : file;
}

function serve(path: string, response: ServerResponse) {
  const script = build.scripts.get(path);
  const page = path === '/' ? '/menu.html' : path;
  const file = path.startsWith('/bundles/')
    ? inBundles(decodeURIComponent(path.slice('/bundles/'.length)))
    : join(root, 'tools/book', normalize(page));
  if (script === undefined && !(/\.\w+$/.test(file) && existsSync(file))) return response.writeHead(404).end();
  // All names but those of indexes and pages change with the content.
  const lasting = path.startsWith('/bundles/') && !path.endsWith('/index.json');
  const cache = lasting ? 'max-age=31536000, immutable' : 'no-cache';
  response.writeHead(200, { 'Content-Type': typeOf(page), 'Cache-Control': cache });
  if (script === undefined) createReadStream(file).pipe(response);
  else response.end(script);
}

/** Tells open pages of every change. */
function follow(response: ServerResponse) {
  response.writeHead(200, { 'Content-Type': 'text/event-stream' });
  pages.add(response);
  let waiting: NodeJS.Timeout;
  // Each folder by itself: what watches a whole tree loses every file that an editor puts in the place of the old one.
  const watchers = ['assets', 'src', 'standin'].flatMap(foldersIn).map((folder) =>
    watch(folder, () => {
      clearTimeout(waiting);
      waiting = setTimeout(async () => {
        const { isLarge, packages, problems } = await build.run();
        for (const problem of problems) console.error(problem);
        if (isLarge || packages.length) response.write('data: new\n\n');
      }, 50);
    }),
  );
  response.on('close', () => {
    pages.delete(response);
    for (const watcher of watchers) watcher.close();
  });
}

function foldersIn(name: string): string[] {
  const entries = readdirSync(join(root, name), { withFileTypes: true });
  return [
    join(root, name),
    ...entries.filter((entry) => entry.isDirectory()).flatMap((entry) => foldersIn(join(name, entry.name))),
  ];
}
