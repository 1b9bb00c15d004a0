import type { Run } from './typeset';

/** Markup as a value for `setVars` of a rich text, where other values are shown letter by letter. */
class Markup {
  constructor(private readonly source: string) {}

  toString() {
    return this.source;
  }
}

export const markup = (text: string) => new Markup(text);

/** Makes a text show letter by letter inside the markup of a rich text. */
export const escapeMarkup = (text: string) => text.replace(/[\\[<]/g, '\\$&');

/** A value as it may stand in a rich text. */
export const asMarkup = (value: unknown) => (value instanceof Markup ? String(value) : escapeMarkup(String(value)));

const tags = /\\([\\[<])|\[color=([^\]]+)\]|(\[\/color\])|\[img\]([^[\]]*)\[\/img\]|<img\s([^<>]*?)\/?>|(<br\s*\/?>)/g;

/** Reads colours, pictures and line breaks; whatever else stands there is text. */
export function parseMarkup(source: string, pictureSize: (url: string) => { width: number; height: number }): Run[] {
  const runs: Run[] = [];
  const colors: string[] = [];
  const addText = (text: string) => {
    const color = colors.at(-1);
    const last = runs.at(-1);
    if (last && !last.inlay && last.color === color) last.text += text;
    else if (text) runs.push({ text, color });
  };
  const addPicture = (url: string, width?: number, height?: number) => {
    const own = pictureSize(url);
    runs.push({ text: '', inlay: { url, width: width || own.width, height: height || own.height } });
  };

  let read = 0;
  for (const match of source.matchAll(tags)) {
    const [whole, literal, color, colorEnd, image, attributes, lineBreak] = match;
    addText(source.slice(read, match.index));
    read = match.index + whole.length;
    if (literal) addText(literal);
    else if (color) colors.push(color);
    else if (colorEnd) colors.pop();
    else if (lineBreak) addText('\n');
    else if (attributes !== undefined) {
      const attribute = (name: string) => new RegExp(`\\b${name}\\s*=\\s*(["'])(.*?)\\1`).exec(attributes)?.[2] ?? '';
      addPicture(attribute('src'), Number(attribute('width')), Number(attribute('height')));
    } else addPicture(image);
  }
  addText(source.slice(read));
  return runs;
}
