import { App } from '../app';
import { DataLocal } from '../data';
import { log, timer } from '../engine';
import {
  ErrorCode,
  GameServerSenderNew,
  GameWebScocket,
  type LoginReply,
  type LoginRole,
  NewLoginRunnerData,
  netEvents,
} from '../net';
import { HttpRequest } from '../net/HttpRequest';

/** Ms in which a role must be in the game. */
const patience = 10_000;

type UseRoleReply = { error: number; server?: { id: number }; roleId?: number };

/** Ends the wait of a role that is still on its way into the game. */
let stopWaiting = () => {};

/** Leaves the game without a screen: the next login finds nothing of this one. */
export function leaveGame() {
  stopWaiting();
  const data = NewLoginRunnerData.instance;
  Object.assign(data, { selectedArea: null, notice: null, loginServer: undefined });
  data.reconnected();
  GameWebScocket.connectedCount = 0;
  GameServerSenderNew.disconnectGameServer();
}

/** Asks who this account is. */
export function askLogin(account: string, onReply: (reply: LoginReply) => void, onFailed: () => void) {
  DataLocal.clear();
  leaveGame();
  const data = NewLoginRunnerData.instance;
  data.loginCode = account;
  HttpRequest.get(data.loginApi, onReply, onFailed);
}

export const roleOn = (serverId: number, { roles }: LoginReply) =>
  roles?.find(({ server }) => Number(server) === Number(serverId));

/** Opens the line to the game for a server that the login server has named; ends with the player's state, or without. */
export function connect({ server, roleId }: UseRoleReply, done: (isIn: boolean) => void) {
  NewLoginRunnerData.instance.loginServer = server;
  Object.assign(App, { loginServerId: server?.id, useRoleId: roleId });
  const end = (isIn: boolean) => {
    stopWaiting();
    done(isIn);
  };
  const entered = () => end(true);
  const limit = timer.once(patience, () => end(false));
  stopWaiting = () => {
    timer.cancel(limit);
    netEvents.off('loginData', entered);
  };
  netEvents.on('loginData', entered);
  GameServerSenderNew.connectGameServer();
}

/** Logs a role of an account into the game by script. */
export class PlatformWebToolLogin {
  static instance?: PlatformWebToolLogin;
  static onCompleted = () => {};
  static onFailed = () => {};

  static login(account: string, serverId: number, onCompleted = () => {}, onFailed = () => {}) {
    PlatformWebToolLogin.instance ??= new PlatformWebToolLogin();
    Object.assign(PlatformWebToolLogin, { onCompleted, onFailed });
    PlatformWebToolLogin.instance.login(account, serverId);
  }

  static logout() {
    if (PlatformWebToolLogin.instance) leaveGame();
  }

  private login(account: string, serverId: number) {
    const loggedIn = (reply: LoginReply) => {
      if (reply.error !== ErrorCode.Success) return this.fail('登录失败,中断');
      const role = roleOn(serverId, reply);
      if (!role) return this.fail('账号(', account, '),在区服(', serverId, ')下不存在角色,中断');
      NewLoginRunnerData.instance.storeLogin(reply);
      this.enter(role);
    };
    askLogin(account, loggedIn, () => this.fail('登录错误,中断'));
  }

  private enter(role: LoginRole) {
    const data = NewLoginRunnerData.instance;
    data.useRole = role;
    const ready = (reply: UseRoleReply) => {
      if (reply.error !== ErrorCode.Success) return this.fail('角色不存在（请先使用工具创建角色），中断');
      log.info('连接服务器中...');
      connect(reply, (isIn) => {
        if (!isIn) return this.fail('连接服务器失败，中断');
        log.warn('连接服务器成功');
        PlatformWebToolLogin.onCompleted();
      });
    };
    const missed = () => log.warn('账号创建-请求失败');
    HttpRequest.get(data.useRoleApi, ready, () => this.fail(`账号创建-使用角色失败(${Date.now()})，中断`), missed, 2);
  }

  private fail(...reason: unknown[]) {
    log.warn(...reason);
    PlatformWebToolLogin.onFailed();
  }
}
