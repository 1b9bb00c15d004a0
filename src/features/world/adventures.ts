import { LongTools } from '../../app';
import { type AdventureEventRow, type AdventureEventTaskRow, Config } from '../../config';
import { DataGuide, Datas, ServerTime } from '../../data';
import { timer } from '../../engine';
import type { AdventureEventTaskDTO } from '../../proto';
import { madePanel, shownPanel } from '../../ui';

/** Somebody whom the player meets, and what he offers. */
export interface Adventure {
  task: AdventureEventTaskDTO;
  event: AdventureEventRow;
  offer: AdventureEventTaskRow;
}

/** Kinds of offers. */
export const Offer = { gift: 1, exchange: 2, purchase: 3 } as const;
/** Who shows himself: only to holders of the card for life, or after a number of other adventures. */
const forCardHolders = 1;
const afterOthers = 2;
const spent = 2;
const recheck = 3000;

/** Those that the player can see, in their order. */
export function getAdventures(): Adventure[] {
  const { taskList = [], completeNum = 0 } = Datas.allData.adventureEventTask ?? {};
  return taskList
    .flatMap((task) => {
      const event = Config.getadventureEvent(task.adventureEventId ?? 0);
      const offer = Config.getadventureEventTask(task.taskId ?? 0);
      return event && offer ? { task, event, offer } : [];
    })
    .filter(({ event }) => event.showConditionType !== afterOthers || completeNum >= event.condition)
    .sort((a, b) => a.event.position - b.event.position);
}

/** Seconds until the offer stands. */
export const getWait = ({ task }: Adventure) => LongTools.toNumber(task.coolingTime) - ServerTime.getServerTime();

/** The page of its card. */
export function getState(adventure: Adventure) {
  if (adventure.event.showConditionType === forCardHolders && !Datas.isLifeVip) return 'lockNoVip';
  if (adventure.task.status === spent) return 'max';
  return getWait(adventure) > 0 ? 'no' : 'yes';
}

/** At home there is a way to the adventures as long as there are any. */
export function updateAdventureEntry() {
  shownPanel('PanelMain')?.updateQiyuEnterBtn();
  updateBtnQiYu();
}

let pending = 0;

/** The way to the adventures at home has a dot when something waits there that costs no money. */
export function updateBtnQiYu() {
  stopWaiting();
  const button = madePanel('PanelMain')?.panel.btnQiYu;
  if (!button) return;
  const isOpen = !DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.QiYu);
  const states = getAdventures()
    .filter(({ offer }) => isOpen && offer.taskType !== Offer.purchase)
    .map(getState);
  const isReady = states.includes('yes');
  button.c_hint.page = isReady ? 'yes' : 'no';
  if (!isReady && states.includes('no')) pending = timer.once(recheck, updateBtnQiYu);
}

export const stopWaiting = () => timer.cancel(pending);
