import type { Calls } from '../generated/Calls';

/**
 * Functions that a folder of `src/` or a feature offers to code that may not import it: those of its `calls.ts`. A
 * feature's are set shortly after the home screen has opened, so call them like this:
 * `calls.guide?.on('fightWinClose')`.
 */
export const calls: { [Name in keyof Calls]?: Calls[Name] } = {};

/** Sets the functions of a folder or feature. */
export function offer<Name extends keyof Calls>(name: Name, functions: Partial<Calls[Name]>) {
  calls[name] = { ...calls[name], ...functions } as Calls[Name];
}
