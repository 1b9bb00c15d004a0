import { decodePropType } from '../src/proto/server';
import { hatch } from './crickets';
import { Config, long, type Player } from './game';

/** Combat rates and rare percentages that a piece may have, by its part. */
const rates = [5, 6, 7, 8, 10, 11, 12, 13];
const shares = [15, 16];
/** How much a piece adds to the attack, defence, health and speed of its bearer's level: who forges looks for attack. */
const worth = [0.2, 0.06, 0.09, 0.03];

/** Gear, arts, inner armour and crickets, as somebody of this realm and level has them. */
export function outfit({ role: { base }, allinfo, isRich }: Player) {
  const { IdStrEquipPart, KungFu, Armor, ArmorUpgrade, Cricket } = Config.Data;
  const { level: realm, fightAttribyteAssertBasis: basis } = Config.getRealmTable(base.realmId)!;
  const quality = Math.min(realm, 8);
  const [attack, defend, hp, speed] = Config.getRoleExp(base.level)!.props.map((value, i) =>
    long(Math.ceil(value * worth[i])),
  );

  const worn = IdStrEquipPart.map(({ id: part }) => ({
    id: long(part),
    tplId: 30_000_000 + part * 10_000 + quality * 10,
    group: 1,
    rank: quality,
    level: base.level,
    realmId: base.realmId,
    ...(part % 2 ? { attack, speed } : { defend, hp }),
    props: [
      { type: decodePropType[rates[part % rates.length]], val: long(Math.ceil(basis / 100)) },
      ...(quality > 3 ? [{ type: decodePropType[shares[part % shares.length]], val: long(20 * quality) }] : []),
    ],
  }));
  allinfo.equips = [...allinfo.equips.filter(({ group }) => !group), ...worn];

  // Of each kind the best that the realm can know, and two more swords.
  const known = (type: number) => KungFu.filter((art) => art.type === type && art.quality <= Math.ceil(realm / 2));
  const [mainSword, sword1, sword2] = known(1).toReversed();
  const [jueji, neigong, shenfa] = [2, 3, 4].map((type) => known(type).at(-1)?.id);
  allinfo.skill.groups = [{ mainSword: mainSword?.id, sword1: sword1?.id, sword2: sword2?.id, jueji, neigong, shenfa }];
  allinfo.skill.skills = [1, 2, 3, 4].flatMap((type) =>
    known(type).map(({ id }) => ({ tplId: id, level: base.level, rank: Math.floor(realm / 2) })),
  );

  const armors = Armor.slice(0, Math.ceil(realm / 2)).map(({ id }) => id);
  const rank = Math.min(Math.floor(realm / 3), ArmorUpgrade.length - 1);
  allinfo.armor = { tplId: armors.at(-1), level: base.level % 10, rank, list: armors };

  // One in three of those that such a keeper can catch, some of them long with him.
  let turn = base.id;
  const chance = () => {
    turn += 0.618034;
    return turn % 1;
  };
  const luck = isRich ? 1 : base.id % 3;
  // Stars come late: whoever meets his first rivals has none either.
  const young = isRich ? 0 : 4;
  allinfo.userCricketInfo = Cricket.filter(({ id, quality: rare }) => id % 3 === luck && rare <= realm / 2 + 1).map(
    ({ id, multiStarLimitLevel }) => {
      const star = Math.max((id % (realm + 1)) - young, 0);
      return hatch(id, chance, multiStarLimitLevel[star] - (id % 4), star);
    },
  );
}

/** The head that comes with a look. */
export const headOf = (look?: number) =>
  Config.Data.CharacterHead.find(({ limit: [kind, id] }) => kind === 1 && id === look)?.id;

/** The look that is worn, chosen or not. */
export function lookOf({ allinfo: { skin }, role }: Player) {
  const own = Config.getCharacterImage_type(skin.base!).findLast(({ limit }) => limit <= role.base.realmId);
  return skin.useId || own?.id;
}
