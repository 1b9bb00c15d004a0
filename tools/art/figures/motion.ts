import { clip, fade as faded, glow, slot, thrown, tree } from '../../../art/figures/make/simple.mjs';
import type { Clip, Figure, FigureSlot } from './figure.ts';

export { glow, slot };

type Keyed = Parameters<typeof clip>[1];
type Move = NonNullable<Keyed['moves']>[string][number];

/**
 * Moments of a value as text: "0 1, .4 1.2 in2, .6 1" is time and value, with `in` (arrives ever faster, a blow) or `out`
 * (leaves at once) and its strength.
 */
type Moments = string | Move[];

export function keys(moments: Moments): Move[] {
  if (typeof moments !== 'string') return moments;
  return moments.split(',').map((moment) => {
    const [time, value, ease] = moment.trim().split(/\s+/);
    const [, way, strength] = /^(in|out)([\d.]+)$/.exec(ease ?? '') ?? [];
    return way ? [Number(time), Number(value), { [way]: Number(strength) }] : [Number(time), Number(value)];
  });
}

/** Keys of a bone as they stand in a clip, as text: times, each with its values. */
export const track = (text: string) => text.split(',').map((key) => key.trim().split(/\s+/).map(Number));

/** Opacity over time, in a colour. */
export const fade = (opacity: Moments, colour?: string) => faded(keys(opacity) as [number, number][], colour);

/** One clip; `sparks` fly along with it. Events as text: ".55 skill, 1 hit". */
export interface Keys extends Omit<Keyed, 'also' | 'moves' | 'events'> {
  /**
   * What happens, a line each: a slot with its opacity over time and a colour ("star 0 0, .1 1, .4 0 #ffbc48"), or a bone's
   * x, y, r (turn), s, sx, sy ("star.s 0 .4, .1 1.2"). `slots` and `moves` hold what text cannot tell.
   */
  score?: string;
  /** What slots show from the start. */
  pictures?: Record<string, string | null>;
  moves?: Record<string, Moments>;
  events?: string | [number, string][];
  sparks?: Spray[];
  also?: Keyed['also'];
  next?: string;
}

function readScore(score = '') {
  const slots: Clip['slots'] = {};
  const moves: Record<string, Moments> = {};
  for (const line of score.split('\n')) {
    const [, name, moments, colour] = /^\s*(\S+) (.*?)(?: #(\w+))?$/.exec(line) ?? [];
    if (name?.includes('.')) moves[name] = moments;
    else if (name) slots[name] = fade(moments, colour);
  }
  return { slots, moves };
}

const eventList = (events: Keys['events'] = []): [number, string][] =>
  typeof events !== 'string'
    ? events
    : events
        .split(',')
        .map((event) => event.trim().split(' '))
        .map(([time, name]) => [Number(time), name]);

/** The eight qualities, as light. */
export const qualities = ['cfc6bb', '8fd672', '62b8f5', 'c39afa', 'ffa24a', 'ff6a55', 'ffe06a', 'ffa8dc'];

/** Blends as light. */
export const add = { blend: 'add' };

/** Waves that begin and end at 0. */
export const wave = (share: number, times = 1, shift = 0) =>
  Math.sin(2 * Math.PI * (share * times - shift)) + Math.sin(2 * Math.PI * shift);

interface Spray {
  bones: string;
  slots: FigureSlot[];
  keys: Clip['slots'];
  also: NonNullable<Keyed['also']>;
}

interface Throw {
  picture?: string;
  count?: number;
  time?: number;
  /** Place that they come from, and how far they stand apart there. */
  at?: [x: number, y: number];
  width?: number;
  /** Directions in degrees; −90 is up. */
  from?: number;
  to?: number;
  speed?: [number, number];
  life?: [number, number];
  gravity?: number;
  spin?: number;
  shrink?: number;
  colour?: string;
  blend?: string;
}

/** Chance that falls alike every time, whatever else is drawn. */
function chance(seed: string) {
  let state = 7;
  for (const letter of seed) state = (state * 31 + letter.charCodeAt(0)) % 2147483647;
  return (from: number, to: number) => {
    state = (state * 16807) % 2147483647;
    return from + ((to - from) * state) / 2147483647;
  };
}

/** Sparks, petals, coins: thrown at one moment, each with a bone of its own. */
export function spray(mark: string, options: Throw = {}): Spray {
  const random = chance(`${mark}${JSON.stringify(options)}`);
  const { picture = 'fx-streak', count = 10, time = 0, at = [0, 0], width = 0, from = -180, to = 180 } = options;
  const { speed = [260, 520], life = [0.4, 0.7], colour = 'ffffff', blend = 'add', spin, ...more } = options;
  const all = Array.from({ length: count }, (_, i) => {
    const name = `${mark}${i}`;
    const direction = from + ((to - from) * (i + 0.5)) / count + random(-8, 8);
    const turn = spin && spin * random(0.5, 1.4) * (i % 2 ? 1 : -1);
    return {
      name,
      x: Math.round(at[0] + random(-width / 2, width / 2)),
      ...thrown(name, time, direction, random(...speed), random(...life), { ...more, spin: turn }),
    };
  });
  return {
    bones: all.map(({ name, x }) => `${name} root ${x} ${at[1]}`).join(', '),
    slots: all.map(({ name }) => slot(name, picture, blend === 'add' ? add : {})),
    keys: Object.fromEntries(
      all.map(({ name, slot }) => [
        name,
        { colour: slot.colour.map(([t, own]) => [t, colour + own.slice(6)] as [number, string]) },
      ]),
    ),
    also: (channels, time) => {
      for (const { move } of all) move(channels, time);
    },
  };
}

const merged = (...tracks: Clip['slots'][]): Clip['slots'] => {
  const result: Clip['slots'] = {};
  for (const slots of tracks) for (const name in slots) result[name] = { ...result[name], ...slots[name] };
  return result;
};

/** "name picture": "+" behind the picture blends it as light, "-" stands for none, a name alone is its picture's too. */
function readSlots(text: string): FigureSlot[] {
  return text.split(',').map((part) => {
    const [, name, picture = name, light] = /^\s*(\S+?)(?: (\S+?))?(\+?)$/.exec(part)!;
    return slot(name, picture === '-' ? null : picture, light ? add : {});
  });
}

/**
 * A figure of its own. `bones`: "name parent x y", separated by commas, the first ones on "root"; slots from back to front.
 * Sparks of one clip are hidden in the others.
 */
export function effect(bones: string, pictures: string | FigureSlot[], clips: Record<string, Keys>): Figure {
  const slots = typeof pictures === 'string' ? readSlots(pictures) : pictures;
  const sprays = [...new Set(Object.values(clips).flatMap(({ sparks = [] }) => sparks))];
  const rig = tree([bones, ...sprays.map((spray) => spray.bones)].filter(Boolean).join(', '));
  const all = [...slots, ...sprays.flatMap((spray) => spray.slots)];
  const bake = ({ score, pictures = {}, sparks = [], also, slots, moves, events, next, ...rest }: Keys): Clip => {
    const written = readScore(score);
    const worn = Object.fromEntries(
      Object.entries(pictures).map(([slot, name]) => [slot, { picture: [[0, name]] as [number, string | null][] }]),
    );
    const others = sprays.filter((spray) => !sparks.includes(spray)).flatMap((spray) => spray.slots);
    const hidden = Object.fromEntries(others.map(({ name }) => [name, fade('0 0')]));
    const { data } = clip(rig, {
      ...rest,
      events: eventList(events),
      moves: Object.fromEntries(
        Object.entries({ ...written.moves, ...moves }).map(([bone, moments]) => [bone, keys(moments)]),
      ),
      slots: merged(hidden, ...sparks.map((spray) => spray.keys), written.slots, slots ?? {}, worn),
      also: (channels, time, share) => {
        also?.(channels, time, share);
        for (const spray of sparks) spray.also(channels, time, share);
      },
    });
    return { ...data, next };
  };
  const made = Object.fromEntries(Object.entries(clips).map(([name, keys]) => [name, bake(keys)]));
  const names = picturesOf({ slots: all, clips: made });
  return {
    bones: rig,
    slots: all,
    skins: { default: Object.fromEntries([...names].map((name) => [name, name])) },
    clips: made,
  };
}

/** The same clips, each showing only the slots that it speaks of. */
export function spoken(names: string[], clips: Record<string, Keys>): Record<string, Keys> {
  return Object.fromEntries(
    Object.entries(clips).map(([name, keys]) => {
      const told = { ...readScore(keys.score).slots, ...keys.pictures, ...keys.slots };
      const silent = names.filter((slot) => !(slot in told)).map((slot) => [slot, fade('0 0')]);
      return [name, { ...keys, slots: { ...Object.fromEntries(silent), ...keys.slots } }];
    }),
  );
}

/** The names that a figure's slots can show. */
export function picturesOf({ slots, clips }: Pick<Figure, 'slots' | 'clips'>) {
  const swapped = Object.values(clips).flatMap((clip) =>
    Object.values(clip.slots).flatMap(({ picture = [] }) => picture.map(([, name]) => name)),
  );
  return new Set([...slots.map((slot) => slot.picture), ...swapped].filter((name) => name !== null));
}

/** Scale of something that pops up at a time and stands. */
export const pop = (time: number) => `${time} .2, ${time + 0.12} 1.25, ${time + 0.24} .95, ${time + 0.34} 1`;

/** Sets bones to a size of their own, on which clips build. */
export const large = (source: Figure, sizes: Record<string, number>): Figure => ({
  ...source,
  bones: source.bones.map((bone) => (sizes[bone.name] ? { ...bone, scale: sizes[bone.name] } : bone)),
});

/** Sets bones at an angle of their own, in degrees. */
export const turned = (source: Figure, angles: Record<string, number>): Figure => ({
  ...source,
  bones: source.bones.map((bone) => (bone.name in angles ? { ...bone, rotation: angles[bone.name] } : bone)),
});

/** The same figure at another size, for holders that the game scales. */
export const sized = (figure: Figure, scale: number): Figure => ({
  ...figure,
  bones: figure.bones.map((bone) => (bone.parent ? bone : { ...bone, scale: (bone.scale ?? 1) * scale })),
});

/** Clips of a figure under other names, each `[own name, more]`. */
export const only = (figure: Figure, names: Record<string, string | Clip>): Figure => ({
  ...figure,
  clips: Object.fromEntries(
    Object.entries(names).map(([name, own]) => [name, typeof own === 'string' ? figure.clips[own] : own]),
  ),
});
