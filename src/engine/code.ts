import { files } from './files';

/** Code files that are loaded or loading. */
const known = new Map<string, Promise<void>>();

/**
 * `import()` has no timeout and no retry: a browser waits for minutes when no response comes. So the built game fetches
 * each code file like any other, before it is imported; `tools/vite.ts` puts this in place of Vite's preload helper.
 */
export function bringCode(addresses: string[]) {
  return Promise.all(addresses.map((address) => known.get(address) ?? bring(address)));
}

function bring(address: string) {
  const coming = new Promise<void>((resolve, reject) => {
    files.bytes(address, (error) => (error ? reject(error) : resolve()));
  });
  known.set(address, coming);
  coming.catch(() => known.delete(address));
  return coming;
}
