import { layPage } from './platform/hosts/page';
import type { Runtime } from './platform/hosts/page/runtime';

/** A mini-game begins here: everything else expects a page. */
layPage((globalThis as unknown as { wx: Runtime }).wx);
import('./main');
