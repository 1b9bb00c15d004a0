import { files } from './files';

/** Files of code that are here, or on their way. */
const known = new Map<string, Promise<void>>();

/**
 * Browsers ask for a file of code once, and wait for minutes when no answer comes. So the built game brings each like any
 * other file, before it is imported: `tools/vite.ts` puts this in place of the usual helper.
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
