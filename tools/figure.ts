const round = (value: number) => (value < 10 ? value.toFixed(2) : Math.round(value));

/** A line of the bench: ours as a multiple of what it is measured against, so that less is better. */
export const figure = (name: string, what: string, ours: number, bare: number, against: string) =>
  `${name}: ${(ours / bare).toFixed(2)} (${what} in ${round(ours)} ms, ${against} ${round(bare)} ms)`;

export const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1];

const turns = 60;
/** Before the code has become as fast as it gets. */
const warmUp = 20;
const timesInTurn = 10;

/** Takes turns, so that other work on the machine slows both, and tells the middle of all turns. */
export function byTurns(ours: () => void, bare: () => void): [ours: number, bare: number] {
  const spent: [number[], number[]] = [[], []];
  for (let turn = -warmUp; turn < turns; turn++) {
    [ours, bare].forEach((work, side) => {
      const start = performance.now();
      for (let i = 0; i < timesInTurn; i++) work();
      if (turn >= 0) spent[side].push((performance.now() - start) / timesInTurn);
    });
  }
  return [middle(spent[0]), middle(spent[1])];
}
