import type { BaseFlowHandler } from '../../app';
import { Config } from '../../config';
import { clock, timer } from '../../engine';
import { type Area, ErrorCode, errorText, NewLoginRunnerData, type Notice } from '../../net';
import { HttpRequest } from '../../net/HttpRequest';
import { accountChangeWatch } from '../accountChange';
import { LoginStep } from './LoginStep';
import { loginScreen } from './screens';

const day = 86400;
/** States of servers and of the whole login. */
const maintenance = 2;
const full = 3;

export class Hd_NewLoginGetServers extends LoginStep {
  static override readonly HName = '新登录-获取服务器列表';
  outSucceed?: BaseFlowHandler;
  outSessionError?: BaseFlowHandler;

  protected override work() {
    const data = NewLoginRunnerData.instance;
    this.call<{ error: number; areas?: Area[] | null }>(data.getServersApi, ({ error, areas }) => {
      if (error === ErrorCode.ErrSessionError) {
        return this.askPlayer(['提示', '登录已过期，请重新登录', '重新登录'], () => this.passTo(this.outSessionError));
      }
      if (error) return this.fail(errorText(error));
      data.areas = areas ?? [];
      accountChangeWatch.end();
      if (data.areas.length || data.serverState === maintenance) this.passTo(this.outSucceed);
      else this.fail('暂时没有可进入的服务器，请稍后再试');
    });
  }
}

/**
 * Decides between the login screen ("have") and a new role on the recommended server ("no"): for new players, and for
 * those who have been away for long and have none there.
 */
export class Hd_NewLoginUserHasRoles extends LoginStep {
  static override readonly HName = '新登录-判断是否有角色';
  outHave?: BaseFlowHandler;
  outNo?: BaseFlowHandler;

  protected override work() {
    const data = NewLoginRunnerData.instance;
    const { roles, serverState, selectedArea } = data;
    const recommended = data.getTuiJianServer();
    const isClosed = serverState === maintenance || [maintenance, full].includes(recommended?.state ?? full);
    const isAtHome = roles.some(({ server }) => server === recommended?.id);
    const lastLogin = Math.max(0, ...roles.map(({ lastLogin = 0 }) => lastLogin));
    const daysAway = Math.floor((clock.now() / 1000 - lastLogin) / day);
    const wasHereLately = daysAway <= Config.Data.ConstClient.lastTimeExceedToNewServer;
    // Whoever has seen the login screen already chooses there.
    const hasChoice = roles.length > 0 && (wasHereLately || selectedArea);
    if (isClosed || isAtHome || hasChoice) return this.passTo(this.outHave);
    if (!roles.length) data.selectedArea = null;
    this.passTo(this.outNo);
  }
}

export class Hd_NewLoginUpdateLoginPanel extends LoginStep {
  static override readonly HName = '新登录-更新登录界面';
  outCompleted?: BaseFlowHandler;

  protected override work() {
    loginScreen()?.newLoginUpdate();
    this.passTo(this.outCompleted);
  }
}

/** Nobody waits longer for the notice, in ms. */
const patience = 8000;

/** Without an answer the login goes on with an empty one. */
export class Hd_NewLoginRequestNotice extends LoginStep {
  static override readonly HName = '新登录-请求公告数据';
  outSucceed?: BaseFlowHandler;

  protected override work() {
    const data = NewLoginRunnerData.instance;
    const goOn = this.hear((reply?: Notice & { error?: number }) => {
      data.notice = !reply || reply.error ? {} : reply;
      this.passTo(this.outSucceed);
    });
    HttpRequest.get(data.getNoticeApi, goOn, goOn, undefined, 1);
    timer.once(patience, goOn);
  }
}

export class Hd_NewLoginShowNotice extends LoginStep {
  static override readonly HName = '新登录-展示公告';

  protected override work() {
    NewLoginRunnerData.instance.isLogining = false;
    loginScreen()?.showNotice();
  }
}
