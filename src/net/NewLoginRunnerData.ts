import { App } from '../app';
import { wechat } from '../engine';
import { LoginRoot } from './LoginRoot';

/** A server that players choose. */
export interface Area {
  id: number;
  name: string;
  /** Page of the state's badge; 2 and 3: no new roles. */
  state: number;
  /** The tab that it stands under. */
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

/** What the login server says to "/login". */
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

/** What this login has settled: where the servers are, who the player is, and which role is in use. */
export class NewLoginRunnerData extends LoginRoot {
  static instance = new NewLoginRunnerData();

  /** By which the host knows the player. */
  loginCode?: string;
  loginPsw = '';
  /** What the host wants sent along with code and password. */
  loginExtras: Record<string, string> = {};
  /** What the login server knows the account by, until it expires. */
  session?: string;
  openid?: string;
  uid?: number;
  isWhite = false;
  closed = false;
  cooling = false;
  /** 2: maintenance. */
  serverState?: number;
  /** Lowest version that the login server lets in. */
  minVersion = '';

  areas: Area[] = [];
  roles: LoginRole[] = [];
  roleNum = 0;
  notice?: Notice | null;
  selectedArea?: Area | null;
  newRoleChooseType?: string;

  /** Goes into every request to the game server. */
  useRole?: LoginRole;
  /**
   * The game server of the role in use. It is there from the entry into the game until the account changes:
   * without it nothing connects, and no loss of the connection matters.
   */
  loginServer?: { id: number; url?: string };
  /** An entry is under way, so that another tap does nothing. */
  isLogining = false;
  /** The packages of all screens are there. */
  resLoaded = false;
  /** The home screen has been entered with this account. */
  isMainEntered = false;
  /** The role in use was made a moment ago: its game begins with the prologue. */
  isNewRole = false;
  /** Somebody else uses the role now, or nobody may: do not take it back. */
  isLoginByOther = false;

  /** When the connection was lost, by `clock.ticks()`; -1 while all is well. */
  reconnectStartTm = -1;
  reconnectCount = 0;

  // The calls of the login server, ready to be asked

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

  /** Takes in who the player is. */
  storeLogin(reply: LoginReply) {
    const { session, openid, uid, state } = reply;
    // Many servers write empty lists as null.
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

  /** Forgets the outage: the game answers again. */
  reconnected() {
    this.reconnectStartTm = -1;
    this.reconnectCount = 0;
  }

  leaveAccount() {
    this.notice = null;
    this.useRole = undefined;
    this.isLogining = this.isMainEntered = this.isNewRole = this.isLoginByOther = false;
    this.reconnected();
  }
}
