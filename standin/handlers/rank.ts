/** Rankings of all features: the same people everywhere, in the order of their power. */
import type { BaseRoleDTO, RankDataDTO } from '../../src/proto/server';
import { rankingOf } from '../climbers';
import type { EventName } from '../events';
import { Config, type Handlers, long, number, type Player } from '../game';
import { neighbours } from '../neighbours';
import { areas } from '../world';
import { reward } from './mail';

/** How many are listed; the lists of rich players are long. */
const length = ({ isRich }: Player) => (isRich ? 200 : 12);
const robots = 4;
const day = 86_400;

/** The player, some of his neighbours from all ranks, and a few robots, which have no looks. */
function everybody(player: Player): BaseRoleDTO[] {
  const others = [...neighbours(player.world).values()];
  const wanted = Math.min(length(player) - robots - 1, others.length);
  const chosen = Array.from({ length: wanted }, (_, i) => others[Math.floor((i * others.length) / wanted)]);
  const people = [player, ...chosen].map((each) => {
    const { base } = each.role;
    return { ...base, skin: each.allinfo.skin, serverName: each.serverName };
  });
  const foes = Config.Data.Monster.slice(0, length(player) - people.length);
  const machines = foes.map(({ id, name, level, realm, pow }) => ({
    id,
    name,
    level,
    realmId: realm,
    power: long(pow),
  }));
  return [...people, ...machines].sort((a, b) => number(b.power) - number(a.power));
}

type Score = (power: number, index: number) => number;

/** Everybody with a score, and the player's own place. `own` is what he has really earned: with 0 he has no place. */
function ranking(player: Player, score: Score, own?: number) {
  const people = everybody(player).map((info, i) => {
    const isOwn = info.id === player.id && own !== undefined;
    return { info, score: isOwn ? own : score(number(info.power), i) };
  });
  const datas = people
    .filter(({ info }) => own !== 0 || info.id !== player.id)
    .sort((a, b) => b.score - a.score)
    .map(
      ({ info, score }, i): RankDataDTO => ({
        id: info.id,
        rank: i + 1,
        score: long(score),
        info,
        serverName: info.serverName ?? areas[0].name,
        status: [0, 1, -1][i % 3],
      }),
    );
  return { datas, own: datas.find(({ id }) => id === player.id) };
}

/** With the player's own place beside the list. */
export const listed = (player: Player, score: Score, earned?: number) => {
  const { datas, own } = ranking(player, score, earned);
  return { datas, rank: own?.rank, score: own?.score };
};

/** Who of his server has come furthest in the story. Those whom nobody plays are spread along a road that grows each day. */
function race(player: Player) {
  const { world } = player;
  const { lsid } = player.main;
  const stages = Config.Data.Level;
  const runners = [...neighbours(world).values()].filter(({ main }) => main.lsid === lsid);
  const road = Math.min(16 + (2 * (world.now() - world.openedAt)) / day, stages.length);
  const reach = new Map(runners.map((each, i) => [each, stages[Math.ceil(road * (1 - i / runners.length)) - 1].id]));
  const isHere = (each: Player) => world.players.has(each.id) && each.main.lsid === lsid;
  return rankingOf(player, (each) => reach.get(each) ?? (isHere(each) ? (each.allinfo.stage.stageId ?? 0) : 0));
}

export const handlers = {
  stageRank: race,
} satisfies Handlers;

export function over(player: Player, event: EventName) {
  if (event !== 'openServer') return;
  const prizes = Config.Data.OpenStageRankReward.map(({ maxRank: rank, rewards }) => ({ rank, rewards }));
  const { rank } = race(player);
  if (rank) reward(player, 'MT_STAGE_RANK', rank, prizes);
}
