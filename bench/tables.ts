/*
 * Has the page module time the config tables in a browser and turns its two pairs of timings into
 * two report figures.
 */
import { inBrowser } from '../tools/browser.ts';
import { figure } from '../tools/figure.ts';

type Sides = [ours: number[], bare: number[]];

export default async function tables() {
  const { size, ready, read } = await inBrowser<{ size: number; ready: Sides; read: Sides }>('bench/tables.page.ts');
  const what = `${Math.round(size / 1024)} KB`;
  return [figure('tables ready', what, ...ready, 'parsed'), figure('tables read', what, ...read, 'parsed')];
}
