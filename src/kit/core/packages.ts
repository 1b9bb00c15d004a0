import { Rectangle, Texture } from 'pixi.js';
import { type Bundle, isHere, release, timer, want } from '../../engine';
import { joined } from '../../engine/files';
import { type Face, faceOf } from '../content/fonts';
import type { ComponentRef, PackageData } from '../data';
import { createComponent } from './build';
import type { Component } from './component';
import { findComponent, library, type Picture, reportMissing } from './library';
import { eachText, picturesIn } from './named';
import { theme } from './theme';

/** Timeout for the pictures of a screen, in ms: after that it opens without those that are missing. */
const longestWait = 3000;

/** The UI packages: components and pictures that screens are built from. */
export const packages = {
  /**
   * Loads the layouts; textures are loaded when they are first seen. `done` gets the error, or nothing; within the call
   * when the package is loaded already. The home screen needs only its part of the package.
   */
  load(name: string, bundle: Bundle, done: (error?: Error) => void, isForHome = false) {
    const known = library.get(name);
    if (known && !known.removed && (isForHome || !known.isHomePart)) return done();
    const isHomePart = isForHome && bundle.has(`${name}.home`, 'json');
    joined<undefined>(
      `package ${name}${isHomePart ? '.home' : ''}`,
      (answer) => {
        bundle.load(isHomePart ? `${name}.home` : name, isHomePart ? 'json' : 'package', (error, data) => {
          if (error) return answer(error);
          const pack = data as PackageData;
          const before = library.get(name);
          // The pictures that are in use stay.
          if (before && !before.removed) {
            if (!isHomePart) Object.assign(before, { data: pack, isHomePart });
          } else {
            const pages = pack.pages.map((page) => bundle.picture(page.replace(/\.[^./]*$/, '')));
            // A package that is loaded again keeps its cached pictures: new ones would leak at their pages.
            const isBack = before?.pages.length === pages.length && pages.every((page, i) => page === before.pages[i]);
            library.set(name, { data: pack, pages, pictures: isBack ? before.pictures : new Map(), isHomePart });
          }
          answer(undefined, undefined);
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

  /** Objects that exist keep working; the pictures leave memory when nobody sees them. */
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

  /** The picture behind "ui://Package/image": its size at once, its pixels when it is seen. */
  image(url: string): Picture | undefined {
    const [name, image] = url.slice('ui://'.length).split('/');
    const pack = library.get(name);
    const known = pack?.pictures.get(image);
    if (known) return known;
    const data = pack?.data.images[image];
    const page = data && pack.pages[data.page];
    if (!data || !page) {
      reportMissing(`Picture ${url}`);
      return undefined;
    }
    const { x, y, w, h, density = 2, slice, tile } = data;
    const texture = new Texture({ source: page.source, frame: new Rectangle(x, y, w, h), label: url });
    const picture = { texture, width: w / density, height: h / density, slice, tile };
    pack!.pictures.set(image, picture);
    return picture;
  },

  /**
   * Preloads the textures and glyphs of a component and of all inside it, so that it appears complete. `done` is called
   * when they are there, within the call if they are now; also when some fail, and after a timeout.
   * Before a screen is shown: `packages.bring('Mail/PanelMail', show)`. On a slow line the pictures wait for what
   * `bringFirst` brings.
   */
  bring(component: ComponentRef, done: () => void, bringFirst = (then: () => void) => then()) {
    const missing = [...pagesOf(component)].filter((page) => !isHere(page));
    const fonts = bringLetters(component);
    let open = missing.length + fonts.length + 1;
    const finish = () => {
      timer.cancel(wait);
      open = 0;
      done();
    };
    const wait = timer.once(longestWait, finish);
    const one = () => --open || finish();
    for (const font of fonts) font.then(one, one);
    bringFirst(() => {
      for (const page of missing) want(page, one);
      one();
    });
  },
};

/** The texture pages with the pictures of a component and of all inside it. */
function pagesOf(ref: ComponentRef) {
  const pages = new Set<Texture>();
  for (const picture of picturesIn(ref, (ref) => findComponent(ref)?.data)) {
    const [name, image] = picture.split('/');
    const pack = library.get(name);
    const page = pack?.pages[pack.data.images[image]?.page];
    if (page) pages.add(page);
  }
  return pages;
}

/** Starts to load the font files with the letters of a component that are not loaded yet. */
function bringLetters(ref: ComponentRef) {
  const letters = new Map<Face, string>();
  eachText(
    ref,
    (ref) => findComponent(ref)?.data,
    (style, text) => {
      const face = faceOf(theme.text[style]?.font ?? '');
      letters.set(face, (letters.get(face) ?? '') + text);
    },
  );
  return [...letters].flatMap(([face, text]) => face.bring(text) ?? []);
}
