/** How crickets are born and grow. */
import type { GamerCricketInfo } from '../src/proto/server';
import { Config, fail, type Player } from './game';

const abilities = ['endurance', 'momentum', 'atk', 'horn'] as const;
/** What each star adds to all abilities. */
const more = 0.05;

export type Rates = readonly number[];

/**
 * How much a cricket of this rank gains a level, in ten-thousandths of a percent, for each ability: whole hundredths, as
 * screens show them.
 */
export function rollRates(quality: number, random: () => number): Rates {
  const [least, most] = [5000 + 1000 * quality, 10_000 + 4000 * quality];
  return abilities.map(() => 100 * Math.round((least + (most - least) * random()) / 100));
}

export const ratesOf = (cricket: GamerCricketInfo): Rates =>
  abilities.map((ability) => cricket[`${ability}GrowthRate`] ?? 0);

/** The abilities of a cricket, with these growth rates, at its level and star. */
export const abilitiesWith = ({ cricketId = 0, level = 0, star = 0 }: GamerCricketInfo, rates: Rates) =>
  Config.getCricket(cricketId)!.cricketAbility.map(([, base], i) =>
    Math.round(base * (1 + (rates[i] / 1_000_000) * level) * (1 + more * star)),
  );

/** Brings its abilities to its level, star and growth rates. */
export function grow(cricket: GamerCricketInfo, rates = ratesOf(cricket)) {
  for (const [i, value] of abilitiesWith(cricket, rates).entries()) {
    cricket[abilities[i]] = value;
    cricket[`${abilities[i]}GrowthRate`] = rates[i];
  }
  return cricket;
}

/** One of the features that may come to it and that it has not yet; those of a higher rank are rarer. */
export function rollFeature(cricket: number, random: () => number, held: readonly number[] = []) {
  const { quality, skillID, randomSkillId } = Config.getCricket(cricket) ?? fail('ErrParam');
  const others = randomSkillId.filter((id) => id !== skillID && !held.includes(id));
  const pool = others.length ? others : randomSkillId;
  const isRare = random() < 0.15;
  const found = pool.filter((id) => Config.getCricketSkills(id)!.quality > quality === isRare);
  const from = found.length ? found : pool;
  return from[Math.floor(random() * from.length)];
}

/** A cricket as it comes out of the grass, or as somebody has raised it. */
export function hatch(cricketId: number, random: () => number, level = 1, star = 0): GamerCricketInfo {
  const { quality, skillID } = Config.getCricket(cricketId) ?? fail('ErrParam');
  const fixFeatures = skillID ? [skillID] : [];
  const randomFeatures = [rollFeature(cricketId, random)];
  return grow({ cricketId, level, star, quality, fixFeatures, randomFeatures }, rollRates(quality, random));
}

export const cricketOf = ({ allinfo }: Player, id = 0) =>
  allinfo.userCricketInfo.find(({ cricketId }) => cricketId === id);

/** The highest level at its star. */
export const levelLimit = ({ cricketId = 0, star = 0 }: GamerCricketInfo) =>
  Config.getCricket(cricketId)!.multiStarLimitLevel[star];
