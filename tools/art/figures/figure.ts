import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { ROOT } from '../studio.ts';

/** The form of `art/figures`: y points down, angles turn clockwise. */
export interface Figure {
  bones: FigureBone[];
  /** From back to front. */
  slots: FigureSlot[];
  /** Look, then the name that slots and clips use, then the picture. */
  skins: Record<string, Record<string, string | null | undefined>>;
  /** By look and the same names, in what colour and size it wears the picture. */
  coats?: Record<string, Record<string, Coat>>;
  clips: Record<string, Clip>;
}

export interface Coat {
  /** "rrggbb", white unless stated. */
  colour?: string;
  /** Times its width and height, around the joint. */
  size?: [width: number, height: number];
}

interface FigureBone {
  name: string;
  parent?: string;
  x: number;
  y: number;
  rotation?: number;
  length?: number;
  scale?: number;
  /** Height to width, 1 unless stated. */
  stretch?: number;
}

export interface FigureSlot {
  name: string;
  bone: string;
  picture: string | null;
  x?: number;
  y?: number;
  blend?: string;
  /** "rrggbbaa", white unless stated. */
  colour?: string;
  /** Shows its pictures the other way round. */
  mirrored?: boolean;
}

/** Time, the values, and for a curve its two handles. */
export type Key = number[];
export type Track = 'rotate' | 'move' | 'scale';

export interface Clip {
  seconds: number;
  loop?: boolean;
  events?: [time: number, name: string][];
  bones: Record<string, Partial<Record<Track, Key[]>>>;
  slots: Record<string, { picture?: [number, string | null][]; colour?: [number, string][] }>;
  /** The clip that is seen after this one has ended, until another is played. */
  next?: string;
}

/** A bone at rest. */
const still: Record<Track, number[]> = { rotate: [0], move: [0, 0], scale: [1, 1] };

export const SOURCE = 'art/figures';

export function figure(name: string): Figure {
  const { bones, slots, skins, clips } = JSON.parse(readFileSync(join(ROOT, SOURCE, `${name}.json`), 'utf8'));
  return { bones, slots, skins, clips };
}

const round = (value: number, digits = 3) => Number(value.toFixed(digits));
const entries = <T, R>(record: Record<string, T>, change: (value: T, name: string) => R) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value, name)]));

/** Applies a change to every list of keys of a clip. */
function eachTrack(clip: Clip, change: <K extends unknown[]>(keys: K[], track?: Track) => K[]): Clip {
  const bones = entries(clip.bones, (tracks) =>
    entries(tracks as Record<Track, Key[]>, (keys, track) => change(keys, track as Track)),
  );
  const slots = entries(clip.slots, ({ picture, colour }) => ({
    ...(picture && { picture: change(picture) }),
    ...(colour && { colour: change(colour) }),
  }));
  return { ...clip, bones, slots, events: change(clip.events ?? []) };
}

/** The same clip over another time. */
export const retime = (clip: Clip, seconds: number) => hasten(clip, [[clip.seconds, seconds]]);

/** The same clip with moments of it, the last of them its end, at other times. */
export function hasten(clip: Clip, moments: [was: number, is: number][]): Clip {
  const timeOf = (time: number) => {
    const i = moments.findIndex(([was], i) => time <= was || i === moments.length - 1);
    const [was, is] = moments[i];
    const [wasBefore, isBefore] = moments[i - 1] ?? [0, 0];
    return round(isBefore + ((time - wasBefore) * (is - isBefore)) / (was - wasBefore));
  };
  const changed = eachTrack(clip, (keys) => keys.map(([time, ...rest]) => [timeOf(time as number), ...rest] as never));
  return { ...changed, seconds: timeOf(clip.seconds) };
}

/** The part of a clip between two moments. */
export function cut(clip: Clip, from: number, to = clip.seconds): Clip {
  const cutOut = eachTrack(clip, (keys, track) => {
    if (!track) return part(keys as never, from, to, clip) as never;
    return curvePart(keys as never, from, to) as never;
  });
  const events = (clip.events ?? []).filter(([time]) => time >= from && time <= to);
  return {
    ...cutOut,
    loop: false,
    seconds: round(to - from),
    events: events.map(([time, name]) => [round(time - from), name]),
  };
}

/** From where one clip ends to where another begins. */
export function between(first: Clip, second: Clip, seconds: number): Clip {
  const bones: Clip['bones'] = {};
  for (const bone of new Set([...Object.keys(first.bones), ...Object.keys(second.bones)])) {
    bones[bone] = {};
    for (const track of ['rotate', 'move', 'scale'] as const) {
      const a = first.bones[bone]?.[track]?.at(-1)?.slice(1) ?? still[track];
      const b = second.bones[bone]?.[track]?.[0].slice(1, still[track].length + 1) ?? still[track];
      const from = track === 'rotate' ? [a[0] - 360 * Math.round((a[0] - b[0]) / 360)] : a;
      if (`${from}` !== `${b}` || `${b}` !== `${still[track]}`)
        bones[bone][track] = [
          [0, ...from, ...from, ...b],
          [seconds, ...b],
        ];
    }
  }
  return { seconds, loop: false, bones, slots: {} };
}

/** Stepped pictures and straight colours. */
function part(keys: [number, string | null][], from: number, to: number, { slots }: Clip) {
  if (!keys.length) return keys;
  const isColour = Object.values(slots).some((slot) => slot.colour === keys);
  const at = (time: number): [number, string | null] => {
    const i = keys.findLastIndex(([t]) => t <= time + 1e-4);
    const [t0, a] = keys[Math.max(i, 0)];
    const next = keys[i + 1];
    if (!isColour || !next || i < 0) return [round(time - from), a];
    return [round(time - from), mixColour(a!, next[1]!, (time - t0) / (next[0] - t0 || 1))];
  };
  const inner = keys
    .filter(([time]) => time > from + 1e-4 && time < to - 1e-4)
    .map(([time, value]) => [round(time - from), value] as const);
  return [at(from), ...inner, ...(isColour ? [at(to)] : [])];
}

const bytes = (colour: string) => [0, 2, 4, 6].map((i) => Number.parseInt(colour.slice(i, i + 2) || 'ff', 16));
const hex = (values: number[]) => values.map((value) => Math.round(value).toString(16).padStart(2, '0')).join('');
const mixColour = (a: string, b: string, share: number) =>
  hex(bytes(a).map((value, i) => value + (bytes(b)[i] - value) * share));
export const multiply = (a: string, b: string) => hex(bytes(a).map((value, i) => (value * bytes(b)[i]) / 255));

/** Cuts curves at both ends; the rest of each keeps its form. */
function curvePart(keys: Key[], from: number, to: number): Key[] {
  const result: Key[] = [];
  for (let i = 0; i < keys.length; i++) {
    const [start, ...values] = keys[i];
    const next = keys[i + 1];
    const end = next?.[0] ?? Number.POSITIVE_INFINITY;
    if (end <= from || start > to) continue;
    const count = next
      ? Math.min(next.length - 1, values.length === 1 || values.length === 3 ? 1 : 2)
      : Math.min(values.length, 2);
    if (!next || values.length === count) {
      // A straight line, or the last key.
      const at = (time: number) =>
        values
          .slice(0, count)
          .map((value, k) => round(value + (next ? ((next[k + 1] - value) * (time - start)) / (end - start) : 0), 2));
      result.push([round(Math.max(start, from) - from), ...at(Math.max(start, from))]);
      if (end > to && to > start && next) result.push([round(to - from), ...at(to)]);
      continue;
    }
    const u0 = Math.max(0, (from - start) / (end - start));
    const u1 = Math.min(1, (to - start) / (end - start));
    const parts = Array.from({ length: count }, (_, k) =>
      slice([values[k], values[count + k], values[2 * count + k], next[k + 1]], u0, u1),
    );
    const pick = (k: number) => parts.map((part) => round(part[k], 2));
    result.push([round(start + u0 * (end - start) - from), ...pick(0), ...pick(1), ...pick(2)]);
    if (u1 < 1) result.push([round(to - from), ...pick(3)]);
  }
  return result;
}

/** The piece of a cubic between two shares of it. */
function slice(p: number[], u0: number, u1: number) {
  const blossom = (a: number, b: number, c: number) => {
    const mix = (x: number, y: number, u: number) => x + (y - x) * u;
    const first = [mix(p[0], p[1], a), mix(p[1], p[2], a), mix(p[2], p[3], a)];
    return mix(mix(first[0], first[1], b), mix(first[1], first[2], b), c);
  };
  return [blossom(u0, u0, u0), blossom(u0, u0, u1), blossom(u0, u1, u1), blossom(u1, u1, u1)];
}

/** One clip after the other. What only one of them moves is at rest in the other. */
export function chain(first: Clip, second: Clip): Clip {
  const later = <K extends unknown[]>(keys: K[] = []) =>
    keys.map(([time, ...rest]) => [round((time as number) + first.seconds), ...rest] as never as K);
  const bones: Clip['bones'] = {};
  for (const bone of new Set([...Object.keys(first.bones), ...Object.keys(second.bones)])) {
    bones[bone] = {};
    for (const track of ['rotate', 'move', 'scale'] as const) {
      const a = first.bones[bone]?.[track];
      const b = second.bones[bone]?.[track];
      if (!a && !b) continue;
      const last = (a ?? [[0, ...still[track]]]).at(-1)!;
      const head = a ?? [[0, ...still[track]]];
      // The first clip's last key must not lead over into the second one.
      const stop = [round(first.seconds - 0.001), ...last.slice(1, still[track].length + 1)];
      bones[bone][track] = [
        ...head.filter(([time]) => time < first.seconds - 0.001),
        stop,
        ...later(b ?? [[0, ...still[track]]]),
      ];
    }
  }
  const slots: Clip['slots'] = {};
  for (const slot of new Set([...Object.keys(first.slots), ...Object.keys(second.slots)])) {
    const a = first.slots[slot];
    const b = second.slots[slot];
    slots[slot] = {};
    if (a?.picture || b?.picture) slots[slot].picture = [...(a?.picture ?? []), ...later(b?.picture)];
    if (a?.colour || b?.colour) {
      const start = a?.colour ?? [[0, 'ffffffff'] as [number, string]];
      slots[slot].colour = [...start, ...later(b?.colour ?? [[0, 'ffffffff'] as [number, string]])];
    }
  }
  return {
    ...second,
    bones,
    slots,
    seconds: round(first.seconds + second.seconds),
    events: [...(first.events ?? []), ...later(second.events)],
  };
}

/** Other names for the events of a clip; those without a new name go. */
export const rename = (clip: Clip, names: Record<string, string | string[]>): Clip => ({
  ...clip,
  events: (clip.events ?? []).flatMap(([time, name]) =>
    [names[name] ?? []].flat().map((to) => [time, to] as [number, string]),
  ),
});

export const withEvents = (clip: Clip, ...events: [number, string][]): Clip => ({
  ...clip,
  events: [...(clip.events ?? []), ...events].sort(([a], [b]) => a - b),
});

/** Multiplies pictures with a colour: all slots, or those that are named. */
export function tint(source: Figure, colour: string, slots?: string[]): Figure {
  const meant = (name: string) => !slots || slots.includes(name);
  return {
    ...source,
    slots: source.slots.map((slot) =>
      meant(slot.name) ? { ...slot, colour: multiply(slot.colour ?? 'ffffffff', colour) } : slot,
    ),
    clips: entries(source.clips, (clip) => ({
      ...clip,
      slots: entries(clip.slots, (tracks, name) =>
        tracks.colour && meant(name)
          ? { ...tracks, colour: tracks.colour.map(([time, own]) => [time, multiply(own, colour)] as [number, string]) }
          : tracks,
      ),
    })),
  };
}

/** Gives every bone, slot and picture name a mark in front, so that the figure can stand in another one. */
export function marked(source: Figure, mark: string, clips = Object.keys(source.clips)): Figure {
  const name = (own: string) => mark + own;
  const renamed = <T>(record: Record<string, T>) =>
    Object.fromEntries(Object.entries(record).map(([own, value]) => [name(own), value]));
  return {
    bones: source.bones.map((bone) => ({ ...bone, name: name(bone.name), parent: bone.parent && name(bone.parent) })),
    slots: source.slots.map((slot) => ({
      ...slot,
      name: name(slot.name),
      bone: name(slot.bone),
      picture: slot.picture && name(slot.picture),
    })),
    skins: entries(source.skins, renamed),
    clips: Object.fromEntries(
      clips.map((clip) => {
        const { bones, slots, ...rest } = source.clips[clip];
        const pictures = entries(slots, ({ picture, colour }) => ({
          ...(picture && {
            picture: picture.map(([time, own]) => [time, own && name(own)] as [number, string | null]),
          }),
          ...(colour && { colour }),
        }));
        return [clip, { ...rest, bones: renamed(bones), slots: renamed(pictures) }];
      }),
    ),
  };
}

/** Keys that empty slots during a clip which moves other things. */
export const hidden = (slots: FigureSlot[]): Clip['slots'] =>
  Object.fromEntries(slots.filter((slot) => slot.picture).map((slot) => [slot.name, { picture: [[0, null]] }]));

/** Two clips at the same time. */
export const together = (a: Clip, b: Partial<Clip>): Clip => ({
  ...a,
  seconds: Math.max(a.seconds, b.seconds ?? 0),
  bones: { ...a.bones, ...b.bones },
  slots: { ...a.slots, ...b.slots },
  events: [...(a.events ?? []), ...(b.events ?? [])].sort(([x], [y]) => x - y),
});

export interface Place {
  x?: number;
  y?: number;
  scale?: number;
  /** Bone of the other figure that carries it. */
  on?: string;
}

/** Puts a figure over (or under) another one. The clips are the caller's: nothing is moved by itself. */
export function add(
  to: Figure,
  other: Figure,
  { x = 0, y = 0, scale = 1, on = 'root' }: Place = {},
  under = false,
): Figure {
  const bones = other.bones.map((bone) =>
    bone.parent ? bone : { ...bone, parent: on, x: bone.x + x, y: bone.y + y, scale: (bone.scale ?? 1) * scale },
  );
  const looks = Object.values(other.skins)[0];
  return {
    bones: [...to.bones, ...bones],
    slots: under ? [...other.slots, ...to.slots] : [...to.slots, ...other.slots],
    skins: entries(to.skins, (own) => ({ ...own, ...looks })),
    clips: to.clips,
  };
}

/** Keys at the start of a clip that put on another look: names of pictures as `look-name`. See `wardrobe`. */
export function dressed(clip: Clip, { slots }: Figure, look: string): Clip {
  const dress: Clip['slots'] = { ...clip.slots };
  for (const { name, picture } of slots) {
    const keys = clip.slots[name]?.picture ?? [[0, picture] as [number, string | null]];
    dress[name] = { ...clip.slots[name], picture: keys.map(([time, own]) => [time, own && `${look}:${own}`]) };
  }
  return { ...clip, slots: dress };
}

/** One look that holds the pictures of all looks, for clips that choose among them. */
export function wardrobe(source: Figure): Figure {
  const all = Object.entries(source.skins).flatMap(([look, names]) =>
    Object.entries(names).map(([name, picture]) => [`${look}:${name}`, picture]),
  );
  return { ...source, skins: { default: { ...Object.values(source.skins)[0], ...Object.fromEntries(all) } } };
}
