/** How values are written in attributes. */

export const flag = (text?: string) => text === 'true' || undefined;
export const number = (text?: string) => (text === undefined ? undefined : Number(text));
export const numbers = (text: string) =>
  text
    .trim()
    .split(/[\s,]+/)
    .map(Number);
export const words = (text = '') => text.split(/[\s,]+/).filter(Boolean);

/** "0.5 1"; a single number counts for both, "center" is the middle. */
export function point(text: string): [number, number] {
  const [x = 0, y = x] = text === 'center' ? [0.5] : numbers(text);
  return [x, y];
}

/** "12", "12 8" (sides, top and bottom) or "1 2 3 4" (left, top, right, bottom). */
export function edges(text = '0'): [number, number, number, number] {
  const [left = 0, top = left, right = left, bottom = top] = numbers(text);
  return [left, top, right, bottom];
}

/** The record without what is not set. */
export function tidy<T extends object>(record: T): T {
  const result = {} as T;
  for (const key in record) if (record[key] !== undefined) result[key] = record[key];
  return result;
}
