/*
 * Plays an application shell and its updater in memory, with a map of paths to bytes as the disk.
 * An update runs through loadManifest, check and update, and each outcome is reported through
 * onEvent. The hooks compareVersions, mayLoad and verify must be set before check, which calls
 * them without testing for them. check leaves the new manifest and the list of missing paths
 * behind, and update works that list off.
 */
import type { NativeShell, UpdateEvent, Updater } from '../../engine';

interface Manifest {
  version: string;
  packageUrl: string;
  remoteManifestUrl: string;
  remoteVersionUrl: string;
  searchPaths?: string[];
  assets: Record<string, { md5: string; size: number; compressed?: boolean }>;
}

const decoder = new TextDecoder();

/** An application's shell for tests that keeps files and puts newer ones in their place. */
export class ShellWithUpdates implements NativeShell {
  readonly os = 'android';
  readonly writablePath = '/files/';
  searchPaths = ['/package/'];
  /** Outlives the game, as the device's own storage does. */
  readonly disk = new Map<string, Uint8Array>();
  readonly links: string[] = [];
  updater?: FakeUpdater;

  write(path: string, content: string | object) {
    this.disk.set(path, new TextEncoder().encode(typeof content === 'string' ? content : JSON.stringify(content)));
  }

  send(name: string, text?: string) {
    if (name === 'OpenLink') this.links.push(text!);
  }
  call() {}
  copyText() {}

  readFile(path: string) {
    // A file that is not there reads as empty bytes, not as an error.
    return this.disk.get(path) ?? new Uint8Array();
  }

  createUpdater(folder: string) {
    this.updater = new FakeUpdater(this, `${folder}/`);
    return this.updater;
  }
}

/**
 * Downloads into a folder of its own beside the one in use, which it replaces only when everything is there and right.
 * What an earlier attempt has left there is not fetched again.
 */
class FakeUpdater implements Updater {
  compareVersions?: Updater['compareVersions'];
  mayLoad?: Updater['mayLoad'];
  verify?: Updater['verify'];
  onEvent?: Updater['onEvent'];
  local?: { version: string; searchPaths: string[] };
  totalBytes = 0;
  /** The player ends the game while it is at work. */
  isKilled = false;
  private here?: Manifest;
  private there?: Manifest;
  private missing: string[] = [];

  constructor(
    private readonly shell: ShellWithUpdates,
    private readonly folder: string,
  ) {}

  loadManifest(manifest: string) {
    const { disk } = this.shell;
    // A manifest from an earlier update wins over the one in the package. Text that begins with a
    // brace is taken as the manifest itself; if nothing is found, local stays unset.
    const updated = disk.get(`${this.folder}${manifest}`) ?? disk.get(manifest);
    const text = manifest.startsWith('{') ? manifest : updated && decoder.decode(updated);
    if (text) this.use(JSON.parse(text));
  }

  async check() {
    const { here } = this;
    if (!here) return this.tell({ type: 'noLocalManifest' });
    const [about, there] = [
      await this.fetch(here.remoteVersionUrl, 'version.manifest'),
      await this.fetch(here.remoteManifestUrl, 'project.manifest'),
    ].map((bytes): Manifest | undefined => bytes && JSON.parse(decoder.decode(bytes)));
    if (!about || !there) return this.tell({ type: 'noRemoteManifest' });
    if (this.compareVersions!(here.version, about.version) >= 0) return this.tell({ type: 'upToDate' });
    // Has to be set before the filter below, because isRight looks up the expected sum in it.
    this.there = there;
    const isMissing = (path: string) => {
      const { md5 } = there.assets[path];
      return md5 !== here.assets[path]?.md5 && !this.isRight(path);
    };
    this.missing = Object.keys(there.assets).filter(isMissing);
    this.totalBytes = this.missing.reduce((sum, path) => sum + there.assets[path].size, 0);
    this.tell({ type: 'newVersion' });
  }

  async update() {
    const there = this.there!;
    const files = this.missing.length;
    // Walks over a copy, since finished paths are removed from missing inside the loop.
    for (const path of [...this.missing]) {
      const bytes = await this.fetch(there.packageUrl + path, path);
      // Bytes that arrive after the end are dropped, while files stored earlier stay in the
      // temporary folder for the next attempt.
      if (this.isKilled) return;
      if (bytes) this.shell.disk.set(this.temporary(path), bytes);
      if (!this.isRight(path)) {
        this.shell.disk.delete(this.temporary(path));
        this.tell({ type: 'fileFailed', message: path });
        continue;
      }
      this.missing.splice(this.missing.indexOf(path), 1);
      // With three files of which one is done, filesDone is 1 and share 1/3; failed files do not
      // count.
      const filesDone = files - this.missing.length;
      this.tell({ type: 'progress', files, filesDone, share: filesDone / files });
    }
    if (this.missing.length) return this.tell({ type: 'failed', message: `${this.missing}` });
    const { disk } = this.shell;
    // Goes through all assets, not just this run's downloads, so that files left by an earlier
    // attempt move over too.
    for (const path of Object.keys(there.assets)) {
      const bytes = disk.get(this.temporary(path));
      if (bytes) disk.set(this.folder + path, bytes);
      disk.delete(this.temporary(path));
    }
    this.shell.write(`${this.folder}project.manifest`, there);
    this.use(there);
    this.tell({ type: 'finished', message: there.version });
  }

  retryFailed() {
    // By now missing holds only what failed, so a plain run is the retry; with one file left of
    // three, its progress counts to 1.
    this.update();
  }

  private use(manifest: Manifest) {
    this.here = manifest;
    // The update folder comes first, so its files hide those of the same name further back.
    this.local = { version: manifest.version, searchPaths: [this.folder, ...(manifest.searchPaths ?? [])] };
  }

  private isRight(path: string) {
    const { md5, compressed = false } = this.there!.assets[path];
    const file = this.temporary(path);
    return this.shell.disk.has(file) && this.verify!(file, { md5, path, compressed });
  }

  private temporary(path: string) {
    // Cuts the closing slash: /files/x/ and a.png give /files/x_temp/a.png.
    return `${this.folder.slice(0, -1)}_temp/${path}`;
  }

  private async fetch(address: string, path: string) {
    // A refused address, a broken connection and a bad status all end as undefined, which callers
    // treat as a file that did not come.
    if (!this.mayLoad!(address, path)) return undefined;
    const response = await fetch(address).catch(() => undefined);
    return response?.ok ? new Uint8Array(await response.arrayBuffer()) : undefined;
  }

  private tell(event: UpdateEvent) {
    if (!this.isKilled) this.onEvent?.(event);
  }
}
