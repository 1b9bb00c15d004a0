import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { DataItem, Datas } from '../../../data';

/** Steps need it. */
export const stamina = 4020570;

export const explorer = () => Datas.allData.tongRenXiangPlayerInfo ?? {};
export const levelNow = () => Config.getBronzeMenLevel(explorer().configId || 100001);
/** What the player has met. */
export const eventNow = () => Config.getBronzeMenEvent(explorer().eventId ?? 0);

export const constant = (id: number) => Config.getBronzeMenConst(id)?.value ?? 0;
export const mostStamina = () => constant(1);

/** The way to the next level is known: its keeper was beaten often enough, or the player holds its key. */
export function isNextOpen() {
  const { maxConfigId = 0, realmId, bossInfo = [] } = explorer();
  const next = Config.getBronzeMenLevel(Config.getBronzeMenLevel(maxConfigId)?.nextId ?? 0);
  if (!next) return false;
  const [tag, times] = next.open1;
  const [key, count] = next.open2;
  const isHere = Config.Data.BronzeMenEvent.some((event) => event.tag === tag && event.realmId === realmId);
  const beaten = LongTools.toNumber(bossInfo.find(({ id }) => id === tag)?.num);
  return (isHere && beaten >= times) || (!!key && DataItem.getItemCountNum(key) >= count);
}
