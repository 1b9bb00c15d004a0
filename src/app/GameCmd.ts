import { EventBus } from '../engine';

type CmdListener = (arg: unknown) => void;

/** Named commands from one feature to another. */
export class GameCmd {
  static readonly cmdTarget = new EventBus();

  static readonly cmd_lockPanelCuZhiCtrl = 'cmd_lockPanelCuZhiCtrl';
  static readonly cmd_unlockPanelCuZhiCtrl = 'cmd_unlockPanelCuZhiCtrl';

  static on(cmd: string, callback: CmdListener, owner?: object) {
    this.cmdTarget.on(cmd, callback, owner);
  }

  /** @contract */
  static once(cmd: string, callback: CmdListener, owner?: object) {
    this.cmdTarget.once(cmd, callback, owner);
  }

  static off(cmd: string, callback: CmdListener, owner?: object) {
    this.cmdTarget.off(cmd, callback, owner);
  }

  static emit(cmd: string, arg: unknown = null) {
    this.cmdTarget.emit(cmd, arg);
  }
}

/** @contract */
export function DoGameCmd(cmd: string) {
  GameCmd.emit(cmd);
}
