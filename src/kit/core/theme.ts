import { Color } from 'pixi.js';
import type { ThemeData } from '../data';

/** Fonts, colours and text styles that layouts name. */
export const theme: ThemeData = { fonts: {}, colors: {}, text: {} };

export function setTheme(data: ThemeData) {
  Object.assign(theme, data);
  known.clear();
}

const known = new Map<string, number>();

/** The number of a colour text: a name of the theme, "#rrggbb" or a word of CSS; white when it is none of them. */
export function colorOf(text: string): number {
  let color = known.get(text);
  if (color === undefined) {
    try {
      color = new Color(theme.colors[text] ?? text).toNumber();
    } catch {
      color = 0xffffff;
    }
    known.set(text, color);
  }
  return color;
}
