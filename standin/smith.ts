/** Makes gear, by the odds of the forge. */
import { decodePropType, type EquipDTO } from '../src/proto/server';
import { Config, long, type Player, store } from './game';

/** Origins of pieces: only forged ones may be sold unseen. */
const [given, forged] = [1, 2];
/** Kinds of properties that a piece may have besides the basic ones, as the settings of the forge offer them. */
const combatKinds = [2, 3];
const wholeWeight = 10_000;
/** One piece in so many belongs to a suit. */
const suitChance = 0.15;

const lastId = store(() => ({ id: 1000 }));

/** Nobody goes barefoot: first what is still missing, then anything. */
function partOf({ allinfo, world }: Player) {
  const had = new Set(allinfo.equips.map(({ tplId }) => Config.getEquip(tplId!)?.part));
  const all = Config.Data.IdStrEquipPart.map(({ id }) => id);
  const missing = all.filter((part) => !had.has(part));
  return world.oneOf(missing.length ? missing : all);
}

/** A suit has as many parts as rows. */
const suitsWith = (part: number) =>
  [...new Set(Config.Data.EquipSuit.map(({ group }) => group))].filter(
    (suit) => Config.getEquipSuit_group(suit).length >= part,
  );

/** Everybody begins with a plain sword. */
export function forgeFirst({ allinfo }: Player) {
  const [attack, defend, hp, speed] = [8, 1, 3, 2].map(long);
  const worth = { attack, defend, hp, speed };
  const sword: EquipDTO = { id: long(1), tplId: 39_900_020, ...worth, level: 1, rank: 1, source: forged };
  allinfo.equips.push(sword);
  return sword;
}

/** A new piece for the store, as good as the forge and the realm allow. */
export function forge(player: Player, odds = oddsOf(player)): EquipDTO {
  const { base } = player.role;
  const { random } = player.world;
  const chance = () => random.call(player.world);
  const own = Config.getRealmTable(base.realmId)!;
  const isOld = chance() * wholeWeight < (own.equipCreateLastRealmLevel ?? 0);
  const realm = (isOld && Config.getRealmTable(own.upId)) || own;
  const level = isOld ? Math.min(base.level, realm.levelLimit) : base.level;
  const [quality] = player.world.oneOf(odds, ([, weight]) => weight);
  const { coefficient, coefficientMax } = Config.getEquipQualityTable_level(quality)[0];
  const part = partOf(player);
  const value = (amount: number, share: number) =>
    long(Math.ceil(((amount / 30) * share * (coefficient + chance() * (coefficientMax - coefficient))) / 100));
  // What a part is made for counts double.
  const [attack, defend, hp, speed] = Config.getRoleExp(level)!.props.map((amount, i) =>
    value(amount, part % 2 === (i === 0 || i === 3 ? 1 : 0) ? 1 : 0.4),
  );
  const rates = Config.Data.IdStrPropertyName.filter(({ type }) => combatKinds.includes(type));
  const kinds = [...rates].sort(() => chance() - 0.5).slice(0, Math.floor(quality / 2));
  const piece: EquipDTO = {
    id: long(++lastId(player).id),
    tplId: 30_000_000 + part * 10_000 + quality * 10,
    attack,
    defend,
    hp,
    speed,
    props: kinds.map(({ id }) => ({
      type: decodePropType[id],
      val: long(Math.ceil(realm.fightAttribyteAssertBasis * 0.0015 * quality * (0.7 + chance() * 0.6))),
    })),
    rank: quality,
    level,
    realmId: realm.id,
    suitId: quality > 2 && chance() < suitChance ? player.world.oneOf(suitsWith(part)) : undefined,
    source: forged,
  };
  player.allinfo.equips.push(piece);
  return piece;
}

const oddsOf = ({ role }: Player) => Config.getForgeLevel(role.forging.level)!.equipQualityRate;

/** A master's gift is never of the lowest qualities. */
export function forgeGift(player: Player) {
  const odds = oddsOf(player);
  const lowest = player.role.forging.level > 3 ? 3 : 2;
  return Object.assign(forge(player, odds.slice(Math.min(lowest, odds.length - 1))), { source: given });
}
