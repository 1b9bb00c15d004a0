import type { Container } from 'pixi.js';
import type { ScrollPane } from '../content/scroll';
import type { ChildData, ComponentData, UseData } from '../data';
import { setClip } from './clip';
import type { Controller } from './controller';
import type { KitEvent } from './events';
import type { Follower } from './follow';
import { KitObject } from './object';
import type { Transition } from './transition';

/** A view class: what the package's binder registers for a component. */
export interface ViewClass {
  new (): Component;
  URL?: string;
  Logic?: LogicClass;
}
export type LogicClass = new (view: never) => object;

/** What touches need of a scroll pane; places are in units of the root. */
export interface Scroller {
  /** Whether a drag that begins in this direction scrolls the pane. */
  takes(dx: number, dy: number): boolean;
  dragBegin(x: number, y: number): void;
  dragMove(x: number, y: number): void;
  dragEnd(): void;
  /** A finger stops the inertia; false when the pane stood still. */
  stop(): boolean;
}

/** An object with children, pages and transitions. */
export class Component extends KitObject {
  readonly children: KitObject[] = [];
  /** Takes every touch on its rectangle, also where it has no children. */
  opaque = false;
  /** Only where the layout scrolls. */
  scroll?: ScrollPane;
  /** The logic of a view, where it has one. */
  component?: unknown;
  private _clip = false;

  /** What the layout says; none for components made by code. */
  _source?: ComponentData;
  _controllers: Controller[] = [];
  _transitions: Transition[] = [];
  /** Constraints of children that follow this component's size. */
  _inner: Follower[] = [];
  _isBuilding = false;
  /** Rows answer touches on their whole rectangle. */
  _isRow = false;
  /** Set by a scroll pane: children came, went, moved, grew, or changed between shown and hidden. */
  _contentChanged?: () => void;
  private holder: Container = this.display;

  // Children

  get childCount() {
    return this.children.length;
  }

  child<T extends KitObject = KitObject>(name: string): T | undefined {
    return this.children.find((child) => child.name === name) as T | undefined;
  }

  childAt<T extends KitObject = KitObject>(index: number): T | undefined {
    return this.children[index] as T | undefined;
  }

  indexOf(child: KitObject) {
    return this.children.indexOf(child);
  }

  /** On top of the others, also when it was a child already. */
  addChild<T extends KitObject>(child: T): T {
    return this.addChildAt(child, this.children.length);
  }

  /** A child of another parent is taken off there, alive. */
  addChildAt<T extends KitObject>(child: T, index: number): T {
    if (this.isDisposed || child.isDisposed) return child;
    if (child.parent === this) {
      this.setIndex(child, index);
      return child;
    }
    const before = child.parent;
    before?.takeOut(child);
    child.parent = this;
    const place = Math.max(0, Math.min(index, this.children.length));
    this.children.splice(place, 0, child);
    this.placeDisplay(child, place);
    this.childrenChanged(child);
    before?._contentChanged?.();
    before?.childRemoved(child);
    child._parentChanged();
    return child;
  }

  /** Takes the child off without disposing it. */
  removeChild(child: KitObject) {
    if (child.parent !== this) return;
    this.takeOut(child);
    child.parent = null;
    this.childrenChanged(child);
    child._parentChanged();
    this.childRemoved(child);
  }

  /** The child ends at this index, counted after it was taken out. */
  setIndex(child: KitObject, index: number) {
    const { children } = this;
    const from = children.indexOf(child);
    const to = Math.max(0, Math.min(index, children.length - 1));
    if (from < 0 || from === to) return;
    children.splice(from, 1);
    children.splice(to, 0, child);
    this.placeDisplay(child, to);
    this.childrenChanged(child);
  }

  /** The child ends just below the one that stands at this index. */
  moveBefore(child: KitObject, index: number) {
    const from = this.children.indexOf(child);
    if (from >= 0) this.setIndex(child, from < index ? index - 1 : index);
  }

  /** A child has left; it may stand elsewhere by now. */
  protected childRemoved(_child: KitObject) {}

  private takeOut(child: KitObject) {
    const index = this.children.lastIndexOf(child);
    if (index >= 0) this.children.splice(index, 1);
    child.display.removeFromParent();
  }

  private childrenChanged(child: KitObject) {
    child.group?.memberChanged();
    this._contentChanged?.();
  }

  /** Just below the display of the next sibling: components may hold displays that are no child's. */
  private placeDisplay({ display }: KitObject, index: number) {
    const { holder, children } = this;
    const above = children[index + 1]?.display;
    if (!above) holder.addChild(display);
    else {
      display.removeFromParent();
      holder.addChildAt(display, holder.getChildIndex(above));
    }
  }

  /** A scroll pane takes the displays of the children into a container that it moves. */
  _holdChildrenIn(holder: Container) {
    this.holder = holder;
    for (const { display } of this.children) holder.addChild(display);
  }

  // Parts that the layout gives

  /** Found with and without the "c_" that controllers begin with. */
  controller(name: string): Controller | undefined {
    return (
      this._controllers.find((controller) => controller.name === name) ??
      this._controllers.find((controller) => controller.name === `c_${name}`)
    );
  }

  transition(name: string): Transition | undefined {
    return this._transitions.find((transition) => transition.name === name);
  }

  /** Called once when the children are there, before the settings of the place where the component stands. */
  _built(_data: ComponentData) {}

  override setup(data: ChildData) {
    super.setup(data);
    if (data.use) this._use(data.use);
  }

  /** What a layout sets on a nested component itself. */
  _use({ pages, disabled }: Omit<UseData, 'of'>) {
    for (const name in pages) this.controller(name)?._select(pages[name]);
    if (disabled) this.enabled = false;
  }

  /**
   * Last step of the building: a view gets its controllers, children and transitions as fields, then its logic.
   * What the kit's classes have already keeps its meaning: a button's `title` stays a text.
   */
  onConstruct() {
    const { URL, Logic } = this.constructor as ViewClass;
    if (!URL) return;
    const fields = this as Record<string, unknown>;
    for (const parts of [this._controllers, this.children, this._transitions]) {
      for (const part of parts) if (part.name && !(part.name in this)) fields[part.name] = part;
    }
    if (Logic) this.component = new Logic(this as never);
  }

  // Size and touch

  protected override sizeChanged() {
    for (const follower of this._inner) follower.update();
    if (this._clip) setClip(this.display, this._width, this._height);
  }

  /** Cuts off what lies outside the rectangle. */
  get clip() {
    return this._clip;
  }
  set clip(value) {
    if (value === this._clip) return;
    this._clip = value;
    if (value) setClip(this.display, this._width, this._height);
    else setClip(this.display);
  }

  override _hit(x: number, y: number): KitObject | undefined {
    const inside = this.contains(x, y);
    if (!inside && (this._clip || this.scroll)) return undefined;
    const inner = this._hitInside(x, y);
    if (inner) return inner;
    return inside && (this.opaque || this.scroll || this._isRow || super._takesTouch) ? this : undefined;
  }

  /** The touched object among the children. */
  _hitInside(x: number, y: number) {
    for (let i = this.children.length - 1; i >= 0; i--) {
      const child = this.children[i];
      if (!child._shown || !child.touchable) continue;
      const place = child._fromParent(x, y);
      const hit = child._hit(place.x, place.y);
      if (hit) return hit._takesTouch ? hit : this;
    }
    return undefined;
  }

  /** A click has bubbled up through a child: lists emit their item click. */
  _childClicked(_child: KitObject, _event: KitEvent) {}

  override get _takesTouch() {
    return true;
  }

  protected override greyChanged(_grey: boolean) {
    for (const child of this.children) child._updateGreyed();
  }

  protected override disposeParts() {
    while (this.children.length) this.children[this.children.length - 1].dispose();
  }
}
