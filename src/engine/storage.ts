import { log } from './log';

/** Fallback where nothing can be stored: private windows, tests. */
const memory = new Map<string, string>();

/** Asks the device, which may refuse everything. */
function device<T>(ask: (storage: Storage) => T) {
  try {
    return ask(globalThis.localStorage);
  } catch {
    return undefined;
  }
}

/** Texts that outlive the page, where the device keeps them. Nothing here stops the game. */
export const storage = {
  get: (key: string): string | null => memory.get(key) ?? device((storage) => storage.getItem(key)) ?? null,

  set(key: string, text: string) {
    const isKept = device((storage) => {
      storage.setItem(key, text);
      return true;
    });
    if (isKept) return void memory.delete(key);
    // Some hosts have no storage at all.
    if (device(Boolean)) log.warn(`"${key}" is kept for this session only`);
    memory.set(key, text);
  },

  remove(key: string) {
    memory.delete(key);
    device((storage) => storage.removeItem(key));
  },

  keys: () => [...new Set([...memory.keys(), ...(device(Object.keys) ?? [])])],
};
