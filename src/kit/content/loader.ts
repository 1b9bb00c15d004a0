import type { Texture } from 'pixi.js';
import { isHere, loadAddress, release, timer } from '../../engine';
import type { Picture } from '../core/library';
import { packages } from '../core/packages';
import { Root } from '../core/root';
import type { ChildData, LoaderData } from '../data';
import type { Drawing } from './drawing';
import { Pictured } from './image';
import { drawPicture } from './picture';
import { shares } from './shares';

const inPackage = 'ui://';
/** "lang://name" is a picture that exists for each language. */
const inLanguage = 'lang://';
/** Ms after which a picture that could not be had is asked for again, then twice as many each time. */
const firstPause = 3000;

/**
 * Finds the picture at an address: within the call when it is cached, else when it is loaded. `done` gets nothing when
 * that fails, and `fail` is called before.
 */
export function findPicture(address: string, done: (picture?: Picture) => void, fail = Root.OnLoadRemoteError) {
  if (!address) return done();
  if (address.startsWith(inPackage)) return done(packages.image(address));
  const known = Root.TextureCache[address];
  if (known?.source && !known.destroyed && isHere(known)) return done(pictureOf(known));
  const name = address.startsWith(inLanguage) && address.slice(inLanguage.length);
  const file = name ? Root.langImgUrl + Root.ImgExt(`${name}.png`) + Root.imgResVer : address;
  loadAddress(file, 'image', (error, texture) => {
    if (texture) Root.TextureCache[address] = texture;
    else fail({ name: (error as Error).name, message: address });
    done(texture && pictureOf(texture));
  });
}

/** Shows the picture at an address: of a package, a bundle or the network. */
export class Loader extends Pictured {
  private layout: LoaderData = {};
  private address = '';
  private isAwaiting = false;
  private freesTexture = false;
  private retry = 0;
  private pause = firstPause;

  override setup(data: ChildData) {
    this.layout = data.loader ?? {};
    super.setup(data);
    if (this.layout.url) this.url = this.layout.url;
  }

  /**
   * An empty text empties the loader. While a picture loads none is shown: the old one may belong to something else.
   */
  get url() {
    return this.address;
  }
  set url(value: string) {
    const address = value ?? '';
    const isThere = address === this.address && (this.isAwaiting || (this._picture && !isDead(this._picture)));
    if (isThere || this.isDisposed) return;
    this.address = address;
    this.pause = firstPause;
    this.ask();
    if (this.isAwaiting) this.take(undefined);
  }

  private ask(fail?: () => void) {
    const { address } = this;
    timer.cancel(this.retry);
    this.isAwaiting = true;
    const take = (picture?: Picture) => {
      if (this.address !== address || !this.isAwaiting) return;
      this.isAwaiting = false;
      this.take(picture);
      if (!picture && address && !address.startsWith(inPackage)) this.waitForLine();
    };
    findPicture(address, take, fail);
  }

  /** What could not be had is asked for again as long as it is to be seen. The failure was reported once. */
  private waitForLine() {
    this.retry = timer.once(this.pause, () => {
      if (!this.onStage) return this.waitForLine();
      this.pause *= 2;
      this.ask(() => {});
    });
  }

  /** The same for remote addresses and those of bundles. */
  loadRemote(address: string) {
    this.url = address;
  }

  override get icon() {
    return this.url;
  }
  override set icon(value: string) {
    this.url = value;
  }

  /** Releases the texture with the loader, unless others show it. */
  setNeedDisposeTexture() {
    this.freesTexture = true;
  }

  /** Keeps the texture cached for the next time. @contract */
  setNeedNotDisposeTexture() {
    this.freesTexture = false;
  }

  private take(picture: Picture | undefined) {
    const before = this._picture;
    this.show(picture);
    if (before && before !== picture) this.leave(before);
    if (!picture) return;
    if (this.layout.mode === 'size') this.setSize(picture.width, picture.height);
    if (!isPackaged(picture)) picture.texture.source.once('destroy', this.lose, this);
  }

  private leave({ texture }: Picture) {
    texture.source?.off('destroy', this.lose, this);
    if (this.freesTexture && !texture.label?.startsWith(inPackage)) release(texture);
  }

  /** A screen has destroyed the texture. */
  private lose() {
    this.show(undefined);
  }

  _paint(drawing: Drawing) {
    const { _picture: picture, _width: width, _height: height } = this;
    if (!picture) return;
    const { mode = 'fit', align = 'center', valign = 'middle' } = this.layout;
    if (mode === 'size' || mode === 'stretch') return drawPicture(drawing, picture, { x: 0, y: 0, width, height });
    const scales = [width / picture.width, height / picture.height];
    const scale = mode === 'fit' ? Math.min(...scales) : Math.max(...scales);
    const box = { width: picture.width * scale, height: picture.height * scale };
    const x = (width - box.width) * shares[align];
    const y = (height - box.height) * shares[valign];
    const whole = { ...picture, slice: undefined, tile: false };
    drawPicture(drawing, whole, { x, y, ...box }, { within: { width, height } });
  }

  override dispose() {
    this.isAwaiting = false;
    timer.cancel(this.retry);
    if (!this.isDisposed) this.take(undefined);
    super.dispose();
  }
}

const pictureOf = (texture: Texture): Picture => ({ texture, width: texture.width, height: texture.height });
const isDead = ({ texture }: Picture) => texture.destroyed || !texture.source || texture.source.destroyed;
const isPackaged = ({ texture }: Picture) => !!texture.label?.startsWith(inPackage);
