import type { Texture } from 'pixi.js';
import { isHere } from '../../engine';
import type { Picture } from '../core/library';
import { packages } from '../core/packages';
import type { ChildData, PictureData } from '../data';
import type { Drawing } from './drawing';
import { Drawn } from './drawn';
import { drawPicture } from './picture';

/** What images and loaders share: a picture, drawn when it is seen. */
export abstract class Pictured extends Drawn {
  _picture?: Picture;

  protected show(picture: Picture | undefined) {
    if (picture === this._picture || this.isDisposed) return;
    this._picture = picture;
    this.repaint();
    if (picture && !isHere(picture.texture)) this.display.lookAgain();
  }

  _eachTexture(see: (texture: Texture) => void) {
    if (this._picture) see(this._picture.texture);
  }
}

/** A picture of a package: whole, stretched with whole corners, repeated, or filled in part. */
export class Image extends Pictured {
  private look: Partial<PictureData> = {};
  private address = '';
  private amount = 1;

  override setup(data: ChildData) {
    super.setup(data);
    if (!data.image) return;
    this.look = data.image;
    this.src = data.image.src;
    if (data.image.color) this.color = data.image.color;
    this.display.isLight = data.image.blend === 'add';
  }

  /** "ui://Package/image". */
  get src() {
    return this.address;
  }
  set src(value: string) {
    this.address = value;
    this.show(value ? packages.image(value) : undefined);
  }

  override get icon() {
    return this.src;
  }
  override set icon(value: string) {
    this.src = value;
  }

  /** Which share of the picture is shown, from 0 to 1; the layout names the side that it grows from. */
  get fillAmount() {
    return this.amount;
  }
  set fillAmount(value: number) {
    if (value === this.amount) return;
    this.amount = value;
    this.repaint();
  }

  /** The side from which `fillAmount` fills. */
  get _fill() {
    return this.look.fill;
  }

  _paint(drawing: Drawing) {
    const { _picture: picture, look, amount, _width: width, _height: height } = this;
    if (picture) drawPicture(drawing, picture, { x: 0, y: 0, width, height }, { ...look, amount });
  }
}
