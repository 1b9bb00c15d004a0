import { App, BaseFlowHandler } from '../../app';
import { runAccountChange } from '../../data';
import { clock, log } from '../../engine';
import { ErrorCode, GameServerSenderNew, NewLoginRunnerData, NewServerMsgRunnerCtrl } from '../../net';
import { ProtoData } from '../../proto';
import { madePanel, PanelManager, PanelNames } from '../../ui';
import { askPlayer } from '../askPlayer';
import { EntryStep } from './roles';
import { showOutage } from './screens';

/** Finds the game server of the role, and opens the line to it. */
export class Hd_NewLoginConnectWsServer extends EntryStep {
  static override readonly HName = '新登录-连接webscoket服务器';
  outError?: BaseFlowHandler;

  protected override work() {
    const data = NewLoginRunnerData.instance;
    const otherWay = { title: '返回登录', go: () => this.passTo(this.outError) };
    this.call<{ error: number; server?: { id: number }; roleId?: number }>(
      data.useRoleApi,
      ({ error, server, roleId }) => {
        if (error === ErrorCode.ErrSessionError) return this.sessionExpired();
        if (error || !server) return this.refused(error, this.outError);
        Object.assign(App, { loginServerId: server.id, useRoleId: roleId });
        // The screens may still be loading.
        this.when(
          () => data.resLoaded,
          () => {
            data.loginServer = server;
            NewServerMsgRunnerCtrl.runInstance();
            GameServerSenderNew.connectGameServer();
          },
        );
      },
      { otherWay, retries: 600 },
    );
  }
}

/** Takes up the role on an open line. */
const logIn = (resession = '') => GameServerSenderNew.login(NewLoginRunnerData.instance.session, '', resession);

export class Hd_NewLoginGameServer extends BaseFlowHandler {
  static override readonly HName = '新登录-登录游戏服务器';

  override run() {
    logIn();
  }
}

/** After an outage the server knows the role again by its last session. */
export class Hd_ReLoginGameServer extends BaseFlowHandler {
  static override readonly HName = '重登游戏服务器';

  override run() {
    logIn(ProtoData.instance.login?.main?.session);
  }
}

/** An outage is given up only after so long and so many attempts. */
const patience = 10;
const mostAttempts = 3;

/** Brings a lost connection back. Each failed attempt leads here again. */
export class Hd_NewReconnect extends BaseFlowHandler {
  static override readonly HName = '重连游戏服务器';

  override run() {
    const data = NewLoginRunnerData.instance;
    if (data.isLoginByOther) return log.info('其它地方登录');
    if (data.reconnectStartTm < 1) {
      log.info('初次重连');
      data.disconnected();
      if (data.resLoaded) showOutage(data.reconnectStartTm, patience);
    }
    madePanel('PanelLoading')?.setToTop();
    const seconds = Math.floor((clock.ticks() - data.reconnectStartTm) / 1000);
    if (++data.reconnectCount > mostAttempts && seconds >= patience) {
      PanelManager.disposePanelByKey(PanelNames.PanelLoading);
      askPlayer(['提示', '重连超时', '确认', '取消'], () => runAccountChange(false));
      return;
    }
    log.info('进行重连', seconds, data.reconnectCount);
    GameServerSenderNew.connectGameServer();
  }
}

/** Starts over from the first step, with nothing left of this attempt. */
export class Hd_RefreshClient extends BaseFlowHandler {
  static override readonly HName = '刷新客户端-其它原因';

  override run() {
    runAccountChange(true);
  }
}
