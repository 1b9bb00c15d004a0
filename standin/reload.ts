/** For tests: client and server in one place, and the page is loaded anew after each deed. */
import { expect, vi } from 'vitest';
import { offer } from '../src/app';
import { Datas, GameSeting } from '../src/data';
import { units } from '../src/generated/catalogue';
import { GameServerSenderNew as client } from '../src/net';
import { ProtoData } from '../src/proto';
import type { S2C } from '../src/proto/server';
import { DataChat } from '../src/widgets/chat/DataChat';
import { play, say } from '../src/widgets/testing';
import { type EventName, events } from './events';
import { flush, type Player, Refusal } from './game';
import { startServer } from './server';

export { client };

/** The first one loads the whole game. */
vi.setConfig({ testTimeout: 120_000 });

/** What the client asks of the server. */
export type Deed = (player: Player) => void;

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
const names = 'id tplId taskId TaskId key group ProductId cricketId bondId sort position day'.split(' ');

/** Only the list of the members shows these, which asks for them. */
const unseen = /gangdata\.role\.devote/;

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

/** In ms: what comes by itself after a deed is there. */
const pause = 3000;

/**
 * Does one deed after the other. After each of them the client must know what it is told when the page is loaded anew, and
 * then by the answers to `questions`.
 */
export async function reloadAfter(deeds: readonly Deed[], ...questions: Question[]) {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'] });
  const { time, requests, sent } = await play(...(Object.keys(units) as (keyof typeof units)[]));
  offer('fight', { show() {} });
  const { world, address, close } = await startServer({ seed: 1, isGuided: false });
  await fetch(`${address}/register?name=rich`);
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
  async function login() {
    Datas.setRoleBase(structuredClone(player.main));
    await say({ loginGetData: player.loginData });
    DataChat.clear();
    client.chatList('WorldChat');
    client.chatList('UnionChat');
    for (const name of questions) (client[name] as () => void)();
    await talk();
  }
  const memory = () => {
    const answers = questions.filter((name) => kept.includes(name)).map((name) => [name, ProtoData.instance[name]]);
    return valuesIn({
      ...Datas,
      settings: { ...GameSeting.data, forge: GameSeting.autoForgeData },
      chats: DataChat.chatList,
      answers: Object.fromEntries(answers),
    });
  };

  await login();
  for (const deed of deeds) {
    deed(player);
    const name = requests.length ? `${requests.join()} ${JSON.stringify(sent[0])}` : `${deed}`;
    const isCommand = requests[0] === 'ExecGm';
    const refused = await talk();
    time.advance(pause);
    vi.advanceTimersByTime(pause);
    world.followClock();
    refused.push(...(await talk()));
    expect.soft(refused, name).toEqual([]);
    const known = memory();
    await login();
    if (isCommand) continue;
    const told = memory();
    const paths = Object.keys({ ...known, ...told }).filter((path) => known[path] !== told[path]);
    const differences = paths.map((path) => `${path}: ${known[path]}, after a login ${told[path]}`);
    expect.soft(differences, name).toEqual([]);
  }
  vi.useRealTimers();
  await close();
}
