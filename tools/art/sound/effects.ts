/*
 * Builds the short effects by layering plucked, struck and blown instruments. Each entry of the
 * table is a function, so its samples are computed only when the caller asks for them. Layers go
 * through `together` as sound, start in seconds and volume; the caller then lays the result on a
 * tape, adds echo and scales it to `loud`. Seeds are fixed, so a rebuild gives the same noise.
 */
import { ANVIL, air, BELL, drum, flute, GONG, metal, string, together } from './instruments.ts';
import { RATE, type Wave, wave } from './tape.ts';

const { PI, exp, sin } = Math;

/**
 * Volumes inside `sound` set only the balance between its layers: the final scaling divides by the
 * peak, so doubling them all changes nothing.
 */
export interface Effect {
  sound: Wave;
  /** Loudest sample, 0 to 1. */
  loud: number;
  /** Share that echoes. */
  room?: number;
}

/**
 * The band leaves `from`, touches `to` at half time and comes back, while the squared sine brings
 * loudness to zero at both ends, so there is no click. With 0.24 s from 500 to 2100 it stands at
 * about 1631 Hz after 0.06 s, at 2100 after 0.12 s and at 500 again at the end.
 */
const swish = (seconds: number, from: number, to: number, seed: number, sharp = 0.5) =>
  air(
    seconds,
    (t) => from + (to - from) * sin((PI * t) / seconds),
    (t) => sin((PI * t) / seconds) ** 2,
    { sharp, seed },
  );

const strike = (pitch: number, seed: number) =>
  together(
    [metal(pitch, 1.1, ANVIL, { hard: 0.82, seed }), 0, 0.5],
    [drum(96, 0.2, { snap: 0.8, seed }), 0, 0.7],
    [swish(0.05, 2400, 1800, seed), 0, 0.5],
  );

/**
 * The phase is summed sample by sample because the pitch keeps moving; this relies on `wave`
 * calling in order of time. Each pulse takes 0.034 s and fades to nothing at its edges:
 * chirp(2500, 4) lasts 0.136 s and glides from 2500 Hz to 2680 and back four times.
 */
const chirp = (pitch: number, pulses: number) => {
  let turn = 0;
  return wave(pulses * 0.034, (t) => {
    const pulse = sin((PI * (t % 0.034)) / 0.034);
    turn += (2 * PI * (pitch + 180 * pulse)) / RATE;
    return sin(turn) * pulse ** 2 * exp(-t * 2);
  });
};

/** Short sounds by file name. High tones stay soft: these are heard hundreds of times. */
export const effects: Record<string, () => Effect> = {
  click: () => ({
    sound: together([drum(330, 0.07, { snap: 0.5, seed: 3 })], [metal(1150, 0.09, [1, 1.7], { seed: 2 }), 0, 0.16]),
    loud: 0.3,
    room: 0.05,
  }),
  anvil: () => ({ sound: strike(620, 5), loud: 0.55, room: 0.3 }),
  coin: () => ({
    sound: together(
      [metal(1480, 0.35, [1, 1.52, 2.3], { hard: 0.5, seed: 1 })],
      [metal(1760, 0.4, [1, 1.52, 2.3], { hard: 0.5, seed: 2 }), 0.06, 0.8],
      [metal(1320, 0.5, [1, 1.49, 2.2], { hard: 0.5, seed: 3 }), 0.13, 0.7],
    ),
    loud: 0.32,
    room: 0.15,
  }),
  item: () => ({
    sound: together(
      [string(587.3, 0.9, { bright: 0.6, seed: 4 })],
      [string(880, 1, { bright: 0.6, seed: 5 }), 0.08, 0.9],
      [string(1174.7, 1.2, { bright: 0.5, seed: 6 }), 0.17, 0.8],
      [metal(1174.7, 0.9, BELL, { hard: 0.5 }), 0.17, 0.1],
    ),
    loud: 0.42,
    room: 0.35,
  }),
  /** Rewards that come by the way. */
  huoque: () => ({
    sound: together(
      [string(880, 0.7, { bright: 0.6, seed: 2 })],
      [string(1318.5, 0.9, { bright: 0.5, seed: 3 }), 0.07, 0.8],
      [metal(1760, 0.4, [1, 1.52, 2.3], { hard: 0.5, seed: 2 }), 0.07, 0.25],
    ),
    loud: 0.34,
    room: 0.3,
  }),
  /** The lid of a chest, and what gleams below it. */
  duanzaokaixiang: () => ({
    sound: together(
      [drum(140, 0.16, { snap: 0.7, seed: 7 })],
      [metal(740, 0.18, ANVIL, { hard: 0.6, seed: 6 }), 0.03, 0.3],
      [string(698.5, 0.8, { bright: 0.6, seed: 7 }), 0.07, 0.8],
      [string(1046.5, 0.9, { bright: 0.5, seed: 8 }), 0.13, 0.6],
    ),
    loud: 0.34,
    room: 0.25,
  }),
  // The strings enter at 0.05, 0.125, 0.2, 0.275 and 0.35 s, and the gong follows at 0.42. The
  // cast is needed because map would otherwise yield plain arrays, not the tuples that `together`
  // takes.
  levelup: () => ({
    sound: together(
      [drum(78, 0.6, { snap: 0.5 }), 0, 0.9],
      ...[293.7, 440, 587.3, 698.5, 880].map(
        (pitch, i) =>
          [string(pitch, 1.6, { bright: 0.6, seed: i + 1 }), 0.05 + i * 0.075, 0.6] as [Wave, number, number],
      ),
      [metal(210, 2.2, GONG, { hard: 0.78, seed: 2 }), 0.42, 0.3],
    ),
    loud: 0.6,
    room: 0.4,
  }),
  gong: () => ({ sound: metal(132, 3, GONG, { hard: 0.86, seed: 7 }), loud: 0.55, room: 0.35 }),
  page: () => ({
    sound: together([swish(0.16, 900, 1900, 3, 0.9)], [swish(0.12, 1500, 900, 4, 0.9), 0.12, 0.6]),
    loud: 0.24,
    room: 0.1,
  }),
  // Full loudness is reached after 1/40 s, then decays while the band sinks from 1800 Hz to about
  // 577 at the end.
  quench: () => ({
    sound: air(
      1.3,
      (t) => 1500 * exp(-t * 1.3) + 300,
      (t) => Math.min(1, t * 40) * exp(-t * 3.4),
      { sharp: 1.1, seed: 2 },
    ),
    loud: 0.3,
    room: 0.2,
  }),
  swing: () => ({ sound: swish(0.24, 500, 2100, 5), loud: 0.34, room: 0.15 }),
  hit: () => ({
    sound: together([drum(84, 0.32, { snap: 1.1, seed: 4 })], [swish(0.08, 900, 500, 6), 0, 0.9]),
    loud: 0.55,
    room: 0.15,
  }),
  block: () => ({
    sound: together(
      [metal(880, 0.5, ANVIL, { hard: 0.7, seed: 3 }), 0, 0.5],
      [drum(150, 0.12, { snap: 1, seed: 2 }), 0, 0.5],
    ),
    loud: 0.42,
    room: 0.25,
  }),
  cracker: () => ({
    sound: together(
      [drum(190, 0.1, { snap: 1.4, seed: 21 })],
      [swish(0.05, 2600, 1400, 22), 0, 1],
      [swish(0.04, 3000, 1800, 23), 0.05, 0.5],
    ),
    loud: 0.42,
    room: 0.3,
  }),
  /** Two light beats and a heavy one, of a drum as large as a man. */
  wardrum: () => ({
    sound: together(
      [drum(92, 0.5, { snap: 0.9, seed: 11 }), 0, 0.7],
      [drum(92, 0.5, { snap: 0.9, seed: 12 }), 0.17, 0.75],
      [drum(68, 1, { snap: 1, seed: 13 }), 0.38, 1],
    ),
    loud: 0.6,
    room: 0.45,
  }),
  land: () => ({ sound: drum(62, 0.22, { snap: 0.5, seed: 8 }), loud: 0.35, room: 0.1 }),
  fall: () => ({
    sound: together([drum(58, 0.4, { snap: 0.7, seed: 9 })], [drum(74, 0.2, { snap: 0.5, seed: 3 }), 0.16, 0.5]),
    loud: 0.45,
    room: 0.15,
  }),
  heal: () => ({
    sound: together([flute(587.3, 0.7, { bend: -0.06 }), 0, 0.3], [flute(880, 0.9, { seed: 2 }), 0.18, 0.3]),
    loud: 0.28,
    room: 0.5,
  }),
  // A negative bend starts the flute below its pitch: here near 151 Hz, rising to 233 as the bend
  // dies away.
  howl: () => ({ sound: flute(233, 1.1, { bend: -0.35, seed: 4 }), loud: 0.34, room: 0.5 }),
  lose: () => ({
    sound: together(
      [string(220, 1.6, { bright: 0.3, seed: 2, bend: 0.02 })],
      [string(174.6, 2, { bright: 0.3, seed: 3, bend: 0.02 }), 0.28, 0.9],
      [string(146.8, 2.4, { bright: 0.25, seed: 4, bend: 0.03 }), 0.6, 0.9],
    ),
    loud: 0.45,
    room: 0.4,
  }),
  // Calls of 0.136 s start 0.24 s apart, which leaves about a tenth of a second of silence between
  // them.
  chirp: () => ({
    sound: together([chirp(2500, 4)], [chirp(2560, 4), 0.24, 0.8], [chirp(2480, 5), 0.48, 0.7]),
    loud: 0.2,
    room: 0.2,
  }),
  bite1: () => ({
    sound: together([drum(210, 0.09, { snap: 1.2, seed: 2 })], [swish(0.05, 2000, 1200, 3), 0.012, 0.8]),
    loud: 0.4,
    room: 0.08,
  }),
  bite2: () => ({
    sound: together([drum(170, 0.1, { snap: 1.2, seed: 6 })], [drum(240, 0.06, { snap: 1, seed: 7 }), 0.05, 0.7]),
    loud: 0.4,
    room: 0.08,
  }),
};
