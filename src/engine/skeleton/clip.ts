import { parseColour } from './attachment';
import { type Curve, type CurveKey, makeCurve } from './curve';
import type { SkeletonData } from './data';

/** What a bone has that clips can move, in the order of a pose's numbers. */
export const boneFields = ['x', 'y', 'rotation', 'scaleX', 'scaleY', 'shearX', 'shearY'] as const;

/** One number of a pose over time. */
export interface Channel {
  /** Its place among the pose's numbers. */
  index: number;
  curve: Curve;
}

export interface SkeletonEvent {
  name: string;
  time: number;
  int: number;
  float: number;
  string: string;
}

/** Mesh deformation: offsets of the vertices over time; `between` holds the interpolated ones. */
export interface Bend {
  slot: number;
  times: number[];
  /** Number of the key, and how far on to the next one. */
  progress: Curve;
  offsets: Float32Array[];
  between: Float32Array;
}

/** An animation clip with its timelines. */
export interface Clip {
  name: string;
  seconds: number;
  /** Added to the bones at rest. */
  moves: Channel[];
  /** Multiplied with the scales at rest. */
  scales: Channel[];
  /** Written over the slots' colours. */
  colours: Channel[];
  swaps: { slot: number; times: number[]; names: (string | null)[] }[];
  /** Slots from back to front. */
  orders: { times: number[]; slots: Uint16Array[] } | undefined;
  bends: Bend[];
  reaches: { ik: number; mix?: Curve; times: number[]; positive: boolean[] }[];
  events: SkeletonEvent[];
  /** The clip that is seen once this one is over and its track has no other. */
  next?: string;
}

// biome-ignore lint/suspicious/noExplicitAny: keys have many forms, told apart by what they hold
type Key = Record<string, any>;
/**
 * The same as a row: time, values, and for a curve the values of its handles, which then stand at thirds of the time.
 */
type Row = [time: number, ...(number | string | null)[]];
type Keyed = Record<string, Record<string, (Key | Row)[]>>;

/** Skin, slot, attachment. */
type Bends = Record<string, Record<string, Record<string, Key[] | { deform?: Key[] }>>>;

export interface ClipJson {
  like?: string;
  pace?: number;
  bones?: Keyed;
  slots?: Keyed;
  ik?: Record<string, Key[]>;
  drawOrder?: Key[];
  draworder?: Key[];
  events?: Key[];
  next?: string;
  attachments?: Bends;
  deform?: Bends;
}

/** Timelines of bones: the fields that they move, with the names of the values in their keys. */
const boneTimelines: Record<string, [field: (typeof boneFields)[number], value: string][]> = {
  rotate: [['rotation', 'value']],
  translate: [
    ['x', 'x'],
    ['y', 'y'],
  ],
  translatex: [['x', 'value']],
  translatey: [['y', 'value']],
  scale: [
    ['scaleX', 'x'],
    ['scaleY', 'y'],
  ],
  scalex: [['scaleX', 'value']],
  scaley: [['scaleY', 'value']],
  shear: [
    ['shearX', 'x'],
    ['shearY', 'y'],
  ],
  shearx: [['shearX', 'value']],
  sheary: [['shearY', 'value']],
};

/** What the values of a row are called. */
const rowNames: Record<string, string[]> = {
  rotate: ['value'],
  translate: ['x', 'y'],
  scale: ['x', 'y'],
  rgba: ['color'],
  attachment: ['name'],
};

function named(kind: string, keys: readonly (Key | Row)[]): Key[] {
  const names = rowNames[kind];
  return keys.map((key) => {
    if (!Array.isArray(key)) return key;
    const [time, ...values] = key;
    const result: Key = { time };
    names.forEach((name, i) => {
      result[name] = values[i];
    });
    if (values.length > names.length) result.ease = values.slice(names.length);
    return result;
  });
}

/** Timelines of colours: the key's field and the channels that they set; of two-coloured ones the light colour. */
const colourTimelines: Record<string, [value: string, channels: number]> = {
  rgba: ['color', 4],
  color: ['color', 4],
  rgb: ['color', 3],
  rgba2: ['light', 4],
  twoColor: ['light', 4],
  rgb2: ['light', 3],
};

/**
 * A clip that is `like` another one holds only what differs from it; null is what it lacks. Its `pace` stretches the
 * times of the other.
 */
export function wholeClip(clips: Record<string, ClipJson>, name: string): ClipJson {
  const own = clips[name];
  if (own.like === undefined) return own;
  const { bones, slots } = wholeClip(clips, own.like);
  return { ...own, bones: changed(bones, own.bones, own.pace), slots: changed(slots, own.slots, own.pace) };
}

function changed(like: Keyed = {}, own: Keyed = {}, pace = 1): Keyed {
  const result = pace === 1 ? { ...like } : stretched(like, pace);
  for (const [part, timelines] of Object.entries(own)) {
    const kept = Object.entries({ ...result[part], ...timelines }).filter(([, keys]) => keys);
    if (timelines) result[part] = Object.fromEntries(kept);
    else delete result[part];
  }
  return result;
}

function stretched(timelines: Keyed, pace: number): Keyed {
  const later = (key: Key | Row): Key | Row =>
    Array.isArray(key) ? [key[0] * pace, ...key.slice(1)] : { ...key, time: (key.time ?? 0) * pace };
  const all = Object.entries(timelines).map(([part, kinds]) => {
    return [part, Object.fromEntries(Object.entries(kinds).map(([kind, keys]) => [kind, keys.map(later)]))];
  });
  return Object.fromEntries(all);
}

/** A clip that moves nothing. */
export const stillClip = (name: string): Clip => ({
  name,
  seconds: 0,
  moves: [],
  scales: [],
  colours: [],
  swaps: [],
  orders: undefined,
  bends: [],
  reaches: [],
  events: [],
});

export function parseClip(data: SkeletonData, name: string, json: ClipJson): Clip {
  for (const [kind, timelines] of Object.entries(json)) {
    if (!knownKinds.has(kind) && Object.keys(timelines as object).length) data.unknown(`clips with "${kind}"`);
  }
  const clip = { ...stillClip(name), next: json.next };
  readBones(clip, data, json.bones);
  readSlots(clip, data, json.slots);
  readOrders(clip, data, json.drawOrder ?? json.draworder);
  readReaches(clip, data, json.ik);
  readBends(clip, data, json.attachments ?? json.deform);
  readEvents(clip, data, json.events);
  return clip;
}

/** A clip goes on until its last key. */
function lasts(clip: Clip, keys: readonly Key[]) {
  clip.seconds = Math.max(clip.seconds, keys.at(-1)?.time ?? 0);
}

function readBones(clip: Clip, data: SkeletonData, bones: ClipJson['bones'] = {}) {
  for (const [bone, timelines] of Object.entries(bones)) {
    const index = data.boneIndex(bone);
    for (const [kind, keys] of Object.entries(timelines)) {
      if (!boneTimelines[kind]) data.unknown(`timelines "${kind}" of bones`);
      else if (index < 0) data.unknown(`movements of a bone "${bone}", which it lacks`);
      else moveBone(clip, index, kind, named(kind, keys));
    }
  }
}

function moveBone(clip: Clip, bone: number, kind: string, keys: readonly Key[]) {
  lasts(clip, keys);
  const [changes, rest] = kind.startsWith('scale') ? [clip.scales, 1] : [clip.moves, 0];
  const fields = boneTimelines[kind];
  fields.forEach(([field, value], part) => {
    const curve = makeCurve(curveKeys(keys, fields.length, part, (key) => key[value] ?? key.angle ?? rest));
    changes.push({ index: bone * boneFields.length + boneFields.indexOf(field), curve });
  });
}

function readSlots(clip: Clip, data: SkeletonData, slots: ClipJson['slots'] = {}) {
  for (const [slotName, timelines] of Object.entries(slots)) {
    const slot = data.slotIndex(slotName);
    for (const [kind, given] of Object.entries(timelines)) {
      const keys = named(kind, given);
      lasts(clip, keys);
      if (slot < 0) data.unknown(`changes of a slot "${slotName}", which it lacks`);
      else if (kind === 'attachment')
        clip.swaps.push({ slot, times: timesOf(keys), names: keys.map((key) => key.name ?? null) });
      else if (kind === 'alpha')
        clip.colours.push({ index: slot * 4 + 3, curve: makeCurve(curveKeys(keys, 1, 0, (key) => key.value ?? 1)) });
      else if (colourTimelines[kind]) colourSlot(clip, slot, kind, keys);
      else data.unknown(`timelines "${kind}" of slots`);
    }
  }
}

function colourSlot(clip: Clip, slot: number, kind: string, keys: readonly Key[]) {
  const [value, channels] = colourTimelines[kind];
  // Handles are there for the dark colour too, which is not drawn.
  const parts = kind.endsWith('2') || kind === 'twoColor' ? channels + 3 : channels;
  for (let part = 0; part < channels; part++) {
    const curve = makeCurve(curveKeys(keys, parts, part, (key) => parseColour(key[value])[part]));
    clip.colours.push({ index: slot * 4 + part, curve });
  }
}

function readOrders(clip: Clip, data: SkeletonData, orders: ClipJson['drawOrder'] = []) {
  lasts(clip, orders);
  if (orders.some((key) => key.offsets?.length)) {
    clip.orders = { times: timesOf(orders), slots: orders.map((key) => drawOrder(data, key.offsets ?? [])) };
  }
}

function readReaches(clip: Clip, data: SkeletonData, reaches: ClipJson['ik'] = {}) {
  for (const [ik, keys] of Object.entries(reaches)) {
    lasts(clip, keys);
    const index = data.reaches.findIndex((reach) => reach.name === ik);
    const mix = makeCurve(curveKeys(keys, 2, 0, (key) => key.mix ?? 1));
    if (index >= 0)
      clip.reaches.push({
        ik: index,
        mix,
        times: timesOf(keys),
        positive: keys.map((key) => key.bendPositive ?? true),
      });
  }
}

function readBends(clip: Clip, data: SkeletonData, bends: ClipJson['attachments'] = {}) {
  for (const slots of Object.values(bends)) {
    for (const [slotName, attachments] of Object.entries(slots)) {
      for (const timelines of Object.values(attachments)) {
        const keys = Array.isArray(timelines) ? timelines : timelines.deform;
        if (!keys) {
          data.unknown('sequences of pictures');
          continue;
        }
        lasts(clip, keys);
        clip.bends.push(parseBend(data.slotIndex(slotName), keys));
      }
    }
  }
}

function readEvents(clip: Clip, data: SkeletonData, events: ClipJson['events'] = []) {
  for (const { time = 0, name: event, ...own } of events) {
    clip.events.push({ int: 0, float: 0, string: '', ...data.events.get(event), ...own, name: event, time });
  }
  lasts(clip, events);
}

const knownKinds = new Set([
  'bones',
  'slots',
  'ik',
  'drawOrder',
  'draworder',
  'events',
  'attachments',
  'deform',
  'next',
  'like',
  'pace',
]);

const timesOf = (keys: readonly Key[]) => keys.map((key) => key.time ?? 0);

/**
 * Keys of one of the `parts` values that a timeline moves together. Handles stand as times and values for each part; in
 * the older form as one pair of shares for all parts, and angles there take the shorter way. "ease" comes from rows.
 */
function curveKeys(keys: readonly Key[], parts: number, part: number, valueAt: (key: Key) => number): CurveKey[] {
  const read: CurveKey[] = keys.map((key) => ({ time: key.time ?? 0, value: valueAt(key) }));
  keys.forEach((key, i) => {
    const here = read[i];
    const next = read[i + 1];
    if (!next) return;
    if ('angle' in key || 'angle' in keys[i + 1]) next.value -= 360 * Math.round((next.value - here.value) / 360);
    here.curve = curveBetween(here, next, key, parts, part);
  });
  return read;
}

function curveBetween(here: CurveKey, next: CurveKey, key: Key, parts: number, part: number): CurveKey['curve'] {
  const { curve, ease } = key;
  const time = (share: number) => here.time + share * (next.time - here.time);
  const value = (share: number) => here.value + share * (next.value - here.value);
  if (ease) return [time(1 / 3), ease[part * 2], time(2 / 3), ease[part * 2 + 1]];
  if (curve === undefined || curve === 'stepped') return curve;
  if (Array.isArray(curve) && curve.length === parts * 4 && !('angle' in key))
    return curve.slice(part * 4, part * 4 + 4);
  const [x1, y1, x2, y2] = Array.isArray(curve) ? curve : [curve, key.c2 ?? 0, key.c3 ?? 1, key.c4 ?? 1];
  return [time(x1), value(y1), time(x2), value(y2)];
}

function parseBend(slot: number, keys: readonly Key[]): Bend {
  const offsets = keys.map((key) => new Float32Array([...new Array(key.offset ?? 0).fill(0), ...(key.vertices ?? [])]));
  const counted = keys.map(({ time = 0, curve }, i) => {
    return {
      time,
      value: i,
      curve: Array.isArray(curve) ? curve.map((value, k) => (k % 2 ? value + i : value)) : curve,
    };
  });
  const between = new Float32Array(Math.max(...offsets.map((list) => list.length)));
  return { slot, times: timesOf(keys), progress: makeCurve(counted), offsets, between };
}

/** Draw order: the file names only the slots that move, with their offsets; the others keep their order around them. */
function drawOrder(data: SkeletonData, offsets: { slot: string; offset: number }[]) {
  const order = new Array<number>(data.slots.length).fill(-1);
  const moved = new Set<number>();
  for (const { slot, offset } of offsets) {
    const index = data.slotIndex(slot);
    if (index < 0) continue;
    order[index + offset] = index;
    moved.add(index);
  }
  const rest = data.slots.map((_, i) => i).filter((i) => !moved.has(i));
  return new Uint16Array(order.map((slot) => (slot < 0 ? rest.shift()! : slot)));
}
