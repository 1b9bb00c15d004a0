/** A name written from top to bottom. */
export const downwards = (name: string) => [...name].join('\n');
