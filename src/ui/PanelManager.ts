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
  /** Local date; only compared. */
  dayStr: string;
  areaId: number;
  count: Record<string, number>;
}

/** A screen that loads for longer than this shows that it does, in ms. */
const patience = 100;
const dayRecordKey = 'PanelManagerPanelInfoDay_';

/** A screen that is being loaded. */
interface Opening {
  /** What has to be done once it shows. */
  wanted: ((panel: BasePanel) => void)[];
  /** Those that were being loaded when it was asked for. */
  earlier: readonly PanelKey[];
  /** Other screens that were shown meanwhile: they were asked for later, and stay above. */
  above: BasePanel[];
}

/** Owns the screens: opens and closes them by key, counts how often each was shown, and finds what lies in them. */
export class PanelManager {
  /** In order of registration; hidden screens stay. */
  static panelList: BasePanel[] = [];
  /** Shows since the start or the last change of the account. */
  static panelInfo: Record<string, { showCount: number }> = {};
  /** Holds the packages that are loaded on demand; the login puts it in. */
  static fguiBundle?: Bundle;
  static _todayPanelInfoMap?: DayRecord;

  private static readonly classes = new Map<string, PanelClass>();
  private static readonly opening = new Map<PanelKey, Opening>();
  /** Screens whose parts are on their way. */
  private static readonly loading: PanelKey[] = [];
  /** How often the player has chosen what he wants to see. */
  private static choices = 0;

  static get area() {
    return `${calls.data?.areaId() ?? 0}`;
  }

  // Opening and closing

  /** Makes screens known by their keys, so that `open` can show them. */
  static register(classes: Partial<Record<PanelKey, PanelClass>>) {
    for (const [PanelKey, panelClass] of Object.entries(classes) as [PanelKey, PanelClass][])
      PanelManager.classes.set(PanelKey, Object.assign(panelClass, { PanelKey }));
  }

  /** Whether there is such a screen. */
  static knows(key: PanelKey) {
    return PanelManager.classes.has(key) || !!unitOf(key);
  }

  /**
   * Loads the code, packages and pictures of a screen, so that it opens whole. All screens of a feature share the first
   * two. `then` is called at once if everything is loaded. The pictures can wait for the next call.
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
      // Else its signs would hang in the dark until that has come, too.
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
      // Home's part of a package is enough for most screens that no feature brings.
      const rest = (error?: Error) => (error || own.holds(key) ? finish(error) : own.loadFromBundle(bundle, finish));
      own.loadFromBundle(bundle, rest, true);
    });
  }

  /** The same for a player who waits for it, and sees that it is on its way. */
  private static loadInSight(key: PanelKey, done: (error?: Error) => void) {
    const end = PanelManager.showWait();
    let isHere = false;
    PanelManager.load(key, (error) => {
      isHere = true;
      end();
      done(error);
    });
    // Until the sign covers what was tapped, a second tap would ask for the same again.
    if (!isHere && root.touchable) root.lockClick(patience / 1000);
  }

  /** Shows that something is on its way, unless it is there before anybody would see that he waits; the result ends it. */
  static showWait(): () => void {
    let end: (() => void) | undefined;
    const sign = timer.once(patience, () => {
      // The login screen has no sign: it comes with the game.
      if (UIPackages.Common.isLoaded) end = calls.widgets?.showBusy();
    });
    return () => {
      timer.cancel(sign);
      end?.();
      end = undefined;
    };
  }

  /** Hands the class of a screen over as soon as everything that the screen needs is there; else `without` goes on. */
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
   * Shows the screen of any feature and hands it to `then`; what it needs is loaded first. When that fails the player is
   * told, and the next tap tries again.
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
      // It is open already, and will not draw the new data by itself.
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

  /** The player wants to see something, perhaps later. The result tells whether he still does, or has chosen anew. */
  static choose() {
    const choice = ++PanelManager.choices;
    return () => choice === PanelManager.choices;
  }

  /** The player has asked for this screen, or for any, and it is still loading. */
  static isBringing(key?: PanelKey) {
    return key ? PanelManager.opening.has(key) : PanelManager.opening.size > 0;
  }

  static showPanel(panel: BasePanel) {
    const { panelKey } = panel;
    PanelManager.addPanel(panel);
    try {
      panel.show();
    } catch (error) {
      // It would cover the game, and none of its buttons would work.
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

  /** Registers a screen that is made ahead of its first show. */
  static addPanel(panel: BasePanel) {
    if (!PanelManager.panelList.includes(panel)) PanelManager.panelList.push(panel);
  }

  static hidePanelByKey(key: PanelKey) {
    PanelManager.getPanel(key)?.hide();
  }

  /** The package goes too when it was loaded on demand and none of its screens stays, or is just coming. */
  static disposePanelByKey(key: PanelKey) {
    const panel = PanelManager.getPanel(key);
    if (!panel) return;
    PanelManager.panelList = PanelManager.panelList.filter((other) => other !== panel);
    panel.dispose();
    const uiPackage = PanelManager.getPanelUIPackage(key);
    const isNeeded = (key: PanelKey) => PanelManager.getPanel(key) || PanelManager.loading.includes(key);
    if (uiPackage?.onDemand && !uiPackage.panels.some(isNeeded)) uiPackage.remove();
  }

  static disposeAllPanel() {
    const panels = PanelManager.panelList;
    PanelManager.panelList = [];
    for (const panel of panels) panel.dispose();
  }

  /** For the change of account: resets the counts, and cancels screens that are still loading. */
  static forgetAccount() {
    PanelManager.panelInfo = {};
    PanelManager.opening.clear();
  }

  /** Every screen on stage shows how things stand now. */
  static lookAgain() {
    for (const panel of PanelManager.panelList.filter(({ onStage }) => onStage))
      try {
        panel.lookAgain();
      } catch (error) {
        // The others want to look, too.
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

  /** The screen that an object stands in. */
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
   * Resolves the text address of a control, such as "PanelMail-panel-body-btnGetAll": a panel key or "GRoot", then
   * names of fields or children, or indexes of children. `px` and `py` tell where it stands in the screen's view.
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
      // A screen's view fills the window, so the step to it moves nothing.
      if (fromRoot || i > 0) {
        const { x = 0, y = 0 } = (container instanceof Component && container.scroll) || {};
        px += (target.x - x) * scale;
        py += (target.y - y) * scale;
      }
      container = target;
    }
    return { target, px, py };
  }

  // Counting

  static getPanelShowCount(key: PanelKey) {
    return PanelManager.panelInfo[key]?.showCount ?? 0;
  }

  static getPanelShowCountToday(key: PanelKey) {
    return PanelManager.todayPanelInfo.count[key] ?? 0;
  }

  /** The counts of this day and server area. */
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

/** A screen has not come: the next tap tries again, but what an update has taken away only comes with the new page. */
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
