import { readFileSync } from 'node:fs';
import { Config } from '../src/config/Config';

const asset = new URL('../.cache/packages/resources/config/config.json', import.meta.url);

/** How much faster than its goal (twice the time of parsing) the asset is ready, and every table of it read. */
export default async function tables() {
  const text = readFileSync(asset, 'utf8');
  const fastest = (run: () => void) => {
    let best = Number.POSITIVE_INFINITY;
    for (let i = 0; i < 50; i++) {
      const start = performance.now();
      run();
      best = Math.min(best, performance.now() - start);
    }
    return best;
  };
  const parsed = fastest(() => JSON.parse(text));
  const line = (name: string, ms: number) =>
    `${name}: ${((2 * parsed) / ms).toFixed(2)} (${Math.round(text.length / 1024)} KB in ${ms.toFixed(2)} ms, parsed in ${parsed.toFixed(2)} ms)`;
  return [
    line(
      'tables ready',
      fastest(() => Config.setData(JSON.parse(text))),
    ),
    line(
      'tables read',
      fastest(() => {
        Config.setData(JSON.parse(text));
        Object.values(Config.Data);
      }),
    ),
  ];
}
