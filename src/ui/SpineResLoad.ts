import { App } from '../app/App';
import { calls } from '../app/calls';
import { bundles, loadRemoteSkeleton, log, placeholderSkeleton, release, type SkeletonData, timer } from '../engine';
import { SpineData, type SpineEntry } from './SpineData';

type Callback = (skeleton: SkeletonData) => void;

/** Delays in ms between the retries of `loadToStay`; each one is twice as long as the one before. */
const firstPause = 5000;
const lastPause = 60_000;

/** How often a load looks for its bundle, every 100 ms. */
const patience = 100;

/**
 * Loads and caches skeletons by folder and name. For names in the catalogue the catalogue's folder is used. Callbacks
 * always run after the call has returned; a failed load passes a placeholder that has all clips.
 */
export class SpineResLoad {
  /** Cache by `parseKey`. */
  private static readonly cacheData = new Map<string, SkeletonData>();
  /** Keys that were loaded during a battle, to be released together. */
  static recordResList: string[] = [];
  private static _needRecord = false;

  static loadSpine(folder: string, name: string, callback?: Callback, inCatalogue = false) {
    const entry = SpineData.find(name);
    if (entry && !inCatalogue) SpineResLoad.loadBySpineData(entry, callback);
    else SpineResLoad.load(`${folder}/${name}`, entry, callback);
  }

  static loadSpineByFullPath(path: string, callback?: Callback) {
    const cut = path.lastIndexOf('/');
    SpineResLoad.loadSpine(cut < 0 ? path : path.slice(0, cut), path.slice(cut + 1), callback);
  }

  static loadBySpineData(entry: SpineEntry, callback?: Callback) {
    SpineResLoad.load(SpineResLoad.parseKey(entry), entry, callback);
  }

  /** Retries a failed load. `callback` is called with the placeholder first, and again with the skeleton. */
  static loadToStay(folder: string, name: string, callback: Callback, pause = firstPause) {
    SpineResLoad.loadSpine(folder, name, (skeleton) => {
      const isLost = !SpineResLoad.cacheData.has(keyOf(folder, name));
      if (!isLost || pause === firstPause) callback(skeleton);
      if (isLost && pause <= lastPause)
        timer.once(pause, () => SpineResLoad.loadToStay(folder, name, callback, 2 * pause));
    });
  }

  /** The cache key of a skeleton: its path without the extension. */
  static parseKey(entry: SpineEntry | string, name?: string) {
    if (typeof entry === 'string') return name ? `${entry}/${name}` : entry;
    const chinese = (calls.data?.language() ?? 'zh') === 'zh' && entry.pathJt;
    return `${App.resBasePath}/${chinese ? `${entry.pathJt}/${entry.nameJt}` : `${entry.path}/${entry.name}`}`;
  }

  private static load(key: string, entry: SpineEntry | undefined, callback?: Callback) {
    const finish = (error?: Error, data?: SkeletonData) => {
      if (data) {
        SpineResLoad.cacheData.set(key, data);
        if (SpineResLoad._needRecord) SpineResLoad.addRecordRes(key);
      } else log.error('spine动画文件加载错误:', key, error);
      callback?.(data ?? placeholderSkeleton(entry));
    };
    const [, bundleName, path] = /^bundle:\/\/([^/]+)\/(.*)/.exec(key) ?? [];
    if (bundleName) loadFromBundle(bundleName, path, finish);
    else loadFromNetwork(key, finish);
  }

  // Releasing; skeletons in use are freed when the last view is gone

  static releaseSpineByKey(key: string) {
    const data = SpineResLoad.cacheData.get(key);
    log.info(`==================释放spine资源${data ? '' : '不存在'}:`, key);
    release(data);
    SpineResLoad.cacheData.delete(key);
  }

  static releaseSpine(folder: string, name: string) {
    SpineResLoad.releaseSpineByKey(`${folder}/${name}`);
  }

  static releaseBySpineData(entry: SpineEntry) {
    SpineResLoad.releaseSpineByKey(SpineResLoad.parseKey(entry));
  }

  static releaseAll() {
    for (const data of SpineResLoad.cacheData.values()) release(data);
    SpineResLoad.cacheData.clear();
  }

  // Recording what a battle loads

  /** @contract */
  static startRecord() {
    SpineResLoad._needRecord = true;
  }

  /** @contract */
  static stopRecord() {
    SpineResLoad._needRecord = false;
  }

  static addRecordRes(key: string) {
    if (!SpineResLoad.recordResList.includes(key)) SpineResLoad.recordResList.push(key);
  }

  static addRecordRes2(folder: string, name: string) {
    SpineResLoad.addRecordRes(`${folder}/${name}`);
  }

  static addRecordRes3(entry: SpineEntry) {
    SpineResLoad.addRecordRes(SpineResLoad.parseKey(entry));
  }

  static removeRecordRes(key: string) {
    SpineResLoad.recordResList = SpineResLoad.recordResList.filter((other) => other !== key);
    return key;
  }

  static removeRecordRes2(folder: string, name: string) {
    return SpineResLoad.removeRecordRes(`${folder}/${name}`);
  }

  /** @contract */
  static removeRecordRes3(entry: SpineEntry) {
    return SpineResLoad.removeRecordRes(SpineResLoad.parseKey(entry));
  }

  static releaseRecordRes() {
    for (const key of SpineResLoad.recordResList) SpineResLoad.releaseSpineByKey(key);
    SpineResLoad.recordResList = [];
  }
}

const keyOf = (folder: string, name: string) => SpineResLoad.parseKey(SpineData.find(name) ?? `${folder}/${name}`);

type Finish = (error?: Error, data?: SkeletonData) => void;

/** Polls for the bundle, which the login registers. */
function loadFromBundle(name: string, path: string, finish: Finish, tries = patience) {
  const bundle = bundles.get(name);
  if (bundle) return bundle.load(path, 'skeleton', finish);
  if (!tries) return finish(new Error(`The bundle "${name}" was never registered`));
  if (tries === patience) log.warn('bundle未加载完成,等待:', name);
  timer.once(100, () => loadFromBundle(name, path, finish, tries - 1));
}

function loadFromNetwork(key: string, finish: Finish) {
  const [bundle, path = ''] = bundles.under(`${key}.`) ?? [];
  if (bundle) return bundle.load(path, 'skeleton', finish);
  const [atlas, json, image] = ['.atlas', '.json', App.getImgExt('.png')].map((ext) => key + ext + App.resSubVerStr);
  loadRemoteSkeleton({ atlas, json, image }, (error, data) => {
    if (error) App.onLoadRemoteError({ name: 'spine load error', message: error.message });
    finish(error, data);
  });
}
