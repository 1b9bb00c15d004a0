/** The empty page that the game's start is measured against: PixiJS as it comes, and its first frame. */
import { Application } from 'pixi.js';

const app = new Application();
await app.init({ resizeTo: window });
document.body.append(app.canvas);
app.ticker.addOnce(() => requestAnimationFrame(() => Object.assign(globalThis, { drawn: performance.now() })));
