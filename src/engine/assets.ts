import { Texture } from 'pixi.js';
import type { AudioClip } from './audio';
import { type Done, files, joined } from './files';
import { type Font, type FontFile, fonts } from './fonts';
import { bring, dismiss, isHere, pictureAt, pixelsUnderWay } from './pictures';
import { SkeletonData, type SkeletonJson, skeletonData } from './skeleton/data';
import { timer } from './time';

/** What a load gives, by kind. Values read from JSON are the caller's own: each load makes them anew. */
interface AssetKinds {
  json: unknown;
  text: string;
  image: Texture;
  audio: AudioClip;
  skeleton: SkeletonData;
  font: Font;
  /** A compiled UI package; its texture pages are images of the same bundle. */
  package: unknown;
}
type AssetKind = keyof AssetKinds;

/** Files by inner path without extension, then by kind: one path may hold several. */
export type BundleIndex = Record<string, Partial<Record<AssetKind | 'atlas', string>>>;

export interface Bundle {
  readonly name: string;
  /** Inner paths of what the bundle holds. */
  readonly paths: string[];
  has(path: string, kind: AssetKind): boolean;
  /** `path` is given without extension. */
  load<Kind extends AssetKind, Asset extends AssetKinds[Kind]>(path: string, kind: Kind, done: Done<Asset>): void;
  /** A picture at once; its pixels come when they are first seen. */
  picture(path: string): Texture;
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

  picture(path: string) {
    return pictureAt(`${this.root}/${this.index[path]?.image ?? path}`);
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

  /** The bundle under which an address lies, if it is loaded, and the path in there. */
  under(address: string): [bundle: Bundle, path: string] | undefined {
    for (const [root, bundle] of this.loaded)
      if (address.startsWith(`${root}/`))
        return [bundle, withoutExtension(address.slice(root.length + 1).replace(/\?.*/, ''))];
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
  if (!name) {
    const [remote, inner = ''] = bundles.under(address) ?? [];
    return remote ? remote.load(inner, kind, done) : loadFile(address, kind, done);
  }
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

/** Number of skeletons that are loading. */
let awaited = 0;
export const picturesUnderWay = () => awaited > 0 || pixelsUnderWay();

/** Interval of the checks, in ms. */
const pause = 500;

/** Runs `fn` when no picture is loading: for prefetching and other large files with low priority. */
export function afterPictures(fn: () => void) {
  // The caller may be about to request pictures itself.
  timer.once(50, () => {
    if (picturesUnderWay()) timer.once(pause, () => afterPictures(fn));
    else fn();
  });
}

/** The texture of a picture, as soon as it can be drawn. */
function loadRemoteImage(url: string, done: Done<Texture>) {
  const texture = pictureAt(url);
  if (isHere(texture)) timer.once(0, () => done(undefined, texture));
  else bring(texture, (error) => done(error, error ? undefined : texture));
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
        if (texture) attempt(() => skeletonData(texts[0] as string, texts[1] as SkeletonJson, texture), done);
        else done(error);
      });
    });
  };
  awaited++;
  kept<SkeletonData>(`skeleton ${files.json}`, load, (error, data) => {
    awaited--;
    done(error, data);
  });
}

function loadFile<Kind extends AssetKind, Asset extends AssetKinds[Kind]>(url: string, kind: Kind, done: Done<Asset>) {
  const answer = done as Done<unknown>;
  if (kind === 'image') loadRemoteImage(url, answer);
  else if (kind === 'audio') kept<AudioClip>(url, (done) => files.audio(url, done), answer);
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

/** Cache of sounds and skeletons by address. */
const assets = new Map<string, object>();

/** Caches an asset from its first load until it is released. */
function kept<T extends object>(key: string, load: (done: Done<T>) => void, done: Done<T>) {
  const ready = assets.get(key) as T | undefined;
  if (ready) {
    timer.once(0, () => done(undefined, ready));
    return;
  }
  const loadAndKeep = (done: Done<T>) =>
    load((error, asset) => {
      if (asset) assets.set(key, asset);
      done(error, asset);
    });
  joined(key, loadAndKeep, done);
}

/** Removes a texture or skeleton from the cache; its pixels leave memory as soon as they are not on screen. */
export function release(asset: unknown) {
  for (const [key, other] of assets) if (other === asset) assets.delete(key);
  if (asset instanceof Texture) dismiss(asset);
  else if (asset instanceof SkeletonData) for (const texture of asset.textures.values()) dismiss(texture);
}
