import { Container } from 'pixi.js';
import { clock, frame } from '../../engine';
import type { Component, Scroller } from '../core/component';
import type { ScrollData } from '../data';

/** Inertia: seconds in which a glide loses most of its speed. */
const glideTime = 0.325;
/** Seconds in which content pulled past its edge comes back, and in which a glide is stopped there. */
const bounceTime = 0.09;
const brakeTime = 0.04;
/** Duration of an animated scroll, in seconds. */
const runTime = 0.3;
/** Slower than this, in units a second, a glide ends. */
const slowest = 12;
/** The speed at the end of a drag is measured over these last ms. */
const memory = 100;
/** Overscroll: past an edge the content follows the finger with this share of its way. */
const resistance = 0.4;

/** One direction of a scroll pane: where it stands, and how it glides, bounces and runs to places. */
class Axis {
  position = 0;
  view = 0;
  content = 0;
  /** Without edges: for lists that loop. */
  endless = false;
  /** Moves on its own: glides, comes back from past an edge, or runs to a place. */
  isLoose = false;
  private speed = 0;
  private target?: { from: number; to: number; passed: number };
  /** Where the finger and the content were when the drag began. */
  private grip = { finger: 0, position: 0 };
  private trail: { finger: number; time: number }[] = [];

  get most() {
    return Math.max(0, this.content - this.view);
  }

  get canMove() {
    return this.endless || this.most > 0;
  }

  /** The position clamped to the content. */
  inside(position: number) {
    return (this.endless ? position : Math.max(0, Math.min(position, this.most))) || 0;
  }

  halt() {
    this.isLoose = false;
    this.speed = 0;
    this.target = undefined;
  }

  grab(finger: number) {
    this.halt();
    this.grip = { finger, position: this.position };
    this.trail = [];
  }

  drag(finger: number) {
    this.trail.push({ finger, time: clock.ticks() });
    if (!this.canMove) return;
    const wanted = this.grip.position + this.grip.finger - finger;
    const edge = this.inside(wanted);
    this.position = edge + (wanted - edge) * resistance;
  }

  /** Goes on as fast as the finger was, unless it had come to rest. */
  release() {
    const last = this.trail.at(-1);
    this.isLoose = this.canMove;
    if (!last || clock.ticks() - last.time > memory) return;
    const first = this.trail.find(({ time }, i) => last.time - time < memory || i === this.trail.length - 2);
    if (first && first.time < last.time) this.speed = ((first.finger - last.finger) / (last.time - first.time)) * 1000;
  }

  runTo(position: number) {
    this.speed = 0;
    this.isLoose = true;
    this.target = { from: this.position, to: this.inside(position), passed: 0 };
  }

  step(seconds: number) {
    if (!this.isLoose) return;
    if (this.target) this.run(this.target, seconds);
    else this.glide(seconds);
  }

  private run(target: NonNullable<Axis['target']>, seconds: number) {
    target.passed = Math.min(target.passed + seconds / runTime, 1);
    this.position = target.to - (target.to - target.from) * (1 - target.passed) ** 3;
    if (target.passed === 1) this.halt();
  }

  private glide(seconds: number) {
    const over = this.position - this.inside(this.position);
    this.speed *= Math.exp(-seconds / (over ? brakeTime : glideTime));
    this.position += this.speed * seconds - over * (1 - Math.exp(-seconds / bounceTime));
    const edge = this.inside(this.position);
    if (Math.abs(this.speed) > slowest || Math.abs(this.position - edge) > 0.5) return;
    this.position = edge;
    this.halt();
  }
}

/** Scrolls the children of a component that are larger than itself. */
export class ScrollPane implements Scroller {
  /** False: fingers do not scroll, code still does. */
  byTouch = true;
  /** Set by lists: updates the rows in view after each movement, before the handlers of "scroll". */
  moved?: () => void;
  private readonly horizontal = new Axis();
  private readonly vertical = new Axis();
  private readonly holder = new Container();
  private isStale = true;
  /** A finger is on it, and has moved it. */
  private isHeld = false;
  private stopFrames?: () => void;

  constructor(
    private readonly owner: Component,
    private readonly data: ScrollData,
    /** Size of the content; a component's reaches as far as its children. */
    private readonly measure = () => reachOf(owner, data),
  ) {
    owner.display.addChild(this.holder);
    owner._holdChildrenIn(this.holder);
    owner._contentChanged = () => this.contentChanged();
    owner._followers ??= [];
    owner._followers.push({ update: () => this.hasNewView && this.contentChanged() });
  }

  /** How far the content has moved to the left. */
  get x() {
    this.settle();
    return this.horizontal.position;
  }
  set x(value) {
    this.set(value, this.y);
  }

  /** How far the content has moved up. */
  get y() {
    this.settle();
    return this.vertical.position;
  }
  set y(value) {
    this.set(this.x, value);
  }

  get viewWidth() {
    return this.owner.width;
  }
  get viewHeight() {
    return this.owner.height;
  }

  /** Never past the edges of the content. */
  set(x: number, y: number, animated = false) {
    this.settle();
    const { horizontal, vertical } = this;
    if (animated) {
      horizontal.runTo(x);
      vertical.runTo(y);
      this.keepMoving();
      return;
    }
    horizontal.halt();
    vertical.halt();
    // Rows that take their height only now move the end, so that there may be further to go.
    for (let tries = 0; tries < 10; tries++) {
      this.show(horizontal.inside(x), vertical.inside(y));
      this.settle();
      if (horizontal.position === horizontal.inside(x) && vertical.position === vertical.inside(y)) break;
    }
  }

  toTop() {
    this.set(this.x, 0);
  }

  toBottom() {
    this.set(this.x, Number.MAX_VALUE);
  }

  toRight() {
    this.set(Number.MAX_VALUE, this.y);
  }

  /** The content has no end: behind the last row comes the first one. */
  set endless(value: boolean) {
    this.horizontal.endless = value && this.data.axis !== 'y';
    this.vertical.endless = value && this.data.axis !== 'x';
  }

  // Content

  /** Children came, went, moved or grew: measured lazily, at the latest before the next frame. */
  contentChanged() {
    this.isStale = true;
    this.keepMoving();
  }

  private get hasNewView() {
    return this.horizontal.view !== this.owner.width || this.vertical.view !== this.owner.height;
  }

  private settle() {
    const { horizontal, vertical, owner } = this;
    if (!this.isStale || owner.isDisposed) return;
    this.isStale = false;
    const { width, height } = this.measure();
    horizontal.content = this.data.axis === 'y' ? 0 : width;
    vertical.content = this.data.axis === 'x' ? 0 : height;
    horizontal.view = owner.width;
    vertical.view = owner.height;
    // A mask and a render group cost batches, and most inner lists have nothing to clip or to scroll.
    const canMove = horizontal.canMove || vertical.canMove;
    owner.clip = !!owner._source?.clip || !!this.data.clip || canMove;
    // Content that moves as a whole is uploaded to the GPU once.
    this.holder.isRenderGroup = canMove;
    const rest = (axis: Axis) => (this.isHeld || axis.isLoose ? axis.position : axis.inside(axis.position));
    this.show(rest(horizontal), rest(vertical));
  }

  /** Moves the content there, rows and handlers included. */
  private show(x: number, y: number) {
    const { horizontal, vertical, holder } = this;
    horizontal.position = x;
    vertical.position = y;
    // A screen that closes may still scroll its lists.
    if (this.owner.isDisposed || (holder.x === -x && holder.y === -y)) return;
    holder.position.set(-x, -y);
    this.moved?.();
    this.owner._tell('scroll');
  }

  // Movement

  takes(dx: number, dy: number) {
    if (!this.byTouch) return false;
    this.settle();
    return (Math.abs(dx) > Math.abs(dy) ? this.horizontal : this.vertical).canMove;
  }

  dragBegin(x: number, y: number) {
    const finger = this.owner.toLocal({ x, y });
    this.isHeld = true;
    this.horizontal.grab(finger.x);
    this.vertical.grab(finger.y);
  }

  dragMove(x: number, y: number) {
    const finger = this.owner.toLocal({ x, y });
    this.horizontal.drag(finger.x);
    this.vertical.drag(finger.y);
    this.show(this.horizontal.position, this.vertical.position);
  }

  dragEnd() {
    this.isHeld = false;
    this.horizontal.release();
    this.vertical.release();
    this.keepMoving();
  }

  /** A finger stops the inertia; content past an edge still bounces back. */
  stop() {
    const axes = [this.horizontal, this.vertical];
    const wasMoving = axes.some((axis) => axis.isLoose);
    for (const axis of axes) if (axis.position === axis.inside(axis.position)) axis.halt();
    return wasMoving;
  }

  private keepMoving() {
    this.stopFrames ??= frame.on('tween', (seconds) => this.step(seconds));
  }

  private step(seconds: number) {
    const { horizontal, vertical, owner } = this;
    this.settle();
    const wasMoving = horizontal.isLoose || vertical.isLoose;
    horizontal.step(seconds);
    vertical.step(seconds);
    if (wasMoving) this.show(horizontal.position, vertical.position);
    if (!owner.isDisposed && (horizontal.isLoose || vertical.isLoose)) return;
    this.stopFrames?.();
    this.stopFrames = undefined;
    if (wasMoving) owner._tell('scrollEnded');
  }
}

/** How far the shown children of a component reach. */
function reachOf(owner: Component, { padding = [0, 0, 0, 0] }: ScrollData) {
  let width = 0;
  let height = 0;
  for (const child of owner.children) {
    if (!child._shown) continue;
    width = Math.max(width, child.x - child._anchor.x + child.width);
    height = Math.max(height, child.y - child._anchor.y + child.height);
  }
  return { width: width + padding[2], height: height + padding[3] };
}
