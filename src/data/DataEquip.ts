import { type Int64, LongTools } from '../app';
import { Config } from '../config';
import { log } from '../engine';
import type { EquipDTO } from '../proto';
import { DataItem } from './DataItem';
import { Datas } from './Datas';
import { suitRow } from './suits';

/** In the order of the pieces' ids as texts, the same on every device. */
const byIdText = (a: EquipDTO, b: EquipDTO) => (idText(a) < idText(b) ? -1 : 1);
const idText = ({ id }: EquipDTO) => LongTools.toHLString(id!);
const isWaiting = ({ group }: EquipDTO) => !group;
const partOf = ({ tplId = 0 }: EquipDTO) => Config.getEquip(tplId)?.part;

/** The player's gear: what he wears, and what waits in the store until he wears or sells it. */
export class DataEquip {
  /** Group of the pieces that are worn. */
  static readonly equipGroup = 1;

  static get hasNeedCtrlEquip() {
    return Datas.allData.equips.some(isWaiting);
  }

  /** What waits, in the order in which the player decides on it; all gear is kept in that order. */
  static get waiting() {
    return Datas.allData.equips.sort(byIdText).filter(isWaiting);
  }

  /** The next piece to decide on. */
  static getNotWearEquip(): EquipDTO | undefined {
    return DataEquip.waiting[0];
  }

  /** Takes new pieces in. One that is there already stays as it is, and leaves the given list. */
  static addEquips(pieces: EquipDTO[]) {
    const { equips } = Datas.allData;
    for (const piece of [...pieces]) {
      if (!equips.some(({ id }) => LongTools.equals(id, piece.id))) equips.push(piece);
      else {
        log.warn('重复添加相同的装备:', piece.tplId, 'id:', LongTools.toString(piece.id));
        pieces.splice(pieces.indexOf(piece), 1);
      }
    }
  }

  /** A piece is worn now. Gives the one that it replaces, which is in the store again. */
  static equipEquip(worn: EquipDTO): EquipDTO | null {
    const { equips } = Datas.allData;
    const replaced = equips.find(
      (each) => each.group === worn.group && partOf(each) === partOf(worn) && !LongTools.equals(each.id, worn.id),
    );
    if (replaced) replaced.group = 0;
    DataEquip.sellRoundEquip(worn.id);
    DataEquip.addEquips([worn]);
    return replaced ?? null;
  }

  static sellRoundEquip(id?: Int64) {
    const { allData } = Datas;
    allData.equips = allData.equips.filter((piece) => !LongTools.equals(piece.id, id));
  }

  /** What is worn there; parts are 1 to 12. */
  static getEquipByPart(part: number): EquipDTO | null {
    return (
      Datas.allData.equips.find((piece) => {
        if (piece.group !== DataEquip.equipGroup) return false;
        if (!partOf(piece)) log.error('装备配置不存在:', piece.tplId);
        return partOf(piece) === part;
      }) ?? null
    );
  }

  /** What a piece's suit gives with as much of it as is worn, and in how many steps it grows. */
  static getEquipSuitConf({ suitId = 0 }: EquipDTO) {
    const worn = Datas.allData.equips.filter((piece) => piece.group === DataEquip.equipGroup);
    const count = worn.filter((piece) => piece.suitId === suitId).length;
    const rows = Config.getEquipSuit_group(suitId);
    if (count > rows.length) log.error('套装数量超过正常值，当前', count, '，上限', rows.length);
    return { conf: suitRow(rows, count), total: rows.length };
  }

  /** How many pieces the store can hold. */
  static get equipBagPosNum() {
    const { forgeBaseEquipBlank, equipBlankOpenOnceNum, equipBlankPermanentCardNum, equipBlankOpenPayId } =
      Config.Data.ConstServer;
    const bought = Datas.role.forging.buyEquipBlank + Datas.getPaymentBuyedNum(equipBlankOpenPayId);
    return forgeBaseEquipBlank + bought * equipBlankOpenOnceNum + (Datas.isLifeVip ? equipBlankPermanentCardNum : 0);
  }

  /** Below zero when rewards have come into a full store. */
  static get equipBagEmptyPosNum() {
    return DataEquip.equipBagPosNum - Datas.allData.equips.filter(isWaiting).length;
  }

  /** What the next forge level costs in silver; nothing after the last one. */
  static get forgeUpgradeCost() {
    const { levelUpNeedItems } = Config.getForgeLevel(Datas.role.forging.level) ?? {};
    return levelUpNeedItems?.find(([id]) => id === Config.Data.ConstItemId.YinLiang)?.[1];
  }

  static canForgeUpgrade() {
    const { level } = Datas.role.forging;
    const row = Config.getForgeLevel(level);
    if (!row) log.error('锻造等级配置不存在，等级:', level);
    const cost = DataEquip.forgeUpgradeCost;
    if (!row || cost === undefined) return false;
    return DataItem.isItemEnough(Config.Data.ConstItemId.YinLiang, cost) && Datas.role.base.level >= row.levelLimit;
  }
}
