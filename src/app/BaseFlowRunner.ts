import { BaseFlowHandler } from './BaseFlowHandler';
import { Hd_Trigger } from './FlowNodes';

/**
 * A flow graph: nodes kept in fields (`h0` starts), wired once by `initRelation()`.
 * Control passes depth first and at once; several nodes may be waiting at the same time.
 */
export class BaseFlowRunner {
  h0?: BaseFlowHandler;
  /** The nodes that can be triggered and broken, in this order. */
  handlerList: BaseFlowHandler[] = [];
  /** Newest first. */
  logList: string[] = [];
  private initialised = false;

  init() {
    if (this.initialised) return;
    this.initialised = true;
    this.initArg();
    // A graph that lists no nodes means all of them, in the order of its fields.
    if (!this.handlerList.length) {
      this.handlerList = Object.values(this).filter((value) => value instanceof BaseFlowHandler);
    }
    this.initRelation();
  }

  /** Sets the nodes' parameters. */
  protected initArg() {}

  /** Wires the exits. */
  protected initRelation() {}

  run() {
    this.init();
    this.passTo(this.h0);
  }

  passTo(node?: BaseFlowHandler) {
    node?.run();
  }

  /** Starts one more path at the trigger node of this name. */
  trig(name: string) {
    this.handlerList.find((node) => node.hName === Hd_Trigger.HName && (node as Hd_Trigger).trggerName === name)?.run();
  }

  /** Makes every running node idle. The graph can be run or triggered again at once. */
  break() {
    for (const node of this.handlerList) node.break();
  }

  /** @contract */
  addLog(text: string) {
    this.logList.unshift(text);
    if (this.logList.length > 300) this.logList.length = 200;
  }
}
