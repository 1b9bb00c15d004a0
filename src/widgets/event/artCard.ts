import { downwards } from '../../app';
import type { KungFuRow } from '../../config';
import type { UI_ComShouYeFubook } from '../../ui/views/Activity';

/** Draws a martial art as a book. `rank` −1: the player does not know it. What an event adds is its own. */
export function drawArt(card: UI_ComShouYeFubook, { name, quality }: KungFuRow, rank: number) {
  for (const page of [card.c_empty, card.c_lock, card.c_up, card.c_double, card.c_showNum]) page.page = 'no';
  card.c_quality.selectedIndex = quality - 1;
  card.c_nameLength.selectedIndex = [...name].length - 1;
  card.tfName.text = downwards(name);
  card.c_geted.page = card.c_rank.page = rank < 0 ? 'no' : 'yes';
  card.tfRank.setVars(Math.max(0, rank));
}
