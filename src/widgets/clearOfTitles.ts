import { Component, Image, type KitObject } from '../kit';
import { PanelManager } from '../ui';

/** Room between a sign and what appears below it. */
const gap = 8;
/** The signs of a screen stand in its view or in the dialog on it. */
const depth = 3;

function signsIn(object: KitObject, below = depth): Image[] {
  if (!object.display.visible) return [];
  if (object instanceof Image) return object.src.endsWith('/plaque') ? [object] : [];
  return object instanceof Component && below ? object.children.flatMap((child) => signsIn(child, below - 1)) : [];
}

/** Where something so high may appear near y without covering a title of the screen on top. */
export function clearOfTitles(y: number, height: number) {
  const screen = PanelManager.getTopPanel();
  const signs = (screen ? signsIn(screen) : []).map((sign) => ({ top: sign.toGlobal({ x: 0, y: 0 }).y, sign }));
  return signs
    .sort((a, b) => a.top - b.top)
    .reduce((at, { top, sign }) => {
      const bottom = top + sign.height;
      return at + height / 2 > top && at - height / 2 < bottom ? bottom + gap + height / 2 : at;
    }, y);
}
