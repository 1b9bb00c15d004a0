import { log } from '../engine';

/** A named operation. There is one instance for the whole process, so its fields last from run to run. */
export class BaseHandler {
  /** @contract */
  static readonly HKey: string = 'BaseHandler';

  run(..._args: never[]): unknown {
    return undefined;
  }

  /** @contract */
  onStop() {}
}

/** Finds handlers by name and makes each on its first run. */
export class BaseHanderIndex {
  readonly handlerMapIns: Record<string, BaseHandler> = {};

  constructor(readonly handlerMap: Record<string, new () => BaseHandler> = {}) {}

  doHandler(name: string, ...args: unknown[]) {
    this.handlerMapIns[name] ??= new this.handlerMap[name]();
    this.handlerMapIns[name].run(...(args as never[]));
  }
}

/**
 * What callers of named handlers see: a subclass has one static `run<Name>` per handler.
 * The index, which knows all handler classes, puts itself into `__index`.
 */
export abstract class BaseHandlerFacade {
  static __index: BaseHanderIndex;

  static doHandler(name: string, ...args: unknown[]) {
    log.info('doHandler', name, ...args);
    this.__index.doHandler(name, ...args);
  }
}
