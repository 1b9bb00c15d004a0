import { dice, RATE, type Wave, wave } from './tape.ts';

const { PI, exp, sin, tanh } = Math;

/** A plucked string of silk: a burst of noise that runs round a loop and loses its edge. */
export function string(pitch: number, seconds: number, { bright = 0.5, seed = 1, bend = 0 } = {}): Wave {
  const roll = dice(seed);
  const length = RATE / pitch;
  const line = new Float32Array(Math.ceil(length) + 2);
  let soft = 0;
  for (let i = 0; i < line.length; i++) {
    soft += (roll(-1, 1) - soft) * (0.2 + bright * 0.7);
    line[i] = soft;
  }
  // Plucked near one end: what would swing against itself there is missing.
  const pluck = Math.round(length * 0.17);
  const shaped = line.map((value, i) => value - line[(i + pluck) % line.length]);
  const middle = shaped.reduce((sum, value) => sum + value, 0) / shaped.length;
  for (let i = 0; i < shaped.length; i++) shaped[i] -= middle;
  const edge = 0.55 + bright * 0.4;
  const keep = 0.5 ** (1 / (pitch * seconds * 0.22));
  let at = 0;
  let low = 0;
  return wave(seconds, (time) => {
    // A slide of the left hand settles on the pitch.
    const span = length * (1 + bend * exp(-time * 9)) - (1 - edge) / edge;
    const back = (at - span + shaped.length * 4) % shaped.length;
    const whole = Math.floor(back);
    const part = back - whole;
    const value = shaped[whole % shaped.length] * (1 - part) + shaped[(whole + 1) % shaped.length] * part;
    low += (value - low) * edge;
    shaped[at] = low * keep;
    at = (at + 1) % shaped.length;
    return value * Math.min(1, (seconds - time) * 8);
  });
}

/** Struck metal: partials that do not fit together, the high ones dying first. */
export function metal(pitch: number, seconds: number, partials: number[], { hard = 1, seed = 1 } = {}): Wave {
  const roll = dice(seed);
  const tones = partials.map((ratio, i) => ({
    turn: 2 * PI * pitch * ratio * roll(0.998, 1.002),
    loud: hard ** i / (1 + i * 0.55),
    fade: (4.6 / seconds) * (1 + i * 0.7),
    beat: roll(0.6, 2.4),
  }));
  return wave(seconds, (time) => {
    let sum = 0;
    for (const { turn, loud, fade, beat } of tones)
      sum += sin(turn * time) * loud * exp(-fade * time) * (1 + 0.12 * sin(2 * PI * beat * time));
    return sum * Math.min(1, time * 900, (seconds - time) * 12);
  });
}
export const ANVIL = [1, 1.58, 2.24, 2.92, 3.71, 4.6, 5.9];
export const GONG = [1, 1.19, 1.52, 1.98, 2.41, 2.77, 3.34, 4.1, 4.8, 5.7];
export const BELL = [0.5, 1, 1.2, 1.5, 2, 2.67, 3];

/** A drum whose skin drops in pitch after the blow. */
export function drum(pitch: number, seconds: number, { snap = 0.3, seed = 1 } = {}): Wave {
  const roll = dice(seed);
  let turn = 0;
  let soft = 0;
  return wave(seconds, (time) => {
    turn += (2 * PI * pitch * (1 + 0.9 * exp(-time * 32))) / RATE;
    soft += (roll(-1, 1) - soft) * 0.3;
    const body = tanh(sin(turn) * 1.4) * exp((-time * 4.8) / seconds) * Math.min(1, (seconds - time) * 60);
    return body + soft * snap * exp(-time * 60);
  });
}

/** A bamboo flute: a tone that wavers, and the breath on it. */
export function flute(pitch: number, seconds: number, { seed = 1, bend = 0 } = {}): Wave {
  const roll = dice(seed);
  let turn = 0;
  let breath = 0;
  let band = 0;
  return wave(seconds, (time) => {
    const waver = Math.min(1, time / 0.7) * 0.006 * sin(2 * PI * 4.9 * time);
    turn += (2 * PI * pitch * (1 + waver + bend * exp(-time * 12))) / RATE;
    // Noise around the pitch, through a resonance.
    const around = 2 * sin((PI * pitch) / RATE);
    band += around * (roll(-1, 1) - breath - band * 0.25);
    breath += around * band;
    const swell = Math.min(1, time / 0.11) * Math.min(1, (seconds - time) / 0.24);
    return (sin(turn) + 0.24 * sin(2 * turn) + 0.07 * sin(3 * turn) + band * 0.16) * Math.max(0, swell);
  });
}

/** Moving air: noise through a band whose middle follows a path. */
export function air(
  seconds: number,
  middle: (time: number) => number,
  loud: (time: number) => number,
  { sharp = 0.6, seed = 1 } = {},
): Wave {
  const roll = dice(seed);
  let low = 0;
  let band = 0;
  let first = 0;
  let second = 0;
  return wave(seconds, (time) => {
    const step = 2 * sin((PI * Math.min(middle(time), RATE / 7)) / RATE);
    low += step * band;
    band += step * (roll(-1, 1) - low - band * sharp);
    // Twice softened above the band, or it would hiss.
    const soft = Math.min(1, step * 1.2);
    first += (band - first) * soft;
    second += (first - second) * soft;
    return second * loud(time);
  });
}

/** Joins sounds into one, each at its time. */
export function together(...parts: [sound: Wave, time?: number, volume?: number][]): Wave {
  const length = Math.max(...parts.map(([sound, time = 0]) => Math.round(time * RATE) + sound.length));
  const sum = new Float32Array(length);
  for (const [sound, time = 0, volume = 1] of parts) {
    const start = Math.round(time * RATE);
    for (let i = 0; i < sound.length; i++) sum[start + i] += sound[i] * volume;
  }
  return sum;
}
