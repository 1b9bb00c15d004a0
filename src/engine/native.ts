/** What application shells and the WeChat runtime offer around the game. In a browser there is none of it. */

/** The shell of an Android or iOS application; it puts itself into `globalThis.nativeShell` before the game starts. */
export interface NativeShell {
  readonly os: 'android' | 'ios';
  /**
   * A named message with one text; nothing comes back. "OpenLink" opens an address outside the game, "InitBugly" starts
   * the crash reporter of an Android shell, "TestLogin" tells it that the player reads the notice of the login.
   */
  send(name: string, text?: string): void;
  /** Calls a static method of the shell. iOS has no signatures. */
  call(className: string, method: string, signature: string, ...args: (string | number | boolean)[]): unknown;
  copyText(text: string): void;
  /** Where downloads may be written. */
  readonly writablePath: string;
  /** Folders in which the game's files are looked for, the first one first. */
  searchPaths: string[];
  readFile(path: string): Uint8Array;
  /** A manager that puts newer files of the game into the folder. */
  createUpdater(folder: string): Updater;
}

/** Compares the game's files with those on the server and downloads what is newer. */
export interface Updater {
  /** −1, 0 or 1 for the local and the remote version. */
  compareVersions?: (local: string, remote: string) => number;
  /**
   * Whether this may be fetched, manifests included, and where it may be written in the folder. Asked before each
   * download.
   */
  mayLoad?: (address: string, path: string) => boolean;
  /** Whether a downloaded file is what the manifest promises. What fails is thrown away. */
  verify?: (path: string, asset: { md5: string; path: string; compressed: boolean }) => boolean;
  onEvent?: (event: UpdateEvent) => void;
  /** The manifest of the files that are here: the address of its file, or its text. */
  loadManifest(manifest: string): void;
  /** Version and search paths of the loaded manifest. */
  readonly local?: { version: string; searchPaths: string[] };
  readonly totalBytes: number;
  check(): void;
  /** Emits "progress" as bytes arrive: a minute without any event counts as a failure. */
  update(): void;
  /** Goes on with what is still missing, also when `update` is stuck. */
  retryFailed(): void;
}

export type UpdateEvent =
  | { type: 'noLocalManifest' | 'noRemoteManifest' | 'upToDate' | 'newVersion' }
  | { type: 'progress'; files: number; filesDone: number; share: number }
  | { type: 'finished' | 'failed' | 'fileFailed'; message: string };

/** The operations of the WeChat mini-game runtime that the game uses, under the runtime's own names. */
export interface WeChat {
  getSystemInfoSync(): {
    platform: string;
    model: string;
    system: string;
    version: string;
    language: string;
    brand: string;
    SDKVersion: string;
    pixelRatio: number;
    screenWidth: number;
    screenHeight: number;
    wifiEnabled?: boolean;
  };
  getAccountInfoSync(): { miniProgram: { appId: string } };
  getNetworkType(options: { success(answer: { networkType: string }): void; fail?(error: unknown): void }): void;
  onNetworkStatusChange(listener: (status: { isConnected: boolean; networkType: string }) => void): void;
  onShow(listener: () => void): void;
  setKeepScreenOn(options: { keepScreenOn: boolean }): void;
  showShareMenu(options: { withShareTicket: boolean; menus: string[] }): void;
  onShareAppMessage(content: () => { title: string; query: string }): void;
  setClipboardData(options: { data: string; success?(): void }): void;
  showToast(options: { title: string }): void;
  showModal(options: {
    title: string;
    content: string;
    confirmText?: string;
    cancelText?: string;
    showCancel?: boolean;
    success(answer: { confirm: boolean; cancel: boolean }): void;
    fail?(error: unknown): void;
  }): void;
  restartMiniProgram(options: object): void;
  exitMiniProgram(options: object): void;
  createInnerAudioContext(): RuntimeSound;
  triggerGC(): void;
}

/** One playing of a sound. */
interface RuntimeSound {
  src: string;
  volume: number;
  loop: boolean;
  readonly duration: number;
  play(): void;
  pause(): void;
  destroy(): void;
  onCanplay(listener: () => void): void;
  onEnded(listener: () => void): void;
  onError(listener: (error: { errMsg: string }) => void): void;
}

const outside = globalThis as { nativeShell?: NativeShell; wx?: Partial<WeChat> };

export const nativeShell = () => outside.nativeShell;
export const wechat = () => (outside.wx?.getSystemInfoSync ? (outside.wx as WeChat) : undefined);
