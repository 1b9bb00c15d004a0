import { Easing, Tween } from '@tweenjs/tween.js';
import { log } from './log';
import { frame } from './time';

export const ease = {
  linear: Easing.Linear.None,
  sineIn: Easing.Sinusoidal.In,
  sineOut: Easing.Sinusoidal.Out,
  sineInOut: Easing.Sinusoidal.InOut,
  quadIn: Easing.Quadratic.In,
  quadOut: Easing.Quadratic.Out,
  quadInOut: Easing.Quadratic.InOut,
  cubicIn: Easing.Cubic.In,
  cubicOut: Easing.Cubic.Out,
  cubicInOut: Easing.Cubic.InOut,
  backIn: Easing.Back.In,
  backOut: Easing.Back.Out,
  backInOut: Easing.Back.InOut,
  bounceOut: Easing.Bounce.Out,
  elasticOut: Easing.Elastic.Out,
};
export type Ease = (share: number) => number;

type Numbers<T> = { [name in keyof T]?: number };
type Step<T> = { seconds: number; values?: Numbers<T>; relative?: boolean; ease?: Ease } | (() => void);

/** Tolerance for rounding errors in sums of frame times. */
const rounding = 0.001;

interface Running {
  readonly target: object;
  update(now: number): void;
  stop(): void;
}

/** Tweens that are stopped together; those of the kit are apart from those of the game. */
export class TweenGroup {
  private running: readonly Running[] = [];
  private now = 0;
  private stopFrames?: () => void;

  /** A chain of steps on the target's numbers; nothing moves before `start`. */
  tween<T extends object>(target: T) {
    return new Movement(target, this);
  }

  /** Stops the target's tweens where they are: no completion, no later step of a chain. */
  stop(target: object) {
    for (const movement of this.running) if (movement.target === target) movement.stop();
  }

  stopAll() {
    for (const movement of this.running) movement.stop();
  }

  /** For movements: the time that they begin at. */
  add(movement: Running) {
    this.running = [...this.running, movement];
    this.stopFrames ??= frame.on('tween', (seconds) => this.update(seconds));
    return this.now;
  }

  remove(movement: Running) {
    this.running = this.running.filter((other) => other !== movement);
  }

  private update(seconds: number) {
    this.now += seconds * 1000;
    for (const movement of this.running) {
      try {
        movement.update(this.now + rounding);
      } catch (error) {
        log.error('A step of a tween failed:', error);
      }
    }
    if (this.running.length) return;
    this.stopFrames?.();
    this.stopFrames = undefined;
  }
}

/** The result of `tween(target)`: a chain of steps. */
export class Movement<T extends object> {
  private readonly steps: Step<T>[] = [];
  private next = 0;
  private current?: Tween;
  private onFrame?: () => void;
  private startsAt = 0;
  running = false;

  constructor(
    readonly target: T,
    private readonly group: TweenGroup,
  ) {}

  to(seconds: number, values: Numbers<T>, ease?: Ease) {
    this.steps.push({ seconds, values, ease });
    return this;
  }

  /** Moves by offsets from the values that the step finds. */
  by(seconds: number, values: Numbers<T>, ease?: Ease) {
    this.steps.push({ seconds, values, ease, relative: true });
    return this;
  }

  wait(seconds: number) {
    this.steps.push({ seconds });
    return this;
  }

  call(fn: () => void) {
    this.steps.push(fn);
    return this;
  }

  /** Begins with the next frame; `onFrame` runs after each change of the values. */
  start(onFrame?: () => void) {
    if (this.running) return this;
    this.running = true;
    this.next = 0;
    this.onFrame = onFrame;
    this.startsAt = this.group.add(this);
    return this;
  }

  stop() {
    this.running = false;
    this.current = undefined;
    this.group.remove(this);
  }

  /** Runs all steps that are due, each from the moment at which the one before it ended. */
  update(now: number) {
    while (this.running) {
      if (this.current?.update(now)) return;
      this.current = undefined;
      const step = this.steps[this.next++];
      if (!step) this.stop();
      else if (typeof step === 'function') step();
      else this.begin(step);
    }
  }

  private begin({ seconds, values = {}, relative, ease }: Exclude<Step<T>, () => void>) {
    const ends = { ...values } as Record<string, number>;
    if (relative) for (const name in ends) ends[name] += this.target[name as keyof T] as number;
    this.current = new Tween(this.target)
      .to(ends, seconds * 1000)
      .easing(ease)
      .onUpdate((_, share) => this.changed(share === 1 ? ends : undefined))
      .start(this.startsAt);
    this.startsAt += seconds * 1000;
  }

  /** A counter that runs to 100 must end on 100, not a hair below. */
  private changed(ends?: Record<string, number>) {
    if (ends) Object.assign(this.target, ends);
    try {
      this.onFrame?.();
    } catch (error) {
      this.onFrame = undefined;
      log.error('The frame callback of a tween failed:', error);
    }
  }
}

const game = new TweenGroup();

export const tween = <T extends object>(target: T) => game.tween(target);
export const stopTweens = (target: object) => game.stop(target);
/** For the change of the account. */
export const stopAllTweens = () => game.stopAll();
