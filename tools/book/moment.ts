import { Ticker } from 'pixi.js';
import { files, useFiles } from '../../src/engine/files.ts';
import { frame, useTime } from '../../src/engine/index.ts';
import { HandClock } from '../../src/engine/testing.ts';

/** Loads under way. */
let open = 0;

/** Counts loads, so that a photograph can wait for them; sounds are not needed. */
function countLoads() {
  const { text, bytes, image } = files;
  const counted =
    <Answer extends unknown[]>(load: (url: string, done: (...answer: Answer) => void) => void) =>
    (url: string, done: (...answer: Answer) => void) => {
      open++;
      load(url, (...answer) => {
        open--;
        done(...answer);
      });
    };
  useFiles({ text: counted(text), bytes: counted(bytes), image: counted(image), audio() {} });
}

const isLoading = () => open > 0 || document.fonts.status === 'loading';
const turn = () => new Promise((resolve) => setTimeout(resolve));
/** In ms: so much passes between two looks at what loads. */
const step = 50;

/** What has gone wrong since the last picture. */
const problems: string[] = [];

/** The game tells its log a lot, and each line costs a browser that is watched more than a picture does. */
function keepProblems() {
  const keep = (...things: unknown[]) =>
    void problems.push(things.map((thing) => (thing instanceof Error ? thing.stack : String(thing))).join(' '));
  Object.assign(console, { error: keep, warn() {}, info() {}, log() {} });
  addEventListener('error', ({ error }) => keep(error));
  addEventListener('unhandledrejection', ({ reason }) => keep(reason));
}

/** They go into an address, which has little room. */
export const takeProblems = () =>
  problems
    .splice(0)
    .map((problem) => problem.slice(0, 500))
    .slice(0, 10);

/** Time stands still while something loads, so that a slow machine takes the same pictures as a fast one. */
export function stopTime() {
  const clock = new HandClock(new Date(2026, 5, 3, 20).getTime());
  useTime(clock);
  countLoads();
  // PixiJS has a clock of its own, which keeps an idle browser busy.
  Ticker.system.autoStart = false;
  Ticker.system.stop();
  keepProblems();
  // Nothing is drawn but what is photographed; what the game would hold and show again in between does not count.
  let isHeld = true;
  let hold: (() => boolean) | undefined = () => isHeld;
  Object.defineProperty(frame, 'isHeld', {
    get: () => hold,
    set(next) {
      if (!next) hold = undefined;
    },
  });

  /** Lets so many ms pass, and draws nothing meanwhile. */
  async function pass(ms: number) {
    for (let left = ms; left > 0; ) {
      await turn();
      const waits = isLoading();
      clock.advance(waits ? 0 : step);
      if (!waits) left -= step;
    }
  }

  return {
    pass,
    /** Draws the screen as it is now, and again when that has asked for more, such as letters. */
    async draw<Picture>(read: () => Picture) {
      for (let tries = 0; ; tries++) {
        isHeld = false;
        clock.frames();
        const picture = read();
        isHeld = true;
        hold = () => isHeld;
        clock.advance(0);
        await turn();
        if (!isLoading() || tries === 4) return picture;
        await pass(step);
      }
    },
  };
}
