/*
 * Has the home screen timed at density 1 and sets the kit's frames against those of bare PixiJS.
 */
import { inBrowser } from '../tools/browser.ts';
import { figure } from '../tools/figure.ts';

export default async function frame() {
  const { ours, bare } = await inBrowser<{ ours: number[]; bare: number[] }>('bench/frame.page.ts', { density: 1 });
  return [figure('frame', 'a frame of the busy home screen', ours, bare, 'the same in bare PixiJS')];
}
