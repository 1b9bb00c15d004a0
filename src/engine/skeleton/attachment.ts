import { type Atlas, placeOnPage, type Region } from './atlas';

/** What a slot shows: a flat picture or a mesh, which may be weighted to several bones. */
export interface Attachment {
  name: string;
  /** Page of the atlas. */
  page: string;
  /** Texture coordinates, two numbers a vertex. */
  uvs: Float32Array;
  indices: Uint16Array;
  /** Vertices relative to the slot's bone, two numbers each; or, with `bones`, x, y and weight for each influence. */
  points: Float32Array;
  /** For each vertex the number of bones that influence it, then their indexes. */
  bones?: Uint16Array;
  colour: readonly [number, number, number, number];
}

/** A picture or mesh as it stands in the file. */
export interface AttachmentJson {
  type?: string;
  name?: string;
  path?: string;
  parent?: string;
  skin?: string;
  x?: number;
  y?: number;
  rotation?: number;
  scaleX?: number;
  scaleY?: number;
  width?: number;
  height?: number;
  color?: string;
  uvs?: number[];
  triangles?: number[];
  vertices?: number[];
}

const corners = new Uint16Array([0, 1, 2, 0, 2, 3]);

export function flatPicture(name: string, json: AttachmentJson, region: Region, atlas: Atlas): Attachment {
  const {
    x = 0,
    y = 0,
    rotation = 0,
    scaleX = 1,
    scaleY = 1,
    width = region.fullWidth,
    height = region.fullHeight,
  } = json;
  const page = atlas.pages.get(region.page)!;
  const cos = Math.cos((rotation * Math.PI) / 180);
  const sin = Math.sin((rotation * Math.PI) / 180);
  const left = region.left;
  const top = region.fullHeight - region.bottom - region.height;
  const points: number[] = [];
  const uvs: number[] = [];
  for (const [px, py] of [
    [left, top],
    [left + region.width, top],
    [left + region.width, top + region.height],
    [left, top + region.height],
  ]) {
    const across = (px / region.fullWidth - 0.5) * width * scaleX;
    const up = (0.5 - py / region.fullHeight) * height * scaleY;
    points.push(x + across * cos - up * sin, y + across * sin + up * cos);
    uvs.push(...placeOnPage(region, page, px, py));
  }
  return {
    name,
    page: region.page,
    uvs: new Float32Array(uvs),
    indices: corners,
    points: new Float32Array(points),
    colour: parseColour(json.color),
  };
}

/** `form` holds the mesh itself: for a linked mesh that of its parent. */
export function net(
  name: string,
  json: AttachmentJson,
  form: AttachmentJson,
  region: Region,
  atlas: Atlas,
): Attachment {
  const page = atlas.pages.get(region.page)!;
  const { uvs = [], triangles = [], vertices = [] } = form;
  const places: number[] = [];
  for (let i = 0; i < uvs.length; i += 2) {
    places.push(...placeOnPage(region, page, uvs[i] * region.fullWidth, uvs[i + 1] * region.fullHeight));
  }
  const attachment: Attachment = {
    name,
    page: region.page,
    uvs: new Float32Array(places),
    indices: new Uint16Array(triangles),
    points: new Float32Array(vertices),
    colour: parseColour(json.color),
  };
  if (vertices.length === uvs.length) return attachment;
  const bones: number[] = [];
  const points: number[] = [];
  for (let i = 0; i < vertices.length; ) {
    const count = vertices[i++];
    bones.push(count);
    for (let k = 0; k < count; k++, i += 4) {
      bones.push(vertices[i]);
      points.push(vertices[i + 1], vertices[i + 2], vertices[i + 3]);
    }
  }
  return { ...attachment, bones: new Uint16Array(bones), points: new Float32Array(points) };
}

/** "rrggbb" or "rrggbbaa" as shares of 1. */
export function parseColour(text = 'ffffffff'): readonly [number, number, number, number] {
  const channel = (i: number) => (text.length > i ? Number.parseInt(text.slice(i, i + 2), 16) / 255 : 1);
  return [channel(0), channel(2), channel(4), channel(6)];
}
