import type { TextInput } from '../../../kit';

/** Cuts what is written beyond so many characters, as the server counts them. One that needs two is never halved. */
export function limitLength(input: TextInput, most: number) {
  if (input.text.length <= most) return;
  input.text = input.text.slice(0, most).replace(/[\uD800-\uDBFF]$/, '');
}
