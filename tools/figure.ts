const round = (value: number) => (value < 10 ? value.toFixed(2) : Math.round(value));

/** A line of the bench: ours as a multiple of what it is measured against, so that less is better. */
export const figure = (name: string, what: string, ours: number, bare: number, against: string) =>
  `${name}: ${(ours / bare).toFixed(2)} (${what} in ${round(ours)} ms, ${against} ${round(bare)} ms)`;

export const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1];

/** Takes turns, so that other work on the machine slows both, and tells the middle of all turns. */
export function byTurns(ours: () => void, bare: () => void, turns = 60): [ours: number, bare: number] {
  const spent: [number[], number[]] = [[], []];
  for (let turn = -turns / 3; turn < turns; turn++) {
    [ours, bare].forEach((work, side) => {
      const start = performance.now();
      work();
      if (turn >= 0) spent[side].push(performance.now() - start);
    });
  }
  return [middle(spent[0]), middle(spent[1])];
}
