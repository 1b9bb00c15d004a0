import { LongTools } from '../../app';
import { Config, type ItemRow } from '../../config';
import { DataItem, DataLocal, Datas, DataTemp } from '../../data';
import { log } from '../../engine';
import { PanelManager, PanelNames } from '../../ui';
import { itemType } from '../../widgets/item/inform';

/** Where the table `Item` wants an item listed. */
const onItemTab = 2;
const onCombineTab = 3;

const { box, choice, openedBox } = itemType;
/** Type of the chips of which something can be made. */
const chip = 4;

export const isUsable = ({ type }: ItemRow) => [box, choice, openedBox].includes(type);

interface Thing {
  item: ItemRow;
  count: number;
}

const inOrder = (a: Thing, b: Thing) =>
  b.item.sort - a.item.sort || b.item.quality - a.item.quality || a.item.id - b.item.id;

/** All that the player holds and the tables know. */
function held(): Thing[] {
  return Datas.allData.items.flatMap(({ tplId = 0, count }) => {
    const item = Config.getItem(tplId);
    const number = LongTools.toNumber(count);
    if (!item && number) log.warn('找不到道具配置: ', tplId);
    return item && number > 0 ? [{ item, count: number }] : [];
  });
}

export const itemsInBag = () =>
  held()
    .filter(({ item }) => item.showType.includes(onItemTab))
    .sort(inOrder);

/** All that can be put together, whether or not the player has some of it. */
export const piecesToCombine = () =>
  Config.Data.Item.filter(({ showType }) => showType.includes(onCombineTab))
    .map((item) => ({ item, count: DataItem.getItemCountNum(item.id) }))
    .sort(inOrder);

/** How many chips make one piece; a chip that makes nothing is never enough. */
export const chipsNeeded = (chipId: number) => Config.getItem(chipId)?.data[0]?.[0] ?? Number.POSITIVE_INFINITY;

export const canCombine = ({ chipId }: ItemRow) => DataItem.isItemEnough(chipId, chipsNeeded(chipId));

/** Boxes wait to be opened, and the player has not looked into the bag since that was first said. */
export function bagHasUseableItem() {
  if (!held().some(({ item }) => isUsable(item))) return false;
  const opened = PanelManager.getPanelShowCount(PanelNames.PanelBag);
  if (DataTemp.preBagHasRedOpenTm === -1) DataTemp.preBagHasRedOpenTm = opened;
  return opened <= DataTemp.preBagHasRedOpenTm;
}

export const bagHasCombineItem = () =>
  held().some(({ item, count }) => item.type === chip && count >= chipsNeeded(item.id));

/** It came into the bag after the player last closed it. In a bag that was never closed nothing is new. */
export const isNew = (id: number) => DataLocal.data.knownItems?.includes(id) === false;

export function rememberItems() {
  DataLocal.data.knownItems = held().map(({ item }) => item.id);
  DataLocal.save();
}
