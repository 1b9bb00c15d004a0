import type { Texture } from 'pixi.js';
import { log } from '../../engine';
import type { ComponentData, ComponentRef, PackageData } from '../data';

interface LoadedPackage {
  data: PackageData;
  pages: Texture[];
  /** Cache of the pictures on the pages, filled on first use. */
  pictures: Map<string, Picture>;
  /** The data stays: objects that still exist may ask for rows and pictures. */
  removed?: boolean;
  /** Only the components of the home screen are loaded. */
  isHomePart?: boolean;
}

/** A picture of a package; sizes in design units. */
export interface Picture {
  texture: Texture;
  width: number;
  height: number;
  /** Widths of the unstretched edges: left, top, right, bottom. */
  slice?: [number, number, number, number];
  tile?: boolean;
}

/** Packages by name. */
export const library = new Map<string, LoadedPackage>();

const missing = new Set<string>();

/** Logs each missing thing once. */
export function reportMissing(what: string) {
  if (missing.has(what)) return;
  missing.add(what);
  log.error(`${what} is not there`);
}

/** The component that "Package/Component" names, with its address. */
export function findComponent(ref: ComponentRef): { data: ComponentData; url: string } | undefined {
  const [name, component] = ref.split('/');
  const pack = library.get(name)?.data;
  const data = pack?.components[component];
  if (data) return { data, url: `ui://${pack!.id}${data.id}` };
  reportMissing(pack ? `Component ${ref}` : `Package ${name}, wanted for ${ref},`);
  return undefined;
}

/** The component behind a view's `URL`. */
export function findByUrl(url: string): ComponentData | undefined {
  for (const { data } of library.values()) {
    if (!url.startsWith(`ui://${data.id}`)) continue;
    const id = url.slice(5 + data.id.length);
    const found = Object.values(data.components).find((component) => component.id === id);
    if (found) return found;
  }
  return undefined;
}
