/** What the client makes of the answers is what its next login tells it. */
import { expect, test } from 'vitest';
import { offer } from '../src/app';
import { Datas } from '../src/data';
import type { S2C } from '../src/proto/server';
import { play, say } from '../src/widgets/testing';
import { Config, type Feature, flush } from './game';
import { commands } from './handlers/exercise';
import { Player } from './player';
import { World } from './world';

const features = Object.values(import.meta.glob<Feature>(['./handlers/*.ts', '!**/*.test.ts'], { eager: true }));
const [art] = Config.Data.KungFu.filter(({ id }) => Config.getKungFuConfidential(id));

/** A request by its name, and what it says or how that is found. */
type Step = readonly [name: keyof World['handlers'], request?: object | ((player: Player) => object)];

const stored = ({ allinfo: { zhenQiList } }: Player) => zhenQiList.filter(({ position }) => !position);
const steps: readonly Step[] = [
  ['skillDraw', { groupId: 1, times: 1, drawType: 1, useType: 2 }],
  ['skillDraw', { groupId: 1, times: 1, drawType: 2, useType: 2 }],
  ['skillDraw', { groupId: 2, times: 6, drawType: 3, useType: 1 }],
  ['skillRankUp', { skillId: art.id }],
  ['skillUp', { skillId: art.id, onekey: true }],
  ['skillUse', { skillId: art.id, bDeploy: true }],
  ['skillConfidentialUp', { skillId: art.id }],
  ['skillConfidentialReset', { skillId: art.id }],
  ['skillDecompose', { skillId: art.id }],
  ['meridiansCondensateGas', { num: 10 }],
  ['meridiansPutZhenQi', (player) => ({ indexId: stored(player)[0].index })],
  ['meridiansZhenQiLock', (player) => ({ indexId: stored(player)[0].index, isLock: true })],
  ['meridiansZhenQiDecompose', (player) => ({ indexId: [stored(player).find(({ isLock }) => !isLock)!.index] })],
  ['armorBuy', { tplid: Config.Data.Armor[3].id }],
  ['armorUp', { count: 5 }],
  ['cjgAttack'],
  ['swordChallenge'],
  ['swordDailyAwardReceive'],
  ['taoistAttack'],
  ['taoistSweep'],
  ['heroRefresh'],
  ['heroFastAttack', { times: 1 }],
  ['yueYaSpringFight'],
  ['yueYaSpringAward', { configId: 1, awardType: 1 }],
  ['pickStarSweep'],
  ['pickStarAttack'],
];

/** Without what says nothing: zeros, and lists and records without contents. */
function contents(value: unknown): unknown {
  if (!value || typeof value !== 'object') return value || undefined;
  const parts = Object.entries(value).map(([name, part]) => [name, contents(part)] as const);
  const told = parts.filter(([, part]) => part !== undefined);
  return told.length ? Object.fromEntries(told) : undefined;
}
const memory = () => contents({ ...Datas.allData, numbers: Datas.numRecord });

test('after each deed the client knows what a login would tell it', async () => {
  await play('kungfu', 'meridians', 'neijia', 'trials', 'ladders', 'spring', 'tower', 'item', 'main');
  offer('fight', { show() {} });
  const world = new World(Object.assign({}, ...features.map(({ handlers }) => handlers)), 1);
  const player = new Player(world, { uid: 1, code: 'rich', session: '', players: [] }, 10001, 1, 1, true);
  world.players.set(player.id, player);
  const news: S2C[] = [];
  player.send = (message) => void news.push(message);
  for (const { start } of features) start?.(player);
  commands.GmSetLevel.run(player, '45');
  const login = () => say({ loginGetData: player.loginData });

  Datas.setRoleBase(player.main);
  await login();
  for (const [name, request = {}] of steps) {
    const handler = world.handlers[name] as (player: Player, request: object) => object;
    const reply = handler(player, typeof request === 'function' ? request(player) : request);
    flush(player);
    for (const message of [...news.splice(0), { [name]: reply }]) await say(message);
    const known = memory();
    await login();
    expect(known, name).toEqual(memory());
  }
});
