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

/** What this login has settled: where the servers are, who the player is, and which role is in use. */
export class NewLoginRunnerData {
  static instance = new NewLoginRunnerData();

  /** Root of the login server, without a "/" at its end. */
  loginApiRoot?: string;
  loginCode?: string;
  loginPsw = '';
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
  /** Somebody else uses the role now: do not take it back. */
  isLoginByOther = false;

  /** When the connection was lost, in ms; -1 while all is well. */
  reconnectStartTm = -1;
  reconnectCount = 0;

  /** Forgets the outage: the game answers again. */
  reconnected() {
    this.reconnectStartTm = -1;
    this.reconnectCount = 0;
  }

  leaveAccount() {
    this.notice = null;
    this.isLogining = this.isMainEntered = this.isNewRole = this.isLoginByOther = false;
    this.reconnected();
  }
}
