import { release } from '../engine';
import { Root } from '../kit';

/** Lets go of pictures that only one screen shows, by their addresses: they are loaded anew when it comes again. */
export function forgetPictures(isOurs: (address: string) => boolean) {
  for (const [address, texture] of Object.entries(Root.TextureCache)) {
    if (!texture || !isOurs(address)) continue;
    release(texture);
    Root.TextureCache[address] = null;
  }
}
