/** For tests: plays the game's real screens by taps, against a small server on the same clock. */
import { vi } from 'vitest';
import { offer } from '../src/app';
import { Config } from '../src/config';
import { runAccountChange } from '../src/data';
import { bundles, log, timer } from '../src/engine';
import type { HandClock } from '../src/engine/testing';
import { units } from '../src/generated/catalogue';
import { type Component, type KitObject, root } from '../src/kit';
import { finger } from '../src/kit/testing';
import { NewLoginRunnerCtrl } from '../src/net';
import { play } from '../src/widgets/testing';
import { startServer } from './server';

/** Features keep times of the last game, which must lie in the past: the clock goes on where that has ended. */
let passed = 0;
function goOn(time: HandClock) {
  const clock = time as unknown as { passed: number; framesRun: number; startsAt: number };
  const from = passed && Math.ceil(passed / 60_000 + 1) * 60_000;
  Object.assign(clock, { passed: from, framesRun: Math.floor((from * 60) / 1000), startsAt: clock.startsAt - from });
}

/** Ten frames a second are enough: nothing is rendered. */
function skipFrames(time: HandClock) {
  const clock = time as unknown as { frame?: (seconds: number) => void };
  let { frame } = clock;
  let count = 0;
  const sparsely = (seconds: number) => ++count % 6 === 0 && frame?.(6 * seconds);
  Object.defineProperty(clock, 'frame', {
    get: () => frame && sparsely,
    set: (next) => {
      frame = next;
    },
  });
}

/** Lets promises go on that wait for an answer. */
export const settle = () => new Promise<void>((resolve) => setImmediate(resolve));

export const pathOf = (object: KitObject) => {
  const names: string[] = [];
  for (let each: KitObject | null = object; each?.parent; each = each.parent)
    names.unshift((each as { panelKey?: string }).panelKey ?? (each.name || `${each.parent.children.indexOf(each)}`));
  return names.join('-');
};

export const middleOf = (object: KitObject) => {
  const { x, y } = object._anchor;
  return object.toGlobal({ x: object.width / 2 - x, y: object.height / 2 - y });
};

const isWithin = (object: KitObject | null, outer: KitObject): boolean =>
  !!object && (object === outer || isWithin(object.parent, outer));

/** Whether a tap on the middle of the object hits it. */
export const isReached = (object: KitObject) => {
  const { x, y } = middleOf(object);
  return x > 0 && y > 0 && x < root.width && y < root.height && isWithin(root._objectAt(x, y), object);
};

const callsOf = (spied: unknown) => (spied as { mock: { calls: unknown[][] } }).mock.calls;

export abstract class Robot {
  /** What he has done, a line each. */
  readonly story: string[] = [];
  protected time!: HandClock;
  protected server!: Awaited<ReturnType<typeof startServer>>;
  private chances: number;

  constructor(readonly seed: number) {
    this.chances = seed * 7919 + 17;
  }

  protected chance() {
    this.chances = (Math.imul(this.chances, 1664525) + 1013904223) >>> 0;
    return this.chances / 2 ** 32;
  }

  /** What stands before a line of the story, such as the time. */
  protected abstract get stamp(): string;

  protected tell(text: string) {
    this.story.push(`${this.stamp} ${text}`);
  }

  /** The game and its server, before the login. He agrees to whatever he is asked outside the game, such as to a video. */
  protected async start(hearToast: (text: string) => void, isGuided: boolean) {
    const { time } = await play(...(Object.keys(units) as (keyof typeof units)[]));
    this.time = time;
    if (!isGuided) Config.Data.GuideList = [];
    vi.spyOn(Date, 'now').mockImplementation(() => time.now());
    goOn(time);
    skipFrames(time);
    const askPlayer = (_: readonly string[], onYes: () => void) => {
      timer.once(500, onYes);
      return () => {};
    };
    offer('login', { toast: hearToast, askPlayer } as never);
    bundles.load('localRemoteRes', (_, bundle) => bundle && bundles.register('localRemoteRes', bundle));
    // The server goes by the clock of the test.
    const ticking = vi.spyOn(globalThis, 'setInterval').mockReturnValue(0 as never);
    this.server = await startServer({ seed: this.chances, isGuided });
    ticking.mockRestore();
    timer.every(1000, () => this.server.world.followClock());
    NewLoginRunnerCtrl.create = () => ({ trig() {} }) as never;
  }

  /** A call to the login server. */
  protected async call(path: string) {
    return (await fetch(this.server.address + path)).json();
  }

  /** Errors that the game has logged, and those of its server. */
  protected get errors() {
    const logged = callsOf(log.error).map((words) =>
      words
        .map((word) => (word as Error)?.stack ?? `${word}`)
        .join(' ')
        .slice(0, 800),
    );
    return [...new Set([...logged, ...this.server.world.faults.filter((fault) => !fault.includes('Refused with'))])];
  }

  protected async stop() {
    // The device stores its settings a moment later: the next player must not get them.
    this.time.advance(2000);
    runAccountChange(true);
    await this.server.close();
    passed = this.time.ticks();
  }

  /** All that takes taps, covered or not. */
  protected things() {
    const found: KitObject[] = [];
    const search = (object: KitObject) => {
      if (!object.node.activeInHierarchy || !object.touchable) return;
      const { _source: source, children = [] } = object as Component & { _source?: { kind: string } };
      if (source?.kind === 'button' || object.has('click') || object.parent?.has('itemClick')) found.push(object);
      for (const child of children) search(child);
    };
    for (const screen of root.children) search(screen);
    return found;
  }

  /** Taps one thing, drawn by its weight. False when he has found none in a few tries. */
  protected tapOne(weigh: (path: string, thing: KitObject) => number) {
    const things = this.things().map((thing) => {
      const path = pathOf(thing);
      return { thing, path, weight: weigh(path, thing) };
    });
    for (let tries = 0; tries < 12; tries++) {
      let left = this.chance() * things.reduce((sum, { weight }) => sum + weight, 0);
      const chosen = things.find(({ weight }) => {
        left -= weight;
        return weight && left < 0;
      });
      if (!chosen) return false;
      if (isReached(chosen.thing)) {
        this.tell(`taps ${chosen.path}`);
        finger.tapOn(chosen.thing);
        return true;
      }
      chosen.weight = 0;
    }
    return false;
  }
}
