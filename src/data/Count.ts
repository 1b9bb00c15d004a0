import { LongTools } from '../app';
import { Config } from '../config';
import {
  decodePropType,
  type EquipDTO,
  encodePropType,
  type PropDTO,
  type PropType,
  type SkillDTO,
  type TongRenXiangBattleBlob,
} from '../proto';
import { bodyPower, firstRate } from './bodyPower';
import { ConfigTools } from './ConfigTools';
import { Datas } from './Datas';
import { DatasExtKungfu, type KungfuEntry, type KungfuSlot, kungfuSlots } from './DatasExtKungfu';
import { kungfuPower } from './kungfuPower';
import { suitGains } from './suits';

type Counted = Exclude<PropType, 'P_None' | 'P_MaxHp' | 'p_Shield'>;
/** Sums of properties by the name of their type without "P_". Rates are fractions: 0.5 is 50 %. */
export type CountData = Record<Counted extends `P_${infer Name}` ? Name : never, number>;

const uncounted: readonly string[] = ['P_None', 'P_MaxHp', 'p_Shield'] satisfies PropType[];

/** Found in the bronze-men alley, where they make the player stronger. */
export const statues = [4020520, 4020530, 4020540, 4020550, 4020560];

/** The client's own reckoning of combat power, for comparisons; the server tells the power that counts. */
export class Count {
  static getDefCountData() {
    const counted = Object.keys(encodePropType).filter((type) => !uncounted.includes(type));
    return Object.fromEntries(counted.map((type) => [type.slice(2), 0])) as CountData;
  }

  static addPropDTOListToCountData(props: readonly PropDTO[] = [], data: CountData, negate = false) {
    for (const { type, val } of props) {
      if (!type || uncounted.includes(type)) continue;
      const value = LongTools.toNumber(val) / (encodePropType[type] < firstRate ? 1 : 10000);
      data[type.slice(2) as keyof CountData] += negate ? -value : value;
    }
  }

  static getCountDataPow(data: CountData, kungfuList: readonly KungfuEntry[] = []) {
    return Math.floor(bodyPower(data) * (1 + kungfuPower(kungfuList, Config) / 12));
  }

  static get userNowPower() {
    return playerPow(Count.getDefCountData());
  }

  /** @contract */
  static countEquipPow(equip: EquipDTO) {
    const data = Count.getDefCountData();
    addEquip(equip, data);
    return playerPow(data);
  }

  /** What the player gains by wearing a piece, in the place of another one. */
  static countEquipPowDiff(equip: EquipDTO, replaced?: EquipDTO | null) {
    const data = Count.getDefCountData();
    addEquip(equip, data);
    if (replaced) addEquip(replaced, data, true);
    addSuits(equip, replaced, data);
    return playerPow(data) - Count.userNowPower;
  }

  static countMonsterPow(monsterId: number) {
    const monster = Config.getMonster(monsterId);
    if (!monster) return 0;
    const data = Count.getDefCountData();
    Count.addPropDTOListToCountData(ConfigTools.getMonsterPropertyList(monster) ?? [], data);
    return Count.getCountDataPow(data, monster.kungfuList);
  }

  static getPlayerKungfuNumberFormat(player: Partial<Record<KungfuSlot, SkillDTO>>): KungfuEntry[] {
    return kungfuSlots.flatMap((slot, i) => {
      const kungfu = player[slot];
      return kungfu ? [[i + 1, kungfu.tplId ?? 0, kungfu.level ?? 0, kungfu.rank ?? 0]] : [];
    });
  }

  static getEnemyNowPower_tongren(player: TongRenXiangBattleBlob) {
    const data = Count.getDefCountData();
    Count.addPropDTOListToCountData(player.props, data);
    return Count.getCountDataPow(data, Count.getPlayerKungfuNumberFormat(player));
  }

  /** In the bronze-men alley the statues that were found make the player stronger. */
  static getUserNowPower_tongren() {
    let rate = 0;
    for (const { id = 0, num } of Datas.allData.tongRenXiangPlayerInfo?.attributeInfo ?? []) {
      if (!statues.includes(id)) continue;
      const worth = Config.Data.BronzeMenConst.find(({ type }) => type === id)?.value ?? 0;
      rate += (worth * LongTools.toNumber(num)) / 10000;
    }
    const rates = { AttackPercent: rate, DefendPercent: rate, HpPercent: rate, SpeedPercent: rate };
    return playerPow({ ...Count.getDefCountData(), ...rates });
  }
}

/** The power of the player as the server last described him, with `data` added. */
function playerPow(data: CountData) {
  Count.addPropDTOListToCountData(Datas.allData.playerProps, data);
  return Count.getCountDataPow(data, DatasExtKungfu.getUserKungfuNumberFormat());
}

/** What the suits give more, or less, when a piece takes the place of another one. */
function addSuits(equip: EquipDTO, replaced: EquipDTO | null | undefined, data: CountData) {
  const worn = Datas.allData.equips.filter(({ group }) => group);
  const others = worn.filter(({ id }) => ![equip, replaced].some((piece) => LongTools.equals(id, piece?.id)));
  for (const pieces of [worn, [...others, equip]]) {
    const gains = suitGains(pieces, (suit) => Config.getEquipSuit_group(suit));
    const props = gains.map(([type, val]): PropDTO => ({ type: decodePropType[type], val: LongTools.fromNumber(val) }));
    Count.addPropDTOListToCountData(props, data, pieces === worn);
  }
}

function addEquip({ attack, defend, hp, speed, props }: EquipDTO, data: CountData, negate = false) {
  const basics: PropDTO[] = [
    { type: 'P_Attack', val: attack },
    { type: 'P_Defend', val: defend },
    { type: 'P_Hp', val: hp },
    { type: 'P_Speed', val: speed },
  ];
  Count.addPropDTOListToCountData(basics, data, negate);
  Count.addPropDTOListToCountData(props, data, negate);
}
