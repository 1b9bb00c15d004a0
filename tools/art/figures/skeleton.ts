import { type Clip, cut, type Figure, type Key, retime } from './figure.ts';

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
export function toSkeleton(figure: Figure, boxes: ReadonlyMap<string, Box>) {
  const { bones, slots, skins, clips } = figure;
  const names = new Set(bones.map((bone) => bone.name));
  const one = { scaleX: 1, scaleY: 1 };
  return {
    bones: bones.map(({ name, parent, x, y, rotation = 0, length = 0, scale = 1, stretch = 1 }) =>
      brief(
        {
          name,
          parent: parent || undefined,
          length,
          x: round(x),
          y: round(-y),
          rotation: round(-rotation),
          scaleX: scale,
          scaleY: round(scale * stretch, 3),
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
    skins: Object.keys(skins).map((look, i) => ({
      name: i ? look : 'default',
      attachments: attachments(figure, look, boxes),
    })),
    events: Object.fromEntries(Object.values(clips).flatMap(({ events = [] }) => events.map(([, name]) => [name, {}]))),
    animations: animations(clips, names),
  };
}

/** By slot, every picture that it can show: its own and those that clips put there. What the first look has too is left out. */
function attachments({ slots, clips, skins, coats = {} }: Figure, look: string, boxes: ReadonlyMap<string, Box>) {
  const result: Record<string, Json> = {};
  const [first] = Object.keys(skins);
  const names = skins[look];
  const isShared = (name: string) =>
    look !== first &&
    name in skins[first] &&
    skins[first][name] === names[name] &&
    JSON.stringify(coats[first]?.[name]) === JSON.stringify(coats[look]?.[name]);
  for (const { name: slot, picture: own, x = 0, y = 0, mirrored } of slots) {
    const shown = new Set([
      own,
      ...Object.values(clips).flatMap((clip) => clip.slots[slot]?.picture?.map(([, name]) => name) ?? []),
    ]);
    const pictures: Json = {};
    for (const name of shown) {
      if (!name || isShared(name)) continue;
      const picture = names[name];
      const box = picture && boxes.get(picture);
      if (picture && !box) throw new Error(`There is no picture "${picture}" for the slot "${slot}".`);
      // A look without this part hides the one of the first look.
      if (!picture || !box) pictures[name] = { type: 'point' };
      else {
        const [left, top, width, height] = box;
        const path = picture === name ? undefined : picture;
        const { colour, size: [across, along] = [1, 1] } = coats[look]?.[name] ?? {};
        const side = mirrored ? -1 : 1;
        pictures[name] = brief({
          path,
          color: colour,
          x: round((left + width / 2) * across * side + x),
          y: round(-((top + height / 2) * along + y)),
          scaleX: mirrored ? -1 : undefined,
          width: round(width * across),
          height: round(height * along),
        });
      }
    }
    if (Object.keys(pictures).length) result[slot] = pictures;
  }
  return result;
}

const known = new WeakMap<Figure['clips'], Json>();

/** Figures that share their clips move on the same bones. */
function animations(clips: Figure['clips'], bones: Set<string>) {
  const result =
    known.get(clips) ?? shared(Object.entries(clips).map(([name, clip]) => [name, trimmed(own(clip, bones))]));
  known.set(clips, result);
  return result;
}

/**
 * Many clips move alike and differ in a colour, a picture or their pace: such a clip names an earlier one as `like` and holds
 * only what differs, with null for what it lacks.
 */
function shared(clips: [name: string, clip: Clip][]): Json {
  const whole = clips.map(([, clip]) => animation(clip));
  const written = clips.map(([name, source], i) => {
    const clip = whole[i];
    let best: Json = clip;
    let size = JSON.stringify(clip).length;
    clips.slice(0, i).forEach(([like, other], k) => {
      const models: [pace: number | undefined, model: Animation][] = [[undefined, whole[k]]];
      if (other.seconds !== source.seconds && keyCount(other) === keyCount(source)) {
        models.push([round(source.seconds / other.seconds, 4), animation(retime(other, source.seconds))]);
      }
      for (const [pace, model] of models) {
        const own = {
          like,
          pace,
          ...clip,
          slots: difference(model.slots, clip.slots),
          bones: difference(model.bones, clip.bones),
        };
        const length = JSON.stringify(own).length;
        if (length < size) [best, size] = [own, length];
      }
    });
    return [name, best];
  });
  return Object.fromEntries(written);
}

type Animation = ReturnType<typeof animation>;
const keyCount = ({ bones }: Clip) => Object.values(bones).reduce((sum, { rotate = [] }) => sum + rotate.length, 0);

function difference(like: Record<string, Json>, own: Record<string, Json>) {
  const result: Json = {};
  for (const part of new Set([...Object.keys(like), ...Object.keys(own)])) {
    if (!own[part]) result[part] = null;
    else if (!like[part]) result[part] = own[part];
    else {
      const kinds = new Set([...Object.keys(like[part]), ...Object.keys(own[part])]);
      const changed = [...kinds].filter((kind) => JSON.stringify(like[part][kind]) !== JSON.stringify(own[part][kind]));
      if (changed.length) result[part] = Object.fromEntries(changed.map((kind) => [kind, own[part][kind] ?? null]));
    }
  }
  return result;
}

/** Rigs share clips: not every one has all bones. */
const own = (clip: Clip, bones: Set<string>): Clip => ({
  ...clip,
  bones: Object.fromEntries(Object.entries(clip.bones).filter(([name]) => bones.has(name))),
});

/** Nothing goes on after the end: it would make the clip longer. */
function trimmed(clip: Clip): Clip {
  const tracks = [...Object.values(clip.bones), ...Object.values(clip.slots)].flatMap(
    (tracks) => Object.values(tracks) as [number][][],
  );
  const late = tracks.some((keys) => keys.at(-1)![0] > clip.seconds + 0.001);
  return late ? { ...cut(clip, 0), loop: clip.loop } : clip;
}

function animation({ seconds, bones, slots, events = [], next }: Clip) {
  const slotTracks = Object.entries(slots).map(([slot, { picture, colour }]) => [
    slot,
    brief({ attachment: needed(picture), rgba: needed(colour)?.map(([time, value]) => [time, value.padEnd(8, 'f')]) }),
  ]);
  const boneTracks = Object.entries(bones).map(([bone, { rotate, move, scale }]) => [
    bone,
    brief({
      rotate: rotate?.map((key, i) => row(key, rotate[i + 1], [-1], 1)),
      translate: move?.map((key, i) => row(key, move[i + 1], [1, -1], 1)),
      scale: scale?.map((key, i) => row(key, scale[i + 1], [1, 1], 3)),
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

/** Leaves out keys between equal ones, and those that only repeat the one before at the end. */
const needed = <T>(keys: [number, T][] | undefined) =>
  keys?.filter(([, value], i) => !i || value !== keys[i - 1][1] || (i + 1 < keys.length && value !== keys[i + 1][1]));

/** A key: time, values, and for a curve the two handles of each value. */
function row([time, ...values]: Key, next: Key | undefined, signs: number[], digits: number) {
  const value = (part: number, i: number) => round(values[part * signs.length + i] * signs[i], digits);
  const isCurve = next && values.length > signs.length;
  return [
    time,
    ...signs.map((_, i) => value(0, i)),
    ...(isCurve ? signs.flatMap((_, i) => [value(1, i), value(2, i)]) : []),
  ];
}
