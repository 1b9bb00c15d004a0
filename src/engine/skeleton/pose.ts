import type { Attachment } from './attachment';
import { type Bend, boneFields, type Clip } from './clip';
import { keyAt, read } from './curve';
import type { Inherit, SkeletonData } from './data';

const fields = boneFields.length;
const radians = Math.PI / 180;

/** Where all parts of a skeleton are at one moment. Its arrays are allocated once and reused for each frame. */
export class Pose {
  /** The bones' own numbers, in the order of `boneFields`. */
  readonly bones: Float32Array;
  /** Six numbers a bone, as in a PixiJS matrix: a, b, c, d, tx, ty. y points down here. */
  readonly world: Float32Array;
  readonly colours: Float32Array;
  readonly shown: (string | null)[];
  /** Slots from back to front. */
  order: Uint16Array;
  /** By slot, the offsets that a clip adds to the vertices of a mesh. */
  readonly bends: (Float32Array | undefined)[];
  private readonly ownOrder: Uint16Array;
  /** The slots' colours where no clip keys them. */
  readonly restColours: Float32Array;
  private readonly reaches: { mix: number; positive: boolean }[];

  constructor(readonly data: SkeletonData) {
    const { slots, rest, bones } = data;
    this.bones = rest.slice();
    this.world = new Float32Array(bones.length * 6);
    this.restColours = new Float32Array(slots.flatMap((slot) => slot.colour));
    this.colours = this.restColours.slice();
    this.shown = slots.map((slot) => slot.attachment);
    this.ownOrder = new Uint16Array(slots.map((_, i) => i));
    this.order = this.ownOrder;
    this.bends = slots.map(() => undefined);
    this.reaches = data.reaches.map(({ mix, positive }) => ({ mix, positive }));
  }

  /** Everything at rest again. */
  reset() {
    const { slots, rest, reaches } = this.data;
    this.bones.set(rest);
    this.colours.set(this.restColours);
    for (let i = 0; i < slots.length; i++) {
      this.shown[i] = slots[i].attachment;
      this.bends[i] = undefined;
    }
    this.order = this.ownOrder;
    reaches.forEach(({ mix, positive }, i) => {
      this.reaches[i].mix = mix;
      this.reaches[i].positive = positive;
    });
  }

  /** Applies what the clip has keys for; the rest stays as it is, so later clips lie over earlier ones. */
  apply(clip: Clip, time: number) {
    const { rest } = this.data;
    for (const { index, curve } of clip.moves) this.bones[index] = rest[index] + read(curve, time);
    for (const { index, curve } of clip.scales) this.bones[index] = rest[index] * read(curve, time);
    for (const { index, curve } of clip.colours) this.colours[index] = read(curve, time);
    for (const { slot, times, names } of clip.swaps) {
      const key = keyAt(times, time);
      if (key >= 0) this.shown[slot] = names[key];
    }
    const order = clip.orders ? keyAt(clip.orders.times, time) : -1;
    if (order >= 0) this.order = clip.orders!.slots[order];
    for (const reach of clip.reaches) {
      const own = this.reaches[reach.ik];
      if (reach.mix) own.mix = read(reach.mix, time);
      own.positive = reach.positive[Math.max(0, keyAt(reach.times, time))];
    }
    for (const bend of clip.bends) this.bends[bend.slot] = bent(bend, time);
  }

  /** Leaves so much of an earlier pose, from 0 to 1, in the bones. */
  keep(past: Float32Array, share: number) {
    const { bones } = this;
    for (let i = 0; i < bones.length; i++) {
      const way = past[i] - bones[i];
      bones[i] += (i % fields === 2 ? way - 360 * Math.round(way / 360) : way) * share;
    }
  }

  /** Computes the world transforms from the root outwards, IK included. */
  solve() {
    this.follow(0);
    this.data.reaches.forEach((reach, i) => {
      const { mix, positive } = this.reaches[i];
      if (mix <= 0 || reach.target < 0 || reach.bones.includes(-1)) return;
      if (reach.bones.length === 1) this.point(reach.bones[0], reach.target, mix);
      else this.fold(reach.bones[0], reach.bones[1], reach.target, mix, positive ? 1 : -1);
      this.follow(reach.bones[0]);
    });
  }

  private follow(first: number) {
    const { bones, world } = this;
    const tree = this.data.bones;
    for (let i = first, o = first * fields, w = first * 6; i < tree.length; i++, o += fields, w += 6) {
      const { parent, inherit } = tree[i];
      const x = bones[o];
      const y = bones[o + 1];
      let a = 1;
      let b = 0;
      let c = 0;
      let d = -1;
      if (parent < 0) {
        world[w + 4] = x;
        world[w + 5] = -y;
      } else {
        const p = parent * 6;
        a = world[p];
        b = world[p + 1];
        c = world[p + 2];
        d = world[p + 3];
        world[w + 4] = a * x + c * y + world[p + 4];
        world[w + 5] = b * x + d * y + world[p + 5];
        if (inherit !== 'normal') [a, b, c, d] = partOf(inherit, a, b, c, d);
      }
      const along = (bones[o + 2] + bones[o + 5]) * radians;
      const across = (bones[o + 2] + bones[o + 6] + 90) * radians;
      const la = Math.cos(along) * bones[o + 3];
      const lb = Math.sin(along) * bones[o + 3];
      const lc = Math.cos(across) * bones[o + 4];
      const ld = Math.sin(across) * bones[o + 4];
      world[w] = a * la + c * lb;
      world[w + 1] = b * la + d * lb;
      world[w + 2] = a * lc + c * ld;
      world[w + 3] = b * lc + d * ld;
    }
  }

  /** The target as its bone's parent sees it. */
  private seen(bone: number, target: number) {
    const { world } = this;
    const parent = this.data.bones[bone].parent;
    const x = world[target * 6 + 4];
    const y = world[target * 6 + 5];
    if (parent < 0) return [x, -y];
    const [a, b, c, d, tx, ty] = world.subarray(parent * 6, parent * 6 + 6);
    const size = a * d - b * c || 1;
    return [(d * (x - tx) - c * (y - ty)) / size, (a * (y - ty) - b * (x - tx)) / size];
  }

  private point(bone: number, target: number, mix: number) {
    const o = bone * fields;
    const [x, y] = this.seen(bone, target);
    this.turn(bone, Math.atan2(y - this.bones[o + 1], x - this.bones[o]) / radians - this.bones[o + 5], mix);
  }

  /** Two-bone IK, as arm and forearm; `side` tells where the elbow is. */
  private fold(upper: number, lower: number, target: number, mix: number, side: number) {
    const { bones } = this;
    const u = upper * fields;
    const l = lower * fields;
    const [tx, ty] = this.seen(upper, target);
    const x = tx - bones[u];
    const y = ty - bones[u + 1];
    const elbowX = bones[l] * bones[u + 3];
    const elbowY = bones[l + 1] * bones[u + 4];
    const first = Math.hypot(elbowX, elbowY);
    const second = this.data.bones[lower].length * Math.abs(bones[u + 3] * bones[l + 3]);
    const far = Math.hypot(x, y);
    if (!first || !second || !far) return;
    const angle = (near: number, other: number, opposite: number) =>
      Math.acos(Math.min(1, Math.max(-1, (near ** 2 + other ** 2 - opposite ** 2) / (2 * near * other)))) / radians;
    const straight = Math.atan2(elbowY, elbowX) / radians;
    this.turn(upper, Math.atan2(y, x) / radians - side * angle(first, far, second) - straight, mix);
    this.turn(lower, straight + side * (180 - angle(first, second, far)), mix);
  }

  /** Turns a bone towards an angle the shorter way. */
  private turn(bone: number, angle: number, mix: number) {
    const o = bone * fields + 2;
    const way = angle - this.bones[o];
    this.bones[o] += (way - 360 * Math.round(way / 360)) * mix;
  }
}

/** The interpolated offsets of a mesh. The array is shared and valid until the next call. */
function bent({ progress, offsets, between }: Bend, time: number) {
  const key = Math.min(offsets.length - 1, Math.floor(read(progress, time)));
  const share = read(progress, time) - key;
  const to = offsets[key + 1];
  if (!to || share === 0) return offsets[key];
  for (let i = 0; i < between.length; i++) between[i] = (offsets[key][i] ?? 0) * (1 - share) + (to[i] ?? 0) * share;
  return between;
}

/** Writes the points of an attachment, as its bones hold it, into `out`. */
export function place(
  pose: Pose,
  bone: number,
  attachment: Attachment,
  bend: Float32Array | undefined,
  out: Float32Array,
) {
  const { world } = pose;
  const { points, bones } = attachment;
  if (!bones) {
    const w = bone * 6;
    const a = world[w];
    const b = world[w + 1];
    const c = world[w + 2];
    const d = world[w + 3];
    const tx = world[w + 4];
    const ty = world[w + 5];
    for (let i = 0; i < points.length; i += 2) {
      const x = points[i] + (bend?.[i] ?? 0);
      const y = points[i + 1] + (bend?.[i + 1] ?? 0);
      out[i] = a * x + c * y + tx;
      out[i + 1] = b * x + d * y + ty;
    }
    return;
  }
  for (let i = 0, k = 0, p = 0, f = 0; k < bones.length; i += 2) {
    let px = 0;
    let py = 0;
    for (let left = bones[k++]; left > 0; left--, p += 3, f += 2) {
      const w = bones[k++] * 6;
      const x = points[p] + (bend?.[f] ?? 0);
      const y = points[p + 1] + (bend?.[f + 1] ?? 0);
      const weight = points[p + 2];
      px += (world[w] * x + world[w + 2] * y + world[w + 4]) * weight;
      py += (world[w + 1] * x + world[w + 3] * y + world[w + 5]) * weight;
    }
    out[i] = px;
    out[i + 1] = py;
  }
}

/**
 * What a bone takes over from its parent's matrix that does not take all: only the sizes, only the turn, or nothing.
 */
function partOf(inherit: Inherit, a: number, b: number, c: number, d: number) {
  const size = Math.hypot(a, b) || 1;
  if (inherit === 'onlyTranslation') return [1, 0, 0, -1];
  if (inherit === 'noRotationOrReflection') return [size, 0, 0, -Math.abs((a * d - b * c) / size)];
  const mirror = inherit === 'noScale' && a * d > b * c ? -1 : 1;
  return [a / size, b / size, (b / size) * mirror, (-a / size) * mirror];
}
