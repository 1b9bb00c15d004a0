import { inBrowser } from '../tools/browser.ts';
import { figure } from '../tools/figure.ts';

/** Living figures have a quarter of a frame. */
export default async function figures() {
  const ms = await inBrowser<number[]>('bench/figures.page.ts');
  return [figure('figures', 'a frame of 20 fighters', ms, 4, 'they may take')];
}
