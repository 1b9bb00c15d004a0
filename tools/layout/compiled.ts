import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ComponentData, PackageData } from '../../src/kit/data.ts';

/** The compiled components of a bundle's packages, by "Package/Component"; the layouts must be built. */
export function componentsOf(root: string, bundle: string) {
  const folder = join(root, '.cache/packages', bundle);
  const components = new Map<string, ComponentData>();
  for (const file of readdirSync(folder).filter((file) => file.endsWith('.package.json'))) {
    const data: PackageData = JSON.parse(readFileSync(join(folder, file), 'utf8'));
    for (const each of Object.values(data.components)) components.set(`${data.name}/${each.name}`, each);
  }
  return components;
}
