import type { Clip, Figure, Key } from './figure.ts';

/** Place of a picture around its joint: left, top, width, height in design units. */
export type Box = [number, number, number, number];

const round = (value: number, digits = 2) => {
  const rounded = Number(value.toFixed(digits));
  return rounded === 0 ? 0 : rounded;
};

type Json = Record<string, unknown>;
/** Leaves out what is the usual value anyway. */
const brief = (json: Json, usual: Json = {}) =>
  Object.fromEntries(
    Object.entries(json).filter(([name, value]) => value !== undefined && value !== (name in usual ? usual[name] : 0)),
  );

/** The JSON form that the game plays: y points up there, angles turn the other way. */
export function toSkeleton({ bones, slots, skins, clips }: Figure, boxes: ReadonlyMap<string, Box>) {
  const one = { scaleX: 1, scaleY: 1 };
  return {
    bones: bones.map(({ name, parent, x, y, rotation = 0, length = 0, scale = 1 }) =>
      brief(
        {
          name,
          parent: parent || undefined,
          length,
          x: round(x),
          y: round(-y),
          rotation: round(-rotation),
          scaleX: scale,
          scaleY: scale,
        },
        one,
      ),
    ),
    slots: slots.map(({ name, bone, picture, colour, blend }) =>
      brief({
        name,
        bone,
        attachment: picture ?? undefined,
        color: colour,
        blend: blend === 'add' ? 'additive' : undefined,
      }),
    ),
    skins: Object.entries(skins).map(([look, names], i) => ({
      name: i ? look : 'default',
      attachments: attachments({ bones, slots, skins, clips }, names, boxes),
    })),
    events: Object.fromEntries(Object.values(clips).flatMap(({ events = [] }) => events.map(([, name]) => [name, {}]))),
    animations: Object.fromEntries(Object.entries(clips).map(([name, clip]) => [name, animation(clip)])),
  };
}

/** By slot, every picture that it can show: its own and those that clips put there. */
function attachments({ slots, clips }: Figure, names: Figure['skins'][string], boxes: ReadonlyMap<string, Box>) {
  const result: Record<string, Json> = {};
  for (const { name: slot, picture: own, x = 0, y = 0 } of slots) {
    const shown = new Set([
      own,
      ...Object.values(clips).flatMap((clip) => clip.slots[slot]?.picture?.map(([, name]) => name) ?? []),
    ]);
    const pictures: Json = {};
    for (const name of shown) {
      if (!name) continue;
      const picture = names[name];
      const box = picture && boxes.get(picture);
      if (picture && !box) throw new Error(`There is no picture "${picture}" for the slot "${slot}".`);
      // A look without this part hides the one of the first look.
      if (!picture || !box) pictures[name] = { type: 'point' };
      else {
        const [left, top, width, height] = box;
        const path = picture === name ? undefined : picture;
        pictures[name] = brief({
          path,
          x: round(left + width / 2 + x),
          y: round(-(top + height / 2 + y)),
          width,
          height,
        });
      }
    }
    if (Object.keys(pictures).length) result[slot] = pictures;
  }
  return result;
}

function animation({ seconds, bones, slots, events = [], next }: Clip) {
  const slotTracks = Object.entries(slots).map(([slot, { picture, colour }]) => [
    slot,
    brief({
      attachment: picture?.map(([time, name]) => brief({ time, name: name ?? undefined })),
      rgba: colour?.map(([time, color]) => brief({ time, color: color.padEnd(8, 'f') })),
    }),
  ]);
  const boneTracks = Object.entries(bones).map(([bone, { rotate, move, scale }]) => [
    bone,
    brief({
      rotate: rotate?.map((key, i) => curved(key, rotate[i + 1], ['value'], -1, 0)),
      translate: move?.map((key, i) => curved(key, move[i + 1], ['x', 'y'], 1, 0)),
      scale: scale?.map((key, i) => curved(key, scale[i + 1], ['x', 'y'], 1, 1)),
    }),
  ]);
  const filled = (tracks: unknown[][]) =>
    Object.fromEntries(tracks.filter(([, keys]) => Object.keys(keys as object).length));
  return {
    slots: filled(slotTracks),
    bones: filled(boneTracks),
    ...(events.length && { events: events.map(([time, name]) => brief({ time, name })) }),
    // Tells the length also where nothing moves at the end.
    drawOrder: [{ time: seconds }],
    ...(next && { next }),
  };
}

/** A key with its handles, which stand at thirds of the way to the next one. y points the other way, a scale does not. */
function curved([time, ...values]: Key, next: Key | undefined, names: string[], turn: number, usual: number) {
  const count = names.length;
  const signs = names.map((name) => (usual === 1 ? 1 : name === 'y' ? -turn : turn));
  const value = (k: number, i: number) => round(values[k * count + i] * signs[i], usual === 1 ? 3 : 1);
  const key: Json = { time, ...Object.fromEntries(names.map((name, i) => [name, value(0, i)])) };
  if (next && values.length > count) {
    const at = (third: number) => round(time + ((next[0] - time) * third) / 3, 3);
    key.curve = names.flatMap((_, i) => [at(1), value(1, i), at(2), value(2, i)]);
  }
  return brief(key, Object.fromEntries(names.map((name) => [name, usual])));
}
