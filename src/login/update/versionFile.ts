import { App, settings } from '../../app';
import { log, storage } from '../../engine';
import { NewLoginRunnerData } from '../../net';
import { HttpRequest } from '../../net/HttpRequest';
import { addressIn, type VersionFile } from '../../net/LoginRoot';
import { HotUpdate } from './HotUpdate';

/** Where the version file of this application lies; without a resource host there is none. */
export const versionFileAddress = () => settings.mainHost && App.VerSerUrl;

/** Takes the file in, which says where the login server is; false for one that does not. */
export function takeVersionFile(answer: VersionFile | string | null) {
  let file = answer;
  try {
    // Some hosts send the text of a text.
    if (typeof file === 'string') file = JSON.parse(file) as VersionFile;
  } catch {
    file = null;
  }
  if (typeof file !== 'object' || !file || !addressIn(file, 'release')) {
    log.error('获取配置错误，请检查配置error1');
    return false;
  }
  NewLoginRunnerData.instance.setVerSerConf(file);
  return true;
}

/** Reads the file again; when that fails, the login server that the build knows has to do. */
export function refresh(done: () => void) {
  const address = versionFileAddress();
  if (!address) return done();
  const failed = () => {
    log.warn('获取版本配置失败，使用包内配置');
    if (settings.fallbackLoginRoot) takeVersionFile({ release: settings.fallbackLoginRoot });
    done();
  };
  HttpRequest.get<VersionFile>(address, (file) => (takeVersionFile(file) ? done() : failed()), failed, undefined, 1);
}

/** Whether the application is older than that; the shell says how old it is. */
export function isOlderThan(version: string) {
  const installed = storage.get('ApkVersion');
  return !!version && !!installed && HotUpdate.versionCompareHandle(installed, version) < 0;
}
