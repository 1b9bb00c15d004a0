import { Config } from '../../config';
import { DataItem, Datas } from '../../data';
import { encodeDivineType } from '../../proto';
import { hasFinishedTask } from '../../widgets/event/tasks';

export const taskGroup = 12;

/** What is asked about now: `type` in the tables of the oracle. */
export const typeNow = () => encodeDivineType[Datas.allData.divine?.eventType ?? 'DivineTypeNone'];

export const awardsNow = () => Config.Data.DivineAward.filter(({ type }) => type === typeNow());

/** Of the gifts for many questions, which are taken in their order. */
export const lastAward = () => Math.max(0, ...(Datas.allData.divine?.awardIds ?? []));

export const dots = {
  coin: () => DataItem.getItemCountNum(Config.Data.ConstItemId.ZhanBuTQ) > 0,
  count: () => awardsNow().some(({ id, count }) => id > lastAward() && count <= (Datas.allData.divine?.drawCount ?? 0)),
  task: () => hasFinishedTask(taskGroup),
  gift: () => !Datas.getShopBuyedNum(Config.Data.ConstShopId.FreeZhanBu),
};
