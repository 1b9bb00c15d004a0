import { clock, log } from '../engine';
import type { BaseFlowRunner } from './BaseFlowRunner';

/**
 * One step of a flow graph. A node does its work in `run()` and hands control to one of its exits with `passTo`,
 * at once or when its timer, animation or server reply is done. Exits are fields that hold another node or nothing.
 */
export class BaseFlowHandler {
  /** Display name in the pass log. */
  static readonly HName: string = '';

  /** The node that passed control to this one last. */
  preHandler?: BaseFlowHandler;
  /** True from being passed to until passing on or being broken. */
  runing = false;
  readonly hName: string;

  constructor(
    readonly runner: BaseFlowRunner,
    hName?: string,
  ) {
    this.hName = hName ?? (this.constructor as typeof BaseFlowHandler).HName;
  }

  run() {}

  passTo(next?: BaseFlowHandler | null) {
    this.runing = false;
    log.info(`Pass:[${clock.now()}]${this.hName} → ${next ? next.hName : '无'}`);
    if (!next) return;
    next.preHandler = this;
    next.runing = true;
    this.runner.passTo(next);
  }

  break() {
    if (!this.runing) return;
    this.runing = false;
    this.onBreak();
  }

  /** Ends what the node waits for, so that it does not pass on after a break. */
  protected onBreak() {}
}
