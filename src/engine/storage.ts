import { log } from './log';

/** For hosts that keep nothing: private windows, tests. */
const memory = new Map<string, string>();

function device() {
  try {
    return globalThis.localStorage;
  } catch {
    return undefined;
  }
}

/** Texts that outlive the page. A failing write is logged and never stops the game. */
export const storage = {
  get: (key: string): string | null => memory.get(key) ?? device()?.getItem(key) ?? null,

  set(key: string, text: string) {
    try {
      device()!.setItem(key, text);
      memory.delete(key);
    } catch (error) {
      if (device()) log.warn(`"${key}" is kept for this session only:`, error);
      memory.set(key, text);
    }
  },

  remove(key: string) {
    memory.delete(key);
    device()?.removeItem(key);
  },

  keys: () => [...new Set([...memory.keys(), ...Object.keys(device() ?? {})])],
};
