/** Rankings of all features: the same people everywhere, in the order of their power. */
import type { BaseRoleDTO, RankDataDTO } from '../../src/proto/server';
import { Config, type Handlers, long, number, type Player } from '../game';
import { neighbours } from '../neighbours';
import { areas } from '../world';

/** How many are listed; the lists of rich players are long. */
const length = ({ isRich }: Player) => (isRich ? 200 : 12);
const robots = 4;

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

const points = (_: number, index: number) => Math.max(3000 - 13 * index, 0);

/** With the player's own place beside the list. */
export const listed = (player: Player, score: Score = points, earned?: number) => {
  const { datas, own } = ranking(player, score, earned);
  return { datas, rank: own?.rank, score: own?.score };
};

/** A stage or floor each, the best first; latecomers share the first one. */
const climbed = (rows: readonly { id: number }[]) => (_: number, index: number) =>
  rows[Math.max(rows.length - 1 - index, 0)].id;

export const handlers = {
  stageRank: (player) => listed(player, climbed(Config.Data.Level)),
} satisfies Handlers;
