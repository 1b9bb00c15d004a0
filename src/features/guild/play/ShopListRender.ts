/*
 * Fills the rows of a shop list from the shop table: price, purchases left, and whether the goods
 * are unlocked. render puts the shelf into the static items, and renderItem finds its row there by
 * index. Each unlock condition becomes a text of what is missing, where no text means unlocked.
 */
import { type Int64Like, LongTools, StrExt } from '../../../app';
import { Config, type ShopItemsRow } from '../../../config';
import { Datas, ServerTime } from '../../../data';
import { log } from '../../../engine';
import type { List } from '../../../kit';
import type { UI_ComShopItem } from '../../../ui/views/Common';

/**
 * A kind, as in the table of conditions below, and the value to compare with.
 */
type Condition = readonly number[];
/** Whether it holds, and what its text says of it. */
type Finding = readonly [holds: boolean, value: unknown];

/** Other kinds always hold. */
const conditions: Record<number, ((value: number) => Finding) | undefined> = {
  1: (level) => [Datas.role.base.level >= level, level],
  2: (realm) => [Datas.role.base.realmId >= realm, Config.getRealmTable(realm)?.name],
  3(task) {
    // Counts the tasks of the wanted task's group that have a lower id.
    const before = (id = 0) =>
      Config.getTask_group(Config.getTask(task)?.group ?? 1).filter((row) => row.id < id).length;
    // Wanting task 5 of 1 to 5 while at task 3 gives 4 - 2 = 2 still open. Without a main task the
    // id is 0, nothing comes before it, and only the first task of the group holds.
    const open = before(task) - before(Datas.role.mainTask?.taskId);
    return [open <= 0, open];
  },
  4: (seconds) => passed(Datas.serverStartTm, seconds),
  5: (seconds) => passed(Datas.roleBase.create, seconds),
  // Values other than 1 and 2 hold.
  6: (card) => (card === 1 ? [Datas.isMonthVip, '月卡'] : [card !== 2 || Datas.isLifeVip, '终身卡']),
  8(level) {
    const { gang } = Datas.allData.gangdata;
    return [!!gang && (gang.level ?? 0) >= level, level];
  },
};

/**
 * Holds from the very second on; the text gets full hours, so 7300 seconds read as 2.
 */
function passed(since: Int64Like, seconds: number): Finding {
  const time = ServerTime.getServerTime() - LongTools.toNumber(since);
  return [time >= seconds, Math.floor(time / 3600)];
}

/** Goods of a shop that opens its shelves bit by bit. */
export class ShopListRender {
  /** On the shelf that was drawn last. */
  static items: ShopItemsRow[] = [];

  static render(list: List<UI_ComShopItem>, type: number) {
    // Must be set before numItems, since the rows are looked up here as they are drawn.
    ShopListRender.items = Config.getShopItems_type(type);
    list.itemRenderer = ShopListRender.renderItem;
    list.numItems = ShopListRender.items.length;
  }

  static renderItem(index: number, row: UI_ComShopItem) {
    const { id, items, itemName, payType, price, limitNum, unlockRule, unlockOpera } = ShopListRender.items[index];
    // A limitNum of 0 means no limit; left is then no use, and both pages below test limitNum
    // first.
    const left = limitNum - Datas.getShopBuyedNum(id);
    const lock = ShopListRender.getUnlockLimitStr(unlockRule, unlockOpera === 1 ? 'or' : 'and');
    const isFree = !payType;
    if (isFree && limitNum < 1) log.warn(`不限购商品免费(${id})`);
    row.data = id;
    row.comItem.component.setData(items[0][0], items[0][1]);
    row.comItem.tfName.text = itemName;
    row.c_lock.page = lock ? 'yes' : 'no';
    row.tfLockInfo.text = lock;
    row.c_limit.page = limitNum > 0 ? 'yes' : 'no';
    row.tfLimitNum.setVars(left, limitNum);
    row.c_empty.page = limitNum > 0 && left < 1 ? 'yes' : 'no';
    row.btnBuy.c_free.page = isFree ? 'yes' : 'no';
    row.btnBuy.c_hint.page = isFree ? 'yes' : 'no';
    row.btnBuy.title = `${isFree ? 0 : price[1]}`;
    row.btnBuy.comItemIcon.component.setIconByItemId(price[0]);
  }

  /** What is missing, or nothing: one condition is enough with "or". */
  static getUnlockLimitStr(unlockRule: readonly Condition[], mode: 'or' | 'and') {
    const texts = unlockRule.map(ShopListRender.getUnlockLimitItemStr);
    const missing = texts.filter(Boolean);
    // With one of two conditions missing, "or" unlocks the goods while "and" returns the text of
    // the missing one. An empty rule unlocks in both modes.
    if (mode === 'or' && missing.length < texts.length) return '';
    return missing.join(`\n${Config.Data.Lang[mode]}`);
  }

  /**
   * The caller takes an empty text for a condition that holds, so a kind that can fail needs its
   * entry in shopLimitDesc.
   */
  static getUnlockLimitItemStr([kind, value]: Condition) {
    const [holds, found] = conditions[kind]?.(value) ?? [true];
    const [, text = ''] = Config.Data.Lang.shopLimitDesc.find(([each]) => each === kind) ?? [];
    return holds ? '' : StrExt.replacePlaceholder(text, [found]);
  }
}
