import type { BaseFlowHandler } from '../../app';
import { Config } from '../../config';
import {
  ErrorCode,
  errorText,
  type LoginReply,
  NewLoginRunnerCtrl,
  NewLoginRunnerData,
  NewLoginRunnerTrigNames,
} from '../../net';
import { reportCrashes } from '../../platform';
import { LoginStep } from './LoginStep';

/** Nothing leads on with this account, so another one has to be named. */
function changeCode() {
  NewLoginRunnerData.instance.session = undefined;
  NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames.triggerClearCache);
}
const otherAccount = { title: '更换账号', go: changeCode };

/** Who is the player? */
export class Hd_NewLoginPlatform extends LoginStep {
  static override readonly HName = '新平台登录';
  outSuccess?: BaseFlowHandler;
  outNoUser?: BaseFlowHandler;
  outLoginError?: BaseFlowHandler;

  protected override work() {
    const data = NewLoginRunnerData.instance;
    // An entry that was under way has ended with the old session.
    Object.assign(data, { session: undefined, areas: [], isLogining: false });
    this.call<LoginReply>(
      data.loginApi,
      (reply) => {
        if (reply.error === ErrorCode.ErrAuthUserNotFound) return this.passTo(this.outNoUser);
        // The host may have to give another code.
        const again = () => this.passTo(this.outLoginError);
        if (reply.error)
          return this.askPlayer(['提示', errorText(reply.error), '重试', otherAccount.title], again, changeCode);
        data.storeLogin(reply);
        reportCrashes();
        const { accountCancelComplete, accountCancelSecurePrompt } = Config.Data.Lang;
        const goOn = () => this.passTo(this.outSuccess);
        if (data.closed) this.askPlayer(accountCancelComplete, changeCode);
        else if (data.cooling) this.askPlayer(accountCancelSecurePrompt, goOn, changeCode);
        else goOn();
      },
      { otherWay: otherAccount },
    );
  }
}

/** Error of "/register". */
const nameTaken = 1002;

/** A new player. */
export class Hd_NewLoginRegisterr extends LoginStep {
  static override readonly HName = '新登录-创建账户';
  outSucceed?: BaseFlowHandler;

  protected override work() {
    this.call(
      NewLoginRunnerData.instance.registerApi,
      ({ error }) => {
        // An attempt whose answer was lost has made the account.
        const isMade = this.unanswered > 0 && error === nameTaken;
        if (!error || isMade) this.passTo(this.outSucceed);
        else this.fail(errorText(error), otherAccount);
      },
      { otherWay: otherAccount },
    );
  }
}
