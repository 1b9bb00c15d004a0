/** Somebody who plays the game for the first time: its real screens and the small server, on one clock. */
import { EventEmitter } from 'node:events';
import type { WebSocket } from 'ws';
import { calls } from '../../src/app';
import { Config } from '../../src/config';
import { boxCapacity, boxCount, Datas, runAccountChange } from '../../src/data';
import { log, timer } from '../../src/engine';
import { GuideHandlerData } from '../../src/features/guide/GuideHandlerData';
import { type Component, type KitObject, root } from '../../src/kit';
import { finger } from '../../src/kit/testing';
import { ask, GameServerSenderNew, type GameWebScocket, NewLoginRunnerData, netEvents, questions } from '../../src/net';
import { decodeS2C } from '../../src/proto';
import { BasePanel, openPanel, PanelEvents, PanelManager, shownPanel } from '../../src/ui';
import { count, give, type Player } from '../game';
import { answer } from '../lines';
import { isReached, middleOf, Robot, settle } from '../Robot';

/**
 * How somebody plays: does what he is told; follows red dots; looks at anything; does whatever can be done; does only the
 * main task; closes every dialog; spends everything; loads the page anew in the middle of a lesson.
 */
export const tempers = ['obedient', 'dots', 'curious', 'doer', 'mainTask', 'closer', 'spender', 'reloader'] as const;
export type Temper = (typeof tempers)[number];

/** In seconds of the game. */
const longestGame = 2400;
/** A level takes so many blows at most: nobody waits for hours here. */
const blowsForLevel = 30;
/** Ms on the way to the server, and back. */
const latency = 60;
const pills = 4020030;
/** Ms between two looks; what has waited for an answer goes on there. */
const beat = 25;
/** Who has looked so often for a way out of a screen is caught there; a draw of arts takes a few looks. */
const mostSearches = 40;

/** What is pointed at, and what the finger on it brought. */
interface Step {
  words: string;
  /** Why the target could not be used, if it could not. */
  flaw?: string;
}

/** A row of the guide that has run. */
export interface Lesson {
  row: number;
  level: number;
  at: number;
  /** What the player knew by then: screens that he had opened, deeds that the server had granted. */
  known: string[];
  learned: string[];
  steps: Step[];
  toasts: string[];
  /** Why it broke off. */
  faults: string[];
  seconds: number;
  /** The longest time without any tap being taken, in seconds. */
  locked: number;
  /** Levels that the player has risen by meanwhile. */
  levelsUnseen: number;
}

/** Screens tell the one who plays. */
let watcher: Newcomer | undefined;
function watchScreens(newcomer: Newcomer) {
  if (!watcher) PanelEvents.onAnyPanelOpen((key) => watcher?.see(key));
  watcher = newcomer;
}

const page = (object: KitObject, controller: string) => (object as Component).controller?.(controller)?.page;
/** What money buys, what leaves the account, and tools of developers are no part of it. */
const forbidden = /Pay|btnGm|PanelGm|PanelSetting|Exit|Logout|btnShare|Notice|iptt?|btnDuanZao|PanelMedia/i;
const deeds = /Get|Up|Learn|Multl|Use|Equip|Free|Buy|Atk|Hit|Start|Award|Gift|One|Yes|Sure|Join|Tupo/;
const spending = /Buy|Use|Up|Ten|Free|One|Yes|Sure|list-/;
const doors = [
  'body-btnYes',
  'comTabs-btnMain',
  'body-btnClose',
  'btnClose',
  'btnBack',
  'body-btnBack',
  'comGet-btnBack',
];
const keepers = ['body-comNew-btnEquip', 'body-comNew-btnSell'];

const speakers = ['PanelGuideDialog', 'PanelGuideNewSys', 'PanelGuideText', 'PanelGuideTip'] as const;

export class Newcomer extends Robot {
  readonly lessons: Lesson[] = [];
  private readonly known = new Set<string>();
  /** Screens that he could not leave. */
  readonly traps: string[] = [];
  /** By screen: how often he has looked for a way out since he saw one there. */
  private readonly searches = new Map<string, number>();
  /** When he was at home last. */
  private atHome = 0;
  private lesson?: Lesson;
  player!: Player;
  private readonly toasts: string[] = [];
  private began = 0;
  private session = '';
  private line?: EventEmitter;
  private role?: object;
  private lockedSince = 0;
  private levelSince = 0;
  private level = 1;
  private hasReloaded = false;

  /** `reloadsAt`: the words of the arrow at which he loads the page anew, once. */
  constructor(
    seed: number,
    readonly temper: Temper,
    private readonly reloadsAt?: string,
  ) {
    super(seed);
  }

  /** He has a weapon, and wears it. */
  get isArmed() {
    return this.player.allinfo.equips.some(({ group }) => group);
  }

  private get now() {
    return this.time.ticks() / 1000 - this.began;
  }
  protected get stamp() {
    return `${this.now.toFixed(1)} L${this.level}`;
  }

  private get world() {
    return this.server.world;
  }

  private async begin() {
    await this.start((text) => void this.toasts.push(text), true);
    this.began = this.time.ticks() / 1000;
    await this.call('/register?name=a');
    this.session = (await this.call('/login?name=a')).session;
    [this.role] = (await this.call(`/newrole?session=${this.session}&server=2&skin=1`)).roles;
    this.player = [...this.world.players.values()].at(-1)!;
    // The story is over.
    this.player.allinfo.guides.push({ key: 1, val: 1 });
    this.hearServer();
    watchScreens(this);
    await this.enter();
  }

  /** What he sees or does for the first time belongs to the lesson that has just led him there. */
  private learn(what: string) {
    const last = this.lessons.at(-1);
    const lesson = this.lesson ?? (last && this.now - last.at - last.seconds < 0.9 ? last : undefined);
    if (!this.known.has(what)) lesson?.learned.push(what);
    this.known.add(what);
  }

  see(screen: string) {
    if (!/Guide|ItemGet|PowUp|PanelAni|Alert|FightMain/.test(screen)) this.learn(`open ${screen}`);
  }

  /** Sees what the server grants, and lets levels come sooner. */
  private hearServer() {
    const handlers = this.world.handlers as Record<string, (player: Player, request: object) => object>;
    for (const [name, handle] of Object.entries(handlers))
      handlers[name] = (player, request) => {
        if (name === 'exercise') this.hurry();
        const reply = handle(player, request);
        if (/^(exercise|levelUp|setGuideId|serverTime|chatList|.*Settings?|.*Trigger.*|mailDraw)$/i.test(name))
          return reply;
        if (!/(Info|List|Rank|Logs?|Record|Report|News|Roles|Targets|Prop|Query)$/.test(name)) this.learn(name);
        return reply;
      };
  }

  private hurry() {
    const { base } = this.player.role;
    const { toNextNeed, exercise } = Config.getRoleExp(base.level)!;
    const more = Math.ceil(toNextNeed / blowsForLevel) - exercise[0];
    // The last blow is his own.
    if (more > 0) base.exp = Math.max(base.exp, Math.min(base.exp + more, toNextNeed - 1));
    if (count(this.player, pills) < 10) give(this.player, [[pills, 20]]);
  }

  /** From the login to home. */
  private async enter() {
    const { time, world, session } = this;
    const data = { session, useRole: this.role, loginServer: { id: 2 }, isMainEntered: true };
    Object.assign(NewLoginRunnerData.instance, data);
    const speak = (frame: Uint8Array) => {
      if (this.line !== line) return;
      decodeS2C(frame);
      netEvents.emit('heard');
    };
    const line = Object.assign(new EventEmitter(), {
      send: (frame: Uint8Array) => void timer.once(latency, () => speak(frame)),
      close() {},
    });
    this.line?.emit('close');
    this.line = line;
    answer(world, line as unknown as WebSocket);
    const send = (bytes: Uint8Array) => void timer.once(latency, () => line.emit('message', Buffer.from(bytes)));
    GameServerSenderNew.gameWs = { send, isConnected: true, disconnect() {} } as unknown as GameWebScocket;
    questions.forget();
    GameServerSenderNew.login(session, '', '');
    while (!questions.isInGame) await this.pass(100);
    openPanel('PanelMain');
    await this.pass(500);
    calls.guide?.at('PanelMain');
    time.advance(1);
  }

  /** The page is loaded anew. */
  private async reload() {
    this.tell('reloads');
    this.end();
    runAccountChange(true);
    await this.pass(3000);
    await this.enter();
    this.atHome = this.now;
  }

  private async pass(ms: number) {
    for (let left = ms; left > 0; left -= beat) {
      this.time.advance(Math.min(left, beat));
      await settle();
      this.look();
    }
  }

  /** Follows what the guide does. */
  private look() {
    const guide = GuideHandlerData.instance;
    const row = guide.guideing ? guide.nowTrigGuide : undefined;
    if (this.lesson && this.lesson.row !== row?.id) this.end();
    if (row && !this.lesson) this.meet(row.id);
    const level = this.player?.role.base.level ?? 1;
    if (level !== this.level) {
      if (guide.isGuideingQian && this.lesson) this.lesson.levelsUnseen++;
      this.level = level;
      this.levelSince = this.now;
    }
    this.lockedSince = root.touchable ? 0 : this.lockedSince || this.now;
    const { lesson } = this;
    if (!lesson) return;
    if (this.lockedSince) lesson.locked = Math.max(lesson.locked, this.now - this.lockedSince);
    lesson.toasts.push(...this.toasts.splice(0));
  }

  private meet(id: number) {
    this.toasts.length = 0;
    this.lesson = {
      row: id,
      level: this.level,
      at: this.now,
      known: [...this.known],
      learned: [],
      steps: [],
      toasts: [],
      faults: [],
      seconds: 0,
      locked: 0,
      levelsUnseen: 0,
    };
    (log.warn as unknown as { mockClear(): void }).mockClear();
    this.tell(`LESSON ${id}`);
  }

  private end() {
    const { lesson } = this;
    if (!lesson) return;
    lesson.seconds = this.now - lesson.at;
    const said = (log.warn as unknown as { mock: { calls: unknown[][] } }).mock.calls;
    lesson.faults = said.filter(([text]) => `${text}`.includes('引导')).map((words) => words.join(' '));
    this.tell(`END ${lesson.row} ${lesson.faults}`);
    if (Config.getGuideList(lesson.row)?.series) this.lessons.push(lesson);
    this.lesson = undefined;
  }

  /** One thing that he does, and the moment until the next. */
  private async act() {
    const guide = GuideHandlerData.instance;
    const top = PanelManager.getTopPanelKey();
    if (this.temper === 'reloader' && guide.isGuideingQian && this.chance() < 0.04) return this.reload();
    const arrow = shownPanel('PanelGuideClick') as unknown as Pointer | undefined;
    if (!root.touchable || BasePanel.isOpening) return this.pass(200);
    if (arrow?.panel.comArrow.visible && (guide.isGuideingQian || this.follows())) return this.follow(arrow);
    if (PanelManager.getPanel('PanelFightMain')?.onStage) await this.endFight();
    else if (speakers.some((key) => shownPanel(key))) finger.tap(375, 1197);
    else if (guide.isGuideingQian) {
      // Between two arrows nobody holds him.
      if (this.temper !== 'obedient' && this.chance() < 0.3) this.choose();
    } else if (top === 'PanelMain' || !top) {
      this.atHome = this.now;
      this.searches.clear();
      this.beAtHome();
    } else await this.beElsewhere(top);
    await this.pass(this.temper === 'obedient' ? 900 : 300 + 900 * this.chance());
    await this.help();
  }

  private follows() {
    return this.temper === 'obedient' || this.temper === 'mainTask' || this.chance() < 0.2;
  }

  private async follow({ panel, target }: Pointer) {
    const words = panel.comArrow.comTop.tf.text;
    if (words === this.reloadsAt && !this.hasReloaded) {
      this.hasReloaded = true;
      return this.reload();
    }
    const step: Step = { words };
    if (target) {
      const locked =
        page(target, 'c_sysOpen') !== undefined && !(target as Component).controller('c_sysOpen')!.selectedIndex;
      step.flaw = target._isGreyed ? 'grey' : locked ? 'locked' : !target.touchable ? 'dead' : undefined;
    }
    this.lesson?.steps.push(step);
    const { x, y } = middleOf(panel.comArrow as unknown as KitObject);
    this.tell(`follows "${words}" ${step.flaw ?? ''}`);
    finger.tap(x, y);
    await this.pass(900);
  }

  private async endFight() {
    for (const name of ['btnGuideSkip', 'btnShowRst']) {
      const skip = this.things().find((thing) => thing.name === name && isReached(thing));
      if (skip) return finger.tapOn(skip);
    }
    finger.tap(375, 1197);
  }

  private beAtHome() {
    const home = shownPanel('PanelMain')?.panel;
    if (!home) return;
    const { temper } = this;
    if (home.c_exercise_is_idle && this.chance() < 0.4) {
      const isFull = boxCount() >= boxCapacity();
      this.tell(isFull ? 'empties the box' : 'works');
      return finger.tapOn(isFull ? home.comScene.comBox : home.comTabs.btnDuanZao);
    }
    if (temper === 'obedient') return;
    const isDone = home.comTask.component.completed;
    if (temper === 'mainTask' || (isDone && this.chance() < 0.3)) {
      this.tell('main task');
      return finger.tapOn(home.comTask);
    }
    this.choose();
  }

  private beElsewhere(top: string) {
    const { temper } = this;
    const patience = { obedient: 1, closer: 1, mainTask: 0.4, dots: 0.2, reloader: 0.2 }[temper as string] ?? 0.12;
    // Nobody stays for ever where nothing is new.
    const isTired = this.now - this.atHome > 60;
    if (temper === 'mainTask' && this.chance() < 0.7) return this.choose(/Atk|Hit|Start|Tupo|task\d/);
    if (this.chance() < (isTired ? 0.8 : patience)) return this.leave(top);
    this.choose();
  }

  private async leave(top: string) {
    const paths = (this.chance() < 0.5 ? [...doors, ...keepers] : [...keepers, ...doors]).map(
      (door) => `${top}-panel-${door}`,
    );
    const targets = paths.map((path) => PanelManager.getPanelTargetInfo(path)?.target);
    const door = targets.find((target) => target?.node.activeInHierarchy && isReached(target));
    const searches = door ? 0 : (this.searches.get(top) ?? 0) + 1;
    this.searches.set(top, searches);
    if (searches > mostSearches) {
      this.traps.push(`${top} at ${this.now.toFixed()}`);
      return this.reload();
    }
    this.tell(`leaves ${top} by ${door ? door.name : 'a tap beside'}`);
    if (door) finger.tapOn(door);
    else finger.tap(375, this.chance() < 0.5 ? 1240 : 60);
  }

  /** What he likes best of what he can tap. */
  private choose(only?: RegExp) {
    const { temper } = this;
    const isDone = this.tapOne((path, thing) => {
      if (forbidden.test(path) || (only && !only.test(path))) return 0;
      const dot = page(thing, 'c_hint') === 'yes' || page(thing, 'c_red') === 'yes';
      const follows = temper === 'curious' || temper === 'closer' ? 3 : 25;
      const isLocked =
        page(thing, 'c_sysOpen') !== undefined && !(thing as Component).controller('c_sysOpen')!.selectedIndex;
      const wish = (temper === 'doer' && deeds.test(path)) || (temper === 'spender' && spending.test(path)) ? 12 : 1;
      return (dot ? follows : 1) * wish * (isLocked || thing._isGreyed ? 0.1 : 1);
    });
    if (!isDone) this.leave(PanelManager.getTopPanelKey());
  }

  /** Who does not get on for minutes is helped as time would. */
  private async help() {
    const since = this.now - this.levelSince;
    if (since < (Datas.canExerciseByLevelExpRealm ? 150 : 50) || calls.guide?.isLeading() || !questions.isInGame)
      return;
    this.levelSince = this.now - 20;
    this.tell('is helped');
    this.world.commands.get('GmFinishTasks')!.run(this.player);
    await this.pass(300);
    if (Datas.canExerciseByLevelExpRealm)
      return this.tell(
        `box ${boxCount()}/${boxCapacity()} exp ${Datas.role.base.exp} pills ${count(this.player, pills)} ${shownPanel('PanelMain')?.panel.c_exercise.page} ${this.world.faults.slice(-2)}`,
      );
    for (const { taskId, drawed } of Datas.role.realmTasks)
      if (!drawed) await this.wait(ask('realmTaskCommit', [taskId!]));
    await this.wait(ask('realmUp'));
    this.tell(`realm ${Datas.role.base.realmId}: ${this.world.faults.slice(-2)}`);
  }

  private async wait(answer: Promise<unknown>) {
    let isOver = false;
    answer.then(() => {
      isOver = true;
    });
    for (let i = 0; i < 50 && !isOver; i++) await this.pass(100);
  }

  /** Until he has reached this level. */
  async play(lastLevel: number) {
    await this.begin();
    try {
      while (this.level < lastLevel && this.now < longestGame) await this.act();
    } finally {
      this.end();
      this.story.push(...this.errors);
      await this.stop();
    }
    return this;
  }
}

interface Pointer {
  panel: { comArrow: { visible: boolean; comTop: { tf: { text: string } } } };
  target?: KitObject;
}
