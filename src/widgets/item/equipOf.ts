import { LongTools } from '../../app';
import type { ItemRow } from '../../config';
import { decodePropType, type EquipDTO } from '../../proto';

/** Up to here the properties have fields of their own. */
const speed = 4;

/** The piece of equipment that an item stands for: its row holds [id], [realm], [rank], …, [level] and pairs of properties. */
export function equipOf({ data }: ItemRow, rank = data[2]?.[0]): EquipDTO {
  const properties = data.filter(({ length }) => length === 2);
  const gain = (type: number) => LongTools.numberToLong(properties.find(([each]) => each === type)?.[1] ?? 0);
  return {
    tplId: data[0]?.[0],
    group: 0,
    attack: gain(1),
    defend: gain(2),
    hp: gain(3),
    speed: gain(speed),
    props: properties
      .filter(([type]) => type > speed)
      .map(([type, value]) => ({ type: decodePropType[type], val: LongTools.numberToLong(value) })),
    level: 1,
    rank,
    realmId: data[1]?.[0],
  };
}
