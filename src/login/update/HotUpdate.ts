import { log, md5, nativeShell, storage, timer, type UpdateEvent, type Updater } from '../../engine';

const folder = 'hotupdate-remote-asset';
const channel = 'android_remote/';
const testChannel = 'android_remote_test/';

/** Storage keys that the shell reads before the game starts, or writes. */
const keys = {
  apk: 'ApkVersion',
  client: 'ClientVersion',
  paths: 'HotUpdateSearchPaths',
  pathsOf: 'HotUpdateSearchPathsVersion',
};

/** Nobody waits longer, in ms, to hear whether there is something newer, and how far its download has come. */
const patience = { check: 15_000, download: 60_000 };

interface UpdateNews {
  /** There is a newer version, of so many MB. */
  onNeedHotUpdate(size: number): void;
  onHotUpdateFailed(): void;
  /** There is nothing to update. */
  onComplete(): void;
  onUpdateProgress(files: number, filesDone: number, share: number): void;
  /** The version that runs is known. */
  onGetLocalVersion(): void;
  /** The game has to start anew, with other files. */
  onRestart(): void;
}

/** Newer files of the game for an installed application: one check, and what follows from it. */
export class HotUpdate {
  /** Lies in the application's package. */
  static manifest = 'project.manifest';

  private readonly updater: Updater;
  private isUpdating = false;
  private silence = 0;

  constructor(private readonly news: UpdateNews) {
    this.updater = newUpdater();
  }

  /** Version of the files that run. */
  static getClientVersion() {
    const updater = newUpdater();
    updater.loadManifest(HotUpdate.manifest);
    return updater.local?.version ?? storage.get(keys.apk) ?? '';
  }

  /** −1 when the first version is older, 1 when it is newer. One with more parts always counts as newer. */
  static versionCompareHandle(first: string, second: string) {
    const [a, b] = [first, second].map((version) => version.split('.').map(Number));
    const differences = [a.length - b.length, ...a.map((part, i) => part - b[i])];
    return Math.sign(differences.find(Boolean) ?? 0);
  }

  /** Files that came over an older package would hide those of a newer one: they are given up first. */
  startCheck() {
    const installed = storage.get(keys.apk) ?? '';
    const before = storage.get(keys.pathsOf);
    if (before !== installed) storage.set(keys.pathsOf, installed);
    if (before === null || before === installed) return this.checkUpdate();
    log.info('清除搜索路径缓存');
    storage.remove(keys.paths);
    this.news.onRestart();
  }

  checkUpdate() {
    this.check(HotUpdate.manifest, ({ version }) => {
      storage.set(keys.client, version);
      this.news.onGetLocalVersion();
    });
  }

  /** The same for what is still under test. */
  startWhiteCheck() {
    const manifest = JSON.parse(new TextDecoder().decode(nativeShell()!.readFile(HotUpdate.manifest)));
    for (const name of ['packageUrl', 'remoteManifestUrl', 'remoteVersionUrl'])
      manifest[name] = manifest[name]?.replace(channel, testChannel);
    this.check(JSON.stringify(manifest));
  }

  startHotUpdate() {
    if (!this.isUpdating) this.download(() => this.updater.update());
  }

  /** Goes on with what is still missing. */
  retry() {
    log.info('hot update:', 'retry.');
    if (!this.isUpdating) this.download(() => this.updater.retryFailed());
  }

  private check(manifest: string, onLocal = (_local: { version: string }) => {}) {
    const { updater } = this;
    updater.loadManifest(manifest);
    if (!updater.local) {
      log.warn('加载本地manifest失败...');
      return this.news.onComplete();
    }
    onLocal(updater.local);
    updater.onEvent = (event) => this.hear(event);
    this.isUpdating = true;
    this.silence = timer.once(patience.check, () => this.hear({ type: 'noRemoteManifest' }));
    updater.check();
  }

  private download(start: () => void) {
    this.isUpdating = true;
    this.awaitWord();
    start();
  }

  private awaitWord() {
    const giveUp = () => this.hear({ type: 'failed', message: 'no answer' });
    this.silence = timer.once(patience.download, giveUp);
  }

  private hear(event: UpdateEvent) {
    const { news, updater } = this;
    timer.cancel(this.silence);
    if (event.type === 'progress' || event.type === 'fileFailed') {
      if (this.isUpdating) this.awaitWord();
      if (event.type === 'progress') return news.onUpdateProgress(event.files, event.filesDone, event.share);
      return log.error('Asset update error:', event.message);
    }
    this.isUpdating = false;
    if (event.type === 'newVersion') {
      // Whatever is not empty is worth a mention.
      const size = Math.ceil((updater.totalBytes * 100) / 2 ** 20) / 100;
      log.info('hot update:', '检测到新版本,大小', size, 'MB');
      return news.onNeedHotUpdate(size);
    }
    if (event.type === 'failed') {
      log.warn('Update failed.msg:', event.message);
      return news.onHotUpdateFailed();
    }
    updater.onEvent = undefined;
    if (event.type === 'finished') return this.install();
    log.info('hot update:', event.type);
    news.onComplete();
  }

  /** From the next start on the shell looks for the game's files in the new folders first. */
  private install() {
    const shell = nativeShell()!;
    const added = this.updater.local?.searchPaths ?? [];
    const paths = [...added, ...shell.searchPaths.filter((path) => !added.includes(path))];
    log.info('====新的搜索路径：', paths);
    storage.set(keys.paths, JSON.stringify(paths));
    storage.set(keys.pathsOf, storage.get(keys.apk) ?? '');
    shell.searchPaths = paths;
    this.news.onRestart();
  }
}

function newUpdater() {
  const shell = nativeShell()!;
  const updater = shell.createUpdater(shell.writablePath + folder);
  updater.compareVersions = HotUpdate.versionCompareHandle;
  updater.mayLoad = (address, path) => isSafe(address) && isInside(path);
  updater.verify = (path, asset) => isInside(asset.path) && md5(shell.readFile(path)) === asset.md5;
  return updater;
}

/** Nobody on the way can change what comes: it holds the sums that all files are checked by. */
const isSafe = (address: string) => /^https:\/\/|^http:\/\/127\.0\.0\.1(:\d+)?\//.test(address);

/** Manifests name files of their folder, and nothing beyond it. */
const isInside = (path: string) => !!path && !/^[/\\]|^\w+:|(^|[/\\])\.\.([/\\]|$)/.test(path);
