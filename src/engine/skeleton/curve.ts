/**
 * A number over time. Each key starts a piece that is a cubic of the seconds since that key, so reading a curve
 * never solves for its handles: linear and stepped keys are such pieces too, and other curves are cut up when loaded.
 */
export interface Curve {
  times: Float32Array;
  /** Four factors a key: value, and what grows with the time, its square and its cube. */
  pieces: Float32Array;
}

export interface CurveKey {
  time: number;
  value: number;
  /** Handles as time, value, time, value; none is a straight line. */
  curve?: 'stepped' | readonly number[];
}

/** Line segments that approximate a Bézier curve whose handles do not stand at even thirds of the time. */
const cuts = 12;

export function makeCurve(keys: readonly CurveKey[]): Curve {
  const pieces = keys.flatMap((key, i) => piecesBetween(key, keys[i + 1]));
  return {
    times: new Float32Array(pieces.map(([time]) => time)),
    pieces: new Float32Array(pieces.flatMap(([, ...factors]) => factors)),
  };
}

function piecesBetween({ time, value, curve }: CurveKey, next: CurveKey | undefined) {
  const length = next ? next.time - time : 0;
  if (!next || length <= 0 || curve === 'stepped') return [[time, value, 0, 0, 0]];
  if (!curve) return [[time, value, (next.value - value) / length, 0, 0]];
  const [t1, v1, t2, v2] = curve;
  if (Math.abs(t1 - time - length / 3) + Math.abs(t2 - time - (length * 2) / 3) < length * 0.02 + 0.002) {
    const b = 3 * (v1 - value);
    const c = 3 * (v2 - 2 * v1 + value);
    return [[time, value, b / length, c / length ** 2, (next.value - value - b - c) / length ** 3]];
  }
  const pieces: number[][] = [];
  for (let k = 0; k < cuts; k++) {
    const from = bezier(time, t1, t2, next.time, k / cuts);
    const to = bezier(time, t1, t2, next.time, (k + 1) / cuts);
    const start = bezier(value, v1, v2, next.value, k / cuts);
    const end = bezier(value, v1, v2, next.value, (k + 1) / cuts);
    if (to > from) pieces.push([from, start, (end - start) / (to - from), 0, 0]);
  }
  return pieces;
}

const bezier = (a: number, b: number, c: number, d: number, share: number) => {
  const rest = 1 - share;
  return rest ** 3 * a + 3 * rest * share * (rest * b + share * c) + share ** 3 * d;
};

/** The value at a time; before the first key and after the last one theirs. */
export function read({ times, pieces }: Curve, time: number) {
  const i = keyAt(times, time);
  if (i < 0) return pieces[0];
  const t = time - times[i];
  const p = i * 4;
  return pieces[p] + t * (pieces[p + 1] + t * (pieces[p + 2] + t * pieces[p + 3]));
}

/** Index of the last key that is not later than `time`, −1 before the first. */
export function keyAt(times: ArrayLike<number>, time: number) {
  let low = 0;
  let high = times.length;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (times[middle] <= time) low = middle + 1;
    else high = middle;
  }
  return low - 1;
}
