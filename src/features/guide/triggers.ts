import { Config, type GuideListRow } from '../../config';
import { Datas } from '../../data';
import { timer } from '../../engine';
import { root } from '../../kit';
import { questions } from '../../net';
import { type PanelKey, PanelManager, shownPanel } from '../../ui';
import { PanelAni } from '../../widgets/spine/PanelAni';
import { updateBtnStateOnPanelOpen } from './buttonLocks';
import { meaningOf } from './conditions';
import { GuideDoHandler } from './GuideDoHandler';
import { GuideHandlerData } from './GuideHandlerData';
import { hearTap } from './ownWay';

interface Trigger {
  /** Key of the table `GuideEvent`, perhaps by the value. */
  event: string | ((value: string | number) => string);
  /** What only points at something ends, even if nothing follows. */
  breaks?: true;
  /** The highest series comes first. */
  sorts?: true;
  /** The value is a task, and the guide depends on its type. */
  isTask?: true;
}

/** What can happen that starts a guide. */
const triggers = {
  clickExerciseLimit: { event: 'clickExerciseLimit', breaks: true },
  clickFightStartRealmLess: { event: 'clickAlertFightStartRealmLess', breaks: true, sorts: true },
  /** What the player does after a defeat: "Exercise", "Forge", "Kungfu" or "RongZhu". */
  failedPanelGo: { event: (kind) => `clickFailed${kind}` },
  fightWinClose: { event: 'onFightWinClose', breaks: true, sorts: true },
  fuYuanTaskGo: { event: 'clickFuYuanTaskGo', breaks: true, isTask: true },
  gangTaskGo: { event: 'clickPanelGangTaskBtnGo', breaks: true, isTask: true },
  levelUp: { event: 'levelUp', breaks: true, sorts: true },
  levelUpToAble: { event: 'levelUpToAble', sorts: true },
  mainTaskBtn: { event: 'clickPanelMainTask' },
  mainTaskGet: { event: 'mainTaskGet', breaks: true },
  openServerFestTaskGo: { event: 'clickOpenServerFestTaskGo', breaks: true, isTask: true },
  /** 0: the breakthrough itself, 1 to 3: its tasks. */
  realmTask: { event: (n) => (n ? `clickPanelTupoTask${n}` : 'clickPanelTupoBtnTupo'), breaks: true },
  storeYLMax: { event: 'onYLStoreMax', breaks: true, sorts: true },
} satisfies Record<string, Trigger>;

export type GuideMoment = keyof typeof triggers;

/** True if a guide starts. While the player is led by one, no other does. */
export function trigger(moment: GuideMoment, value: string | number = 0) {
  const data = GuideHandlerData.instance;
  const { event, breaks, sorts, isTask }: Trigger = triggers[moment];
  if (data.isGuideingQian) return false;
  if (breaks) data.breakWeak();
  const rows = data.getRowsFor(typeof event === 'string' ? event : event(value));
  if (sorts) rows.sort((a, b) => b.series - a.series);
  return start(data.getGuideFit(rows, isTask && Number(value)));
}

function start(row?: GuideListRow) {
  // Screens that close during the account change must not start one.
  if (!row || !Datas.loginDataGeted) return false;
  GuideDoHandler.run(row);
  return true;
}

/** The player has come to a screen, which knows by now what is locked in it. */
export function enter(key: PanelKey) {
  if (!Config.Data) return false;
  updateBtnStateOnPanelOpen(key);
  const data = GuideHandlerData.instance;
  return !data.isGuideingQian && start(data.getGuideFit(data.getRowsFor('enter', key)));
}

/** For so long a triumph belongs to the player, in ms. */
const breath = 2500;
/** How often somebody who is busy is looked after, in ms. */
const beat = 300;
let isRejoicing = false;
let rising = 0;
let coming = 0;

/** What he has tapped for, such as a reward, comes before he is led on. */
const isBusy = () => isRejoicing || questions.isAwaited || PanelManager.isBringing();

/** He has risen, and sees at home what that has changed before anybody leads him on. */
export function rejoice() {
  isRejoicing = true;
  timer.cancel(rising);
  const goOn = () => {
    isRejoicing = false;
    if (isBusy()) rising = timer.once(beat, goOn);
    else trigger('levelUp');
  };
  rising = timer.once(breath, goOn);
}

/** Home can be seen again. */
export function comeHome() {
  timer.cancel(coming);
  if (!isBusy()) return enter('PanelMain');
  coming = timer.once(beat, () => {
    const home = shownPanel('PanelMain');
    if (home?.onTop && home.panel.visible) comeHome();
  });
  return false;
}

/** Leads to where items come from, whatever guide runs: who asks for the way is never left standing. */
export function toSource(code: string) {
  const isMeant = ([word, value]: readonly string[]) =>
    meaningOf('GuideAction', word) === 'itemFromClick' && value === code;
  const rows = Config.Data.GuideList.filter(({ events }) => events.some(isMeant));
  return start(GuideHandlerData.instance.getGuideFit(rows) ?? rows[0]);
}

// For a player who does nothing

/** By the seconds that they wait. */
const waits = new Map<number, number>();

const waitOf = ([word, seconds]: readonly string[] = []) =>
  word && meaningOf('GuideEvent', word) === 'wait' ? Number(seconds) : 0;

/** Begins anew with each touch, and when a screen opens or closes. */
export function startWaitEvent() {
  if (!Config.Data) return;
  if (!waits.size) for (const { events } of Config.Data.GuideList) waits.set(waitOf(events[0]), 0);
  waits.delete(0);
  for (const [seconds, id] of waits) {
    timer.cancel(id);
    waits.set(
      seconds,
      timer.once(seconds * 1000, () => onWaitEvent(seconds)),
    );
  }
}

function onWaitEvent(seconds: number) {
  const data = GuideHandlerData.instance;
  // An arrow that he has asked for shows him the way already.
  if (data.guideing || root.hasPopup) return;
  // Whoever watches something is not lost.
  if (PanelAni.instance() || isRejoicing) return startWaitEvent();
  start(data.getGuideFit(Config.Data.GuideList.filter(({ events }) => waitOf(events[0]) === seconds)));
}

let heard: typeof root | undefined;

export function hearTouches() {
  if (heard === root) return;
  heard = root;
  root.on('touchEnd', startWaitEvent);
  root.on('click', hearTap);
}
