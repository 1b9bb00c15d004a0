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
    // There is nobody else who would hear of it.
    const event = { type, stopPropagation() {}, ...details };
    for (const listener of [...(this.listeners.get(type) ?? [])]) listener(event);
  }
}
