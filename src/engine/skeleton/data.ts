import type { Texture } from 'pixi.js';
import { log } from '../log';
import { type Atlas, type Pages, parseAtlas } from './atlas';
import { type Attachment, type AttachmentJson, flatPicture, net, parseColour } from './attachment';
import { boneFields, type Clip, type ClipJson, parseClip, type SkeletonEvent, wholeClip } from './clip';

/** What a bone inherits from its parent. */
export type Inherit = 'normal' | 'onlyTranslation' | 'noRotationOrReflection' | 'noScale' | 'noScaleOrReflection';

export interface Bone {
  name: string;
  /** −1 for the root. */
  parent: number;
  length: number;
  inherit: Inherit;
}

export type Blend = 'normal' | 'add' | 'multiply' | 'screen';

export interface Slot {
  name: string;
  bone: number;
  colour: readonly [number, number, number, number];
  attachment: string | null;
  blend: Blend;
}

/** An IK constraint: one or two bones that bend so that their end touches the target. */
interface Reach {
  name: string;
  bones: number[];
  target: number;
  mix: number;
  positive: boolean;
}

/** The attachments of a look: by slot, then by the name that clips use; undefined shows nothing. */
export type Skin = Map<number, Map<string, Attachment | undefined>>;

/** The file's own form. */
export interface SkeletonJson {
  bones: (Partial<Record<(typeof boneFields)[number], number>> & {
    name: string;
    parent?: string;
    length?: number;
    inherit?: Inherit;
    transform?: Inherit;
  })[];
  slots?: { name: string; bone: string; color?: string; attachment?: string | null; blend?: string }[];
  ik?: { name: string; bones: string[]; target: string; mix?: number; bendPositive?: boolean }[];
  skins?: { name: string; attachments?: SkinJson }[] | Record<string, SkinJson>;
  events?: Record<string, Partial<SkeletonEvent>>;
  animations?: Record<string, ClipJson>;
}
type SkinJson = Record<string, Record<string, AttachmentJson>>;

/** A skeleton as loaded: bones, skins and clips. Immutable, so any number of players can share it. */
export class SkeletonData {
  bones: Bone[] = [];
  /** The bones' numbers at rest, in the order of `boneFields`. */
  rest = new Float32Array();
  slots: Slot[] = [];
  reaches: Reach[] = [];
  skins = new Map<string, Skin>();
  events = new Map<string, Partial<SkeletonEvent>>();
  clips = new Map<string, Clip>();
  textures: ReadonlyMap<string, Texture> = new Map();
  private readonly named = new Set<string>();

  get valid() {
    return true;
  }

  clip(name: string): Clip | undefined {
    return this.clips.get(name);
  }

  boneIndex(name: string) {
    return this.bones.findIndex((bone) => bone.name === name);
  }

  slotIndex(name: string) {
    return this.slots.findIndex((slot) => slot.name === name);
  }

  /** Names once in the log what the player does not know. */
  unknown(what: string) {
    if (this.named.has(what)) return;
    this.named.add(what);
    log.warn(`A skeleton has ${what}; they are left out.`);
  }
}

/** Builds a figure from its three files: atlas text, skeleton as JSON (text or parsed) and the texture of the pages. */
export function skeletonData(atlasText: string, json: string | SkeletonJson, pages: Pages): SkeletonData {
  const source: SkeletonJson = typeof json === 'string' ? JSON.parse(json) : json;
  const atlas = parseAtlas(atlasText);
  const data = new SkeletonData();
  data.textures =
    pages instanceof Map ? pages : new Map([...atlas.pages.keys()].map((page) => [page, pages as Texture]));
  readBones(data, source);
  readSkins(data, source, atlas);
  for (const [name, event] of Object.entries(source.events ?? {})) data.events.set(name, event);
  const { animations = {} } = source;
  for (const name in animations) data.clips.set(name, parseClip(data, name, wholeClip(animations, name)));
  return data;
}

const blends: Record<string, Blend> = { additive: 'add', multiply: 'multiply', screen: 'screen' };

function readBones(data: SkeletonData, { bones, slots = [], ik = [], ...rest }: SkeletonJson) {
  for (const { name, parent, length = 0, inherit, transform } of bones) {
    const index = parent === undefined ? -1 : data.boneIndex(parent);
    data.bones.push({ name, parent: index, length, inherit: inherit ?? transform ?? 'normal' });
  }
  data.rest = new Float32Array(
    bones.flatMap((bone) => boneFields.map((field) => bone[field] ?? (field.startsWith('scale') ? 1 : 0))),
  );
  data.slots = slots.map(({ name, bone, color, attachment = null, blend = '' }) => ({
    name,
    bone: data.boneIndex(bone),
    colour: parseColour(color),
    attachment,
    blend: blends[blend] ?? 'normal',
  }));
  data.reaches = ik.map(({ name, bones, target, mix = 1, bendPositive = true }) => ({
    name,
    bones: bones.map((bone) => data.boneIndex(bone)),
    target: data.boneIndex(target),
    mix,
    positive: bendPositive,
  }));
  for (const part of ['transform', 'path', 'physics']) if (part in rest) data.unknown(`constraints "${part}"`);
}

/** Kinds that draw nothing. */
const invisible = new Set(['boundingbox', 'path', 'point']);

function readSkins(data: SkeletonData, { skins = [] }: SkeletonJson, atlas: Atlas) {
  const list = Array.isArray(skins)
    ? skins
    : Object.entries(skins).map(([name, attachments]) => ({ name, attachments }));
  for (const { name: skinName, attachments = {} } of list) {
    const skin: Skin = new Map();
    data.skins.set(skinName, skin);
    for (const [slotName, pictures] of Object.entries(attachments)) {
      const slot = new Map<string, Attachment | undefined>();
      skin.set(data.slotIndex(slotName), slot);
      /** The mesh, here or in another skin, whose form a linked one takes over. */
      const netOf = ({ skin = 'default', parent = '' }: AttachmentJson) =>
        list.find(({ name }) => name === skin)?.attachments?.[slotName]?.[parent] ?? {};
      for (const [name, json] of Object.entries(pictures)) {
        const attachment = readAttachment(data, name, json, netOf, atlas);
        if (attachment || invisible.has(json.type ?? '')) slot.set(name, attachment);
      }
    }
  }
}

function readAttachment(
  data: SkeletonData,
  name: string,
  json: AttachmentJson,
  netOf: (json: AttachmentJson) => AttachmentJson,
  atlas: Atlas,
): Attachment | undefined {
  const { type = 'region', path = json.name ?? name } = json;
  if (invisible.has(type)) return;
  const region = atlas.regions.get(path);
  if (!region) data.unknown(type === 'clipping' ? 'clipping shapes' : `the picture "${path}", which its atlas lacks`);
  else if (type === 'region') return flatPicture(name, json, region, atlas);
  else if (type === 'mesh') return net(name, json, json, region, atlas);
  else if (type === 'linkedmesh') return net(name, json, netOf(json), region, atlas);
  else data.unknown(`attachments "${type}"`);
}
