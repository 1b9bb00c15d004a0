import { basename, join, relative } from 'node:path';
import { afterAll, afterEach, beforeEach, expect, type TestContext } from 'vitest';
import type { Options } from '../standin/server';
import { Game } from './game';

const project = join(import.meta.dirname, '..');

/** For what comes with an answer of the server or an animation: `await soon(() => count(game.player, pill)).toBe(3)`. */
export const soon = <T>(look: () => T) => expect.poll(look, { timeout: 60_000 });

/**
 * One player with a server of his own for all tests of a file: he logs in once, and each test begins at home. "rich"
 * has plenty of everything, any other code makes a newcomer.
 */
export function walk(code = 'rich', options?: Options) {
  const game = new Game();
  let isIn = false;
  beforeEach(async () => {
    if (isIn) return game.home();
    await game.start(options);
    await game.enter(code);
    isIn = true;
  });
  afterEach(async ({ task }) => {
    const fault = await faultOf(game, task);
    if (!fault) return;
    // The next try finds a server and a player as new as the first one did.
    await game.close();
    isIn = false;
    report(fault, task);
  });
  afterAll(async () => {
    if (isIn) await game.close();
  });
  return game;
}

/** For tests that open the game themselves, each with a server of its own: `await game.start()`. */
export function visit() {
  const game = new Game();
  afterEach(async ({ task }) => {
    const fault = await faultOf(game, task);
    await game.close();
    if (fault) report(fault, task);
  });
  return game;
}

type Task = TestContext['task'];

/** What there is to know about a test that failed, or in which the page broke. */
async function faultOf(game: Game, { file, id, result }: Task) {
  if (result?.state !== 'fail' && !game.errors.length) return '';
  const name = `${basename(file.name, '.test.ts')}-${id.split('_')[1]}-${result?.retryCount ?? 0}`;
  const picture = join(project, `.cache/walks/${name}.png`);
  const seen = await game.picture(picture).catch((error) => `none, ${error.message}`);
  const { screens = [], touches = [] } = (await game.page.evaluate(() => whatHappened()).catch(() => {})) ?? {};
  const facts = {
    'on the screen': screens.join(', '),
    'last touches': touches.join('\n    '),
    'errors of the page': game.errors.join('\n    '),
    'log of the page': game.log.join('\n    '),
    'faults of the server': game.server.world.faults.join('\n    '),
    picture: seen ?? relative(project, picture),
  };
  return Object.entries(facts)
    .map(([what, text]) => `\n  ${what}: ${text || 'none'}`)
    .join('');
}

function report(fault: string, { result }: Task) {
  const error = result?.errors?.at(-1);
  if (result?.state !== 'fail' || !error) throw new Error(`The page broke${fault}`);
  error.message += fault;
}
