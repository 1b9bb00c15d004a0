import { Texture } from 'pixi.js';
import type { AudioClip } from './audio';
import { type Done, files, joined } from './files';
import { type Font, type FontFile, fonts } from './fonts';
import { type SkeletonData, type SkeletonJson, skeletonData } from './skeleton/data';
import { timer } from './time';

/** What a load gives, by kind. Values read from JSON are the caller's own: each load makes them anew. */
export interface AssetKinds {
  json: unknown;
  text: string;
  image: Texture;
  audio: AudioClip;
  skeleton: SkeletonData;
  font: Font;
  /** A compiled UI package; its texture pages are images of the same bundle. */
  package: unknown;
}
export type AssetKind = keyof AssetKinds;

/** Files by inner path without extension, then by kind: one path may hold several. */
export type BundleIndex = Record<string, Partial<Record<AssetKind | 'atlas', string>>>;

export interface Bundle {
  readonly name: string;
  /** Inner paths of what the bundle holds. */
  readonly paths: string[];
  has(path: string, kind: AssetKind): boolean;
  /** `path` is given without extension. */
  load<Kind extends AssetKind, Asset extends AssetKinds[Kind]>(path: string, kind: Kind, done: Done<Asset>): void;
}

class FileBundle implements Bundle {
  constructor(
    readonly name: string,
    private readonly root: string,
    private readonly index: BundleIndex,
  ) {}

  get paths() {
    return Object.keys(this.index);
  }

  has(path: string, kind: AssetKind) {
    const entry = this.index[path];
    if (kind === 'skeleton') return !!(entry?.atlas && entry.json && entry.image);
    return kind === 'font' ? 'fonts' in this.index : !!entry?.[kind];
  }

  load<Kind extends AssetKind, Asset extends AssetKinds[Kind]>(path: string, kind: Kind, done: Done<Asset>) {
    const answer = done as Done<unknown>;
    if (!this.has(path, kind)) fail(`The bundle "${this.name}" has no ${kind} "${path}".`, answer);
    else if (kind === 'skeleton') {
      const [atlas, json, image] = (['atlas', 'json', 'image'] as const).map(
        (kind) => `${this.root}/${this.index[path][kind]}`,
      );
      loadRemoteSkeleton({ atlas, json, image }, answer);
    } else if (kind === 'font') this.loadFonts(path, answer);
    else loadFile(`${this.root}/${this.index[path][kind]}`, kind, done);
  }

  /** Makes all fonts of the bundle known and answers the one with this name; without a name any will do. */
  private loadFonts(family: string, done: Done<Font>) {
    this.load('fonts', 'json', (error, list?: (FontFile & { file: string })[]) => {
      if (!list) return done(error);
      fonts.add(
        list.map(({ file, ...font }) => ({ ...font, url: `${this.root}/${this.index[withoutExtension(file)].font}` })),
      );
      if (!family || list.some((font) => font.family === family)) done(undefined, { family });
      else done(new Error(`The bundle "${this.name}" has no font "${family}".`));
    });
  }
}

/** Bundles by name. Addresses "bundle://name/…" reach into them. */
class Bundles {
  private readonly registered = new Map<string, Bundle>();
  private readonly loaded = new Map<string, Bundle>();

  register(name: string, bundle: Bundle) {
    this.registered.set(name, bundle);
  }

  /** Nothing until the bundle is registered. */
  get(name: string) {
    return this.registered.get(name);
  }

  load(name: string, done: Done<Bundle>) {
    this.open(name, `bundles/${name}`, 'index.json', done);
  }

  /** A bundle that lies on another server in the same form. */
  loadRemote(address: string, version: string, done: Done<Bundle>) {
    this.open(address, address, `index.json?v=${encodeURIComponent(version)}`, done);
  }

  private open(name: string, root: string, index: string, done: Done<Bundle>) {
    const ready = this.loaded.get(name);
    if (ready) timer.once(0, () => done(undefined, ready));
    else {
      const load = (done: Done<Bundle>) =>
        loadFile(`${root}/${index}`, 'json', (error, paths) => {
          if (!paths) return done(error);
          const bundle = new FileBundle(name, root, paths as BundleIndex);
          this.loaded.set(name, bundle);
          done(undefined, bundle);
        });
      joined(`bundle ${name}`, load, done);
    }
  }
}

export let bundles = new Bundles();

/** For tests: as if nothing had been loaded yet. */
export function forgetAssets() {
  bundles = new Bundles();
  assets.clear();
}

/** Loads what an address names: "bundle://name/path.ext?h=38" from a bundle, everything else from the network. */
export function loadAddress<Kind extends AssetKind, Asset extends AssetKinds[Kind]>(
  address: string,
  kind: Kind,
  done: Done<Asset>,
) {
  const [, name, path] = /^bundle:\/\/([^/]+)\/([^?]*)/.exec(address) ?? [];
  if (!name) return loadFile(address, kind, done);
  const inner = withoutExtension(path);
  const bundle = bundles.get(name);
  if (bundle) bundle.load(inner, kind, done);
  else bundles.load(name, (error, bundle) => (bundle ? bundle.load(inner, kind, done) : done(error)));
}

const withoutExtension = (path: string) => path.replace(/\.[^./]*$/, '');

/** Several files as one: complete, or failed as a whole. `ext` says how each is read: ".txt", ".json" or ".bin". */
export function loadRemote(requests: { url: string; ext: string }[], done: Done<unknown[]>) {
  const results: unknown[] = [];
  let open = requests.length;
  if (!open) timer.once(0, () => done(undefined, results));
  requests.forEach(({ url, ext }, i) => {
    const finish: Done<unknown> = (error, result) => {
      if (open <= 0) return;
      results[i] = result;
      open = error ? 0 : open - 1;
      if (error) done(error);
      else if (!open) done(undefined, results);
    };
    if (ext === '.bin') joined(`bytes ${url}`, (done) => files.bytes(url, done), finish as Done<ArrayBuffer>);
    else loadFile(url, ext === '.json' ? 'json' : 'text', finish);
  });
}

/** Pictures and figures that somebody waits for. */
let awaited = 0;
export const picturesUnderWay = () => awaited > 0;

function counted<T>(done: Done<T>): Done<T> {
  awaited++;
  return (error, asset) => {
    awaited--;
    done(error, asset);
  };
}

export function loadRemoteImage(url: string, done: Done<Texture>) {
  kept<Texture>(
    url,
    (done) => files.image(url, done),
    (texture) => texture.destroy(true),
    counted(done),
  );
}

/** A skeleton by the addresses of its three files. */
export function loadRemoteSkeleton(files: { atlas: string; json: string; image: string }, done: Done<SkeletonData>) {
  const load = (done: Done<SkeletonData>) => {
    const parts = [
      { url: files.atlas, ext: '.txt' },
      { url: files.json, ext: '.json' },
    ];
    loadRemote(parts, (error, texts) => {
      if (!texts) return done(error);
      loadRemoteImage(files.image, (error, texture) => {
        if (!texture) return done(error);
        hold(texture);
        attempt(() => skeletonData(texts[0] as string, texts[1] as SkeletonJson, texture), done);
      });
    });
  };
  const free = (data: SkeletonData) => {
    for (const texture of data.textures.values()) {
      letGo(texture);
      release(texture);
    }
  };
  kept(`skeleton ${files.json}`, load, free, counted(done));
}

function loadFile<Kind extends AssetKind, Asset extends AssetKinds[Kind]>(url: string, kind: Kind, done: Done<Asset>) {
  const answer = done as Done<unknown>;
  if (kind === 'image') loadRemoteImage(url, answer);
  else if (kind === 'audio')
    kept<AudioClip>(
      url,
      (done) => files.audio(url, done),
      (clip) => clip.free(),
      answer,
    );
  else if (kind === 'skeleton' || kind === 'font') fail(`A ${kind} comes from a bundle only: ${url}`, answer);
  else {
    joined(
      `text ${url}`,
      (done: Done<string>) => files.text(url, done),
      (error, text) => {
        if (text === undefined) answer(error);
        else if (kind === 'text') answer(undefined, text);
        else attempt(() => JSON.parse(text), answer);
      },
    );
  }
}

/** A file that cannot be read is a failed load as well. */
function attempt<T>(read: () => T, done: Done<T>) {
  let result: T;
  try {
    result = read();
  } catch (error) {
    return done(error as Error);
  }
  done(undefined, result);
}

function fail(reason: string, done: Done<unknown>) {
  timer.once(0, () => done(new Error(reason)));
}

interface Use {
  holders: number;
  released: boolean;
  free(): void;
}

/** Textures, sounds and skeletons by address, from their load until they are released. */
const assets = new Map<string, object>();
const uses = new WeakMap<object, Use>();

/** Textures cut from one picture live and die with it. */
const useOf = (asset: unknown) =>
  typeof asset === 'object' && asset ? uses.get(asset instanceof Texture ? asset.source : asset) : undefined;

/** Loads an asset once and hands it out again until it is released. */
function kept<T extends object>(key: string, load: (done: Done<T>) => void, free: (asset: T) => void, done: Done<T>) {
  const ready = assets.get(key) as T | undefined;
  if (ready && !isDestroyed(ready)) {
    const use = useOf(ready);
    if (use) use.released = false;
    // Released in the meantime: it is loaded again.
    timer.once(0, () => (assets.get(key) === ready ? done(undefined, ready) : kept(key, load, free, done)));
    return;
  }
  const loadAndKeep = (done: Done<T>) =>
    load((error, asset) => {
      if (!asset) return done(error);
      assets.set(key, asset);
      const drop = () => {
        assets.delete(key);
        free(asset);
      };
      uses.set(asset instanceof Texture ? asset.source : asset, { holders: 0, released: false, free: drop });
      done(undefined, asset);
    });
  joined(key, loadAndKeep, done);
}

/** Screens may destroy textures on their own. */
const isDestroyed = (asset: object) => asset instanceof Texture && (asset.destroyed || asset.source?.destroyed);

/** An object shows the asset: it stays until `letGo`, also when it is released meanwhile. */
export function hold(asset: unknown) {
  const use = useOf(asset);
  if (use) use.holders++;
}

export function letGo(asset: unknown) {
  const use = useOf(asset);
  if (use && !--use.holders && use.released) use.free();
}

/** Frees the asset as soon as nothing shows it any more. */
export function release(asset: unknown) {
  const use = useOf(asset);
  if (!use) return;
  use.released = true;
  if (!use.holders) use.free();
}

/** The textures in memory and their bytes, for the developers. */
export function textureMemory() {
  const textures = [...assets].filter(
    (entry): entry is [string, Texture] => entry[1] instanceof Texture && !isDestroyed(entry[1]),
  );
  return textures.map(([url, { source }]) => ({ url, bytes: source.pixelWidth * source.pixelHeight * 4 }));
}
