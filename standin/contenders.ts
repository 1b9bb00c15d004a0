/** Who stands on the ladders of this world: players, neighbours whom nobody plays, and characters of the story. */
import type { BaseRoleDTO, RankDataDTO } from '../src/proto/server';
import { type Fighter, fighterOf, monster } from './battle';
import { Config, long, number, type Player, store, type World } from './game';
import { neighbours } from './neighbours';

interface Contender {
  id: number;
  power: number;
  info: BaseRoleDTO;
  serverName?: string;
  fighter: Fighter;
}

/** Nobody is admitted below. */
const lowestLevel = 12;
/** Who blocks the road of the story, without its masters; the first ones are too weak. */
const isFit = (id: number) => id > 11_010 && id < 12_000;

const contenderOf = (player: Player): Contender => ({
  id: player.id,
  power: number(player.role.base.power),
  info: { ...player.role.base, skin: player.allinfo.skin },
  serverName: player.serverName,
  get fighter() {
    return fighterOf(player);
  },
});

const characterOf = ({ id, name, level, realm, pow }: (typeof Config.Data.Monster)[number]): Contender => ({
  id,
  power: pow,
  info: { id, name, level, realmId: realm, power: long(pow) },
  get fighter() {
    return monster(id);
  },
});

/** All but players, the strongest first. */
export const residents = store((world: World) => {
  const people = [...neighbours(world).values()].filter(({ role }) => role.base.level >= lowestLevel);
  const characters = Config.Data.Monster.filter(({ id }) => isFit(id));
  return [...people.map(contenderOf), ...characters.map(characterOf)].sort((one, other) => other.power - one.power);
});

const byId = store((world: World) => new Map(residents(world).map((each) => [each.id, each])));

export function contender(world: World, id: number): Contender {
  const player = world.players.get(id);
  return player ? contenderOf(player) : byId(world).get(id)!;
}

/** In the form in which rankings and offers are sent. */
export function entryOf(world: World, id: number, place: Pick<RankDataDTO, 'rank' | 'score' | 'status'>): RankDataDTO {
  const { info, serverName } = contender(world, id);
  return { id, ...place, info, serverName };
}

/** Some of them, each as likely as the others, in their order. */
export function some<T>(world: World, all: readonly T[], count: number): T[] {
  let wanted = Math.min(count, all.length);
  return all.filter((_, i) => {
    const isChosen = world.random() < wanted / (all.length - i);
    if (isChosen) wanted--;
    return isChosen;
  });
}
