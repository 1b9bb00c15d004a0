import { host } from '../../engine';
import { PlatformAndroid } from './PlatformAndroid';
import { PlatformIos } from './PlatformIos';
import { PlatformWx } from './PlatformWx';
import { prepareMiniGame } from './prepareMiniGame';
import type { SdkLogin } from './SdkLogin';

function make(): SdkLogin {
  if (host.kind === 'ios') return new PlatformIos();
  if (host.kind === 'android') return new PlatformAndroid();
  prepareMiniGame();
  return new PlatformWx();
}

let made: SdkLogin | undefined;

/** What stands between the login and the host's own platform. It is made once; browsers never load it. */
export function sdkLogin() {
  made ??= make();
  return made;
}
