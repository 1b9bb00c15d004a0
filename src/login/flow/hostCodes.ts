import type { BaseFlowHandler } from '../../app';
import { runAccountChange } from '../../data';
import { host, timer } from '../../engine';
import { NewLoginRunnerData } from '../../net';
import type { SdkLogin } from '../../platform/hosts/SdkLogin';
import { PanelManager, PanelNames } from '../../ui';
import { LoginStep } from './LoginStep';
import { loginScreen } from './screens';

/** The player hears of a platform that keeps silent for so long, in ms. */
const patience = 15_000;

/** The platform of the host says who the player is: applications and mini-games have one. */
export class Hd_GetLoginCode extends LoginStep {
  static override readonly HName: string = '获取登录码';
  outSuccess?: BaseFlowHandler;

  protected override work() {
    const follow = this.hear((sdk: SdkLogin) => {
      this.ask(sdk);
      // Where the platform shows a dialog of its own, that lies over the question.
      const silence = timer.once(
        patience,
        this.hear(() => this.fail('平台登录没有回应，请检查网络')),
      );
      this.when(
        () => !!sdk.login,
        () => {
          timer.cancel(silence);
          const { sign, encryptCombUser, timestamp } = sdk.login!;
          const extras = { timestamp: `${timestamp}` };
          const login = { loginCode: sign, loginPsw: encryptCombUser, loginExtras: extras };
          Object.assign(NewLoginRunnerData.instance, login);
          this.goOn();
        },
      );
    });
    const failed = this.hear(() => this.missing('游戏资源加载失败，请检查网络'));
    import('../../platform/hosts').then(({ sdkLogin }) => follow(sdkLogin()), failed);
  }

  protected ask(sdk: SdkLogin) {
    sdk.reqLoginCode();
  }

  protected goOn() {
    this.passTo(this.outSuccess);
  }
}

/** Another player takes over the device. */
export class Hd_ChangeLoginCode extends Hd_GetLoginCode {
  static override readonly HName = '更改登录码';

  protected override ask(sdk: SdkLogin) {
    // The entry button stays disabled until the new account is known.
    NewLoginRunnerData.instance.notice = null;
    loginScreen()?.trigTick();
    sdk.reqChangeAccount();
  }

  protected override goOn() {
    const data = NewLoginRunnerData.instance;
    // Somebody is on the way into the game already.
    if (data.loginServer) return runAccountChange(true);
    const change = this.hear(() => {
      this.runner.break();
      Object.assign(data, { selectedArea: null, useRole: undefined, isLogining: false });
      PanelManager.hidePanelByKey(PanelNames.PanelFirstChooseRole);
      this.passTo(this.outSuccess);
    });
    // Versions of Android's stores may have moved to another login server meanwhile.
    if (host.kind === 'android') import('../update/versionFile').then(({ refresh }) => refresh(change), change);
    else change();
  }
}
