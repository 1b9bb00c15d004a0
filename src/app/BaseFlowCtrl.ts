import type { BaseFlowRunner } from './BaseFlowRunner';

/**
 * Access to a flow graph: one static class per graph holds its only runner, which is made on first use. The graph sets
 * `create`, so that its nodes can use this class without importing the graph.
 */
export abstract class BaseFlowCtrl {
  static create: () => BaseFlowRunner;
  private static runner?: BaseFlowRunner;

  static get instance(): BaseFlowRunner {
    this.runner ??= this.create();
    return this.runner;
  }

  static runInstance() {
    this.instance.run();
  }

  static trig(name: string) {
    this.instance.trig(name);
  }
}
