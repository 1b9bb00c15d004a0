import type { PointData } from 'pixi.js';
import { clock } from '../../engine';
import type { Component, Scroller } from './component';
import { type EventType, KitEvent } from './events';
import type { KitObject } from './object';
import type { Root } from './root';
import { sounds } from './sound';

/** A finger that moves less than this still taps. */
const threshold = 10;

/** Double taps: a second tap within this time (in ms) and distance still means what the first one did. */
const haste = 300;
/** So many ms more after an answer: nobody knows when it comes. */
const surprise = 200;
const reach = 40;

type TouchType = Exclude<EventType, 'itemClick'>;

type Listing = KitObject & { numItems: number; shrunkAt: number };

/** The object and its ancestors, innermost first, without the root. */
function roadFrom(object: KitObject, root: Root) {
  const road: KitObject[] = [];
  for (let each: KitObject | null = object; each && each !== root; each = each.parent) road.push(each);
  return road;
}

/** Bubbling: runs the handlers outwards until one of them stops the event; gives the objects that heard it. */
function send(event: KitEvent, type: TouchType, road: readonly KitObject[]) {
  for (let i = 0; i < road.length; i++) {
    event.sender = road[i];
    road[i]._emit(type, event);
    if (event.stopped) return road.slice(0, i + 1);
  }
  return road;
}

/** The innermost scroll pane that moves in this direction. */
const paneFor = (road: readonly KitObject[], dx: number, dy: number) =>
  road.map((object) => (object as Component).scroll).find((scroll) => scroll?.takes(dx, dy));

const takesClicks = (object: KitObject) =>
  (object as Component)._source?.kind === 'button' || object.has('click') || isRow(object);
const isRow = ({ parent }: KitObject) => !!parent?.has('itemClick');

/** One accepted click: the object's state, the page it is linked to, handlers from inside out, item clicks of lists. */
function click(object: KitObject, root: Root, x: number, y: number) {
  if (roadFrom(object, root).some(({ isAtWork }) => isAtWork) || !object._acceptsClick()) return;
  const before = root.isHearingClick;
  root.isHearingClick = true;
  try {
    hear(object, root, x, y);
  } finally {
    root.isHearingClick = before;
  }
}

function hear(object: KitObject, root: Root, x: number, y: number) {
  const source = (object as Component)._source;
  if (source?.kind === 'button' && root.soundAble && source.button?.sound !== '') sounds.play(source.button?.sound);
  const flipped = object._clicked();
  object._link?.controller._clicked(object, object._link.page, flipped);
  if (flipped) object._tell('changed');
  const road = roadFrom(object, root);
  const event = new KitEvent('click', object, x, y);
  const heard = send(event, 'click', [...road, root]);
  for (let i = 1; i < heard.length; i++) {
    const outer = heard[i] as Component;
    const inner = heard[i - 1];
    if (outer.isDisposed || inner.parent !== outer) continue;
    event.sender = outer;
    outer._childClicked(inner, event);
  }
}

const listIn = (road: readonly KitObject[]) => road.find((each): each is Listing => 'numItems' in each);

/** What the finger on the screen does: one at a time, from its begin to its end. */
export class Touch {
  private target?: KitObject;
  private road: readonly KitObject[] = [];
  /** The objects that got the begin and so get the rest. */
  private heard: readonly KitObject[] = [];
  private start: PointData = { x: 0, y: 0 };
  private last: PointData = this.start;
  private moved = false;
  /** Whether the end will click. */
  private clicks = false;
  private pressed = false;
  private scroller?: Scroller;
  private dragged?: { object: KitObject; offset: PointData };
  private lastClick?: {
    object: KitObject;
    list?: Listing;
    length?: number;
    rows: { row: KitObject; data: unknown }[];
    at: number;
    x: number;
    y: number;
  };

  constructor(private readonly root: Root) {}

  /** Whether a click here would do something. */
  isOverButton(x: number, y: number) {
    return this.root.touchable && roadFrom(this.root._objectAt(x, y), this.root).some(takesClicks);
  }

  begin(x: number, y: number) {
    if (this.target) this.cancel();
    const { root } = this;
    const target = root._objectAt(x, y);
    this.target = target;
    this.start = { x, y };
    this.last = this.start;
    this.moved = false;
    this.heard = [];
    this.clicks = root.touchable && !this.isHasty(x, y);
    this.road = root.touchable ? roadFrom(target, root) : [];
    const event = new KitEvent('touchBegin', target, x, y);
    if (root.touchable) {
      const { road } = this;
      root._closePopupsOutside(road);
      for (const object of road) if ((object as Component).scroll?.stop()) this.clicks = false;
      this.press(true);
      this.heard = send(event, 'touchBegin', road);
    }
    this.tellRoot(event, 'touchBegin');
  }

  move(x: number, y: number) {
    const { target, start } = this;
    if (!target) return;
    this.last = { x, y };
    const dx = x - start.x;
    const dy = y - start.y;
    this.moved ||= Math.abs(dx) >= threshold || Math.abs(dy) >= threshold;
    if (this.dragged) this.drag();
    else if (this.scroller) this.scroller.dragMove(x, y);
    else if (this.moved) this.beginScroll(dx, dy);
    if (this.clicks) this.press(target._isAt(x, y));
    const event = new KitEvent('touchMove', target, x, y);
    send(event, 'touchMove', this.heard);
    this.tellRoot(event, 'touchMove');
  }

  end(x: number, y: number) {
    const { target, root, heard, road: began } = this;
    if (!target) return;
    const event = new KitEvent('touchEnd', target, x, y);
    const { clicks } = this;
    this.last = { x, y };
    this.letGo();
    send(event, 'touchEnd', heard);
    const under = root._objectAt(x, y);
    const road = roadFrom(under, root);
    if (root.touchable) {
      const others = road.filter((object) => !began.includes(object));
      send(new KitEvent('touchEnd', under, x, y), 'touchEnd', others);
    }
    this.tellRoot(event, 'touchEnd');
    if (!clicks || !root.touchable || !target.onStage || !target._shown) return;
    // A tap that slips onto a neighbour still means the object that it began on.
    const slipped = !this.moved && !!target.parent && target.parent !== root && road.includes(target.parent);
    if (under !== target && !slipped) return;
    const object = began.find(takesClicks);
    const list = listIn(began);
    const rows = began.filter((each) => (each as Component)._isRow).map((row) => ({ row, data: row.data }));
    this.lastClick = object && { object, list, length: list?.numItems, rows, at: clock.ticks(), x, y };
    click(target, root, x, y);
  }

  /** Since the last tap on something that takes taps, in ms. */
  get sinceClick() {
    return this.lastClick ? clock.ticks() - this.lastClick.at : Infinity;
  }

  /**
   * The second half of a double tap, whose first half has covered, removed or moved its target: it would hit what came
   * in its place.
   */
  isHasty(x: number, y: number) {
    const { lastClick: last, root } = this;
    const under = roadFrom(root._objectAt(x, y), root);
    // An answer has taken a row away, and the others have moved up under the finger.
    const shrunkAt = listIn(under)?.shrunkAt ?? Number.NEGATIVE_INFINITY;
    if (last && last.at !== shrunkAt && clock.ticks() - shrunkAt < haste) return true;
    if (!last || clock.ticks() - last.at >= haste || Math.hypot(x - last.x, y - last.y) >= reach) return false;
    const { object, list, length = 0, rows } = last;
    return (
      under.find(takesClicks) !== object ||
      (!!list && list.numItems < length) ||
      rows.some(({ row, data }) => row.data !== data)
    );
  }

  /** Its request is answered: whoever taps it once more just now does not mean what the answer has put in its place. */
  answered(object: KitObject) {
    if (this.lastClick?.object === object) this.lastClick.at = clock.ticks() + surprise;
  }

  /** What was tapped last stands for something else now, such as the next question. */
  renewed() {
    if (this.lastClick) Object.assign(this.lastClick, { object: this.root, at: this.lastClick.at + surprise });
  }

  cancel() {
    const { target, heard, last } = this;
    if (!target) return;
    this.letGo();
    const event = new KitEvent('touchCancelled', target, last.x, last.y);
    send(event, 'touchCancelled', heard);
    this.tellRoot(event, 'touchCancelled');
  }

  /** The wheel of a mouse scrolls what lies under it. */
  wheel(x: number, y: number, dx: number, dy: number) {
    const { root } = this;
    if (!root.touchable) return;
    const pane = paneFor(roadFrom(root._objectAt(x, y), root), dx, dy);
    pane?.set(pane.x + dx, pane.y + dy);
  }

  /** The object follows the finger from now on, and nothing scrolls or clicks. */
  startDrag(object: KitObject) {
    if (!this.target || !object.parent) return;
    const place = object.parent.toLocal(this.last);
    this.dragged = { object, offset: { x: object.x - place.x, y: object.y - place.y } };
    this.clicks = false;
    this.press(false);
    this.scroller?.dragEnd();
    this.scroller = undefined;
  }

  /** Sets the pressed state of the touched object. */
  private press(down: boolean) {
    if (down === this.pressed) return;
    this.pressed = down;
    this.target?._setPressed(down);
  }

  private drag() {
    const { object, offset } = this.dragged!;
    const place = object.parent?.toLocal(this.last);
    if (place) object.setXY(place.x + offset.x, place.y + offset.y);
  }

  /** Hands the touch over to a scroll pane, if there is one for this direction; it will not click any more. */
  private beginScroll(dx: number, dy: number) {
    this.scroller = paneFor(this.road, dx, dy);
    if (!this.scroller) return;
    this.clicks = false;
    this.press(false);
    this.scroller.dragBegin(this.start.x, this.start.y);
    this.scroller.dragMove(this.last.x, this.last.y);
  }

  private letGo() {
    const { scroller, dragged, last } = this;
    if (dragged) this.drag();
    this.press(false);
    this.target = undefined;
    this.scroller = undefined;
    this.dragged = undefined;
    scroller?.dragEnd();
    dragged?.object._emit('dragEnded', new KitEvent('dragEnded', dragged.object, last.x, last.y));
  }

  /** The root hears every touch, last, whatever was stopped or locked below. */
  private tellRoot(event: KitEvent, type: TouchType) {
    event.sender = this.root;
    this.root._emit(type, event);
  }
}

/** Begin, end and click on the object by code, also when it is covered or the click lock is on. */
export function press(object: KitObject, root: Root) {
  for (let each: KitObject | null = object; each && each !== root; each = each.parent) if (!each.touchable) return;
  if (object.isDisposed) return;
  const { x, y } = object.toGlobal({ x: object.width / 2 - object._anchor.x, y: object.height / 2 - object._anchor.y });
  const road = [...roadFrom(object, root), root];
  send(new KitEvent('touchBegin', object, x, y), 'touchBegin', road);
  send(new KitEvent('touchEnd', object, x, y), 'touchEnd', road);
  click(object, root, x, y);
}
