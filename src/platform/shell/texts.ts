/** The shell sends texts that may hold anything as the Base64 of their UTF-8. What is none is taken as it is. */
export function decode(text: unknown) {
  if (typeof text !== 'string') return text;
  try {
    const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return text;
  }
}

/** Writes what there is into the caller's options, which are what the shell gets. */
export function add<Options extends object>(options: Options, more: Record<string, unknown>) {
  const known = Object.entries(more).filter(([, value]) => value !== undefined);
  return Object.assign(options, Object.fromEntries(known));
}
