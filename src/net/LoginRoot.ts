import { App, settings } from '../app';
import { host, log, pageOrigin, pageParameters, storage, wechat } from '../engine';
import { Root } from '../kit';

/**
 * The version file on the resource host: the login server of each client version ("release": all others), and for
 * applications the lowest version allowed.
 */
export interface VersionFile extends Record<string, unknown> {
  release?: string;
  minVersion?: string;
  skipHotUpdate?: string[];
  resVerTest?: string;
}

/** Determines the root URL of the login server, which depends on the platform and the client version. */
export class LoginRoot {
  /** Without a trailing "/". */
  loginApiRoot?: string;
  /** The latest version file for applications. */
  androidVerSerConf?: VersionFile;
  androidSkipHotUpdateVersion: string[] = [];
  androidMinVersion = '';
  wechatVerSerConf?: VersionFile;
  /** False for a version under test. */
  isReleaseVersion = true;
  /** The app store that an Android application was installed from. */
  channel = '';

  setVerSerConf(file: VersionFile) {
    this.androidVerSerConf = file;
    this.androidSkipHotUpdateVersion = file.skipHotUpdate ?? this.androidSkipHotUpdateVersion;
    this.androidMinVersion = `${file.minVersion ?? this.androidMinVersion}`;
    this.updateVerSerOnGetVersion();
    log.info('server:::', this.loginApiRoot);
    this.isReleaseVersion = !(App.getClientVersion() in file);
  }

  /** Runs before each request to the login server, since an update may have changed the client version. */
  updateVerSerOnGetVersion() {
    const version = storage.get('ClientVersion') ?? '';
    if (host.kind === 'browser') this.loginApiRoot = browserRoot();
    else if (host.kind === 'wechat') {
      this.loginApiRoot = rootIn(this.wechatVerSerConf, version) ?? settings.loginRoot;
      this.setWeChatResources(this.loginApiRoot);
    } else {
      const versions = [this.channel && this.channel + version, version, storage.get('ApkVersion') ?? ''];
      this.loginApiRoot = rootIn(this.androidVerSerConf, ...versions) ?? (settings.testLoginRoot || pageOrigin());
    }
  }

  /** Mini-games load their resources from a folder of their client version. */
  private setWeChatResources(root: string) {
    const version = App.getClientVersion();
    const file = this.wechatVerSerConf ?? {};
    const isTest = root.includes('-test.');
    const tools = wechat()?.getSystemInfoSync().platform === 'devtools';
    App.isReleaseVersion = !isTest;
    App._resVer = (tools ? 'dev' : '') + version.split('.').at(-1) + ((isTest && file.resVerTest) || '');
    App.wxVerResBasePath = addressIn(file, `${version}.resBase`) ?? App.wxVerResBasePath;
    setPictureFolders();
  }
}

/** Sets the URLs from which the kit loads remote pictures and localised ones. */
export function setPictureFolders() {
  Root.imgResVer = App.resSubVerStr;
  Root.langImgUrl = `${App.resBasePath}/ui/zh/`;
}

const rootIn = (file: VersionFile = {}, ...versions: string[]) =>
  [...versions, 'release'].map((version) => addressIn(file, version)).find(Boolean);

/** Anything but an HTTP URL counts as missing. */
export function addressIn(file: VersionFile, name: string) {
  const address = file[name];
  return typeof address === 'string' && /^https?:\/\/[^/\s]/.test(address) ? address : undefined;
}

/**
 * The page's own server, unless the operator has set another one. The parameter `remot` may only choose a server from
 * the build's settings, since the stored login code is sent there without asking the player.
 */
function browserRoot() {
  const own = settings.loginRoot || pageOrigin();
  const { remot = own } = pageParameters();
  if (Object.hasOwn(settings.loginRoots, remot)) return settings.loginRoots[remot];
  if (remot === own || (App.isDebug && isThisMachine(remot))) return remot;
  log.warn('网址指定了未知的登录服务器:', remot);
  return own;
}

const isThisMachine = (root: string) => /^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(root);
