import { Container, Matrix, type PointData } from 'pixi.js';
import { ActivityNode, EventBus, stopTweens } from '../../engine';
import type { ChildData } from '../data';
import type { Component } from './component';
import type { Link } from './controller';
import { type EventArguments, type EventType, KitEvent, touchTypes } from './events';
import type { Group } from './group';
import { colorOf } from './theme';

/** Replaces the display of a disposed object, so that late writes do nothing. */
const nowhere = new Container();
const corner: PointData = { x: 0, y: 0 };
const unmoved = [0, 0];

/**
 * The base of everything on a screen: place, size, look, handlers.
 * Names with an underscore belong to the kit; all others are free for the fields of views.
 */
export class KitObject {
  name = '';
  // biome-ignore lint/suspicious/noExplicitAny: screens keep whatever they like here
  data: any;
  parent: Component | null = null;
  isDisposed = false;
  /** What PixiJS draws; only the kit and effects touch it. */
  display: Container = this.createDisplay();

  protected _x = 0;
  protected _y = 0;
  protected _width = 0;
  protected _height = 0;
  private _pivotX = 0;
  private _pivotY = 0;
  private _pivotIsAnchor = false;
  private _rotation = 0;
  private _visible = true;
  private _touchable = true;
  private _grey = false;
  private _greyed = false;
  private _color = '#ffffff';
  private _group: Group | null = null;
  private _shift = unmoved;
  private _node?: ActivityNode;
  private _events?: EventBus<EventArguments>;
  /** How many controllers show a page that hides the object. */
  _hidingPages = 0;
  /** Places and sizes that pages and transitions give to the object. */
  _steers?: { shift(property: 'xy' | 'size', x: number, y: number): void }[];
  /** The page that a click on this button selects. */
  _link?: Link;
  /** Clicks on it and on all inside it are refused. */
  isAtWork = false;
  /** Updated when the object moves or changes its size. */
  _followers?: { update(): void }[];

  /** The PixiJS object of a kind that draws; called by the constructor, before the fields of subclasses are set. */
  protected createDisplay(): Container {
    return new Container();
  }

  /** Called once by the builder with what the layout says about this child. */
  setup(data: ChildData) {
    this.name = data.name;
    if (data.pivot) this.setPivot(...data.pivot);
    this.setSize(data.w, data.h);
    this.setXY(data.x, data.y);
    if (data.scale) this.setScale(...data.scale);
    if (data.rotation) this.rotation = data.rotation;
    if (data.alpha !== undefined) this.alpha = data.alpha;
    if (data.hidden) this.visible = false;
    if (data.untouchable) this.touchable = false;
    if (data.grey) this.grey = true;
    if (data.text !== undefined) this.text = data.text;
    if (data.icon !== undefined) this.icon = data.icon;
  }

  // Place and size

  /** Left edge, or the anchor where the pivot is one. */
  get x() {
    return this._x;
  }
  set x(value) {
    this.setXY(value, this._y);
  }

  get y() {
    return this._y;
  }
  set y(value) {
    this.setXY(this._x, value);
  }

  setXY(x: number, y: number) {
    if (x === this._x && y === this._y) return;
    this._x = x;
    this._y = y;
    this.place();
    this.frameChanged();
  }

  get width() {
    this.settle();
    return this._width;
  }
  set width(value) {
    this.setSize(value, this.height);
  }

  get height() {
    this.settle();
    return this._height;
  }
  set height(value) {
    this.setSize(this.width, value);
  }

  setSize(width: number, height: number) {
    if (width === this._width && height === this._height) return;
    this._width = Math.max(width, 0);
    this._height = Math.max(height, 0);
    if (this._pivotX || this._pivotY) this.place();
    this.sizeChanged();
    this.frameChanged();
  }

  /** For kinds whose size follows their content: brings it up to date before it is read. */
  protected settle() {}

  /** Hook for kinds that draw or arrange by their size. */
  protected sizeChanged() {}

  /** Tells those who take their place from this object. */
  private frameChanged() {
    if (this._followers) for (const follower of this._followers) follower.update();
    this._group?.memberChanged();
    this.parent?._contentChanged?.();
  }

  get scaleX() {
    return this.display.scale.x;
  }
  set scaleX(value) {
    this.display.scale.x = value;
  }

  get scaleY() {
    return this.display.scale.y;
  }
  set scaleY(value) {
    this.display.scale.y = value;
  }

  setScale(x: number, y: number) {
    this.display.scale.set(x, y);
  }

  /** In degrees. */
  get rotation() {
    return this._rotation;
  }
  set rotation(value) {
    this._rotation = value;
    this.display.angle = value;
  }

  get pivotX() {
    return this._pivotX;
  }
  get pivotY() {
    return this._pivotY;
  }
  get pivotIsAnchor() {
    return this._pivotIsAnchor;
  }

  /**
   * Scale and rotation turn on this point, given as shares of the size; as anchor it is also what `x` and `y` place.
   */
  setPivot(x: number, y: number, asAnchor = false) {
    this._pivotX = x;
    this._pivotY = y;
    this._pivotIsAnchor = asAnchor;
    this.place();
  }

  /** Carries place and pivot over to the display. */
  private place() {
    const pivotX = this._pivotX * this._width;
    const pivotY = this._pivotY * this._height;
    const { display, _pivotIsAnchor: anchor, _shift: shift } = this;
    display.pivot.set(pivotX, pivotY);
    display.position.set(this._x + shift[0] + (anchor ? 0 : pivotX), this._y + shift[1] + (anchor ? 0 : pivotY));
  }

  /** Where the anchor lies, seen from the top left corner. */
  get _anchor(): PointData {
    if (!this._pivotIsAnchor) return corner;
    return { x: this._pivotX * this.width, y: this._pivotY * this.height };
  }

  /** A follow rule moves and resizes the object; the places that pages give it go along. */
  _follow(moveX: number, moveY: number, growX: number, growY: number) {
    const anchorX = this._pivotIsAnchor ? this._pivotX : 0;
    const anchorY = this._pivotIsAnchor ? this._pivotY : 0;
    const x = moveX + growX * anchorX;
    const y = moveY + growY * anchorY;
    for (const steer of this._steers ?? []) {
      steer.shift('xy', x, y);
      steer.shift('size', growX, growY);
    }
    if (growX || growY) this.setSize(this.width + growX, this.height + growY);
    this.setXY(this._x + x, this._y + y);
  }

  /** From this object's own units to those of the root. */
  toGlobal(point: PointData): PointData {
    const { x, y } = this._anchor;
    return matrixUpTo(this.display).apply({ x: point.x + x, y: point.y + y });
  }

  /** From units of the root to this object's own. */
  toLocal(point: PointData): PointData {
    const { x, y } = this._anchor;
    const local = matrixUpTo(this.display).applyInverse(point);
    return { x: local.x - x, y: local.y - y };
  }

  // Look

  /** The object's own flag; what a group or a page hides does not change it. */
  get visible() {
    return this._visible;
  }
  set visible(value) {
    this._visible = value;
    this._updateShown();
  }

  /** Own flag, group and pages together. */
  get _shown(): boolean {
    const group = this._group;
    return this._visible && !this._hidingPages && (!group || group.parent !== this.parent || group._shown);
  }

  _updateShown() {
    const shown = this._shown;
    if (shown === this.display.visible) return;
    this.display.visible = shown;
    if (this._node) this._node.visible = shown;
    this._group?.memberChanged();
    this.parent?._contentChanged?.();
  }

  get group() {
    return this._group;
  }
  set group(value: Group | null) {
    const before = this._group;
    this._group = value;
    this._updateShown();
    before?.memberChanged();
    value?.memberChanged();
  }

  get alpha() {
    return this.display.alpha;
  }
  set alpha(value: number) {
    this.display.alpha = value;
  }

  /** A colour text that the whole object is multiplied with; texts and graphs are drawn in it. */
  get color() {
    return this._color;
  }
  set color(value: string) {
    this._color = value;
    this.display.tint = colorOf(value);
  }

  get grey() {
    return this._grey;
  }
  set grey(value) {
    this._grey = value;
    this._updateGreyed();
  }

  /** Grey by itself or through an ancestor. */
  get _isGreyed() {
    return this._greyed;
  }

  _updateGreyed() {
    const greyed = this._grey || !!this.parent?._isGreyed;
    if (greyed === this._greyed) return;
    this._greyed = greyed;
    this.greyChanged(greyed);
  }

  /** Kinds that draw show themselves grey, or in colour again. */
  protected greyChanged(_grey: boolean) {}

  /** What texts, labels and buttons show; an empty text where the kind has none. */
  get text() {
    return '';
  }
  set text(_value: string) {}

  /** The picture that images, loaders and buttons show. */
  get icon() {
    return '';
  }
  set icon(_value: string) {}

  /** How far transitions draw the object from its own place. */
  get _moved() {
    return this._shift;
  }

  _move(x: number, y: number) {
    this._shift = [x, y];
    this.place();
  }

  // Touch

  /** False takes the object and all inside it out: touches fall through to what lies beneath. */
  get touchable() {
    return this._touchable;
  }
  set touchable(value) {
    this._touchable = value;
  }

  /** Writing it sets `touchable`, and `grey` to its opposite. */
  get enabled() {
    return this.touchable && !this.grey;
  }
  set enabled(value) {
    this.touchable = value;
    this.grey = !value;
  }

  /** A place that is given from the parent's top left corner, seen from the own one. */
  _fromParent(x: number, y: number): PointData {
    return matrixUpTo(this.display, this.parent?.display).applyInverse({ x, y });
  }

  /** Hit test: the object that takes a touch at this place, counted from the top left corner. */
  _hit(x: number, y: number): KitObject | undefined {
    return this.contains(x, y) ? this : undefined;
  }

  /** Whether a point of the root lies on the object's rectangle. */
  _isAt(x: number, y: number) {
    const place = matrixUpTo(this.display).applyInverse({ x, y });
    return this.contains(place.x, place.y);
  }

  protected contains(x: number, y: number) {
    return x >= 0 && y >= 0 && x < this.width && y < this.height;
  }

  /** Whether it can be the touched object; texts and pictures without handlers leave that to their component. */
  get _takesTouch() {
    const events = this._events;
    return !!events && touchTypes.some((type) => events.hasEventListener(type));
  }

  /** Asked before a click counts; buttons debounce here. */
  _acceptsClick() {
    return true;
  }

  /** What an accepted click does to the object before its handlers run; true when "changed" must follow. */
  _clicked(): boolean {
    return false;
  }

  /** Pressed state: whether the finger that began on this object is still on it. */
  _setPressed(_down: boolean) {}

  // Events

  /** `owner` is the callback's `this`; registering the same three again has no effect. */
  on<T extends EventType>(type: T, callback: (...args: EventArguments[T]) => void, owner?: object) {
    if (this.isDisposed) return;
    this._events ??= new EventBus<EventArguments>();
    this._events.on(type, callback, owner);
  }

  off<T extends EventType>(type: T, callback: (...args: EventArguments[T]) => void, owner?: object) {
    this._events?.off(type, callback, owner);
  }

  offAll(type?: EventType) {
    this._events?.clear(type);
  }

  has(type: EventType) {
    return !!this._events?.hasEventListener(type);
  }

  /** Runs this object's own handlers. */
  _emit<T extends EventType>(type: T, ...args: EventArguments[T]) {
    this._events?.emit(type, ...args);
  }

  /** Runs the handlers of a change that happened to this object. */
  _tell(type: Exclude<EventType, 'itemClick'>) {
    if (this._events?.hasEventListener(type)) this._events.emit(type, new KitEvent(type, this));
  }

  // Life

  /** The parent chain reaches the root, whatever `visible` says. */
  get onStage(): boolean {
    return !!this.parent?.onStage;
  }

  /** Tells whether the object can be seen, and when that changes. */
  get node() {
    if (!this._node) {
      this._node = this.createNode();
      this._node.visible = this._shown;
      this._node.parent = this.parent?.node ?? null;
      if (this.isDisposed) this._node.destroy();
    }
    return this._node;
  }

  protected createNode() {
    return new ActivityNode();
  }

  /** The parent was set: what is inherited follows it. */
  _parentChanged() {
    if (this.parent) this._updateGreyed();
    if (this._group) this._updateShown();
    if (this._node) this._node.parent = this.parent?.node ?? null;
  }

  /** Takes the object off its parent without disposing it: state and handlers stay. */
  removeFromParent() {
    this.parent?.removeChild(this);
  }

  dispose() {
    if (this.isDisposed) return;
    this.removeFromParent();
    this.isDisposed = true;
    stopTweens(this);
    this._node?.destroy();
    this._events?.clear();
    this.disposeParts();
    const { display } = this;
    this.display = nowhere;
    display.destroy({ children: true });
  }

  /** Hook: disposes what the object holds, such as children, pending loads and textures. */
  protected disposeParts() {}
}

/** The transform of a display up to `outer` or the root, through scroll panes and bones. */
function matrixUpTo(display: Container, outer?: Container) {
  const matrix = new Matrix();
  for (let each: Container | null = display; each && each !== outer && each.label !== 'root'; each = each.parent) {
    each.updateLocalTransform();
    matrix.prepend(each.localTransform);
  }
  return matrix;
}
