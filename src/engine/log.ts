/** Names of fields that never reach a log; hosts add their own. */
export const secretFields = new Set([
  'session',
  'resession',
  'pvpSession',
  'token',
  'Token',
  'sign',
  'passwd',
  'openId',
  'openid',
  'unionId',
  'loginIP',
  'createIp',
  'wxAdSecretKey',
]);

const deepest = 8;

/** The one way to the console. Secret fields and phone numbers are left out, wherever they stand. */
export const log = {
  info: (...things: unknown[]) => console.info(...things.map((thing) => withoutSecrets(thing))),
  warn: (...things: unknown[]) => console.warn(...things.map((thing) => withoutSecrets(thing))),
  error: (...things: unknown[]) => console.error(...things.map((thing) => withoutSecrets(thing))),
};

/** A copy without secrets, also for reports that leave the device. */
export function withoutSecrets(thing: unknown, depth = 0): unknown {
  if (typeof thing === 'string') return cleanText(thing);
  if (typeof thing === 'number') return isPhone(String(thing)) ? '***' : thing;
  if (typeof thing !== 'object' || thing === null) return thing;
  if (thing instanceof Error) {
    const text = thing.stack ?? String(thing);
    return cleanText(text) === text ? thing : cleanText(text);
  }
  if (ArrayBuffer.isView(thing) || thing instanceof ArrayBuffer) return `<${thing.byteLength} bytes>`;
  if (depth === deepest) return '…';
  if (Array.isArray(thing)) return thing.map((item) => withoutSecrets(item, depth + 1));

  const plain = [Object.prototype, null].includes(Object.getPrototypeOf(thing));
  // Numbers of 64 bits, dates and addresses have a text of their own.
  if (!plain && thing.toString !== Object.prototype.toString) return cleanText(String(thing));
  // Of other living objects only the plain values are told: their links lead through the whole game.
  const copy: Record<string, unknown> = plain ? {} : { class: thing.constructor?.name };
  for (const [name, value] of Object.entries(thing)) {
    if (!secretFields.has(name) && (plain || typeof value !== 'object')) copy[name] = withoutSecrets(value, depth + 1);
  }
  return copy;
}

const isPhone = (text: string) => /^1[3-9]\d{9}$/.test(text);

/** Texts may hold addresses and JSON: `session=…` and `"session":"…"` lose their value. */
function cleanText(text: string) {
  const name = `\\b(${[...secretFields].join('|')})(\\\\*["']?\\s*[=:]\\s*)`;
  const value = `(?:(\\\\*["'])(?:(?!\\3)(?:\\\\.|.))*\\3|[^\\s"'&,;}\\\\]+)`;
  return text.replace(new RegExp(name + value, 'g'), '$1$2***').replace(/(^|\D)1[3-9]\d{9}(?!\d)/g, '$1***');
}
