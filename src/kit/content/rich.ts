import type { Texture } from 'pixi.js';
import type { Picture } from '../core/library';
import type { Drawing } from './drawing';
import { findPicture } from './loader';
import { asMarkup, parseMarkup } from './markup';
import { drawPicture } from './picture';
import { TextField } from './text';
import type { Inlay } from './typeset';

/** A text with markup: colours and inline pictures. */
export class RichText extends TextField {
  /** The inline pictures by address; `undefined` while they load. */
  private readonly pictures = new Map<string, Picture | undefined>();

  /** Values are shown letter by letter, unless they come from `markup(text)`. */
  protected override dress(value: unknown) {
    return asMarkup(value);
  }

  protected override parse(text: string) {
    return parseMarkup(text, (url) => this.sizeOf(url));
  }

  /** Pictures without a stated size are no higher than a line. */
  private sizeOf(url: string) {
    const room = this._css.lineHeight;
    const picture = this.pictureAt(url);
    if (!picture) return { width: room, height: room };
    const scale = Math.min(1, room / picture.height);
    return { width: picture.width * scale, height: picture.height * scale };
  }

  private pictureAt(url: string) {
    if (this.pictures.has(url)) return this.pictures.get(url);
    this.pictures.set(url, undefined);
    let isLate = false;
    findPicture(url, (picture) => {
      if (!picture || this.isDisposed) return;
      this.pictures.set(url, picture);
      if (isLate) this.reset();
    });
    isLate = true;
    return this.pictures.get(url);
  }

  protected override paintInlay(drawing: Drawing, { url, width, height }: Inlay, x: number, y: number) {
    const picture = this.pictureAt(url);
    if (picture) drawPicture(drawing, picture, { x, y, width, height });
  }

  _eachTexture(see: (texture: Texture) => void) {
    if (!this.pictures.size) return;
    for (const { inlay } of new Set(this._setting.runs)) {
      const picture = inlay && this.pictureAt(inlay.url);
      if (picture) see(picture.texture);
    }
  }
}
