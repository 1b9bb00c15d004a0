/** The race of the first week. */
import { type EventName, events } from '../events';
import { Config, type Handlers, type Player } from '../game';
import { doneBetween, neighbours } from '../neighbours';
import { rankingOf } from '../standings';
import { reward } from './mail';

/** How far the first of the neighbours is when it begins, and how much further he gets. */
const [lead, way] = [16, 14];

/** Who of his server has come furthest in the story. Those whom nobody plays are spread along a road that grows until the race is over. */
function race(player: Player) {
  const { world } = player;
  const { lsid } = player.main;
  const stages = Config.Data.Level;
  const runners = [...neighbours(world).values()].filter(({ main }) => main.lsid === lsid);
  const { start, end } = events(world).openServer;
  const road = Math.min(lead + way * doneBetween(world, start, end), stages.length);
  const reach = new Map(runners.map((each, i) => [each, stages[Math.ceil(road * (1 - i / runners.length)) - 1].id]));
  const isHere = (each: Player) => world.players.has(each.id) && each.main.lsid === lsid;
  return rankingOf(player, (each) => reach.get(each) ?? (isHere(each) ? (each.allinfo.stage.stageId ?? 0) : 0));
}

export const handlers = {
  stageRank: race,
} satisfies Handlers;

export function over(player: Player, event: EventName) {
  if (event !== 'openServer') return;
  reward(player, 'MT_STAGE_RANK', race(player).rank, Config.Data.OpenStageRankReward);
}
