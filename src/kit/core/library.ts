import { log } from '../../engine';
import type { ComponentData, ComponentRef, PackageData } from '../data';

/** The loaded packages by name, as far as objects are built from them. */
export const library = new Map<string, PackageData>();

export interface Found {
  data: ComponentData;
  /** "ui://" + package id + component id. */
  url: string;
}

const missing = new Set<string>();

/** One log line for each thing that is not there. */
export function reportMissing(what: string) {
  if (missing.has(what)) return;
  missing.add(what);
  log.error(`${what} is not there`);
}

/** The component that "Package/Component" names. */
export function findComponent(ref: ComponentRef): Found | undefined {
  const [name, component] = ref.split('/');
  const pack = library.get(name);
  const data = pack?.components[component];
  if (pack && data) return { data, url: `ui://${pack.id}${data.id}` };
  reportMissing(pack ? `Component ${ref}` : `Package ${name}, wanted for ${ref},`);
  return undefined;
}

/** The component behind a view's `URL`. */
export function findByUrl(url: string): ComponentData | undefined {
  for (const pack of library.values()) {
    if (!url.startsWith(`ui://${pack.id}`)) continue;
    const id = url.slice(5 + pack.id.length);
    const data = Object.values(pack.components).find((component) => component.id === id);
    if (data) return data;
  }
  return undefined;
}
