import { armorGains } from '../src/data/armorGains';
import { bodyPower, firstRate } from '../src/data/bodyPower';
import type { CountData } from '../src/data/Count';
import type { KungfuEntry } from '../src/data/DatasExtKungfu';
import { kungfuPower } from '../src/data/kungfuPower';
import { suitGains } from '../src/data/suits';
import { decodePropType, encodePropType, type PropDTO, type ZhenQiDTO } from '../src/proto/server';
import { Config, long, number, type Player, push } from './game';

const healthShare = 29;
/** Where arts stand; tables number the places from 1. */
export const places = ['mainSword', 'sword1', 'sword2', 'jueji', 'neigong', 'shenfa', 'jueji1', 'jueji2'] as const;

/** Gains are pairs of a property and its value. */
type Gains = (readonly number[])[];

function gainsOfLevel({ role: { base } }: Player): Gains {
  const [attack, defend, hp, speed, share] = Config.getRoleExp(base.level)!.props;
  return [...basics(attack, defend, hp, speed), ...(share ? [[healthShare, share]] : [])];
}

const basics = (...values: number[]): Gains => values.map((value, i) => [i + 1, value]);

/** What the gear gives that is worn. */
const gainsOfGear = ({ allinfo }: Player): Gains =>
  allinfo.equips
    .filter(({ group }) => group)
    .flatMap(({ attack, defend, hp, speed, props = [] }) => [
      ...basics(number(attack), number(defend), number(hp), number(speed)),
      ...props.map(({ type, val }) => [encodePropType[type!], number(val)]),
    ]);

const gainsOfGems = ({ allinfo }: Player): Gains =>
  allinfo.gemList.map(({ propType, addValue = 0 }) => [encodePropType[propType!], addValue]);

/** What all looks give that are not lent, or still are. */
const gainsOfLooks = ({ allinfo, world }: Player): Gains =>
  allinfo.skin.list
    .filter(({ expireTime }) => !number(expireTime) || number(expireTime) > world.now())
    .flatMap(({ tplId, level = 0 }) =>
      (Config.getCharacterImage(tplId!)?.upAttribute ?? [])
        .slice(0, 1)
        .map(([property, base, step]) => [property, base + step * level]),
    );

/** What the ranks of all arts and their secret manuals bring. */
function gainsOfArts({ allinfo }: Player): Gains {
  const all = allinfo.skill.skills.flatMap(({ tplId = 0, rank = 0, lv = 0 }) => [
    ...(Config.getKungFu(tplId)?.multiplicityAddAttribute ?? []).filter(([needed]) => needed <= rank),
    ...(Config.getKungFuConfidential(tplId)?.attributeIncrease ?? []).filter(([needed]) => needed <= lv),
  ]);
  return all.map(([, property, value]) => [property, value]);
}

/** The arts in use, as the client reckons them: [place, art, level, rank]. */
function artsInUse({ allinfo }: Player) {
  const { groups, skills } = allinfo.skill;
  const arts = places.flatMap((place, i) => {
    const art = skills.find(({ tplId }) => tplId && tplId === groups[0]?.[place]);
    return art ? [[i + 1, art.tplId!, art.level ?? 0, art.rank ?? 0]] : [];
  });
  // Some main swords bring their own secondary ones where the player has put none.
  const [place, mainId, level, rank] = arts[0] ?? [];
  const [, , ...swords] =
    Config.Data.ConstServer.forceAddSpecialTreatmentKungfu.find(
      ([id, minRank]) => place === 1 && id === mainId && rank >= minRank,
    ) ?? [];
  const isFree = (place: number) => !arts.some(([at]) => at === place);
  return [...arts, ...swords.flatMap((id, i) => (isFree(i + 2) ? [[i + 2, id, level, 0]] : []))];
}

/** All arts that work in a fight, with what their secret manuals have taught; the rarest ones need no place. */
export function artsKnown(player: Player) {
  const { skills } = player.allinfo.skill;
  const secrets = (id: number) => skills.find(({ tplId }) => tplId === id)?.lv ?? 0;
  const rare = skills.flatMap(({ tplId = 0, level = 0, rank = 0 }) =>
    Config.getKungFu(tplId)!.type > 4 ? [[0, tplId, level, rank]] : [],
  );
  return [...artsInUse(player).map((art) => [...art, secrets(art[1])]), ...rare];
}

/** What a suit gives with as much of it as is worn. */
const gainsOfSuits = ({ allinfo }: Player): Gains =>
  suitGains(
    allinfo.equips.filter(({ group }) => group),
    (suit) => Config.getEquipSuit_group(suit),
  );

/** What true qi gives in its point. */
export const gainsOfQi = ({ mainAttrList, attrList = [] }: ZhenQiDTO): Gains =>
  [mainAttrList!, ...attrList].map(({ propType, addValue }) => [encodePropType[propType!], number(addValue)]);

const gainsOfTrueQi = ({ allinfo }: Player) =>
  (allinfo.zhenQiList ?? []).filter(({ position }) => position).flatMap(gainsOfQi);

/** What the inner armour in use gives: a chance, in points as the player's realm counts them. */
function gainsOfArmor({ role: { base }, allinfo: { armor } }: Player) {
  const { rank = 0, level = 0, tplId = 0 } = armor;
  const { fightAttribyteAssertBasis: basis } = Config.getRealmTable(base.realmId)!;
  const gains = armorGains(Config.getArmorUpgrade(rank) ?? undefined, tplId, level);
  return gains.map(([property, value]) => [property, Math.round((value / 10_000_000) * basis)]);
}

/** What companions give, by how close they are. */
const gainsOfCompanions = ({ allinfo }: Player) =>
  allinfo.books.flatMap(({ id = 0, level = 0 }) =>
    (Config.getFriends(id)?.addProperty ?? []).map(([property, base, step]) => [
      property,
      base + step * Math.max(level - 1, 0),
    ]),
  );

/** What crickets give by their stars, and their bonds by their levels. */
const gainsOfCrickets = ({ allinfo }: Player) => [
  ...allinfo.userCricketInfo.flatMap(({ cricketId = 0, star = 0 }) =>
    (Config.getCricket(cricketId)?.propertyLevelAdd ?? []).map(([property, base, step]) => [
      property,
      base + step * star,
    ]),
  ),
  ...allinfo.cricketBondList.flatMap(({ bondId = 0, level = 0 }) =>
    (Config.getCricketTies(bondId)?.propertyAdd ?? []).map(([property, base, step]) => [
      property,
      base + step * Math.max(level - 1, 0),
    ]),
  ),
];

/** The sums as the client reckons with them. */
const namesOf = (sums: ReadonlyMap<number, number>) =>
  Object.fromEntries(
    Object.entries(encodePropType).map(([name, id]) => [
      name.slice(2),
      (sums.get(id) ?? 0) / (id < firstRate ? 1 : 10_000),
    ]),
  ) as CountData;

/** The combat power of somebody with these sums and arts, as the client reckons it. */
export const powerOf = (sums: ReadonlyMap<number, number>, arts: readonly KungfuEntry[]) =>
  Math.floor(bodyPower(namesOf(sums)) * (1 + kungfuPower(arts, Config) / 12));

const sources = [
  gainsOfLevel,
  gainsOfGear,
  gainsOfRefining,
  gainsOfGems,
  gainsOfLooks,
  gainsOfArts,
  gainsOfSuits,
  gainsOfTrueQi,
  gainsOfArmor,
  gainsOfCompanions,
  gainsOfCrickets,
];

function addUp(gains: Gains, sums = new Map<number, number>()) {
  for (const [property, value] of gains) sums.set(property, (sums.get(property) ?? 0) + value);
  return sums;
}

const sumsOf = (player: Player) => addUp(sources.flatMap((gainsOf): Gains => gainsOf(player)));

/** Tells what the player's power would be with some gains more, or without some. */
export function foresee(player: Player) {
  const sums = sumsOf(player);
  const arts = artsInUse(player);
  return (more: Gains, less: Gains = []) =>
    powerOf(addUp([...more, ...less.map(([property, value]) => [property, -value])], new Map(sums)), arts);
}

/** Adds up again what the player has from all sources, after every change of one of them, and tells him. */
export function countPower(player: Player) {
  const { base } = player.role;
  const sums = sumsOf(player);
  const props: PropDTO[] = Array.from(sums, ([property, value]) => ({
    type: decodePropType[property],
    val: long(value),
  }));
  const power = powerOf(sums, artsInUse(player));
  const delta = power - number(base.power);
  base.power = long(power);
  // An exchange may leave the sum as it was.
  const isNew = JSON.stringify(props) !== JSON.stringify(player.allinfo.playerProps);
  player.allinfo.playerProps = props;
  if (delta || isNew) push(player, { notifyPower: { power: base.power, delta: long(delta), playerProps: props } });
}

/** What refining gives: the levels of all places, the star, and the resonances that were claimed. */
function gainsOfRefining({ allinfo }: Player): Gains {
  const { equipList = [], level = 0, lvIds = [] } = allinfo.equipRefineInfo ?? {};
  const levels = equipList.reduce((sum, { lv = 0 }) => sum + lv, 0);
  return [
    ...Config.getEquipJLConst(2)!.value.map(([property, value]) => [property, value * levels]),
    ...(Config.getEquipJLUp(level)?.upGradeAttribute ?? []),
    ...lvIds.map((star) => Config.getEquipJLUp(star)!.resonanceAttribute),
  ];
}
