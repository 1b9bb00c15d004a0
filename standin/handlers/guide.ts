/** What the player has been shown. */
import { Config, type Handlers, known, type Player } from '../game';

/** Behind all steps; the next one up opens every feature, too. */
const allSeen = 900_000;

/** As if the player knew his way around. */
export function passGuides({ allinfo }: Player, val = allSeen) {
  const series = new Set([1, ...Config.Data.GuideList.map(({ series }) => series)]);
  series.delete(0);
  allinfo.guides = [...series].map((key) => ({ key, val }));
}

export const handlers = {
  setGuideId({ allinfo }, { guide = {} }) {
    const series = known(guide.key || null);
    const seen = allinfo.guides.find(({ key }) => key === series);
    if (seen) seen.val = guide.val;
    else allinfo.guides.push(guide);
    return { guide };
  },
} satisfies Handlers;

export function start(player: Player) {
  if (!player.world.guides && !player.isRich) passGuides(player);
}
