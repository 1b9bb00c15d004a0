import type { GuideListRow } from '../../config';
import { DataGuide, Datas } from '../../data';
import { log, timer } from '../../engine';
import { root } from '../../kit';
import { GameServerSenderNew, questions } from '../../net';
import { type PanelKey, PanelManager, PanelNames, shownPanel } from '../../ui';
import { actions } from './actions';
import { meaningOf } from './conditions';
import { GuideHandlerData } from './GuideHandlerData';
import { leftOf } from './ownWay';

/** Between two actions, in ms. */
const pause = 300;
/** So many pauses more the end of a guide waits for what the player has tapped for in it. */
const longestWait = 30;
/** For so many seconds nobody can tap while the next screen of a guide is on its way. */
const lockTime = 3;
/** An action that has shown nothing by then is over, in ms. */
const patience = 12_000;
/** Nothing is won in them, and the line is busy with what they show. */
const stories = ['showAniSkip', 'showFightReport'];

/** An action under way. Whatever it has left behind says nothing any more once it is over. */
export class GuideStep {
  isOver = false;
  private guard = 0;
  private waits: number[] = [];

  constructor(readonly guide: GuideDoHandler) {
    this.allow(patience);
  }

  /** What it is to show may take so many ms to load. */
  allow(ms: number) {
    timer.cancel(this.guard);
    this.guard = timer.once(ms, () => {
      log.warn('【引导】步骤没有反应，跳过:', this.guide.row.id, GuideHandlerData.instance.nowActionStep);
      this.end();
    });
  }

  /** Its screen is there, and the player may take his time. */
  ready() {
    timer.cancel(this.guard);
    if (!this.isOver) root.unlockClick();
  }

  after(ms: number, then: () => void) {
    this.waits.push(timer.once(ms, then));
  }

  /** The guide goes on. */
  end() {
    if (this.leave()) this.guide.onStepEnd();
  }

  /** The player wants something else. */
  cancel() {
    if (!this.isOver) GuideHandlerData.instance.breakWeak();
  }

  /** False if it was over. */
  leave() {
    const wasOver = this.isOver;
    this.isOver = true;
    for (const each of [this.guard, ...this.waits]) timer.cancel(each);
    return !wasOver;
  }
}

/** Plays a row of `GuideList`, action after action. Every way out of it leaves the screen free. */
export class GuideDoHandler {
  /** Rewards are gathered, and shown when no guide leads the player any more. */
  private static isGathering = false;
  private step?: GuideStep;
  private wait = 0;

  private constructor(readonly row: GuideListRow) {}

  /** What runs makes room for it. */
  static run(row: GuideListRow) {
    const data = GuideHandlerData.instance;
    const guide = new GuideDoHandler(leftOf(row));
    if (!guide.row.action.length) return guide.passOver();
    data.stop?.();
    root.closePopups();
    Object.assign(data, { nowTrigGuide: row, guideing: true, isWeak: isWeak(row), nowActionStep: 0 });
    data.stop = () => guide.break();
    guide.doStep();
  }

  /** The player has found out by himself. */
  private passOver() {
    this.save();
    this.goOn();
  }

  private static gatherRewards() {
    const isLed = GuideHandlerData.instance.isGuideingQian;
    if (isLed === GuideDoHandler.isGathering) return;
    GuideDoHandler.isGathering = isLed;
    PanelManager.withScreen('PanelItemGet', (screen) => (isLed ? screen.startCache() : screen.stopCache()));
  }

  private doStep() {
    const [word, ...values] = this.row.action[GuideHandlerData.instance.nowActionStep];
    const name = meaningOf('GuideAction', word);
    if (!stories.includes(name)) GuideDoHandler.gatherRewards();
    const step = new GuideStep(this);
    this.step = step;
    if (name !== 'handToXX') root.lockClick(lockTime);
    try {
      const action = actions[name];
      if (action) action(step, ...values);
      else {
        log.error('【引导】未知的引导行为:', word);
        step.end();
      }
    } catch (error) {
      log.error('【引导】引导行为失败:', word, error);
      step.end();
    }
  }

  onStepEnd() {
    const data = GuideHandlerData.instance;
    data.nowActionStep++;
    this.save();
    const next = this.row.action[data.nowActionStep];
    // Who is only shown the way goes on with the tap that has ended the step.
    if (next && meaningOf('GuideAction', next[0]) !== 'handToXX') root.lockClick(lockTime);
    this.wait = timer.once(pause, () => (next ? this.doStep() : this.finish()));
  }

  /** The server keeps where the series goes on the next time; here stands what has been seen. */
  private save() {
    const { series, step, nextTo } = this.row;
    if (!Datas.allData || !series) return;
    const { guides } = Datas.allData;
    const known = guides.find(({ key }) => key === series);
    if (!known || DataGuide.stepOf(series) < nextTo) GameServerSenderNew.setGuideId({ key: series, val: nextTo });
    if (known) known.val = step;
    else guides.push({ key: series, val: step });
  }

  private finish(pauses = longestWait) {
    if (questions.isAwaited && pauses) {
      this.wait = timer.once(pause, () => this.finish(pauses - 1));
      return;
    }
    log.info('【引导】=========完成===========');
    PanelManager.disposePanelByKey(PanelNames.PanelGuideAniSkip);
    this.leave();
    this.goOn();
  }

  /** The player knows what comes now: the series goes on behind this step. */
  skipToStep(key: number, val: number) {
    log.info('【引导】=========跳过引导===========');
    const known = Datas.allData.guides.find((each) => each.key === key);
    if (known) known.val = val;
    else Datas.allData.guides.push({ key, val });
    GameServerSenderNew.setGuideId({ key, val });
    this.break(PanelNames.PanelGuideAniSkip);
    this.goOn();
  }

  /** Something else matters more now, whatever the guide has on the screen. */
  private break(stays?: PanelKey) {
    this.leave();
    for (const { panelKey } of [...PanelManager.panelList])
      if (panelKey.startsWith('PanelGuide') && panelKey !== stays) PanelManager.disposePanelByKey(panelKey);
    GuideDoHandler.gatherRewards();
  }

  private leave() {
    const data = GuideHandlerData.instance;
    timer.cancel(this.wait);
    this.step?.leave();
    data.guideing = data.isAsking = false;
    data.stop = undefined;
    root.unlockClick();
  }

  /** Another row may follow at once, unless the player has won something: then it begins when he has seen that. */
  private goOn() {
    GuideDoHandler.gatherRewards();
    // What he has won may still be loading.
    PanelManager.withScreen('PanelItemGet', () => {
      const data = GuideHandlerData.instance;
      if (data.guideing || shownPanel('PanelItemGet')) return;
      const next = data.getGuideFit(data.getRowsFor('guideStepEnd'));
      if (next) GuideDoHandler.run(next);
    });
  }
}

/** It points at something, or only opens a screen. */
function isWeak({ action }: GuideListRow) {
  const names = action.map(([word]) => meaningOf('GuideAction', word));
  return names.includes('handToXX') || (names.length === 1 && names[0].startsWith('showPanel'));
}
