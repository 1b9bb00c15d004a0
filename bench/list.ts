/*
 * Has the running rows timed at density 1 and sets the list's frames against those of bare PixiJS.
 */
import { inBrowser } from '../tools/browser.ts';
import { figure } from '../tools/figure.ts';

export default async function list() {
  const { ours, bare } = await inBrowser<{ ours: number[]; bare: number[] }>('bench/list.page.ts', { density: 1 });
  return [figure('list', 'a frame of 1000 rows that run past', ours, bare, 'the same rows in bare PixiJS')];
}
