import { host } from '../../engine';
import { PlatformAndroid } from './PlatformAndroid';
import { PlatformIos } from './PlatformIos';
import type { SdkLogin } from './SdkLogin';

let made: SdkLogin | undefined;

/** What stands between the game and the host's own platform. It is made once; browsers never load it. */
export function sdkLogin() {
  made ??= host.kind === 'ios' ? new PlatformIos() : new PlatformAndroid();
  return made;
}
