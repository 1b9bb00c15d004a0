/** Samples a second of everything that is made here. */
export const RATE = 32000;

export type Wave = Float32Array;

/** The same dice for the same seed: a sound comes out alike every time. */
export function dice(seed: number) {
  let state = seed;
  return (from = 0, to = 1) => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return from + (((t ^ (t >>> 14)) >>> 0) / 2 ** 32) * (to - from);
  };
}

/** Fills a wave from a function of time. */
export function wave(seconds: number, at: (time: number, index: number) => number): Wave {
  const samples = new Float32Array(Math.ceil(seconds * RATE));
  for (let i = 0; i < samples.length; i++) samples[i] = at(i / RATE, i);
  return samples;
}

/** Two tracks on which sounds are laid at their time, loudness and side, with some of each sent into a room. */
export class Tape {
  readonly left: Wave;
  readonly right: Wave;
  private readonly wet: Wave;

  constructor(readonly seconds: number) {
    const length = Math.ceil(seconds * RATE);
    this.left = new Float32Array(length);
    this.right = new Float32Array(length);
    this.wet = new Float32Array(length);
  }

  /** `side` runs from -1 (left) to 1 (right), `room` is the share that echoes. */
  lay(sound: Wave, time: number, volume = 1, side = 0, room = 0.25) {
    const start = Math.round(time * RATE);
    const angle = ((side + 1) * Math.PI) / 4;
    const left = Math.cos(angle) * volume * Math.SQRT2;
    const right = Math.sin(angle) * volume * Math.SQRT2;
    for (let i = Math.max(0, -start); i < sound.length && start + i < this.left.length; i++) {
      this.left[start + i] += sound[i] * left;
      this.right[start + i] += sound[i] * right;
      this.wet[start + i] += sound[i] * volume * room;
    }
    return this;
  }

  /** Adds the echo of a hall: eight combs, four of them for each side, and what smears them. */
  echo(size = 0.8, dark = 0.35) {
    const combs = [1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617];
    for (const [track, spread] of [
      [this.left, 0],
      [this.right, 23],
    ] as const) {
      const sum = new Float32Array(track.length);
      for (const comb of combs) {
        const line = new Float32Array(Math.round(((comb + spread) * RATE) / 44100));
        let low = 0;
        for (let i = 0, at = 0; i < sum.length; i++, at = (at + 1) % line.length) {
          const out = line[at];
          low = out * (1 - dark) + low * dark;
          line[at] = this.wet[i] + low * (0.7 + size * 0.28);
          sum[i] += out;
        }
      }
      for (const pass of [556, 441, 341, 225]) {
        const line = new Float32Array(Math.round(((pass + spread) * RATE) / 44100));
        for (let i = 0, at = 0; i < sum.length; i++, at = (at + 1) % line.length) {
          const late = line[at];
          line[at] = sum[i] + late * 0.5;
          sum[i] = late - sum[i] * 0.5;
        }
      }
      for (let i = 0; i < sum.length; i++) track[i] += sum[i] * 0.12;
    }
    return this;
  }

  /** Softens peaks, brings the whole to its loudness and lets both ends come and go quietly. */
  finish(loudest: number, fadeIn = 0.002, fadeOut = 0.05) {
    const tracks = [this.left, this.right];
    const peak = Math.max(...tracks.map((track) => track.reduce((most, value) => Math.max(most, Math.abs(value)), 0)));
    for (const track of tracks) {
      for (let i = 0; i < track.length; i++) {
        const end = (track.length - i) / RATE;
        const fade = Math.min(1, i / RATE / fadeIn) * Math.min(1, end / fadeOut);
        track[i] = Math.tanh((track[i] / peak) * 1.2) * (loudest / Math.tanh(1.2)) * fade;
      }
    }
    return this;
  }
}
