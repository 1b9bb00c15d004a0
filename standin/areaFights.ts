/**
 * The fights of the servers for their places: the ten best of each stand for it, players first, and whoever plays can
 * attack each place once. One contest for all.
 */
import type { AreaBountyPersonAtkRecord, AreaBountyServerInfo, BaseRoleDTO } from '../src/proto/server';
import { duel, fighterOf } from './battle';
import { fail, long, number, type Player, store, sum, type World } from './game';
import { doneBetween, neighbours } from './neighbours';
import { placed, rankingOf } from './standings';
import { areas } from './world';

const servers = [...areas, { id: 3, name: '关外铁市' }, { id: 4, name: '江心铸坊' }];
const places = 10;
const victory = 3;
/** Victories of the best neighbour. */
const most = 28;

interface Attack {
  lsId: number;
  rank: number;
  win: boolean;
}

interface Contest {
  run: number;
  /** In seconds since 1970. */
  from: number;
  to: number;
  /** By server; the first place belongs to the strongest. */
  holders: { server: (typeof servers)[number]; all: Player[] }[];
  attacks: Map<Player, Attack[]>;
  records: Map<Player, AreaBountyPersonAtkRecord[]>;
}

const power = ({ role }: Player) => number(role.base.power);
const byPower = (one: Player, other: Player) => power(other) - power(one);

/** Neighbours who are about as strong as somebody who plays fill the places that players leave. */
function gather(world: World): Contest['holders'] {
  const players = [...world.players.values()].sort(byPower);
  const distance = (one: Player) => Math.min(...players.map((player) => Math.abs(power(player) - power(one))));
  const others = [...neighbours(world).values()]
    .map((each) => ({ each, far: distance(each) }))
    .sort((one, other) => one.far - other.far)
    .map(({ each }) => each);
  return servers.map((server, i) => {
    const own = players.filter(({ main }) => main.lsid === server.id).slice(0, places);
    const guests = others.filter((_, place) => place % servers.length === i).slice(0, places - own.length);
    return { server, all: [...own, ...guests].sort(byPower) };
  });
}

const begin = (world: World, run = 0): Contest => ({
  ...{ run, from: 0, to: 0 },
  holders: gather(world),
  attacks: new Map(),
  records: new Map(),
});
/** The contest that is on, or the last one. */
const contests = store((world: World) => ({ now: begin(world) }));
const contest = (world: World) => contests(world).now;
const isOn = (world: World) => world.now() < contest(world).to;

/** The event has begun, or is over. Gives the player's place in it. */
export function followFights(player: Player, event: { isOpen: boolean; run: number; start: number; end: number }) {
  const { world } = player;
  if (event.isOpen && contest(world).run !== event.run) contests(world).now = begin(world, event.run);
  const now = contest(world);
  if (!event.isOpen) {
    now.to = Math.min(now.to, world.now());
    return 0;
  }
  Object.assign(now, { from: event.start, to: event.end });
  return placeOf(player);
}

/** Whoever comes takes the place of the last one of his server who does not play, or has not come. */
function contestOf(player: Player) {
  const { world, main } = player;
  const known = contest(world);
  if (!isOn(world)) return known;
  const own = known.holders.find(({ server }) => server.id === main.lsid);
  const isFree = (holder: Player) =>
    neighbours(world).has(holder.id) || (!holder.isInGame && !known.attacks.has(holder));
  const last = own?.all.findLastIndex(isFree) ?? -1;
  if (own && last >= 0 && !own.all.includes(player)) own.all[last] = player;
  return known;
}

/** His place among those of his server; 0: he has none. */
function placeOf(player: Player) {
  const own = contestOf(player).holders.find(({ server }) => server.id === player.main.lsid);
  return 1 + (own?.all.indexOf(player) ?? -1);
}

const attacksOf = (player: Player) => contestOf(player).attacks.get(player) ?? [];

/** Neighbours attack, too, at an even pace: by who holds a place, what a neighbour has won there by now. */
function quietWins(world: World) {
  const { holders, from, to } = contest(world);
  const passed = doneBetween(world, from, to);
  return new Map(
    holders.flatMap(({ all }, i) =>
      all.map((holder, place) => [holder, Math.floor(passed * (1 - place / places) * (most - 2 * i))]),
    ),
  );
}

function scoreOf(world: World) {
  const { attacks } = contest(world);
  const quiet = quietWins(world);
  const wins = (player: Player) =>
    world.players.has(player.id)
      ? (attacks.get(player) ?? []).filter(({ win }) => win).length
      : (quiet.get(player) ?? 0);
  return (player: Player) => victory * wins(player);
}

export function fightersRank(player: Player) {
  contestOf(player);
  return rankingOf(player, scoreOf(player.world));
}

const infoOf = ({ role, allinfo }: Player): BaseRoleDTO => ({ ...role.base, skin: allinfo.skin });

/** Who holds which place, and where he stands among all fighters. */
export function placesFor(player: Player) {
  const { holders } = contestOf(player);
  const { world } = player;
  const best = placed(world, scoreOf(world));
  const data = holders.map(({ server, all }): AreaBountyServerInfo => {
    const row = (holder: Player, place: number) => {
      const rank = best.findIndex(({ player }) => player === holder);
      const personScore = best[rank]?.score ?? 0;
      return { lsId: server.id, rank: place + 1, info: infoOf(holder), personScore, personRank: rank + 1 };
    };
    return { lsId: server.id, serverName: server.name, data: all.map(row) };
  });
  return { data, selfAtk: { value: attacksOf(player) } };
}

/**
 * The servers, by what their fighters have won together. Who fights little, or not at all, takes nothing from the others:
 * for the server his place counts as much as a neighbour's.
 */
export function serversRank({ world }: Player) {
  const own = scoreOf(world);
  const quiet = quietWins(world);
  const score = (holder: Player) => Math.max(own(holder), victory * (quiet.get(holder) ?? 0));
  return contest(world)
    .holders.map(({ server, all }) => ({ server, all, score: sum(all.map(score)) }))
    .sort((one, other) => other.score - one.score)
    .map(({ server, all, score }, i) => ({
      id: server.id,
      areaId: server.id,
      name: server.name,
      rank: i + 1,
      score: long(score),
      data: all.map((holder, place) => ({ id: holder.id, rank: place + 1, info: infoOf(holder) })),
    }));
}

export const recordsOf = (player: Player) => contestOf(player).records.get(player) ?? [];

/** Each place once; nobody holds it any more: it falls without a fight. */
export function attack(player: Player, lsId: number, rank: number) {
  const { world, Bounty } = player;
  const { holders, attacks, records } = contestOf(player);
  const { server, all } = holders.find((each) => each.server.id === lsId) ?? fail('ErrParam');
  if (!isOn(world)) fail('ErrSundryUnOpen');
  if (!(rank >= 1 && rank <= places) || all[rank - 1] === player) fail('ErrParam');
  if (!placeOf(player)) fail('ErrParam');
  const own = attacksOf(player);
  if (own.some((each) => each.lsId === lsId && each.rank === rank)) fail('ErrTimesUsedUp');
  const holder = all[rank - 1];
  const battle = holder && duel(world, fighterOf(player), fighterOf(holder), 'BT_BOUNTY');
  const win = !battle || !!battle.win;
  attacks.set(player, [...own, { lsId, rank, win }]);
  Bounty.atkCount++;
  const record = {
    target: holder && infoOf(holder),
    fightTime: long(world.now()),
    atkOrDef: 2,
    addScore: win ? victory : 0,
    targetAreaName: server.name,
  };
  if (holder) records.set(player, [record, ...recordsOf(player)]);
  return { lsId, rank, battle };
}
