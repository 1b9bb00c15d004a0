import { BaseFlowCtrl } from '../app';

/** The door to the login flow, which the connection and the screens steer by its triggers. */
export class NewLoginRunnerCtrl extends BaseFlowCtrl {}

export const NewLoginRunnerTrigNames = {
  /** Into the game on the chosen server. */
  LoginServer: 'LoginServer',
  CreatRole: 'CreatRole',
  /** To the login screen, for who was led past it. */
  ShowServers: 'ShowServers',
  /** The connection opened for the first time since the start or the last change of account. */
  ServerConnected: 'ServerConnected',
  ServerReConnected: 'ServerReConnected',
  /** The connection is lost and wanted back. */
  ServerClosed: 'ServerClosed',
  /** Another login code. */
  triggerClearCache: 'triggerClearCache',
} as const;
