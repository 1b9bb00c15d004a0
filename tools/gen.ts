/** Writes everything that is generated: protocol, tables, layouts, and the bundles that page and tests load. */
import { build } from './bundles/index.ts';
import { generate as fonts } from './fonts/index.ts';
import { generate as layouts } from './layout/index.ts';
import { generate as protocol } from './proto/index.ts';
import { generate as tables } from './tables/index.ts';
import { generate as targets } from './tables/targets.ts';

const started = performance.now();
await protocol();
await tables();
await layouts();
targets();
await fonts();
await build();
console.log(`generated in ${Math.round(performance.now() - started)} ms`);
