import { App } from '../app';
import { clock, wechat } from '../engine';
import { LoginRoot } from './LoginRoot';

/** A connection that is lost within this time after the login, in ms, has not ended the outage. */
const shortest = 4000;

/** A server area in the list for players. */
export interface Area {
  id: number;
  name: string;
  /** Index of the state's badge; 2 and 3: no new roles. */
  state: number;
  /** Its tab in the list. */
  group: string;
  isShow: boolean;
  recommend: boolean;
  /** Larger is newer. */
  time: number;
}

export interface LoginRole {
  id: number;
  /** Id of its area. */
  server: number;
  /** Seconds. */
  lastlogin?: number;
  lastLogin?: number;
  level?: number;
  closed?: boolean;
  cooling?: boolean;
}

export interface Notice {
  title?: string;
  content?: string;
}

/** Reply of the login server to "/login". */
export interface LoginReply {
  /** `ErrorCode`. */
  error: number;
  session?: string;
  openid?: string;
  uid?: number;
  in_white_list?: boolean;
  client_version?: string;
  closed?: boolean;
  cooling?: boolean;
  roles?: LoginRole[] | null;
  state?: number;
}

/** State of the login: servers, account, roles, and the role in use. */
export class NewLoginRunnerData extends LoginRoot {
  static instance = new NewLoginRunnerData();

  /** Account name or token from the platform. */
  loginCode?: string;
  loginPsw = '';
  /** Further parameters that the platform needs for the login. */
  loginExtras: Record<string, string> = {};
  /** Session token of the login server. */
  session?: string;
  /** @contract */
  openid?: string;
  uid?: number;
  isWhite = false;
  closed = false;
  cooling = false;
  /** 2: maintenance. */
  serverState?: number;
  /** Lowest client version that the login server accepts. */
  minVersion = '';

  areas: Area[] = [];
  roles: LoginRole[] = [];
  roleNum = 0;
  notice?: Notice | null;
  selectedArea?: Area | null;
  newRoleChooseType?: string;

  /** The role in use; its id is part of every request to the game server. */
  useRole?: LoginRole;
  /**
   * The game server of the role in use. Set from the entry into the game until the account changes; without it there is
   * no connect and no reconnect.
   */
  loginServer?: { id: number; url?: string };
  /** The role is entering the game; further taps are ignored. */
  isLogining = false;
  /** The packages of all screens are loaded. */
  resLoaded = false;
  /** The home screen has been shown with this account. */
  isMainEntered = false;
  /** The role in use was just created: the game starts with the prologue. */
  isNewRole = false;
  /** The role is in use on another device, or banned: no reconnect. */
  isLoginByOther = false;

  /** Start of the outage by `clock.ticks()`; -1 while connected. */
  reconnectStartTm = -1;
  reconnectCount = 0;
  /** The previous outage; `end` is the time of the login that ended it. */
  private lastOutage = { start: 0, count: 0, end: Number.NEGATIVE_INFINITY };

  // URLs of the login server's API

  get loginApi() {
    return this.address('login', this.account);
  }
  get registerApi() {
    return this.address('register', this.account);
  }
  get getServersApi() {
    return this.address('areas', { session: this.session, id: this.uid });
  }
  get getNoticeApi() {
    return this.address('getNotice', { session: this.session, id: this.uid });
  }
  get creatRoleApi() {
    const { session, selectedArea, newRoleChooseType: skin } = this;
    return this.address('newrole', { session, name: '', type: 1, server: selectedArea?.id, skin });
  }
  get useRoleApi() {
    return this.address('userole', { session: this.session, id: this.useRole?.id });
  }

  private get account() {
    const { loginCode: name, loginPsw: passwd, loginExtras } = this;
    const appid = wechat()?.getAccountInfoSync().miniProgram.appId;
    return { channel: App.platform, name, passwd, ...loginExtras, ...(appid && { appid }) };
  }

  private address(call: string, values: Record<string, string | number | undefined>) {
    this.updateVerSerOnGetVersion();
    const query = Object.entries(values).map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`);
    return `${this.loginApiRoot}/${call}?${query.join('&')}`;
  }

  /** Stores the reply to the login. */
  storeLogin(reply: LoginReply) {
    const { session, openid, uid, state } = reply;
    // Many servers send an empty list as null.
    const roles = reply.roles ?? [];
    for (const role of roles) role.lastLogin ??= role.lastlogin;
    Object.assign(this, { session, openid, uid, roles, roleNum: roles.length, serverState: state });
    this.isWhite = !!reply.in_white_list;
    this.minVersion = `${reply.client_version ?? ''}`;
    this.closed = !!reply.closed || roles.some((role) => role.closed);
    this.cooling = !!reply.cooling || roles.some((role) => role.cooling);
  }

  /** The server for new players: the newest of the recommended ones. Sorts `areas`. */
  getTuiJianServer(): Area | undefined {
    this.areas.sort((a, b) => Number(!!b.recommend) - Number(!!a.recommend) || b.time - a.time || b.id - a.id);
    return this.areas[0];
  }

  /** Starts an outage, or resumes the previous one when the new connection has been lost at once. */
  disconnected() {
    const { start, count, end } = this.lastOutage;
    const now = clock.ticks();
    const isSame = now - end < shortest;
    this.reconnectStartTm = isSame ? start : now;
    this.reconnectCount = isSame ? count : 0;
  }

  /** Ends the outage. */
  reconnected() {
    if (this.reconnectStartTm > 0)
      this.lastOutage = { start: this.reconnectStartTm, count: this.reconnectCount, end: clock.ticks() };
    this.reconnectStartTm = -1;
    this.reconnectCount = 0;
  }

  leaveAccount() {
    this.notice = null;
    this.useRole = undefined;
    this.isLogining = this.isMainEntered = this.isNewRole = this.isLoginByOther = false;
    this.reconnected();
    this.lastOutage.end = Number.NEGATIVE_INFINITY;
  }
}
