/*
 * Runs a small graph of flow nodes on a hand-driven clock and compares the order in which its
 * steps are reached. Each step node writes its name into the shared list `steps` and passes
 * control on, so the list is the trace of a run. The list and the clock are renewed before every
 * test, and the log lines are caught on their way to the console.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type HandClock, headless } from '../engine/testing';
import { BaseFlowHandler } from './BaseFlowHandler';
import { BaseFlowRunner } from './BaseFlowRunner';
import { Hd_Delay, Hd_Start, Hd_To2, Hd_Trigger } from './FlowNodes';

let time: HandClock;
let steps: string[];
beforeEach(() => {
  time = headless();
  steps = [];
  vi.spyOn(console, 'info').mockImplementation(() => {});
});
afterEach(() => {
  time.restore();
  vi.restoreAllMocks();
});

/**
 * `HName` is the name that the log shows for a node.
 */
class Hd_Step extends BaseFlowHandler {
  static override readonly HName = '步骤';
  name = '';
  outComplete?: BaseFlowHandler;

  /**
   * The name is noted before control moves on, so `steps` keeps the order of arrival even when the
   * next node runs at once.
   */
  override run() {
    steps.push(this.name);
    this.passTo(this.outComplete);
  }
}

/** Start → two paths: "first", and a delay of 300 ms before "late". Two triggers called "again" lead to "triggered". */
class TestRunner extends BaseFlowRunner {
  override h0 = new Hd_Start(this);
  fork = new Hd_To2(this);
  first = new Hd_Step(this);
  delay = new Hd_Delay(this);
  late = new Hd_Step(this);
  again = new Hd_Trigger(this);
  never = new Hd_Trigger(this);
  triggered = new Hd_Step(this);

  /**
   * Works on the nodes made by the field initialisers, which run only after the base constructor
   * has returned. Called from that constructor, it would find them undefined.
   */
  protected override initArg() {
    for (const name of ['first', 'late', 'triggered'] as const) this[name].name = name;
    this.delay.tm = 300;
    // Both triggers share a name, but `never` leads to `late`. One firing that adds only
    // "triggered" shows that the first of them alone was used.
    this.again.trggerName = this.never.trggerName = 'again';
  }

  protected override initRelation() {
    this.h0.outComplete = this.fork;
    this.fork.out1 = this.first;
    this.fork.out2 = this.delay;
    this.delay.outComplete = this.late;
    this.again.outComplete = this.triggered;
    this.never.outComplete = this.late;
  }
}

// The trigger before the first `run` leaves no step behind. An unknown name is passed over
// silently.
test('control runs each path to its first wait, and the log tells every pass', () => {
  const graph = new TestRunner();
  graph.trig('again');
  graph.run();
  expect(steps).toEqual(['first']);
  expect(graph.delay.runing).toBe(true);
  expect(graph.late.preHandler).toBeUndefined();
  graph.trig('again');
  graph.trig('unknown');
  expect(steps).toEqual(['first', 'triggered']);
  time.advance(300);
  expect(steps).toEqual(['first', 'triggered', 'late']);
  expect(graph.late.preHandler).toBe(graph.delay);
  // The time stamp in a line is replaced by a fixed word, so that the rest can be compared
  // exactly.
  const log = vi.mocked(console.info).mock.calls.map(([line]) => `${line}`.replace(/\d{6,}/, 'now'));
  expect(log[0]).toBe('Pass:[now]启动 → 1分2');
  expect(log.at(-1)).toBe('Pass:[now]步骤 → 无');
});

// The second run comes at 200 ms and moves the end of the delay from 300 to 500. At 400 nothing
// has come through, and at 500 "late" appears once, not twice.
test('a second arrival starts the delay anew, a break ends it, and the graph runs again afterwards', () => {
  const graph = new TestRunner();
  graph.run();
  time.advance(200);
  graph.run();
  time.advance(200);
  expect(steps).toEqual(['first', 'first']);
  time.advance(100);
  expect(steps).toEqual(['first', 'first', 'late']);

  graph.run();
  graph.break();
  time.advance(1000);
  expect(graph.delay.runing).toBe(false);
  // Even a delay of 0 waits for the clock: "late" is missing straight after `run` and comes with
  // the next millisecond.
  graph.delay.tm = 0;
  graph.run();
  expect(steps.slice(3)).toEqual(['first', 'first']);
  time.advance(1);
  expect(steps.at(-1)).toBe('late');
});

// Newest first: of 301 texts, 301 down to 102 remain, which makes 200.
test('the log list keeps the newest texts', () => {
  const graph = new BaseFlowRunner();
  for (let i = 1; i <= 301; i++) graph.addLog(`${i}`);
  expect([graph.logList.length, graph.logList[0], graph.logList.at(-1)]).toEqual([200, '301', '102']);
});
