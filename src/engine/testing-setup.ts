/** PixiJS asks for a navigator as soon as it is loaded; Node 20 has none. Load this first. */
if (typeof navigator === 'undefined') {
  Object.defineProperty(globalThis, 'navigator', { value: { userAgent: 'Node.js', platform: '' }, configurable: true });
}
