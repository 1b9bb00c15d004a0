import type { KitObject } from '../../kit';
import { PanelManager } from '../../ui';

/** What an art does and how far the player is with it, below what was tapped. */
export function showArt(anchor: KitObject, id = 0): void {
  PanelManager.withScreen('PanelKungfu', ({ tips }) => tips.arts.instance.showByKungfuId(anchor, id));
}

/** What the arts in a place of a fighter do: his arts as [place, art, level]. `markOwn` tells which the player knows. */
export function showSkills(
  anchor: KitObject,
  arts: readonly (readonly number[])[],
  place: number,
  markOwn = false,
): void {
  PanelManager.withScreen('PanelKungfu', ({ tips: { opponents } }) => {
    opponents.instance.setSkills(arts, place, markOwn);
    opponents.instance.show(anchor);
  });
}

/** The art that a chip belongs to. */
export function showByChip(anchor: KitObject, chipId: number): void {
  PanelManager.withScreen('PanelKungfu', ({ tips }) => tips.arts.instance.showByChip(anchor, chipId));
}
