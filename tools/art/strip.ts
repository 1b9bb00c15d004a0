/**
 * `npm run strip role/wolf:f_atk,f_skill role/fight_role@hat:f_atk`: film strips of clips, as the game shows them, in one
 * picture. `--out` names it; `--frames`, `--from`, `--to`, `--scale` and `--width` choose what is seen.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { serveSources } from '../browser.ts';
import { openBrowser } from './studio.ts';

export interface Row {
  path: string;
  skin: string;
  clip: string;
  frames: number;
  from: number;
  to: number;
  scale: number;
}

const root = fileURLToPath(new URL('../../', import.meta.url));
const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    out: { type: 'string', default: 'strip.png' },
    frames: { type: 'string', default: '8' },
    from: { type: 'string', default: '0' },
    to: { type: 'string', default: '0' },
    scale: { type: 'string', default: '0.5' },
    width: { type: 'string', default: '1600' },
  },
});

/** All clips where none is named. */
function clipsOf(path: string): string[] {
  const file = join(root, 'assets/localRemoteRes/spine', `${path}.json`);
  return Object.keys(JSON.parse(readFileSync(file, 'utf8')).animations);
}

const rows: Row[] = positionals.flatMap((text) => {
  const [figure, clips] = text.split(':');
  const [path, skin = ''] = figure.split('@');
  const [frames, from, to, scale] = [values.frames, values.from, values.to, values.scale].map(Number);
  return (clips?.split(',') ?? clipsOf(path)).map((clip) => ({ path, skin, clip, frames, from, to, scale }));
});

const server = await serveSources();
const browser = await openBrowser();
try {
  const width = Number(values.width);
  const page = await browser.newPage({ viewport: { width, height: 1000 } });
  page.on('console', (message) => /^(\[vite\]|Failed)/.test(message.text()) || console.log(message.text()));
  page.on('pageerror', (error) => console.error(error));
  const query = encodeURIComponent(JSON.stringify({ rows, width }));
  await page.goto(`${server.address}tools/art/strip.html?${query}`);
  await page.waitForSelector('html[data-height]', { state: 'attached' });
  const height = Number(await page.locator('html').getAttribute('data-height'));
  await page.setViewportSize({ width, height });
  await page.waitForSelector('html[data-ready]', { state: 'attached' });
  await page.screenshot({ path: values.out });
} finally {
  await browser.close();
  await server.close();
}
