import { type Component, type KitObject, type List, root } from '../kit';
import { PanelManager } from '../ui';

function lengthOf(list: List) {
  const last = list.rows().at(-1);
  return last ? last.y + last.height : 0;
}

/** Makes a list as high as its rows. */
export function fitList(list: List) {
  list.height = lengthOf(list);
}

/** Makes a view as high as what it holds, with room below the last line. */
export function fitView(view: Component, content: KitObject, foot = 40) {
  view.height = content.y + content.height + foot;
}

/** Free space above and below a window together; more where a sign rises above it. */
const leastEdges = 240;
/** The fittings on the frame of a window need this much. */
const leastHeight = 240;

/** Fits now, and again when the phone is turned. */
function keep(window: Component, measure: () => void) {
  measure();
  const screen = PanelManager.getTargetPanel(window);
  if (screen) screen.fit = measure;
}

/** Makes a window as high as its scrolling part needs it, as far as the phone allows. */
export const fitWindow = (window: Component, part: KitObject, length: number) =>
  keep(window, () => stretch(window, part, length));

function stretch(window: Component, part: KitObject, length: number) {
  const overhang = -Math.min(...window.children.map(({ y }) => y));
  // Some stand higher than the middle.
  const lift = window.pivotIsAnchor ? Math.abs(window.parent!.height / 2 - window.y) : 0;
  const most = root.height - Math.max(leastEdges, 2 * overhang) - 2 * lift;
  window.height = Math.min(Math.max(window.height - part.height + length, leastHeight), most);
}

/** Room for what a dialog says in place of an empty list. */
export const emptyHeight = 260;

/**
 * The same for the rows of a list; without any, `least` is left for the text in their place. Where the list scrolls,
 * the last row in view is cut in half, to show that more follow.
 */
export const fitWindowToList = (window: Component, list: List, least = 0) =>
  keep(window, () => stretchToList(window, list, least));

function stretchToList(window: Component, list: List, least: number) {
  // Long lists build only the rows in view.
  stretch(window, list, Number.POSITIVE_INFINITY);
  const length = lengthOf(list);
  if (length <= list.height) return stretch(window, list, Math.max(length, least));
  const [first, ...others] = list.rows();
  const next = others.find(({ y }) => y > first.y);
  if (!next) return;
  const half = first.height / 2;
  window.height -= (list.height - half) % (next.y - first.y);
}
