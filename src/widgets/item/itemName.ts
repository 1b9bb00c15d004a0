import type { ItemRow } from '../../config';
import type { TextField } from '../../kit';

/** Qualities above the last colour share it. */
const lastColor = 8;

/** Writes the name of an item in the colour of its quality; colours on paper are darker. No item, no name. */
export function showItemName(field: TextField, item: ItemRow | null, ground: 'dark' | 'paper' = 'dark') {
  field.text = item?.name ?? '';
  if (item) field.color = `q${Math.min(item.quality, lastColor)}${ground === 'paper' ? 'Paper' : ''}`;
}
