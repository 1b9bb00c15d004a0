/** For tests: client and server in one place, and the page is loaded anew after each deed. */
import { expect, vi } from 'vitest';
import { offer } from '../src/app';
import { Datas, GameSeting } from '../src/data';
import { type Bundle, bundles } from '../src/engine';
import { PanelMain } from '../src/features/main/home/PanelMain';
import { units } from '../src/generated/catalogue';
import { Component, type KitObject } from '../src/kit';
import { GameServerSenderNew as client } from '../src/net';
import { ProtoData } from '../src/proto';
import type { S2C } from '../src/proto/server';
import { madePanel, PanelManager } from '../src/ui';
import { DataChat } from '../src/widgets/chat/DataChat';
import { play, say } from '../src/widgets/testing';
import { type EventName, events } from './events';
import { flush, type Player, Refusal } from './game';
import { startServer } from './server';

export { client };

/** The first one loads the whole game. */
vi.setConfig({ testTimeout: 120_000 });

/** What the client asks of the server. */
type Deed = (player: Player) => void;

/** A command of the developers' panel: `gm('GmSetLevel', 45)`. */
export const gm =
  (name: string, ...parts: (string | number)[]) =>
  () =>
    client.execGm(name, parts.join('&'));

/** An event comes to this stage by itself. */
export const enter =
  (name: EventName, stage: number): Deed =>
  ({ world }) =>
    events(world)[name].enter(stage);

/** What screens ask for when they open. */
type Question = keyof S2C & keyof typeof client;

/** What the server would answer: `answer(player, 'mailList').mails`. */
export const answer = <Name extends Question>(player: Player, name: Name) =>
  (player.world.handlers[name] as unknown as (player: Player, request: object) => NonNullable<S2C[Name]>)(player, {});

/** What records of a list are known by. */
const names = 'id tplId taskId TaskId key group ProductId cricketId bondId sort position day kungfuType type'.split(
  ' ',
);

/** Shown by the list of members, which asks for it, and while tokens are missing. */
const unseen = /gangdata\.role\.devote|hero\.lastItemCheckTime/;

/** Each value by its path. What says nothing is left out: zeros, and lists and records without contents. */
function valuesIn(part: unknown, path = '', values: Record<string, unknown> = {}) {
  if (!part || typeof part !== 'object') {
    if (part && part !== 'P_None' && !unseen.test(path)) values[path] = part;
    return values;
  }
  for (const [place, value] of Object.entries(part)) {
    const id = Array.isArray(part) && names.map((name) => value?.[name]).find(Boolean);
    valuesIn(value, `${path}.${id ? (id.low ?? id) : place}`, values);
  }
  return values;
}

const countdown = /\d\d:\d\d/;

/** What is seen of it: texts, and the pages that are selected, with dots among them. */
function shownIn(part: KitObject, path: string, values: Record<string, unknown> = {}) {
  // News run through once.
  if (!part._shown || part.name === 'comMarquee') return values;
  if (part.text && !countdown.test(part.text)) values[path] = part.text;
  if (part instanceof Component) {
    for (const { name, page, selectedIndex } of part._controllers) if (selectedIndex) values[`${path}.${name}`] = page;
    for (const [i, child] of part.children.entries()) shownIn(child, `${path}/${child.name || i}`, values);
  }
  return values;
}

/** What screens read straight from the last answer. */
const kept: Question[] = [
  'zhaoShiInfo',
  'moLiInfo',
  'newQiYaoEventInfo',
  'midAutumnInfo',
  'arenaTargets',
  'arenaRank',
  'arenaLog',
];

/** In ms. */
const pause = 3000;

/** A player with his client and his server, and home on the screen. */
export async function begin(code: string) {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'] });
  const { time, requests, sent } = await play(...(Object.keys(units) as (keyof typeof units)[]));
  // No picture and no figure comes, so nothing has to be waited for.
  const load = (_path: string, _kind: string, done: (error: Error) => void) => done(new Error('lost'));
  bundles.register('localRemoteRes', { name: 'localRemoteRes', paths: [], has: () => true, load } as unknown as Bundle);
  offer('fight', {
    show(_battle, { onResult, onLeave }) {
      onResult?.();
      onLeave?.();
    },
  });
  const { world, address, close } = await startServer({ seed: 1, isGuided: false });
  const get = async (call: string) => (await fetch(address + call)).json();
  await get(`/register?name=${code}`);
  const { session } = await get(`/login?name=${code}`);
  await get(`/newrole?session=${session}&server=2&skin=1`);
  const [player] = world.players.values();
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'setTimeout'] });
  const news: S2C[] = [];
  player.send = (message) => void news.push(message);
  player.isInGame = true;

  /** Both speak until neither has anything to say. Gives what was refused. */
  async function talk() {
    const refused: string[] = [];
    for (;;) {
      flush(player);
      for (const message of news.splice(0)) await say(message);
      const [asked, request] = [requests.shift(), sent.shift()];
      if (!asked || !request) return refused;
      const name = asked[0].toLowerCase() + asked.slice(1);
      const handler = world.handlers[name as Question] as (player: Player, request: object) => object;
      if (!handler) throw new Error(`Nobody answers ${name}`);
      try {
        const reply = handler(player, request);
        flush(player);
        news.push({ [name]: reply });
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        refused.push(`${name}: ${error.message}`);
        news.push({ error: error.code });
      }
    }
  }

  return {
    ...{ world, player, requests, sent, talk },

    /** What comes by itself is there. */
    async pass() {
      const refused = await talk();
      time.advance(pause);
      vi.advanceTimersByTime(pause);
      world.followClock();
      refused.push(...(await talk()));
      time.advance(pause);
      return [...refused, ...(await talk())];
    },

    /** The page is loaded anew, and screens ask these questions. */
    async login(questions: readonly Question[] = []) {
      Datas.setRoleBase(structuredClone(player.main));
      await say({ loginGetData: player.loginData });
      DataChat.clear();
      for (const name of questions) (client[name] as () => void)();
      for (const { panelKey } of [...PanelManager.panelList]) PanelManager.disposePanelByKey(panelKey);
      PanelMain.show();
      await talk();
      time.advance(pause);
      await talk();
    },

    /** What the client knows, and what home shows. */
    memory(questions: readonly Question[] = []) {
      const answers = questions.filter((name) => kept.includes(name)).map((name) => [name, ProtoData.instance[name]]);
      const home = madePanel('PanelMain')!.panel;
      home.comTabs.component.goHome();
      time.advance(pause);
      const values = valuesIn({
        ...Datas,
        settings: { ...GameSeting.data, forge: GameSeting.autoForgeData },
        chats: DataChat.chatList,
        answers: Object.fromEntries(answers),
      });
      return shownIn(home as unknown as KitObject, 'home', values);
    },

    async end() {
      vi.useRealTimers();
      await close();
    },
  };
}

type Memory = Record<string, unknown>;
export const differences = (known: Memory, told: Memory) =>
  Object.keys({ ...known, ...told })
    .filter((path) => known[path] !== told[path])
    .map((path) => `${path}: ${known[path]}, after a login ${told[path]}`);

/**
 * Does one deed after the other. After each of them the client must know, and home must show, what it is told when the page
 * is loaded anew, and then by the answers to `questions`.
 */
export async function reloadAfter(deeds: readonly Deed[], ...questions: Question[]) {
  const { player, requests, sent, talk, pass, login, memory, end } = await begin('rich');
  await login(questions);
  for (const deed of deeds) {
    // Both clocks show the same.
    client.serverTime();
    await talk();
    deed(player);
    const name = requests.length ? `${requests.join()} ${JSON.stringify(sent[0])}` : `${deed}`;
    const isCommand = requests[0] === 'ExecGm';
    expect.soft(await pass(), name).toEqual([]);
    const known = memory(questions);
    await login(questions);
    if (!isCommand) expect.soft(differences(known, memory(questions)), name).toEqual([]);
  }
  await end();
}
