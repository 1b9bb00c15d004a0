import { log, timer } from '../engine';
import { BaseFlowHandler } from './BaseFlowHandler';

/** The first node of every graph. */
export class Hd_Start extends BaseFlowHandler {
  static override readonly HName = '启动';
  outComplete?: BaseFlowHandler;

  override run() {
    this.passTo(this.outComplete);
  }
}

export class Hd_Delay extends BaseFlowHandler {
  static override readonly HName = '延时';
  /** Milliseconds. */
  tm = 0;
  outComplete?: BaseFlowHandler;
  private pending = 0;

  override run() {
    timer.cancel(this.pending);
    this.pending = timer.once(this.tm, () => this.passTo(this.outComplete));
  }

  protected override onBreak() {
    timer.cancel(this.pending);
  }
}

/** @contract */
export class Hd_Log extends BaseFlowHandler {
  static override readonly HName = '日志';
  msg = '';
  outComplete?: BaseFlowHandler;

  override run() {
    log.info(this.msg);
    this.passTo(this.outComplete);
  }
}

export class Hd_To2 extends BaseFlowHandler {
  static override readonly HName = '1分2';
  out1?: BaseFlowHandler;
  out2?: BaseFlowHandler;

  override run() {
    this.passTo(this.out1);
    this.passTo(this.out2);
  }
}

/** @contract */
export class Hd_To3 extends BaseFlowHandler {
  static override readonly HName = '1分3';
  out1?: BaseFlowHandler;
  out2?: BaseFlowHandler;
  out3?: BaseFlowHandler;

  override run() {
    this.passTo(this.out1);
    this.passTo(this.out2);
    this.passTo(this.out3);
  }
}

/** Lets an event from outside into the graph: `runner.trig(name)` starts a path here. */
export class Hd_Trigger extends BaseFlowHandler {
  // biome-ignore lint/suspicious/noTemplateCurlyInString: the display name is written like this
  static override readonly HName = '${Hd_Trigger}';
  trggerName = '';
  trggerDesc = '';
  outComplete?: BaseFlowHandler;

  override run() {
    this.passTo(this.outComplete);
  }
}
