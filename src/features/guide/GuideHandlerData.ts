import { Config, type GuideListRow } from '../../config';
import { DataGuide, Datas } from '../../data';
import { log } from '../../engine';
import { updateBtnStateOnPanelOpen } from './buttonLocks';
import { canReamlUp, conditions, general, isExpFull, meaningOf } from './conditions';

/** A mode, "and" or "or", before conditions with their values. */
type Limits = readonly (readonly string[])[];

/** Where the main guide lets a new piece of gear come before the player. */
const forgingStep = 10110;

/** Which guide runs, and which ones may begin. */
export class GuideHandlerData {
  private static made?: GuideHandlerData;

  static get instance() {
    GuideHandlerData.made ??= new GuideHandlerData();
    return GuideHandlerData.made;
  }

  /** A row of `GuideList` runs. */
  guideing = false;
  /** It only points at something: the player may do what he likes. */
  isWeak = false;
  /** The row that runs, or ran last. */
  nowTrigGuide?: GuideListRow;
  /** The place of its action that is under way. */
  nowActionStep = 0;
  /** The guide itself asks the player something. */
  isAsking = false;
  /** Ends what runs, wherever it is, and frees the screen. */
  stop?: () => void;

  readonly expFull = isExpFull;
  readonly canReamlUp = canReamlUp;
  readonly updateBtnStateOnPanelOpen = updateBtnStateOnPanelOpen;

  /** The player has to follow. */
  get isGuideingQian() {
    return this.guideing && !this.isWeak;
  }

  /** What may begin now: all rows without a series, and of each series the first that the player has not seen. */
  getCanTrigTaskList() {
    const taken = new Set<number>();
    return Config.Data.GuideList.filter(({ series, step }) => {
      if (!series) return true;
      if (!Datas.allData || taken.has(series) || step <= DataGuide.stepOf(series)) return false;
      taken.add(series);
      return true;
    });
  }

  /** Those of them that listen to an event. */
  getRowsFor(event: string, value?: string) {
    const isMeant = ([word, parameter]: readonly string[]) =>
      meaningOf('GuideEvent', word) === event && (value === undefined || parameter === value);
    return this.getCanTrigTaskList().filter(({ events }) => events.some(isMeant));
  }

  /** The first row whose conditions hold. */
  getGuideFit(rows: readonly GuideListRow[], task?: number) {
    const fits = (limits: Limits) => this.isGuideFit(limits, task);
    return rows.find(({ limit0, limit1, limit2 }) => [limit0, limit1, limit2].every(fits));
  }

  /** `task` is the one that the player has asked the way to. */
  isGuideFit([mode, ...limits]: Limits, task?: number) {
    if (!mode) return true;
    const holds = ([word, ...values]: readonly string[]) => {
      const name = meaningOf('GuideLimit', word);
      return (!!Datas.role || general.includes(name)) && !!conditions[name]?.(values, task);
    };
    return mode[0] === 'and' ? limits.every(holds) : mode[0] === 'or' && limits.some(holds);
  }

  /** A new piece of gear may come before the player, as far as the guide is concerned. */
  canShowEquipCtrl() {
    const { guideing, nowTrigGuide } = this;
    if (!guideing || !Datas.allData || !DataGuide.stepOf(1)) return true;
    return !nowTrigGuide?.series || DataGuide.stepOf(1) === forgingStep;
  }

  /** Something else matters more now. */
  breakWeak() {
    if (!this.guideing) return;
    log.info('【引导】中断弱引导');
    this.stop?.();
  }
}
