import type { Int64 } from '../app';

/** A record of the server in which the members that `Neutral` has are always there. */
export type Complete<Stored, Neutral> = Stored & {
  [Name in keyof Neutral & keyof Stored]-?: Neutral[Name] extends readonly unknown[] | Int64 | number | string
    ? NonNullable<Stored[Name]>
    : Complete<NonNullable<Stored[Name]>, Neutral[Name]>;
};

type Values = Record<string, unknown>;

/** Puts neutral values where the server has left members out: it sends no zeros and no empty lists. */
export function complete<Stored extends object, Neutral extends Stored>(
  stored: Stored | null | undefined,
  neutral: Neutral,
) {
  const record = (stored ?? {}) as Values;
  for (const [name, value] of Object.entries(neutral)) {
    if (Array.isArray(value)) record[name] ??= [];
    else if (typeof value === 'object') record[name] = complete(record[name] as object, value);
    else record[name] ??= value;
  }
  return record as Complete<Stored, Neutral>;
}
