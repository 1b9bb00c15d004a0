import { Config } from '../config';
import type { ArmorGain } from './armorGains';
import { DataGuide } from './DataGuide';
import { DataItem } from './DataItem';
import { Datas } from './Datas';

/** The player's inner armour: rank, level and experience belong to all his armours together. */
export class DataArmor {
  static get now() {
    const { tplId = 0, rank = 0, level = 0, exp = 0, list = [] } = Datas.allData.armor;
    const row = Config.getArmorUpgrade(rank) ?? Config.Data.ArmorUpgrade[0];
    const next = Config.getArmorUpgrade(rank + 1) ?? undefined;
    const [item, need] = row.levelUpNeedItem;
    // The last level leads nowhere: its bar would cost threads for nothing.
    const isFull = level >= row.levelLimit && (exp >= need || !next);
    const state = !isFull ? 'levelUp' : next ? 'jinjie' : 'max';
    return { tplId, rank, level, exp, list, row, next, item, need, state } as const;
  }

  /** Why the player may not wear any yet; empty when he may. */
  static get lock() {
    return DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.DuanZao_NeiJ);
  }

  /** It can be worked on: with a single thread, or with all that the next rank costs. */
  static get hasWork() {
    const { state, row, item } = DataArmor.now;
    if (state === 'max' || DataArmor.lock) return false;
    return state === 'jinjie' ? DataItem.isItemEnough_need(row.jinjieNeedItem) : DataItem.isItemEnough(item, 1);
  }
}

export const armorGainText = ([, value]: ArmorGain) => `+${(value / 100_000).toFixed(2)}%`;
