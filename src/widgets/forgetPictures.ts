import { release } from '../engine';
import { Root } from '../kit';

/** Removes pictures that only one screen shows from the cache, by their addresses. */
export function forgetPictures(isOurs: (address: string) => boolean) {
  for (const [address, texture] of Object.entries(Root.TextureCache)) {
    if (!texture || !isOurs(address)) continue;
    release(texture);
    Root.TextureCache[address] = null;
  }
}
