/** A text that reads from top to bottom. */
export const downwards = (text = '') => [...text].join('\n');
