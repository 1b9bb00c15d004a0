/**
 * Somebody hasty on a bad line: he taps through all features while answers come 3 to 6 s late and the line breaks at
 * random. What he holds in the end is what the server says; no request that changes something went out twice or was
 * forgotten; and whatever a tap has brought behind a broken line, he has read.
 *
 * `HASTY=40 npx vitest run standin/hasty.test.ts` plays 40 games in place of one, `FROM=7` begins with another. What went
 * wrong stands in `.cache/hasty-<seed>.txt`, tap by tap.
 */
import { EventEmitter } from 'node:events';
import { writeFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import type { WebSocket } from 'ws';
import { Config } from '../src/config';
import { Datas } from '../src/data';
import { timer } from '../src/engine';
import { PanelItemGet } from '../src/features/item/PanelItemGet';
import { root } from '../src/kit';
import { works } from '../src/kit/core/works';
import { finger } from '../src/kit/testing';
import { GameServerSenderNew, type GameWebScocket, NewLoginRunnerData, netEvents, questions } from '../src/net';
import type { Question } from '../src/net/questions';
import { type RequestName, requests } from '../src/net/requests';
import { decodeS2C, ProtoData, type RewardDTO, serverSaid } from '../src/proto';
import { decodeC2S } from '../src/proto/server';
import { BasePanel, openPanel, PanelManager, shownPanel } from '../src/ui';
import { PanelItemAndEquipGet } from '../src/widgets/dialogs/PanelItemAndEquipGet';
import { entriesOf, type RewardEntry } from '../src/widgets/item/rewards';
import { events } from './events';
import { number, type Player } from './game';
import { answer } from './lines';
import { isReached, pathOf, Robot, settle } from './Robot';

const { HASTY = '1', FROM = '1' } = process.env;
/** Seconds of a game. */
const length = 240;
/** Ms on the way to the server. */
const latency = 60;

/** What leaves the account, and tools of developers. */
const forbidden = /btnCopy|btnGm|PanelGm|PanelSetting|Exit|Logout|btnShare|PanelMedia|Quit|Disband/i;
const deeds = /Get|Up|Buy|Use|Free|One|Ten|Yes|Award|Gift|Refresh|Recive|Reward|Start|Tupo/;
const doors = ['body-btnClose', 'btnClose', 'btnBack', 'body-btnBack', 'comTabs-btnMain'];

const nameOf = (member: string) => {
  const name = member.replace(/^gamer|C2S$/g, '');
  return name[0].toLowerCase() + name.slice(1);
};

/** Paid goods come by themselves. */
const delivery = 'notifyPayment';

const bagOf = ({ items }: Pick<Player['allinfo'], 'items'>) =>
  new Map(items.map(({ tplId, count }) => [tplId!, number(count)]));

class Hasty extends Robot {
  /** What went wrong. */
  readonly faults = new Set<string>();
  private player!: Player;
  private session = '';
  private line?: EventEmitter;
  /** What requests have brought whose answers are still under way, or were lost. */
  private unheard: { name: string; gains: Map<number, number>; place: number }[] = [];
  private notes = 0;
  private toldUntil = 0;
  /** What the popup was given since the line is back. */
  private readonly read = new Map<number, number>();
  private readonly asked: { name: RequestName; times: number }[] = [];
  /** He has read that a tap of his was not done. */
  private isAskedAgain = false;
  private sent = 0;
  private held = new Map<number, number>();
  private waits?: { mockRestore(): void };
  private cutAt = 0;

  protected get stamp() {
    return (this.time.ticks() / 1000).toFixed(1);
  }

  async play() {
    await this.begin();
    const end = this.time.ticks() + length * 1000;
    while (this.time.ticks() < end) {
      await this.act();
      if (this.line && this.time.ticks() > this.cutAt) await this.loseLine();
    }
    await this.rest();
    this.compare();
    this.release();
    for (const error of this.errors) this.faults.add(error);
    await this.stop();
    return this;
  }

  private async begin() {
    await this.start((text) => {
      this.tell(`reads "${text}"`);
      if (/再看一眼|再点一次/.test(text)) this.isAskedAgain = true;
    }, false);
    await this.call('/register?name=rich');
    const { session, roles } = await this.call('/login?name=rich');
    this.session = session;
    this.player = [...this.server.world.players.values()].at(-1)!;
    const data = { session, useRole: roles[0], loginServer: { id: 2 }, isMainEntered: true };
    Object.assign(NewLoginRunnerData.instance, data);
    const gameWs = { send: () => {}, disconnect() {} };
    Object.defineProperty(gameWs, 'isConnected', { get: () => !!this.line });
    GameServerSenderNew.gameWs = gameWs as unknown as GameWebScocket;
    // The store of the small server takes its time, too.
    const later = (then: (...args: unknown[]) => void, ms = 0, ...args: unknown[]) => {
      timer.once(ms, () => then(...args));
      return { unref() {} };
    };
    this.waits = vi.spyOn(globalThis, 'setTimeout').mockImplementation(later as never);
    this.watchServer();
    this.watchClient();
    questions.forget();
    await this.connect('');
    // Most events are on, in some stage.
    for (const event of Object.values(events(this.server.world))) {
      const { dates, stages } = event.kind;
      if (!dates && this.chance() < 0.7) event.enter(1 + Math.floor(this.chance() * (stages.length - 1)));
    }
    openPanel('PanelMain');
    await this.pass(500);
  }

  /** Sees what each request brings him. */
  private watchServer() {
    this.held = bagOf(this.player.allinfo);
    const handlers = this.server.world.handlers as Record<string, (player: Player, request: object) => object>;
    for (const [name, handle] of Object.entries(handlers))
      handlers[name] = (player, request) => {
        this.note(delivery);
        const reply = handle(player, request);
        this.note(name);
        return reply;
      };
  }

  /** What has come since the last note belongs to this. */
  private note(name: string) {
    const now = bagOf(this.player.allinfo);
    const gains = new Map<number, number>();
    for (const [id, count] of now)
      if (count !== (this.held.get(id) ?? 0)) gains.set(id, count - (this.held.get(id) ?? 0));
    this.held = now;
    if (!gains.size && name === delivery) return;
    this.unheard.push({ name, gains, place: ++this.notes });
    this.tell(`server: ${name} ${[...gains].join(' ')}`);
  }

  /** Sees what leaves, what is heard, and what the popup shows. */
  private watchClient() {
    const begin = questions.begin.bind(questions);
    vi.spyOn(questions, 'begin').mockImplementation((name, leave, isLineOpen) => {
      const question = { name, times: 0 };
      this.asked.push(question);
      const count = () => {
        const { sent } = this;
        leave();
        question.times += this.sent - sent;
      };
      begin(name, count, isLineOpen);
    });
    serverSaid.on('message', this.hear, this);
    const { read, story } = this;
    const tell = (entries: readonly RewardEntry[]) => {
      story.push(`reads ${entries.map(({ id, num }) => `${id},${num}`).join(' ')}`);
      for (const { id, num } of entries) read.set(id, (read.get(id) ?? 0) + num);
    };
    const { setData } = PanelItemGet.prototype;
    vi.spyOn(PanelItemGet.prototype, 'setData').mockImplementation(function (this: PanelItemGet, ...args) {
      tell(args[0] ?? []);
      return setData.apply(this, args);
    });
    const { setDataByRewardDTOList } = PanelItemAndEquipGet.prototype;
    const showPack = function (this: PanelItemAndEquipGet, rewards: readonly RewardDTO[]) {
      tell(entriesOf(rewards));
      return setDataByRewardDTOList.call(this, rewards);
    };
    vi.spyOn(PanelItemAndEquipGet.prototype, 'setDataByRewardDTOList').mockImplementation(showPack);
  }

  private release() {
    this.waits?.mockRestore();
    serverSaid.off('message', this.hear, this);
  }

  private hear(name: string) {
    this.tell(`hears ${name}`);
    // Others only come ahead of it.
    if (name === delivery || name in this.server.world.handlers)
      this.unheard = this.unheard.filter(({ place }) => place > this.toldUntil);
  }

  private async connect(resession?: string) {
    const line = new EventEmitter();
    const speak = (frame: Uint8Array, place: number) => {
      if (this.line !== line) return;
      this.toldUntil = place;
      decodeS2C(frame);
      netEvents.emit('heard');
    };
    // Answers keep their order; only the login is quick.
    let free = 0;
    const reply = (frame: Uint8Array) => {
      const now = this.time.ticks();
      this.note(delivery);
      const { notes } = this;
      free = Math.max(free, now + (this.player.isInGame ? 3000 + 3000 * this.chance() : 100));
      timer.once(free - now, () => speak(frame, notes));
    };
    answer(this.server.world, Object.assign(line, { send: reply, close() {} }) as unknown as WebSocket);
    this.line = line;
    const send = (bytes: Uint8Array) => {
      if (this.line !== line) return;
      this.sent++;
      for (const name of Object.keys(decodeC2S(bytes))) this.tell(`sends ${nameOf(name)}`);
      const isDropped = this.chance() < 0.5;
      timer.once(latency, () => (this.line === line || !isDropped) && line.emit('message', Buffer.from(bytes)));
    };
    Object.assign(GameServerSenderNew.gameWs!, { send });
    GameServerSenderNew.login(this.session, '', resession);
    while (!questions.isInGame) await this.pass(100);
    this.cutAt = this.time.ticks() + 5000 + 25_000 * this.chance();
  }

  private async loseLine() {
    this.tell('LOSES THE LINE');
    this.line!.emit('close');
    this.line = undefined;
    if (this.chance() < 0.5) await this.act();
    questions.lose();
    const { lost } = questions as unknown as { lost: Question[] };
    const taps = lost.filter(({ name, screen }) => (screen && !requests[name]?.reads) || requests[name]?.orders);
    for (let i = 0; i < 3; i++) await this.act();
    this.note(delivery);
    const missed = this.unheard;
    this.unheard = [];
    this.read.clear();
    await this.connect(ProtoData.instance.login?.main?.session);
    this.tell('IS BACK');
    // Sooner than any answer.
    await this.pass(400);
    const won = new Map<number, number>();
    for (const { gains } of missed) for (const [id, more] of gains) won.set(id, (won.get(id) ?? 0) + more);
    const due = taps.flatMap(({ name }) => [...(missed.find((each) => each.name === name)?.gains.keys() ?? [])]);
    for (const id of new Set([...due, ...this.read.keys()])) {
      // These live elsewhere.
      if (Config.getCricket(id)) continue;
      const [count, read] = [Math.max(won.get(id) ?? 0, 0), this.read.get(id) ?? 0];
      if (count !== read) this.faults.add(`${count} ${Config.getItem(id)?.name} have come, and he has read ${read}`);
    }
  }

  /** Until all answers are there. */
  private async rest() {
    if (!this.line) await this.connect(ProtoData.instance.login?.main?.session);
    this.cutAt = Number.POSITIVE_INFINITY;
    await this.pass(20_000);
    // The smith works on, and a fight may come to its end.
    for (let i = 0; i < 600 && (questions.isWaiting || !root.touchable); i++) await this.pass(100);
  }

  private compare() {
    const held = bagOf(Datas.allData);
    for (const [id, count] of bagOf(this.player.allinfo))
      if ((held.get(id) ?? 0) !== count)
        this.faults.add(`${Config.getItem(id)?.name}: ${held.get(id)} in the bag, ${count} on the server`);
    for (const { name, times } of this.asked)
      if (!requests[name]?.reads && times !== 1 && (times || !this.isAskedAgain))
        this.faults.add(`${name} has left ${times} times`);
    for (const object of works.keys()) this.faults.add(`${pathOf(object)} is still at work`);
    if (shownPanel('PanelLoading')) this.faults.add('he is still told to wait');
    const screens = PanelManager.panelList.filter(({ onStage }) => onStage).map(({ panelKey }) => panelKey);
    if (!root.touchable) this.faults.add(`he can tap nothing on ${screens}`);
  }

  private async pass(ms: number) {
    for (let left = ms; left > 0; left -= 100) {
      this.time.advance(Math.min(left, 100));
      await settle();
    }
  }

  private async act() {
    if (root.touchable && !BasePanel.isOpening) this.tap();
    await this.pass(200 + 700 * this.chance());
  }

  private tap() {
    const top = PanelManager.getTopPanelKey();
    const patience = /Get|Info|Tip|Alert|Pay/.test(top) ? 0.5 : 0.12;
    if (top && top !== 'PanelMain' && this.chance() < patience) {
      const targets = doors.map((door) => PanelManager.getPanelTargetInfo(`${top}-panel-${door}`)?.target);
      const door = targets.find((target) => target?.node.activeInHierarchy && isReached(target));
      if (door) return finger.tapOn(door);
      return finger.tap(375, this.chance() < 0.5 ? 1240 : 60);
    }
    const isDone = this.tapOne((path) => (forbidden.test(path) ? 0 : deeds.test(path) ? 6 : 1));
    if (!isDone) finger.tap(375, 60);
  }
}

test('what is tapped in haste on a bad line is done once, and told', async () => {
  const failures: string[] = [];
  for (let seed = Number(FROM); seed < Number(FROM) + Number(HASTY); seed++) {
    const { faults, story } = await new Hasty(seed).play();
    if (!faults.size) continue;
    writeFileSync(`.cache/hasty-${seed}.txt`, [...faults, ...story].join('\n'));
    failures.push(`${seed}: ${[...faults].join('\n')}`);
  }
  expect(failures).toEqual([]);
}, 3_600_000);
