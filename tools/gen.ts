/** Writes everything that is generated: protocol, tables, layouts, and the bundles that page and tests load. */
import { existsSync } from 'node:fs';

const started = performance.now();
for (const part of ['proto', 'tables', 'layout']) {
  const file = new URL(`./${part}/index.ts`, import.meta.url);
  if (existsSync(file)) await (await import(file.href)).generate();
}
const { build } = await import('./bundles/index.ts');
await build();
console.log(`generated in ${Math.round(performance.now() - started)} ms`);
