/** Puts into the page what a test does to the memory of pictures. */
import type { WebGLRenderer } from 'pixi.js';
import { PictureSource, picturesInMemory, pixelsUnderWay, tidyPictures } from '../../src/engine/pictures';
import type { KitObject } from '../../src/kit';
import { renderer } from '../../src/kit/content/drawing';

const frames = async (count: number) => {
  for (let i = 0; i < count; i++) await new Promise(requestAnimationFrame);
};

const tools = {
  /** Hides a screen for long and shows it again: how many pictures stayed, and how often one was drawn without its pixels. */
  async hideForLong(screen: KitObject) {
    let blank = 0;
    const { send } = PictureSource.prototype;
    PictureSource.prototype.send = function (...to) {
      if (!this.resource) blank++;
      send.apply(this, to);
    };
    screen.visible = false;
    await frames(3);
    for (const source of picturesInMemory()) source.seenAt = Number.NEGATIVE_INFINITY;
    tidyPictures(({ _gcLastUsed }) => _gcLastUsed === renderer!.gc.now);
    const stayed = [...picturesInMemory()].length;
    // The game waits for pictures for a moment only, and a busy machine may take longer: the moment lasts.
    const { now } = performance;
    const moment = performance.now();
    performance.now = () => moment;
    screen.visible = true;
    do await frames(10);
    while (pixelsUnderWay());
    performance.now = now;
    await frames(10);
    return { stayed, blank };
  },

  /** The device takes the graphics card's memory away, as phones do in the background. */
  lose: () => (renderer as WebGLRenderer).context.forceContextLoss(),
};
Object.assign(globalThis, { memory: tools });

declare global {
  var memory: typeof tools;
}
