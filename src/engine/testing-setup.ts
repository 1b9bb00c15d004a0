import { WebSocket } from 'ws';

/** What Node 20 lacks of a browser, and what is asked for as soon as modules are loaded. Load this first. */
const missing = {
  navigator: { userAgent: 'Node.js', platform: '' },
  WebSocket,
};
for (const [name, value] of Object.entries(missing)) {
  if (!(name in globalThis)) Object.defineProperty(globalThis, name, { value, configurable: true, writable: true });
}
