import { timer } from '../../../engine';

/** Between two letters, in ms. */
const beat = 100;
/** A letter, or a whole tag of the markup. */
const signs = /\[[^\]]*\]|.|\n/gu;

/** Writes a text letter by letter; its markup is whole from the start. */
export class Typewriter {
  private signs: readonly string[] = [];
  private written = 0;
  private beat = 0;

  constructor(private readonly show: (text: string) => void) {}

  get isWriting() {
    return this.written < this.signs.length;
  }

  write(text: string) {
    this.stop();
    this.signs = text.match(signs) ?? [];
    this.written = 0;
    this.draw();
    this.beat = timer.every(beat, () => {
      this.written++;
      this.draw();
    });
  }

  /** The rest comes at once. */
  complete() {
    this.written = this.signs.length;
    this.draw();
  }

  stop() {
    timer.cancel(this.beat);
  }

  private draw() {
    const isSeen = (sign: string, i: number) => i < this.written || sign.length > 2;
    this.show(this.signs.filter(isSeen).join(''));
    if (!this.isWriting) this.stop();
  }
}
