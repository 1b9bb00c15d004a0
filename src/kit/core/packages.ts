import { Rectangle, Texture } from 'pixi.js';
import { type Bundle, type Done, release, uploadSoon } from '../../engine';
import { joined } from '../../engine/files';
import type { PackageData } from '../data';
import { createComponent } from './build';
import type { Component } from './component';
import { library, type Picture, reportMissing } from './library';

/** The UI packages: components and pictures that screens are built from. */
export const packages = {
  /** `done` gets the error, or nothing; at once when the package is there already. */
  load(name: string, bundle: Bundle, done: (error?: Error) => void) {
    if (packages.get(name)) return done();
    joined<undefined>(
      `package ${name}`,
      (answer) => {
        bundle.load(name, 'package', (error, data) => {
          if (error) return answer(error);
          const pack = data as PackageData;
          loadPages(bundle, pack.pages, (error, pages) => {
            if (error) return answer(error);
            packages.add(pack, pages);
            pages!.forEach(uploadSoon);
            answer(undefined, undefined);
          });
        });
      },
      (error) => done(error),
    );
  },

  /** For what is not loaded from a bundle. */
  add(data: PackageData, pages: Texture[] = []) {
    library.set(data.name, { data, pages, pictures: new Map() });
  },

  /** None when it is not loaded, or removed. */
  get(name: string): PackageData | undefined {
    const pack = library.get(name);
    return pack?.removed ? undefined : pack?.data;
  },

  /** Objects that exist keep working; a texture goes with the last one that shows it. */
  remove(name: string) {
    const pack = library.get(name);
    if (!pack || pack.removed) return;
    pack.removed = true;
    for (const page of pack.pages) release(page);
  },

  create(name: string, component: string): Component {
    return createComponent(`${name}/${component}`);
  },

  /** The size of a component without creating one. */
  defaultSize(name: string, component: string) {
    const { width = 0, height = 0 } = library.get(name)?.data.components[component] ?? {};
    return { width, height };
  },

  /** The picture behind "ui://Package/image". Who shows its texture holds it (`hold`, `letGo`). */
  image(url: string): Picture | undefined {
    const [name, image] = url.slice('ui://'.length).split('/');
    const pack = library.get(name);
    const known = pack?.pictures.get(image);
    if (known && !known.texture.source?.destroyed) return known;
    const data = pack?.data.images[image];
    const page = data && pack.pages[data.page];
    if (!data || !page?.source || page.source.destroyed) {
      reportMissing(`Picture ${url}`);
      return undefined;
    }
    const { x, y, w, h, density = 2, slice, tile } = data;
    const texture = new Texture({ source: page.source, frame: new Rectangle(x, y, w, h), label: url });
    const picture = { texture, width: w / density, height: h / density, slice, tile };
    pack!.pictures.set(image, picture);
    return picture;
  },
};

function loadPages(bundle: Bundle, paths: string[], done: Done<Texture[]>) {
  const pages: Texture[] = [];
  let open = paths.length;
  if (!open) return done(undefined, pages);
  paths.forEach((path, i) => {
    bundle.load(path.replace(/\.[^./]*$/, ''), 'image', (error, page) => {
      if (open <= 0) return;
      pages[i] = page!;
      open = error ? 0 : open - 1;
      if (error) done(error);
      else if (!open) done(undefined, pages);
    });
  });
}
