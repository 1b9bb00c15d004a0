import { App, settings } from '../app';
import { host, log, pageOrigin, pageParameters, storage, wechat } from '../engine';
import { Root } from '../kit';

/**
 * What the resource host says about client versions: which login server each of them uses ("release": all others),
 * and for applications which version is too old.
 */
export interface VersionFile extends Record<string, unknown> {
  release?: string;
  minVersion?: string;
  skipHotUpdate?: string[];
  resVerTest?: string;
}

/** Knows the root of the login server, which differs by host and by version. */
export class LoginRoot {
  /** Without a "/" at its end. */
  loginApiRoot?: string;
  /** The version file of applications, as last accepted. */
  androidVerSerConf?: VersionFile;
  androidSkipHotUpdateVersion: string[] = [];
  androidMinVersion = '';
  wechatVerSerConf?: VersionFile;
  /** False for a version under test. */
  isReleaseVersion = true;
  /** The store that an Android application came from. */
  channel = '';

  setVerSerConf(file: VersionFile) {
    this.androidVerSerConf = file;
    this.androidSkipHotUpdateVersion = file.skipHotUpdate ?? this.androidSkipHotUpdateVersion;
    this.androidMinVersion = `${file.minVersion ?? this.androidMinVersion}`;
    this.updateVerSerOnGetVersion();
    log.info('server:::', this.loginApiRoot);
    this.isReleaseVersion = !(App.getClientVersion() in file);
  }

  /** An update may have changed the client's version: every call of the login server looks again. */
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

  /** Mini-games load their resources from folders that follow the client's version. */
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

/** Where the kit finds remote pictures, and those with words in them. */
export function setPictureFolders() {
  Root.imgResVer = App.resSubVerStr;
  Root.langImgUrl = `${App.resBasePath}/ui/zh/`;
}

const rootIn = (file: VersionFile = {}, ...versions: string[]) =>
  [...versions, 'release'].map((version) => addressIn(file, version)).find(Boolean);

/** What is no web address counts as missing. */
export function addressIn(file: VersionFile, name: string) {
  const address = file[name];
  return typeof address === 'string' && /^https?:\/\/[^/\s]/.test(address) ? address : undefined;
}

/**
 * The page's own server, unless the operator has set another one. The page's address may name a server only among those
 * that the build knows: the stored login code goes there without a question.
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
