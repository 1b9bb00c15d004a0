type Listener = (event: { type: string }) => void;

/** What a page's objects have to subscribe to them. */
export class Listeners {
  private readonly listeners = new Map<string, Set<Listener>>();

  readonly addEventListener = (type: string, listener: Listener) => {
    this.listeners.set(type, (this.listeners.get(type) ?? new Set()).add(listener));
  };

  readonly removeEventListener = (type: string, listener: Listener) => {
    this.listeners.get(type)?.delete(listener);
  };

  tell(type: string, details: object = {}) {
    for (const listener of [...(this.listeners.get(type) ?? [])]) listener({ type, ...details });
  }
}
