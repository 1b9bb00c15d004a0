import { log } from './log';

// biome-ignore lint/suspicious/noExplicitAny: a bus without a table of its events takes every argument
type AnyArgs = any[];

interface Listener {
  callback: (...args: AnyArgs) => void;
  owner: object | undefined;
  once: boolean;
  live: boolean;
}

/**
 * An event emitter: synchronous, in order of subscription. Subscribing the same name, callback and owner again has no
 * effect.
 */
export class EventBus<Events extends { [name in keyof Events]: unknown[] } = Record<string, AnyArgs>> {
  private readonly listeners = new Map<keyof Events, readonly Listener[]>();

  on<Name extends keyof Events>(name: Name, callback: (...args: Events[Name]) => void, owner?: object) {
    this.add(name, callback, owner, false);
  }

  /** The listener is taken off before it is called, so it may subscribe again from inside. */
  once<Name extends keyof Events>(name: Name, callback: (...args: Events[Name]) => void, owner?: object) {
    this.add(name, callback, owner, true);
  }

  off<Name extends keyof Events>(name: Name, callback: (...args: Events[Name]) => void, owner?: object) {
    const listener = this.find(name, callback, owner);
    if (listener) this.remove(name, listener);
  }

  emit<Name extends keyof Events>(name: Name, ...args: Events[Name]) {
    // The lists are replaced and never changed, so this one stays as it is during the emission.
    for (const listener of this.listeners.get(name) ?? []) {
      if (!listener.live) continue;
      if (listener.once) this.remove(name, listener);
      try {
        listener.callback.apply(listener.owner, args);
      } catch (error) {
        log.error(`A listener of "${String(name)}" failed:`, error);
      }
    }
  }

  hasEventListener(name: keyof Events) {
    return this.listeners.has(name);
  }

  /** Takes off the listeners of one event, or all. */
  clear(name?: keyof Events) {
    for (const each of name === undefined ? [...this.listeners.keys()] : [name]) {
      for (const listener of this.listeners.get(each) ?? []) this.remove(each, listener);
    }
  }

  protected add(name: keyof Events, callback: Listener['callback'], owner: object | undefined, once: boolean) {
    const known = this.find(name, callback, owner);
    if (known) known.once &&= once;
    else this.listeners.set(name, [...(this.listeners.get(name) ?? []), { callback, owner, once, live: true }]);
  }

  private find(name: keyof Events, callback: Listener['callback'], owner: object | undefined) {
    return this.listeners.get(name)?.find((listener) => listener.callback === callback && listener.owner === owner);
  }

  private remove(name: keyof Events, listener: Listener) {
    listener.live = false;
    const rest = this.listeners.get(name)?.filter((other) => other !== listener);
    if (rest?.length) this.listeners.set(name, rest);
    else this.listeners.delete(name);
  }
}
