import { inBrowser } from '../tools/browser.ts';

/** Living figures have a quarter of a frame. */
export default async function figures() {
  const ms = await inBrowser<number>('bench/figures.page.ts');
  return [`figures: ${(4 / ms).toFixed(1)} (20 fighters in ${ms.toFixed(2)} ms a frame, goal 4 ms)`];
}
