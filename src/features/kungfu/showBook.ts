import { downwards } from '../../app';
import type { KungFuRow } from '../../config';
import { DatasExtKungfu } from '../../data';
import type { UI_ComSchoolKungfuCard2 } from '../../ui/views/Main';

/** An art as a large book: its name, its quality, and whether the player knows it. */
export function showBook(card: UI_ComSchoolKungfuCard2, { id, name, quality }: KungFuRow) {
  card.tfNowKungfuName.text = downwards(name);
  card.c_nameLength.selectedIndex = [...name].length - 1;
  card.c_quality.selectedIndex = quality - 1;
  card.tfLevel.text = `${DatasExtKungfu.getKungfuLevel(id)}`;
  card.c_geted.page = DatasExtKungfu.isKungfuLearned(id) ? 'yes' : 'no';
}
