import type { Texture } from 'pixi.js';

/** A picture on a texture page, with the empty border that was cut off around it. */
export interface Region {
  page: string;
  x: number;
  y: number;
  width: number;
  height: number;
  /** Size before the border was cut off, and how much of it stood left of and below the rest. */
  fullWidth: number;
  fullHeight: number;
  left: number;
  bottom: number;
  /** Stands on the page turned a quarter counter-clockwise. */
  turned: boolean;
}

export interface Atlas {
  pages: Map<string, { width: number; height: number }>;
  regions: Map<string, Region>;
}

/** Reads the text form: a page's file name and fields, then its pictures, each a name with fields below it. */
export function parseAtlas(text: string): Atlas {
  const atlas: Atlas = { pages: new Map(), regions: new Map() };
  let page = '';
  let region: Region | undefined;
  for (const line of text.split(/\r?\n/)) {
    const name = line.trim();
    const field = /^([a-z]+):\s*(.*)$/.exec(name);
    if (!name) {
      page = '';
      region = undefined;
    } else if (!field && !page) {
      page = name;
      atlas.pages.set(page, { width: 0, height: 0 });
    } else if (!field) {
      region = {
        page,
        x: 0,
        y: 0,
        width: 0,
        height: 0,
        fullWidth: 0,
        fullHeight: 0,
        left: 0,
        bottom: 0,
        turned: false,
      };
      atlas.regions.set(name, region);
    } else {
      const values = field[2].split(',').map((value) => Number(value));
      if (region) readField(region, field[1], field[2], values);
      else if (field[1] === 'size') atlas.pages.set(page, { width: values[0], height: values[1] });
    }
  }
  return atlas;
}

function readField(region: Region, name: string, text: string, [a, b, c, d]: number[]) {
  if (name === 'bounds') Object.assign(region, { x: a, y: b, width: c, height: d, fullWidth: c, fullHeight: d });
  else if (name === 'xy') Object.assign(region, { x: a, y: b });
  else if (name === 'size') Object.assign(region, { width: a, height: b, fullWidth: a, fullHeight: b });
  else if (name === 'orig') Object.assign(region, { fullWidth: a, fullHeight: b });
  else if (name === 'offset') Object.assign(region, { left: a, bottom: b });
  else if (name === 'offsets') Object.assign(region, { left: a, bottom: b, fullWidth: c, fullHeight: d });
  else if (name === 'rotate') region.turned = text === 'true' || text === '90';
}

/** Texture coordinates (UV) of a point given in pixels from the picture's full upper left corner. */
export function placeOnPage(
  region: Region,
  { width, height }: { width: number; height: number },
  x: number,
  y: number,
) {
  const across = x - region.left;
  const down = y - (region.fullHeight - region.bottom - region.height);
  return region.turned
    ? [(region.x + down) / width, (region.y + region.width - across) / height]
    : [(region.x + across) / width, (region.y + down) / height];
}

/** The textures of an atlas by page name; one texture serves all pages. */
export type Pages = Texture | ReadonlyMap<string, Texture>;
