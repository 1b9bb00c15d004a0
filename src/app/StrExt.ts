import { asMarkup } from '../kit/content/markup';

export class StrExt {
  /** Fills "{a}" to "{g}", or placeholders of one's own. Values go in as they are and are not filled again. */
  static replacePlaceholder(text: string, values: readonly unknown[], placeholders?: readonly string[]) {
    const names = placeholders ?? ['{a}', '{b}', '{c}', '{d}', '{e}', '{f}', '{g}'];
    const pattern = new RegExp(names.map((name) => name.replace(/[^\w\s]/g, '\\$&')).join('|'), 'g');
    return text.replace(pattern, (name) => `${values[names.indexOf(name)] ?? name}`);
  }

  /** The same for a text with colours and pictures: values are shown as they are, unless they come from `markup`. */
  static fillMarkup(text: string, values: readonly unknown[]) {
    return StrExt.replacePlaceholder(text, values.map(asMarkup));
  }
}
