import { log } from '../../engine';
import { platform } from '../platform';
import { type PlatformLogin, SdkLogin } from './SdkLogin';

/** The SDK's dialog stays until the player has logged in. */
const dialog = { isHiddenClose: true, agreeProtocol: true };

/** The login in an application's shell: by what the device remembers, else in the SDK's own dialog. */
export abstract class AppLogin extends SdkLogin {
  protected override start() {
    return platform.init<{ channel?: string }>({ isOpenDebug: true });
  }

  protected override forgetPlayer() {
    return platform.user.logout().catch((reason) => log.warn('登出失败', reason));
  }

  protected override async logIn(isOther: boolean) {
    const remembered = isOther ? undefined : await platform.user.tryLogin<PlatformLogin>().catch(() => undefined);
    return remembered?.sign ? remembered : platform.user.multiPlatformLogin<PlatformLogin>(dialog);
  }
}
