import { Container, type Texture } from 'pixi.js';
import { ActivityNode, frame, type Screen, timer } from '../../engine';
import { Component } from './component';
import { reportMissing } from './library';
import type { KitObject } from './object';
import { Popup, type PopupSide } from './popup';
import { press, Touch } from './touch';
import { Window } from './window';

/** Size of the root without a screen, as in tests. */
const designSize = { width: 750, height: 1334 };

/** Where all screens stand: windows and open pop-ups are its children, tips float above them. */
export class Root extends Component {
  /** Changes a picture's address to the form that the device loads. */
  static ImgExt = (address: string) => address;
  /** Hears of every picture that could not be loaded; the message is its address. */
  static OnLoadRemoteError = ({ message }: { name: string; message: string }) => reportMissing(`Picture ${message}`);
  static imgResVer = '';
  static langImgUrl = '';
  /** Remote pictures by address; screens may destroy a texture and set its entry to null. */
  static TextureCache: Record<string, Texture | null> = {};

  /** Above all windows and pop-ups; not one of the children. */
  readonly tipLayer = new Component();
  /** Whether accepted clicks on buttons sound. */
  soundAble = true;
  /** True while the handlers of a click run: what they do was asked for by the player. */
  isHearingClick = false;
  readonly _touch = new Touch(this);
  private readonly filled = new Set<KitObject>();
  private popups: Popup[] = [];
  private closedByTouch: KitObject[] = [];
  private isLocked = false;
  private lockTimer = 0;

  constructor() {
    super();
    this.name = 'root';
    // The entry point for tools that inspect the running page.
    Object.assign(this.display, { label: 'root', root: this });
    const windows = new Container();
    this.display.addChild(windows, this.tipLayer.display);
    this._holdChildrenIn(windows);
    this.tipLayer.parent = this;
    this.fillRoot(this.tipLayer);
  }

  override get onStage() {
    return !this.isDisposed;
  }

  protected override createNode() {
    return new ActivityNode(true);
  }

  /** Occlusion culling: what lies below a window that covers everything stays alive, but is not rendered. */
  _drawTop() {
    let isCovered = false;
    for (const child of [...this.children].reverse()) {
      child.display.renderable = !isCovered;
      isCovered ||= child instanceof Window && child.coversAll;
    }
  }

  protected override sizeChanged() {
    super.sizeChanged();
    for (const object of this.filled) if (!object.isDisposed) object.setSize(this.width, this.height);
    for (const child of [...this.children]) if (child instanceof Window) child.onResize();
  }

  /** The object gets the size of the root, now and after each change. */
  fillRoot(object: KitObject) {
    for (const each of this.filled) if (each.isDisposed) this.filled.delete(each);
    this.filled.add(object);
    object.setSize(this.width, this.height);
  }

  // The one click lock

  /** Refuses every touch, without a time until `unlockClick`; a timed lock never shortens one without end. */
  lockClick(seconds?: number) {
    if (this.isLocked && !this.lockTimer) return;
    timer.cancel(this.lockTimer);
    this.isLocked = true;
    this.lockTimer = seconds ? timer.once(seconds * 1000, () => this.unlockClick()) : 0;
  }

  unlockClick() {
    timer.cancel(this.lockTimer);
    this.lockTimer = 0;
    this.isLocked = false;
  }

  override get touchable() {
    return !this.isLocked;
  }
  override set touchable(value) {
    if (value) this.unlockClick();
    else this.lockClick();
  }

  /** Clicks the object by code, also when it is covered or the click lock is on. */
  press(object: KitObject) {
    press(object, this);
  }

  /** The object follows the finger that is down, until that is lifted. */
  startDrag(object: KitObject) {
    this._touch.startDrag(object);
  }

  _objectAt(x: number, y: number): KitObject {
    const tip = this.tipLayer._hitInside(x, y);
    return tip ?? this._hitInside(x, y) ?? this;
  }

  // Pop-ups

  /** Shows the view at its target until something else is pressed; an open view moves there. */
  openPopup(view: KitObject, target: KitObject, side: PopupSide = 'auto') {
    if (view.isDisposed) return;
    this.forgetPopup(view);
    this.addChild(view);
    this.popups.push(new Popup(this, view, target, side));
  }

  /** The view stays alive. */
  closePopup(view: KitObject) {
    if (this.forgetPopup(view)) this.removeChild(view);
  }

  get hasPopup() {
    return this.popups.length > 0;
  }

  closePopups() {
    for (const { view } of [...this.popups]) this.closePopup(view);
  }

  private forgetPopup(view: KitObject) {
    const popup = this.popups.find((each) => each.view === view);
    this.popups = this.popups.filter((each) => each !== popup);
    popup?.letGo();
    return !!popup;
  }

  /** Whether the touch that is down has closed this pop-up: its own button must not open it again. */
  justClosed(view: KitObject) {
    return this.closedByTouch.includes(view);
  }

  /** The touch that is down has closed a pop-up. */
  get hasClosedPopup() {
    return this.closedByTouch.length > 0;
  }

  /** A press closes the pop-ups that it does not lie on, except those below one that it does. */
  _closePopupsOutside(pressed: readonly KitObject[]) {
    this.closedByTouch = [];
    for (const { view } of [...this.popups].reverse()) {
      if (pressed.includes(view)) return;
      this.closedByTouch.push(view);
      this.closePopup(view);
    }
  }

  protected override childRemoved(child: KitObject) {
    if (child instanceof Window) child._left();
    else this.forgetPopup(child);
    // Pop-ups close with the screen that holds their target.
    for (const { view, target } of [...this.popups]) if (!target.onStage) this.closePopup(view);
  }
}

let stopCovering: (() => void) | undefined;

/** The one root; set by `openRoot`. */
export let root: Root;

/** Once, by the launch; tests call it without a screen. */
export function openRoot(screen?: Screen) {
  root = new Root();
  Window.stage = root;
  const follow = () => {
    const { width, height } = screen?.size ?? designSize;
    root.setSize(width, height);
  };
  follow();
  // Before skeletons are posed: those that are not rendered skip it.
  stopCovering?.();
  stopCovering = frame.on('tween', () => root._drawTop());
  if (screen) {
    screen.stage.addChild(root.display);
    screen.onResize(follow);
    listen(screen, root._touch);
  }
  return root;
}

/** The one listener for fingers and the mouse; of several fingers the first counts. */
function listen({ canvas, place }: Screen, touch: Touch) {
  const hear = (event: PointerEvent | WheelEvent) => {
    const x = (event.clientX - place.left) / place.scale;
    const y = (event.clientY - place.top) / place.scale;
    if (event instanceof WheelEvent) touch.wheel(x, y, event.deltaX / place.scale, event.deltaY / place.scale);
    else if (!event.isPrimary || event.button > 0) return;
    else if (event.type === 'pointerdown') {
      canvas.setPointerCapture(event.pointerId);
      touch.begin(x, y);
    } else if (event.type === 'pointermove') {
      touch.move(x, y);
      if (event.pointerType === 'mouse' && !event.buttons)
        canvas.style.cursor = touch.isOverButton(x, y) ? 'pointer' : '';
    } else if (event.type === 'pointerup') touch.end(x, y);
    else touch.cancel();
  };
  for (const type of ['pointerdown', 'pointermove', 'pointerup', 'pointercancel', 'wheel'] as const) {
    canvas.addEventListener(type, hear, { passive: true });
  }
}
