import type { BaseFlowRunner } from './BaseFlowRunner';

/**
 * The door to a graph: one static class per graph holds its only runner, made on first use.
 * The graph hands in `create`, so that its nodes can reach the door without importing the graph.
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
