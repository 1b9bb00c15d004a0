import { LongTools } from '../../app';
import { Config } from '../../config';
import { log } from '../../engine';
import type { EquipDTO } from '../../proto';

/** The server leaves out what is zero: callers go on with a record that has it. */
export function completeEquip(equip: EquipDTO) {
  equip.attack ??= LongTools.numberToLong(0);
  equip.defend ??= LongTools.numberToLong(0);
  equip.hp ??= LongTools.numberToLong(0);
  equip.speed ??= LongTools.numberToLong(0);
  equip.props ??= [];
}

/** A piece that the tables do not know looks like the first one. */
export function rowOf({ tplId = 0 }: EquipDTO) {
  const row = Config.getEquip(tplId);
  if (!row) log.error('装备配置不存在', tplId);
  return row ?? Config.Data.Equip[0];
}

/** The quality of a rank; ranks begin at 1. */
export const qualityOf = ({ rank = 1 }: EquipDTO) => Config.getEquipQualityTable_level(Math.max(rank, 1))[0];
