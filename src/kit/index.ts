import type { Screen } from '../engine';
import { registerContent } from './content';
import { openRoot } from './core';

export { atWork, isHeldUp } from './atWork';
export * from './content';
export * from './core';
export { endWorkIn } from './core/works';
export * from './data';
export * from './skeleton';

/** Once, by the launch; tests call it without a screen. */
export function createRoot(screen?: Screen) {
  registerContent(screen);
  return openRoot(screen);
}
