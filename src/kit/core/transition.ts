/*
 * Plays timelines: each frame adds its seconds to the running transitions, and their steps write
 * the values due at that time. play() builds the steps once, rewinds them and enters the
 * transition in `running`; _advance() then shows, repeats or finishes it. One frame callback
 * serves them all, taken by play() when there is none and given back by runFrame() once the set is
 * empty. A step whose property stands in `properties` blends lists of numbers; the remaining
 * properties are actions that act() carries out.
 */
import { type Ease, ease, frame, log } from '../../engine';
import type { TransitionData, TransitionStep } from '../data';
import type { Component } from './component';
import type { KitObject } from './object';
import { sounds } from './sound';
import { colorOf } from './theme';

const running = new Set<Transition>();
let stopFrames: (() => void) | undefined;

function runFrame(seconds: number) {
  for (const transition of running) transition._advance(seconds);
  if (running.size) return;
  stopFrames?.();
  stopFrames = undefined;
}

/** A timeline of steps on the children of a component. */
export class Transition {
  readonly name: string;
  private steps?: Step[];
  private length = 0;
  private time = 0;
  /**
   * Runs still to end. Only a positive count goes down, so -1 never reaches the 0 that finishes.
   */
  private timesLeft = 0;
  private done?: () => void;

  constructor(
    private readonly owner: Component,
    private readonly data: TransitionData,
  ) {
    this.name = data.name;
    if (data.auto) this.followStage();
  }

  get playing() {
    return running.has(this);
  }

  /** From the start; -1 times: without end. `done` comes after the last time, never within the call. */
  play(done?: () => void, times = this.data.times ?? 1) {
    if (this.owner.isDisposed) return;
    // Built at the first play and kept, so a step registers with its target once. The order by
    // `at` lets begin() find the first step of a property.
    this.steps ??= this.data.steps.map((step) => new Step(this.owner, step)).sort((a, b) => a.data.at - b.data.at);
    this.length = Math.max(0, ...this.data.steps.map((step) => step.at + (step.seconds ?? 0)));
    this.done = done;
    this.timesLeft = times;
    this.begin(0);
    running.add(this);
    stopFrames ??= frame.on('tween', runFrame);
  }

  /** Everything stays where it is; `done` is not called. */
  stop() {
    running.delete(this);
    this.done = undefined;
  }

  /** Called by the frame loop. Pauses while the owner is off the stage. */
  _advance(seconds: number) {
    if (this.owner.isDisposed) return this.stop();
    if (!this.owner.onStage) return;
    this.time += seconds;
    // A long frame can cross the end of a run: with length 1 and time 1.2 the end is shown, then
    // the next run begins at 0.2. A step may also stop the transition, hence the checks of
    // `playing`.
    while (this.playing) {
      this.show();
      // Tolerance for rounding errors in the sum of frame times.
      if (this.time < this.length - 1e-6 || !this.playing) return;
      if (this.timesLeft > 0) this.timesLeft--;
      if (this.timesLeft === 0) return this.finish();
      // The tolerance can let a run end a little early; a negative time would hold back the steps
      // at 0.
      this.begin(Math.max(this.time - this.length, 0));
      // Without length each pass would end at once, so an endless transition would never leave the
      // loop.
      if (!this.length) return;
    }
  }

  private begin(time: number) {
    this.time = time;
    const seen = new Set<string>();
    for (const step of this.steps!) {
      const { target = '', property } = step.data;
      // A later step of the same property must not write its start value now, or it would replace
      // that of the first.
      step.rewind(!seen.has(`${target} ${property}`));
      seen.add(`${target} ${property}`);
    }
    this.show();
  }

  private show() {
    for (const step of this.steps!) if (step.data.at <= this.time) step.run(this.time);
  }

  private finish() {
    // Taken before stop() clears it; stopping first lets `done` call play() again.
    const { done } = this;
    this.stop();
    // A failing `done` must not keep runFrame() from the other transitions.
    try {
      done?.();
    } catch (error) {
      log.error(`The end of transition ${this.name} failed:`, error);
    }
  }

  /** Starts each time the owner comes on stage. */
  private followStage() {
    let started = false;
    this.owner.node.on('active', () => {
      if (!this.owner.onStage) {
        started = false;
        this.stop();
      } else if (!started) {
        started = true;
        this.play();
      }
    });
  }
}

interface Property {
  read(object: KitObject): number[];
  write(object: KitObject, values: number[]): void;
}

const channels = (color: number) => [color >> 16, (color >> 8) & 255, color & 255];

/** What moves over time, as numbers. */
const properties: { [name in TransitionStep['property']]?: Property } = {
  xy: { read: (object) => [object.x, object.y], write: (object, [x, y]) => object.setXY(x, y) },
  move: { read: (object) => object._moved, write: (object, [x, y]) => object._move(x, y) },
  size: { read: (object) => [object.width, object.height], write: (object, [w, h]) => object.setSize(w, h) },
  scale: { read: (object) => [object.scaleX, object.scaleY], write: (object, [x, y = x]) => object.setScale(x, y) },
  rotation: {
    read: (object) => [object.rotation],
    write: (object, [rotation]) => {
      object.rotation = rotation;
    },
  },
  alpha: {
    read: (object) => [object.alpha],
    write: (object, [alpha]) => {
      object.alpha = alpha;
    },
  },
  color: {
    read: (object) => channels(colorOf(object.color)),
    write: (object, values) => {
      object.color = `#${values.map((value) => Math.round(value).toString(16).padStart(2, '0')).join('')}`;
    },
  },
};

class Step {
  private readonly target: KitObject | undefined;
  private readonly property: Property | undefined;
  private readonly ease: Ease;
  private readonly to: number[] = [];
  private readonly from?: number[];
  /**
   * Set when the step first runs in a round, so without `from` it takes the value that earlier
   * steps have left.
   */
  private start?: number[];
  private over = false;
  private offset = [0, 0];

  constructor(
    owner: Component,
    readonly data: TransitionStep,
  ) {
    this.target = data.target ? owner.child(data.target) : owner;
    this.property = properties[data.property];
    this.ease = ease[data.ease as keyof typeof ease] ?? ease.linear;
    if (!this.target) log.warn(`${owner._source?.name}: a transition moves "${data.target}", which is not there`);
    if (!this.property) return;
    this.to = this.numbers(data.to);
    if (data.from !== undefined) this.from = this.numbers(data.from);
    if (!this.target) return;
    this.target._steers ??= [];
    this.target._steers.push(this);
  }

  /** Until the first step of a property begins, its target has that step's start value. */
  rewind(isFirst: boolean) {
    this.over = false;
    this.start = undefined;
    if (isFirst && this.from && this.target) this.property?.write(this.target, this.placed(this.from));
  }

  run(time: number) {
    if (this.over || !this.target) return;
    const { at, seconds = 0 } = this.data;
    // At 0.4 s a step with `at` 0.2 and 0.4 seconds has a share of 0.5; one without seconds is
    // complete at once.
    const share = seconds ? Math.min((time - at) / seconds, 1) : 1;
    this.over = share > 1 - 1e-6;
    if (!this.property) return this.act(this.target);
    this.start ??= this.from ? this.placed(this.from) : this.property.read(this.target);
    // The last write uses exactly 1, so the end value is met whatever the easing gives.
    const eased = this.over ? 1 : this.ease(share);
    const { start } = this;
    this.property.write(
      this.target,
      this.placed(this.to).map((end, i) => start[i] + (end - start[i]) * eased),
    );
  }

  /** A constraint has moved the object: the places that this step gives it move, too. */
  shift(property: 'xy' | 'size', x: number, y: number) {
    // Shifts add up and survive rewind(), so later runs play at the new place.
    if (this.data.property === property) this.offset = [this.offset[0] + x, this.offset[1] + y];
  }

  private act(target: KitObject) {
    const { property, to } = this.data;
    const component = target as Component;
    if (property === 'show') target.visible = !!to;
    else if (property === 'sound') sounds.play(to as string);
    else if (property === 'play') component.transition(to as string)?.play();
    else if (property === 'page') {
      const [name, page] = (to as string).split(':');
      const controller = component.controller(name);
      // The part after the colon is tried as a page name first, then as an index: "c_x:1" with
      // pages a and b selects index 1.
      controller?._select(controller.hasPage(page) ? page : Number(page));
    }
  }

  private placed(values: number[]) {
    return values.map((value, i) => value + (this.offset[i] ?? 0));
  }

  private numbers(value: unknown): number[] {
    if (typeof value === 'string') return channels(colorOf(value));
    const values = Array.isArray(value) ? value : [value];
    // One scale counts for both axes, 2 as [2, 2]: a single start value would leave the second
    // axis without a number to blend from.
    return this.data.property === 'scale' && values.length === 1 ? [values[0], values[0]] : values;
  }
}
