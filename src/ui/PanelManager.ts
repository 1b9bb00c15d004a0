import { App } from '../app/App';
import { calls } from '../app/calls';
import { DateTimeTools } from '../app/DateTimeTools';
import { askPlayer, newVersion, toast } from '../app/speak';
import { type Bundle, clock, isOutdated, log, reload, storage, timer } from '../engine';
import type { Screens } from '../generated/Screens';
import { Component, findPicture, KitObject, packages, root } from '../kit';
import type { BasePanel, PanelClass } from './BasePanel';
import { landscapeOf } from './landscapeOf';
import { loadUnit, unitOf } from './loadUnit';
import type { PanelKey } from './PanelNames';
import { UIPackages } from './UIPackages';

interface DayRecord {
  /** Local date. */
  dayStr: string;
  areaId: number;
  count: Record<string, number>;
}

/** Delay of the loading indicator in ms, so that it does not flash up on short loads. */
const patience = 100;
const dayRecordKey = 'PanelManagerPanelInfoDay_';

/** A screen that was asked for and is still loading. */
interface Opening {
  /** Callbacks of all who asked for it. */
  wanted: ((panel: BasePanel) => void)[];
  /** Screens that were already loading when this one was asked for. */
  earlier: readonly PanelKey[];
  /** Screens that were asked for later but shown first; they stay above this one. */
  above: BasePanel[];
}

/** Owns the screens: opens and closes them by key, counts how often each was shown, and finds controls by path. */
export class PanelManager {
  /** All screens that exist, also hidden ones, in order of creation. */
  static panelList: BasePanel[] = [];
  /** Counts since the start of the game or the last change of account. */
  static panelInfo: Record<string, { showCount: number }> = {};
  /** Source of the packages that are loaded on demand; set by the login. */
  static fguiBundle?: Bundle;
  static _todayPanelInfoMap?: DayRecord;

  private static readonly classes = new Map<string, PanelClass>();
  private static readonly opening = new Map<PanelKey, Opening>();
  /** Keys of all loads under way, also preloads; a key can occur more than once. */
  private static readonly loading: PanelKey[] = [];
  /** Number of the player's latest choice of a screen; see `choose`. */
  private static choices = 0;

  static get area() {
    return `${calls.data?.areaId() ?? 0}`;
  }

  // Opening and closing

  /** Registers screen classes by key for `open`. */
  static register(classes: Partial<Record<PanelKey, PanelClass>>) {
    for (const [PanelKey, panelClass] of Object.entries(classes) as [PanelKey, PanelClass][])
      PanelManager.classes.set(PanelKey, Object.assign(panelClass, { PanelKey }));
  }

  /** Whether a screen of that key exists, loaded or not. */
  static knows(key: PanelKey) {
    return PanelManager.classes.has(key) || !!unitOf(key);
  }

  /**
   * Loads the code, packages and pictures of a screen, so that it opens complete. Code and packages are shared by all
   * screens of a feature. `then` is called synchronously if everything is in the cache. Without `withPictures` only
   * code and packages are loaded.
   */
  static load(key: PanelKey, then: (error?: Error) => void, withPictures = true) {
    const { loading } = PanelManager;
    loading.push(key);
    const done = (error?: Error) => {
      loading.splice(loading.indexOf(key), 1);
      then(error);
    };
    const finish = (error?: Error) => {
      const own = PanelManager.getPanelUIPackage(key);
      if (error || !own || !withPictures) return done(error);
      const landscape = PanelManager.classes.get(key)?.landscape?.() ?? landscapeOf(own.name, key);
      // The background is loaded along, or the controls would first appear on black.
      packages.bring(`${own.name}/${key}`, done, (ready) =>
        findPicture(landscape ? App.getBgPath(landscape) : '', () => ready()),
      );
    };
    if (PanelManager.isLoaded(key)) return finish();
    const { fguiBundle: bundle } = PanelManager;
    if (!bundle) return done(new Error(`The login has not loaded the packages yet, wanted by ${key}`));
    loadUnit(unitOf(key), bundle, (error) => {
      const own = PanelManager.getPanelUIPackage(key);
      if (error || !own) return done(error);
      // For most screens outside the features the part of the package that home needs is enough.
      const rest = (error?: Error) => (error || own.holds(key) ? finish(error) : own.loadFromBundle(bundle, finish));
      own.loadFromBundle(bundle, rest, true);
    });
  }

  /** `load` with a loading indicator. */
  private static loadInSight(key: PanelKey, done: (error?: Error) => void) {
    const end = PanelManager.showWait();
    let isHere = false;
    PanelManager.load(key, (error) => {
      isHere = true;
      end();
      done(error);
    });
    // Blocks a double tap until the indicator covers the screen.
    if (!isHere && root.touchable) root.lockClick(patience / 1000);
  }

  /** Shows the loading indicator after a short delay. Returns the function that cancels or hides it. */
  static showWait(): () => void {
    let end: (() => void) | undefined;
    const sign = timer.once(patience, () => {
      // The indicator is part of the package `Common`, which the login screen does not have yet.
      if (UIPackages.Common.isLoaded) end = calls.widgets?.showBusy();
    });
    return () => {
      timer.cancel(sign);
      end?.();
      end = undefined;
    };
  }

  /**
   * Loads a screen and passes its class to `then`, or calls `without` when that fails. `isAwaited`: the player waits
   * for it, and sees the loading indicator and the error message.
   */
  static withScreen<Key extends keyof Screens>(
    key: Key,
    then: (screen: Screens[Key]) => void,
    isAwaited = false,
    without?: () => void,
  ) {
    PanelManager[isAwaited ? 'loadInSight' : 'load'](key, (error) => {
      if (!error) return then(PanelManager.classes.get(key) as unknown as Screens[Key]);
      log.error('界面加载失败:', key, error);
      if (isAwaited) sayMissing();
      without?.();
    });
  }

  private static isLoaded(key: PanelKey) {
    return PanelManager.classes.has(key) && !!PanelManager.getPanelUIPackage(key)?.holds(key);
  }

  /**
   * Loads the screen of any feature, shows it and passes it to `then`. When loading fails, the player gets a message
   * and can tap again.
   */
  static open(key: PanelKey, then?: (panel: BasePanel) => void) {
    if (!PanelManager.knows(key)) {
      log.error('界面没有注册:', key);
      return toast('此处尚未开张，改日再来');
    }
    if (root.isHearingClick) PanelManager.choose();
    const show = (then: (panel: BasePanel) => void) => {
      PanelManager.classes.get(key)!.show();
      const panel = PanelManager.getPanel(key);
      if (panel) then(panel);
    };
    const ready = (panel: BasePanel) => {
      then?.(panel);
      // It has already drawn itself, without the data that `then` has set.
      if (then && panel.isDrawn) panel.update();
    };
    if (PanelManager.getPanel(key)?.onStage) return show(ready);
    const waiting = PanelManager.opening.get(key);
    if (waiting) return waiting.wanted.push(ready);
    PanelManager.opening.set(key, { wanted: [ready], earlier: [...PanelManager.opening.keys()], above: [] });
    PanelManager.loadInSight(key, (error) => {
      const opening = PanelManager.opening.get(key);
      if (!opening) return;
      PanelManager.opening.delete(key);
      if (error) {
        log.error('界面加载失败:', key, error);
        return void sayMissing();
      }
      show((panel) => {
        for (const each of opening.wanted) each(panel);
      });
      for (const panel of opening.above) if (panel.onStage) panel.setToTop();
    });
  }

  /** Notes that the player has chosen what to see. Returns a check whether that is still his latest choice. */
  static choose() {
    const choice = ++PanelManager.choices;
    return () => choice === PanelManager.choices;
  }

  /** Whether this screen, or any without a key, was opened and is still loading. */
  static isBringing(key?: PanelKey) {
    return key ? PanelManager.opening.has(key) : PanelManager.opening.size > 0;
  }

  static showPanel(panel: BasePanel) {
    const { panelKey } = panel;
    PanelManager.addPanel(panel);
    try {
      panel.show();
    } catch (error) {
      // A half-initialised screen would cover the game without working buttons.
      PanelManager.disposePanelByKey(panelKey);
      throw error;
    }
    for (const { earlier, above } of PanelManager.opening.values()) if (!earlier.includes(panelKey)) above.push(panel);
    PanelManager.panelInfo[panelKey] ??= { showCount: 0 };
    PanelManager.panelInfo[panelKey].showCount++;
    const { count } = PanelManager.todayPanelInfo;
    count[panelKey] = (count[panelKey] ?? 0) + 1;
    PanelManager.saveTodayPanelInfo();
  }

  /** Adds a screen that is created before it is first shown. */
  static addPanel(panel: BasePanel) {
    if (!PanelManager.panelList.includes(panel)) PanelManager.panelList.push(panel);
  }

  static hidePanelByKey(key: PanelKey) {
    PanelManager.getPanel(key)?.hide();
  }

  /** Also unloads an on-demand package when none of its screens is left or loading. */
  static disposePanelByKey(key: PanelKey) {
    const panel = PanelManager.getPanel(key);
    if (!panel) return;
    PanelManager.panelList = PanelManager.panelList.filter((other) => other !== panel);
    panel.dispose();
    const uiPackage = PanelManager.getPanelUIPackage(key);
    const isNeeded = (key: PanelKey) => PanelManager.getPanel(key) || PanelManager.loading.includes(key);
    if (uiPackage?.onDemand && !uiPackage.panels.some(isNeeded)) uiPackage.remove();
  }

  /** Disposes all screens, including those that others open as they close, and ends their lock on touches. */
  static disposeAllPanel() {
    for (let sweep = 1; sweep <= 2; sweep++) {
      const panels = PanelManager.panelList;
      PanelManager.panelList = [];
      for (const panel of panels) panel.dispose();
    }
    PanelManager.opening.clear();
    root.unlockClick();
  }

  /** On a change of account: resets the counts and cancels screens that are still loading. */
  static forgetAccount() {
    PanelManager.panelInfo = {};
    PanelManager.opening.clear();
  }

  /** Refreshes all screens on stage, after a reconnect or at the start of a new day. */
  static lookAgain() {
    for (const panel of PanelManager.panelList.filter(({ onStage }) => onStage))
      try {
        panel.lookAgain();
      } catch (error) {
        // One faulty screen must not keep the others from their refresh.
        log.error('界面刷新失败:', panel.panelKey, error);
      }
  }

  // Finding

  static getPanel(key: string): BasePanel | null {
    return PanelManager.panelList.find((panel) => panel.panelKey === key) ?? null;
  }

  static getTopPanel() {
    return PanelManager.panelList.find((panel) => panel.onTop);
  }

  static getTopPanelKey() {
    return PanelManager.getTopPanel()?.panelKey ?? '';
  }

  /** The screen that contains an object. */
  static getTargetPanel(target: KitObject): BasePanel | null {
    for (let each = target.parent; each; each = each.parent) if ('panelKey' in each) return each as BasePanel;
    return null;
  }

  static getPanelUIPackage(key: PanelKey) {
    const uiPackage = Object.values(UIPackages).find(({ panels }) => panels.includes(key));
    if (!uiPackage) log.error('面板', key, '未找到ui包');
    return uiPackage ?? null;
  }

  /**
   * Resolves the path of a control, such as "PanelMail-panel-body-btnGetAll": a panel key or "GRoot", then names of
   * fields or children, or indexes of children. `px` and `py` are its position in the screen's view.
   */
  static getPanelTargetInfo(path: string) {
    const [first, ...steps] = path.split('-');
    const fromRoot = first === 'GRoot';
    let container: KitObject | null = fromRoot ? root : PanelManager.getPanel(first);
    if (!container) return null;
    let target: KitObject | undefined = container;
    let px = 0;
    let py = (fromRoot && PanelManager.panelList[0]?.panel.y) || 0;
    for (const [i, step] of steps.entries()) {
      const scale = container.scaleX;
      const isNumber = /^\d+$/.test(step);
      target = isNumber ? childByNumber(container, step) : childByName(container, step);
      if (isNumber) {
        if (!target) return null;
        px -= (target.width / 2) * scale;
        py -= (target.height / 2) * scale;
      }
      if (!target || target.isDisposed) {
        log.warn('获取界面对象不存在', path, step);
        target = undefined;
        continue;
      }
      // A screen's view fills the window, so the step to it adds no offset.
      if (fromRoot || i > 0) {
        const { x = 0, y = 0 } = (container instanceof Component && container.scroll) || {};
        px += (target.x - x) * scale;
        py += (target.y - y) * scale;
      }
      container = target;
    }
    return { target, px, py };
  }

  // Show counts

  static getPanelShowCount(key: PanelKey) {
    return PanelManager.panelInfo[key]?.showCount ?? 0;
  }

  static getPanelShowCountToday(key: PanelKey) {
    return PanelManager.todayPanelInfo.count[key] ?? 0;
  }

  /** The show counts of this day and server area. */
  static get todayPanelInfo() {
    const areaId = calls.data?.areaId() ?? 0;
    const today = DateTimeTools.getSecFormatYYYYMMDD(clock.now() / 1000);
    let record = PanelManager._todayPanelInfoMap;
    if (record?.areaId !== areaId) {
      record = PanelManager._todayPanelInfoMap = readDayRecord(areaId) ?? { dayStr: today, areaId, count: {} };
    }
    if (record.dayStr !== today) Object.assign(record, { dayStr: today, count: {} });
    return record;
  }

  static saveTodayPanelInfo() {
    storage.set(dayRecordKey + PanelManager.area, JSON.stringify(PanelManager.todayPanelInfo));
  }
}

/** After a failed load: offers to reload the page if it is outdated, since its files are then gone from the server. */
async function sayMissing() {
  if (await isOutdated()) askPlayer(newVersion, reload);
  else toast('加载失败，请重试');
}

function readDayRecord(areaId: number): DayRecord | undefined {
  try {
    const { dayStr, count } = JSON.parse(storage.get(dayRecordKey + areaId) ?? '');
    return { dayStr, areaId, count: { ...count } };
  } catch {
    return undefined;
  }
}

function childByNumber(container: KitObject, step: string) {
  if (!(container instanceof Component)) return undefined;
  return container.child(step) ?? container.childAt(+step);
}

function childByName(container: KitObject, step: string) {
  const field = (container as unknown as Record<string, unknown>)[step];
  if (field instanceof KitObject) return field;
  return container instanceof Component ? container.child(step) : undefined;
}
