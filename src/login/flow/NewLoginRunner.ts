/*
 * Describes the login as a graph: the steps are fields, initArg names the triggers, and
 * initRelation ties the exits of each step to the next one. A step picks one of its exits when it
 * is done, so the order of play is found in initRelation and not in the order of the fields. Where
 * a path stops, a trigger fired by name from elsewhere starts the next stretch. Several paths
 * share a step, such as h6 or h31, so a change to its exits touches them all.
 */
import { type BaseFlowHandler, BaseFlowRunner, Hd_Delay, Hd_Start, Hd_To2, Hd_Trigger } from '../../app';
import { NewLoginRunnerTrigNames } from '../../net';
import { Hd_CheckVersion, Hd_JudgeClientVersion } from '../update/steps';
import { Hd_NewLoginPlatform, Hd_NewLoginRegisterr } from './account';
import { Hd_InputUserCode, Hd_JudgePlatform, Hd_NewLoginChangeAccount } from './codes';
import {
  Hd_NewLoginConnectWsServer,
  Hd_NewLoginGameServer,
  Hd_NewReconnect,
  Hd_RefreshClient,
  Hd_ReLoginGameServer,
} from './game';
import { Hd_ChangeLoginCode, Hd_GetLoginCode } from './hostCodes';
import { Hd_LoadChooseRolePackage, Hd_LoadCommonMainPackage, Hd_LoadConfig, Hd_LoadShowLoginPanel } from './loading';
import { Hd_NewLoginCreatRole, Hd_NewLoginHasRoleInServer, Hd_ShowPanelChooseRole } from './roles';
import {
  Hd_NewLoginGetServers,
  Hd_NewLoginRequestNotice,
  Hd_NewLoginShowNotice,
  Hd_NewLoginUpdateLoginPanel,
  Hd_NewLoginUserHasRoles,
} from './servers';

/**
 * Changes the node in place and sets only what is named; other exits stay as they were.
 * Partial<Node> lets the compiler refuse a name that the step's class does not declare.
 */
const wire = <Node extends BaseFlowHandler>(node: Node, exits: Partial<Node>) => Object.assign(node, exits);

/**
 * The way from the first picture into the game, and back to it after every loss. Steps keep their numbers in talk and
 * logs. Paths end where the player or the connection has the next word; their triggers lead on.
 */
export class NewLoginRunner extends BaseFlowRunner {
  // To the login server
  override h0 = new Hd_Start(this);
  h10 = new Hd_LoadShowLoginPanel(this);
  h47 = new Hd_CheckVersion(this);
  h29 = new Hd_LoadConfig(this);
  h1 = new Hd_JudgePlatform(this);
  h2 = new Hd_GetLoginCode(this);
  h3 = new Hd_InputUserCode(this);
  h6 = new Hd_NewLoginPlatform(this);
  h7 = new Hd_NewLoginRegisterr(this);
  h12 = new Hd_NewLoginGetServers(this);
  h46 = new Hd_JudgeClientVersion(this);
  h15 = new Hd_NewLoginUserHasRoles(this);

  // To the login screen, while everything else loads
  h17 = new Hd_NewLoginUpdateLoginPanel(this);
  h18 = new Hd_NewLoginRequestNotice(this);
  h24 = new Hd_To2(this);
  h19 = new Hd_NewLoginShowNotice(this);
  h25 = new Hd_LoadCommonMainPackage(this);
  /**
   * Puts the same question as h15, but after the loading and with other exits, hence a node of its
   * own.
   */
  h26 = new Hd_NewLoginUserHasRoles(this);

  // To a new role
  h21 = new Hd_LoadChooseRolePackage(this);
  h22 = new Hd_ShowPanelChooseRole(this);
  h27 = new Hd_Trigger(this);
  h28 = new Hd_NewLoginCreatRole(this);

  // Into the game
  h11 = new Hd_Trigger(this);
  h30 = new Hd_NewLoginHasRoleInServer(this);
  h31 = new Hd_NewLoginConnectWsServer(this);
  h32 = new Hd_Trigger(this);
  h33 = new Hd_NewLoginGameServer(this);

  // Back into it
  h34 = new Hd_Trigger(this);
  h35 = new Hd_NewReconnect(this);
  h37 = new Hd_Trigger(this);
  h36 = new Hd_ReLoginGameServer(this);
  h39 = new Hd_Delay(this);
  h38 = new Hd_RefreshClient(this);

  // To another account
  h40 = new Hd_Trigger(this);
  /**
   * The same judgement as h1; its own node lets a change of account lead to other steps than a
   * first login.
   */
  h42 = new Hd_JudgePlatform(this);
  h43 = new Hd_NewLoginChangeAccount(this);
  h49 = new Hd_ChangeLoginCode(this);

  // From the choice of a role to the servers
  h52 = new Hd_Trigger(this);

  protected override initArg() {
    const names = NewLoginRunnerTrigNames;
    // These names are what NewLoginRunnerCtrl.trig is called with; changeCode, for one, fires
    // triggerClearCache to reach h40.
    wire(this.h11, { trggerName: names.LoginServer, trggerDesc: '登录游戏服务器' });
    wire(this.h27, { trggerName: names.CreatRole, trggerDesc: '创建角色' });
    wire(this.h32, { trggerName: names.ServerConnected, trggerDesc: '服务器连接成功' });
    wire(this.h34, { trggerName: names.ServerClosed, trggerDesc: '服务器断开' });
    wire(this.h37, { trggerName: names.ServerReConnected, trggerDesc: '重连成功' });
    wire(this.h40, { trggerName: names.triggerClearCache, trggerDesc: '清理缓存' });
    wire(this.h52, { trggerName: names.ShowServers, trggerDesc: '返回选服' });
    this.h39.tm = 300;
  }

  protected override initRelation() {
    wire(this.h0, { outComplete: this.h10 });
    wire(this.h10, { outComplete: this.h47 });
    wire(this.h47, { outComplete: this.h29 });
    wire(this.h29, { outComplete: this.h1 });
    wire(this.h1, { outWeb: this.h3, outWechat: this.h2, outAndroid: this.h2, outIos: this.h2 });
    wire(this.h2, { outSuccess: this.h6 });
    wire(this.h3, { outComplete: this.h6 });
    // An unknown user is registered in h7 and comes back to h6, which then logs in with the new
    // account. A login error goes back to h1, so that the host can give another code.
    wire(this.h6, { outSuccess: this.h12, outNoUser: this.h7, outLoginError: this.h1 });
    wire(this.h7, { outSucceed: this.h6 });
    wire(this.h12, { outSucceed: this.h46, outSessionError: this.h1 });
    wire(this.h46, { outFalse: this.h15 });
    // With a role the path runs h17, h18, h24 and on to the notice and the loading. Without one it
    // goes straight to h25, then by h26 and h21 to the choice of a role.
    wire(this.h15, { outHave: this.h17, outNo: this.h25 });

    wire(this.h17, { outCompleted: this.h18 });
    wire(this.h18, { outSucceed: this.h24 });
    wire(this.h24, { out1: this.h19, out2: this.h25 });
    wire(this.h25, { outComplete: this.h26 });
    // Only outNo is tied: a player who has a role stays at the login screen until h11 is
    // triggered.
    wire(this.h26, { outNo: this.h21 });

    wire(this.h21, { outComplete: this.h22 });
    wire(this.h27, { outComplete: this.h28 });
    // A role just created needs no check by h30, so the path goes directly to the connection.
    wire(this.h28, { outSucceed: this.h31, outFailed: this.h39, outSessionError: this.h1 });

    wire(this.h11, { outComplete: this.h30 });
    wire(this.h30, { outHave: this.h31, outNo: this.h21 });
    // No exit for success is tied here: the ServerConnected trigger, h32, leads on to h33.
    wire(this.h31, { outError: this.h39, outSessionError: this.h1 });
    wire(this.h32, { outComplete: this.h33 });

    wire(this.h34, { outComplete: this.h35 });
    // A restored connection logs in through h36, where a first one takes h33.
    wire(this.h37, { outComplete: this.h36 });
    wire(this.h39, { outComplete: this.h38 });

    wire(this.h40, { outComplete: this.h42 });
    // Differs from h1 in three exits: the web goes to h43 instead of h3, Android and iOS to h49
    // instead of h2. All of them meet again at h6.
    wire(this.h42, { outWeb: this.h43, outWechat: this.h2, outAndroid: this.h49, outIos: this.h49 });
    wire(this.h49, { outSuccess: this.h6 });
    wire(this.h43, { outComplete: this.h6 });

    // Enters behind the account and server list steps, which are not repeated.
    wire(this.h52, { outComplete: this.h17 });
  }

  /** Begins anew: what an earlier run still waits for is forgotten. */
  override run() {
    // Has to come before super.run(): a break after it could end what the new run has just begun
    // to wait for.
    this.break();
    super.run();
  }
}
