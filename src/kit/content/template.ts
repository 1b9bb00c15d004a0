const places = /\{(\w+)(?:=([^{}]*))?\}/g;

/**
 * A text with places to fill: `{a}`, `{b}`, or `{a=10}` with a value to begin with.
 * Filled in one pass: places inside a value stay text.
 */
export class Template {
  private readonly values = new Map<string, string>();

  constructor(private readonly source: string) {}

  static fits(text: string) {
    return text.includes('{') && text.search(places) >= 0;
  }

  /** One value by its name. */
  set(name: string, value: string) {
    this.values.set(name, value);
  }

  /** The text with its values; places without one stay as written. */
  fill() {
    return this.source.replace(places, (place, name, initial) => this.values.get(name) ?? initial ?? place);
  }
}
