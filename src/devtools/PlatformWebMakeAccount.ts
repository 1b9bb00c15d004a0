/*
 * Takes a list of accounts through login, registration, role creation and entry into the game,
 * lifts the roles that get in with `to25`, and prints a table at the end. Accounts start one after
 * another on timers, since login data and the connection to the game are shared by all of them.
 * Each step hands over to the next through a callback, and a step that fails logs this and ends
 * the chain for its account alone. Session, area and role are written to `NewLoginRunnerData`
 * before the address of the next request is read from it.
 */
import { Datas } from '../data';
import { log, random, timer } from '../engine';
import { type Area, ErrorCode, type LoginReply, type LoginRole, NewLoginRunnerData } from '../net';
import { HttpRequest } from '../net/HttpRequest';
import { to25 } from './boost';
import { askLogin, connect, leaveGame, roleOn } from './PlatformWebToolLogin';

/** Ms that one account has before the next one begins. */
const pause = 5000;

type WithToken = (session: string) => void;
type WithRole = (role: LoginRole, session: string) => void;

/** Makes accounts with roles that have come far. */
export class PlatformWebMakeAccount {
  /** The roles of the running batch. */
  infoList: { serverId: number; account: string; name: string }[] = [];

  makeAccountList(...accounts: [account: string, serverId: number][]) {
    this.infoList = [];
    for (const [i, [account, serverId]] of accounts.entries()) {
      // Two accounts start at 0 and 5000 ms. The next login leaves the game first, so an account
      // still waiting for its entry by then is dropped, and its callback never runs.
      timer.once(i * pause, () => {
        log.warn('账号创建-开始创建账号', account, serverId);
        this.makeAccount(account, serverId);
      });
    }
    // The last account has 7 s instead of 5: with two accounts the table comes at 2 * 5000 + 2000
    // = 12000 ms.
    timer.once(accounts.length * pause + 2000, () => {
      leaveGame();
      log.warn('账号创建-全部创建完成:');
      const rows = this.infoList.map(({ serverId, account, name }) => [serverId, account, name]);
      log.warn([['区服', '账号', '名字'], ...rows].map((row) => row.join('\t')).join('\n'));
    });
  }

  makeAccount(account: string, serverId: number) {
    const data = NewLoginRunnerData.instance;
    const enter: WithRole = (role, session) => {
      const info = { serverId, account, name: `${role.id}` };
      // The list holds the object itself, so a name filled in later still reaches the table.
      // Without entry into the game the role id stays as the name.
      this.infoList.push(info);
      this.connectServer(session, role, () => {
        info.name = Datas.roleBase?.name ?? info.name;
        log.warn('开始to25');
        to25();
      });
    };
    const make: WithToken = (session) => this.createRole(session, serverId, random() < 0.5 ? 1 : 2, enter);

    const loggedIn = (reply: LoginReply) => {
      // This one error leads on to registration, so it must be caught before the general check
      // below ends the chain.
      if (reply.error === ErrorCode.ErrAuthUserNotFound) {
        log.warn('账号创建-无账号，开始创建');
        return this.createAccount(account, make);
      }
      if (reply.error !== ErrorCode.Success) return log.warn('账号创建-未处理返回码', reply.error);
      data.storeLogin(reply);
      const role = roleOn(serverId, reply);
      if (!role) return make(reply.session!);
      log.warn('账号创建-角色已存在', role);
      enter(role, reply.session!);
    };
    askLogin(account, loggedIn, () => log.warn('账号创建-登录失败'));
  }

  createAccount(account: string, callback: WithToken) {
    const data = NewLoginRunnerData.instance;
    data.loginCode = account;
    const failed = (reply?: LoginReply) => log.warn('账号创建-注册失败', reply);
    const registered = (reply: LoginReply) => (reply.error ? failed(reply) : callback(reply.session!));
    HttpRequest.get(data.registerApi, registered, failed);
  }

  createRole(session: string, serverId: number, skin = 2, callback: WithRole = () => {}) {
    const data = NewLoginRunnerData.instance;
    Object.assign(data, { session, selectedArea: { id: serverId } as Area, newRoleChooseType: `${skin}` });
    const created = (reply: LoginReply) => {
      if (reply.error === ErrorCode.ErrSessionError) return log.warn('账号创建-登录过期！');
      if (reply.error !== ErrorCode.Success || !reply.roles?.length) return log.warn('账号创建-创建角色失败！');
      // A session in the reply takes the place of the one handed in.
      data.session = reply.session ?? session;
      data.roles = reply.roles;
      callback(reply.roles[0], data.session);
    };
    HttpRequest.get(data.creatRoleApi, created, () => log.warn('账号创建-失败！'));
  }

  connectServer(session: string, role: LoginRole, callback = () => {}) {
    const data = NewLoginRunnerData.instance;
    Object.assign(data, { session, useRole: role });
    const ready = (reply: Parameters<typeof connect>[0]) => {
      if (reply.error === ErrorCode.ErrSessionError) return log.warn('账号创建-使用角色-登录过期！');
      if (reply.error !== ErrorCode.Success) return log.warn('账号创建-使用角色-错误！');
      log.warn('账号创建-开始连接服务器');
      // When the wait runs out `isIn` is false and the chain ends here, so the callback can rely
      // on a role that is in the game.
      connect(reply, (isIn) => isIn && callback());
    };
    HttpRequest.get(
      data.useRoleApi,
      ready,
      () => log.warn(`账号创建-使用角色失败(${Date.now()})`),
      ({ readyState, status, statusText }) => log.error('账号创建-请求失败', readyState, status, statusText),
      600,
    );
  }
}
