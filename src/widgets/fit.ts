import type { Component, KitObject, List } from '../kit';

/** Makes a list as high as its rows. */
export function fitList(list: List) {
  const last = list.rows().at(-1);
  list.height = last ? last.y + last.height : 0;
}

/** Makes a view as high as what it holds, with room below the last line. */
export function fitView(view: Component, content: KitObject, foot = 40) {
  view.height = content.y + content.height + foot;
}
