/*
 * Carries a login from the choice of a server to a role that can enter the game. The steps share
 * `NewLoginRunnerData`: the server check fills `useRole`, and where that stays empty creation sets
 * it later, so it also tells whether a role is already under way. Creation ends in `enter`, in
 * `refused` or in `sessionExpired`, depending on the server's answer, and may log in again first
 * to find a role it wasn't told about.
 */
import { type BaseFlowHandler, toast } from '../../app';
import { ErrorCode, type LoginReply, type LoginRole, NewLoginRunnerData, reasonOf } from '../../net';
import { trackBusiness } from '../../platform';
import { openPanel, PanelManager, PanelNames } from '../../ui';
import { roleIn } from '../screens/servers';
import { LoginStep } from './LoginStep';
import { isCodeAsked } from './screens';

/** The player wants into the game on the chosen server. */
export class Hd_NewLoginHasRoleInServer extends LoginStep {
  static override readonly HName = '新登录-判断该服是否有角色';
  outHave?: BaseFlowHandler;
  outNo?: BaseFlowHandler;

  protected override work() {
    const data = NewLoginRunnerData.instance;
    if (!data.selectedArea) return toast('先选一个区服');
    if (data.isLogining) return;
    // Raised only after a server is known; otherwise the early return above would leave later taps
    // without effect.
    data.isLogining = true;
    data.isNewRole = false;
    // Written even if nothing is found: a role left from another server would keep
    // `Hd_NewLoginCreatRole.run` from starting.
    data.useRole = roleIn(data.selectedArea);
    this.passTo(data.useRole ? this.outHave : this.outNo);
  }
}

export class Hd_ShowPanelChooseRole extends LoginStep {
  static override readonly HName = '显示选角页面';

  protected override work() {
    this.when(
      () => !isCodeAsked(),
      () => openPanel('PanelFirstChooseRole'),
    );
  }
}

/** A step into the game, from which an expired session leads back to the login. */
export abstract class EntryStep extends LoginStep {
  outSessionError?: BaseFlowHandler;

  protected sessionExpired() {
    toast('登录过期！');
    PanelManager.hidePanelByKey(PanelNames.PanelFirstChooseRole);
    this.passTo(this.outSessionError);
  }

  /** The player reads why, and the login begins anew. */
  protected refused(code: number, next?: BaseFlowHandler) {
    // Code 7 with a known reason reads "reason(7)", without one "错误:7".
    const reason = reasonOf(code);
    const text = reason ? `${reason}(${code})` : `错误:${code}`;
    this.askPlayer(['提示', text, '确认'], () => this.passTo(next));
  }
}

export class Hd_NewLoginCreatRole extends EntryStep {
  static override readonly HName = '新登录-创建角色';
  outSucceed?: BaseFlowHandler;
  outFailed?: BaseFlowHandler;

  /** One role at a time, and none while one is on its way into the game. */
  override run() {
    if (!this.isWaiting && !NewLoginRunnerData.instance.useRole) super.run();
  }

  protected override work() {
    const data = NewLoginRunnerData.instance;
    // A server picked by the player stays; null or undefined gives way to the recommended one.
    data.selectedArea ??= data.getTuiJianServer();
    const otherWay = { title: '返回登录', go: () => this.passTo(this.outFailed) };
    this.call<{ error: number; roles?: LoginRole[] | null; session?: string }>(
      data.creatRoleApi,
      ({ error, roles, session = data.session }) => {
        if (error === ErrorCode.ErrSessionError) return this.sessionExpired();
        // An attempt whose answer was lost may have made the role.
        if (error === ErrorCode.ErrAreaHasRole) return this.findRole(this.unanswered > 0);
        if (error) return this.refused(error, this.outFailed);
        data.session = session;
        const [role] = roles ?? [];
        // Success without a role in the reply, be the list null or empty: a new login has to
        // supply it.
        if (!role) return this.findRole(true);
        const isFirst = roles?.length === 1;
        trackBusiness(isFirst ? 'GameCharacterCreatedFistTime' : 'GameCharacterCreatedNotFirstTime', {
          roleId: `${role.id}`,
        });
        this.enter(role);
      },
      { otherWay },
    );
  }

  private findRole(isNew: boolean) {
    const data = NewLoginRunnerData.instance;
    this.call<LoginReply>(data.loginApi, (reply) => {
      // A reply with an error isn't stored, but the search still runs; if it finds nothing the
      // player is told `ErrAreaHasRole`, whatever the reply's own error was.
      if (!reply.error) data.storeLogin(reply);
      const role = roleIn(data.selectedArea!);
      if (role) this.enter(role, isNew);
      else this.refused(ErrorCode.ErrAreaHasRole, this.outFailed);
    });
  }

  private enter(useRole: LoginRole, isNewRole = true) {
    // Set before passing on, since a filled `useRole` also makes `run` ignore further triggers.
    Object.assign(NewLoginRunnerData.instance, { useRole, isNewRole });
    this.passTo(this.outSucceed);
  }
}
