const round = (value: number) => (value < 10 ? value.toFixed(2) : Math.round(value));

/** Measured times in their order, or one that is given. */
export type Times = readonly number[] | number;

export const middle = (times: Times) =>
  typeof times === 'number' ? times : [...times].sort((a, b) => a - b)[times.length >> 1];

/** So many parts of a measurement are compared with the whole. */
const parts = 5;
const partOf = (times: Times, part: number) =>
  typeof times === 'number' || times.length < parts
    ? times
    : times.slice(Math.floor((part * times.length) / parts), Math.floor(((part + 1) * times.length) / parts));

/**
 * A line of the bench: ours as a multiple of what it is measured against, so that less is better. Behind "±" stands how
 * far the fifths of the measurement are from that.
 */
export function figure(name: string, what: string, ours: Times, bare: Times, against: string) {
  const ratio = middle(ours) / middle(bare);
  const swings = Array.from({ length: parts }, (_, part) =>
    Math.abs(middle(partOf(ours, part)) / middle(partOf(bare, part)) - ratio),
  );
  const swing = typeof ours === 'number' ? '' : ` ± ${Math.max(...swings).toFixed(2)}`;
  return `${name}: ${ratio.toFixed(2)}${swing} (${what} in ${round(middle(ours))} ms, ${against} ${round(middle(bare))} ms)`;
}

const turns = 100;
/** Before the code has become as fast as it gets. */
const warmUp = 40;
/** The quickest of so many runs counts: the others were held up by the rest of the machine or by a collection of garbage. */
const tries = 5;
/** In ms: a shorter one cannot be measured well. */
const shortestRun = 0.5;

/** Takes turns, so that other work on the machine slows both. */
export function byTurns(ours: () => void, bare: () => void): [ours: number[], bare: number[]] {
  const spent: [number[], number[]] = [[], []];
  for (let turn = -warmUp; turn < turns; turn++) {
    const best = [Infinity, Infinity];
    for (let run = 0; run < tries; run++) {
      // Whoever comes second finds the caches full of the other's things.
      for (const side of run % 2 ? [1, 0] : [0, 1]) best[side] = Math.min(best[side], timeOf([ours, bare][side]));
    }
    if (turn < 0) continue;
    spent[0].push(best[0]);
    spent[1].push(best[1]);
  }
  return spent;
}

function timeOf(work: () => void) {
  const start = performance.now();
  let times = 0;
  let spent = 0;
  while (spent < shortestRun) {
    work();
    times++;
    spent = performance.now() - start;
  }
  return spent / times;
}
