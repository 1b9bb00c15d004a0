/** Which crickets a player sends into a contest, and where each stands. */
import type { GamerCricketArrayingInfo } from '../src/proto/server';
import { cricketOf } from './crickets';
import { fail, type Player } from './game';

const [unknown, tooFew] = [854, 861];
const places = 3;

/** The line-up with a cricket at another place, where it changes with who stands there; place 0 takes it out. */
export function arrange(
  player: Player,
  { arrayingList = [] }: GamerCricketArrayingInfo = {},
  cricketId = 0,
  position = 0,
): GamerCricketArrayingInfo {
  if (!cricketOf(player, cricketId)) fail(unknown);
  if (!(position >= 0 && position <= places)) fail('ErrParam');
  const before = arrayingList.find((each) => each.cricketId === cricketId)?.position;
  const others = arrayingList.filter((each) => each.cricketId !== cricketId);
  if (!position) return others.length ? { arrayingList: others } : fail(tooFew);
  const moved = others.flatMap((each) => {
    if (each.position !== position) return [each];
    return before ? [{ ...each, position: before }] : [];
  });
  return { arrayingList: [...moved, { cricketId, position }].sort((one, other) => one.position! - other.position!) };
}

/** The crickets themselves, in the order in which they fight. */
export const lineupOf = (player: Player, { arrayingList = [] }: GamerCricketArrayingInfo = {}) =>
  arrayingList.flatMap(({ cricketId }) => cricketOf(player, cricketId) ?? []);

/** The three best of somebody who has chosen none. */
export const bestOf = ({ allinfo }: Player) =>
  [...allinfo.userCricketInfo].sort((one, other) => strengthOf([other]) - strengthOf([one])).slice(0, places);

export const strengthOf = (crickets: Player['allinfo']['userCricketInfo']) =>
  crickets.reduce(
    (sum, { endurance = 0, momentum = 0, atk = 0, horn = 0 }) => sum + endurance + momentum + atk + horn,
    0,
  );
