import type { Calls } from '../generated/Calls';

/**
 * What a floor or a feature offers to those that lie below or beside it: the functions of its `calls.ts`. A feature is
 * there soon after home is: `calls.guide?.on('fightWinClose')`.
 */
export const calls: { [Name in keyof Calls]?: Calls[Name] } = {};

/** Puts functions in. */
export function offer<Name extends keyof Calls>(name: Name, functions: Partial<Calls[Name]>) {
  calls[name] = { ...calls[name], ...functions } as Calls[Name];
}
