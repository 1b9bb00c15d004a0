import { BaseFlowCtrl } from '../app';

/** Interface of the login flow: the connection and the screens control it by triggers. */
export class NewLoginRunnerCtrl extends BaseFlowCtrl {}

export const NewLoginRunnerTrigNames = {
  /** Enter the game on the chosen server. */
  LoginServer: 'LoginServer',
  CreatRole: 'CreatRole',
  /** Show the login screen, which an automatic login has skipped. */
  ShowServers: 'ShowServers',
  /** First connect since the start or the last change of account. */
  ServerConnected: 'ServerConnected',
  ServerReConnected: 'ServerReConnected',
  /** The connection is lost and should be restored. */
  ServerClosed: 'ServerClosed',
  /** Log in with another login code. */
  triggerClearCache: 'triggerClearCache',
} as const;
