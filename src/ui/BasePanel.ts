import { HostTools } from '../app/HostTools';
import { clock, type EventBus, ease, holdPicture, host, hostEvents, log, stopTweens, timer, tween } from '../engine';
import {
  Component,
  type Controller,
  type EventType,
  type KitEvent,
  type KitObject,
  type List,
  packages,
  root,
  Window,
} from '../kit';
import { PanelEvents } from './PanelEvents';
import { PanelManager } from './PanelManager';
import type { PanelKey } from './PanelNames';
import { showHome } from './showHome';
import { UIPackages } from './UIPackages';

/** Opening animation: "def" scales up a `body` that is smaller than the screen, "true" any `body`, "false" none. */
export type OpenMode = 'def' | 'true' | 'false';

export interface PanelClass<P extends BasePanel = BasePanel> {
  new (mode?: OpenMode): P;
  readonly PanelKey: PanelKey;
  /** Name of the background picture, for screens whose layout does not name it. */
  landscape?(): string;
  show(): unknown;
}

/** Event sources of the kit. `addStageEvent` also takes an `EventBus`. */
type Target = KitObject | Controller;

interface StageEvent {
  target: Target;
  type: EventType;
  callback: (...args: never[]) => void;
  thisTarget: object;
}

interface TickGroup {
  itv: number;
  /** Handle of the repeating timer; 0 while the screen is off stage. */
  id: number;
  doList: { key: string; doFun: () => void }[];
}

/** Fade-in of a dialog, with its backdrop. */
const fadeSeconds = 0.1;
/** Back-out easing with less overshoot than usual, since a dialog is nearly as wide as a phone. */
export const settle = (share: number) => 1 + (2 * (share - 1) + 1) * (share - 1) ** 2;

const platformPages: Record<string, string | undefined> = { android: 'android', ios: 'ios', wechat: 'wx' };

/**
 * A screen. Its class, its key and its view have the same name. Controls are wired once, in `onInit()`, and react only
 * while the screen is on stage. `update()` draws the data; it runs shortly after `show()` has returned, so callers may
 * still hand data over. The same object is shown again until it is disposed.
 */
export class BasePanel<V extends Component = Component> extends Window {
  /** Blocks input while a screen is opening. Shared by all screens. */
  private static panelClickMask?: Component;
  /** Fading copy of the backdrop of a closed dialog, so that one dialog after another does not flicker. */
  private static dusk?: Component;
  /** Number of the latest opening; only that one may remove the mask. */
  private static maskedBy = 0;

  /** The name of the class, set when the screen is registered. */
  static readonly PanelKey: PanelKey;

  /** Input is blocked because a screen is opening. */
  static get isOpening() {
    return !!BasePanel.panelClickMask?.onStage;
  }

  readonly panelKey = (this.constructor as PanelClass).PanelKey;
  readonly panel: V;
  /** Hides the home screen while this one is shown. */
  protected readonly coversHome: boolean = false;
  /** Has an opaque background, in place of a backdrop through which the screens below can be seen. */
  protected readonly hasGround: boolean;
  /** Sets a dialog's height by its content and the phone. */
  fit?: () => void;
  /** Scaled up by the opening animation. */
  readonly uiBody?: KitObject;
  readonly needAniBody: boolean;
  /** Set 100 ms after opening; until then the back key is ignored. */
  showed = false;
  /** The first `update()` has run: from now on new data need another one. */
  isDrawn = false;
  panelOpenTm = clock.ticks();
  private opening = 0;
  private _gameResumeCallback?: () => void;
  private stageEvents: StageEvent[] = [];
  private tickList: TickGroup[] = [];

  constructor(mode: OpenMode = 'def') {
    super();
    const uiPackage = PanelManager.getPanelUIPackage(this.panelKey);
    if (!uiPackage?.isLoaded)
      throw new Error(`${this.panelKey} needs the package ${uiPackage?.name}, which is not loaded`);
    const view = packages.create(uiPackage.name, this.panelKey) as V;
    const body = view.child('body') ?? undefined;
    const isDialog = !!body && (body.width !== view.width || body.height !== view.height);
    view.name = 'panel';
    this.panel = this.content = view;
    this.hasGround = view.opaque && !view.child<Component>('comBg')?._source?.name.includes('Mask');
    this.needAniBody = mode === 'true' || (mode === 'def' && isDialog);
    if (this.needAniBody) this.uiBody = body;
  }

  // Called on the class: `PanelMail.show()`

  static show<P extends BasePanel>(this: PanelClass<P>, mode?: OpenMode): P;
  /** Subclasses may declare a `show` that takes data in place of the mode. */
  static show(this: PanelClass, ...data: never[]): unknown;
  static show(this: PanelClass, mode?: OpenMode) {
    const panel = PanelManager.getPanel(this.PanelKey) ?? new this(mode);
    PanelManager.showPanel(panel);
    return panel;
  }

  static hide(this: PanelClass) {
    PanelManager.hidePanelByKey(this.PanelKey);
  }

  static dispose(this: PanelClass) {
    PanelManager.disposePanelByKey(this.PanelKey);
  }

  static instance<P extends BasePanel>(this: PanelClass<P>): P | null {
    return PanelManager.getPanel(this.PanelKey) as P | null;
  }

  override get coversAll() {
    const { panel, showed } = this;
    return this.hasGround && showed && !this.isTip && panel.visible && this.alpha * panel.alpha === 1;
  }

  // Life cycle

  protected override doShowAnimation() {
    const uncover = this.cover();
    const body = this.uiBody;
    if (!body) {
      timer.once(300, uncover);
      // The last frame stays until the new screen is drawn, so that no half-built screen is seen.
      const appear = this.panel.opaque && !this.isTip && root.childCount > 1 ? holdPicture() : undefined;
      this.opening = timer.once(1, () => {
        this.onShown();
        appear?.();
      });
      return;
    }
    body.setScale(0, 0);
    this.panel.alpha = 0;
    tween(this.panel).to(fadeSeconds, { alpha: 1 }).start();
    this.opening = timer.once(33, () => {
      try {
        this.onShown();
      } catch (error) {
        // The animation must still run: its end removes the click mask.
        log.error('界面打开失败:', this.panelKey, error);
      }
      if (!this.isShowing || body.isDisposed) return;
      body.setPivot(0.5, 0.5, body.pivotIsAnchor);
      tween(body)
        .to(0.3, { scaleX: 1, scaleY: 1 }, settle)
        .call(() => {
          uncover();
          this.onOutAniDone();
        })
        .start();
    });
  }

  protected override onShown() {
    super.onShown();
    const platform = this.panel.controller('platform');
    const page = platformPages[host.kind];
    if (platform && page && platform.hasPage(page)) platform.page = page;
    PanelEvents.emitPanelOpen(this.panelKey);
    this.panelOpenTm = clock.ticks();
    log.info('===============> onShown:', this.panelKey, this.stageEvents.length, this.oY);
    // A listener of the event may have closed the screen.
    if (!this.isShowing) return;
    for (const event of this.stageEvents) subscribe(event);
    for (const group of this.tickList) this.startTicks(group);
    this.opening = timer.once(100, () => {
      this.showed = true;
    });
    this.isDrawn = true;
    this.update();
    if (this.coversHome) showHome(false);
  }

  /** The size of the window has changed: draws again what was laid out by it. */
  override onResize() {
    if (!this.isDrawn) return;
    this.update();
    this.fit?.();
  }

  /** Draws the screen from the player state: on each opening and on `refreshPanel`. */
  update() {}

  /**
   * Refreshes the screen after a reconnect or at the start of a new day. Keeps unsaved choices of the player. Screens
   * that show data from outside the player state override it to request those again.
   */
  lookAgain() {
    this.update();
  }

  /** The opening animation has ended. */
  protected onOutAniDone() {}

  protected override onHide() {
    super.onHide();
    timer.cancel(this.opening);
    this.showed = this.isDrawn = false;
    log.info('===============> onHide:', this.panelKey, this.stageEvents.length);
    for (const event of this.stageEvents) unsubscribe(event);
    for (const group of this.tickList) stopTicks(group);
    if (this.uiBody) {
      [this.panel, this.uiBody].forEach(stopTweens);
      this.leaveDusk();
    }
    PanelEvents.emitPanelClose(this.panelKey);
    if (this._gameResumeCallback) hostEvents.off('resume', this._gameResumeCallback);
    if (this.coversHome) showHome(true);
    HostTools.collectGarbage();
  }

  /** Removes the fading backdrop at once, for callers that stop all tweens. */
  static endDusk() {
    BasePanel.dusk?.removeFromParent();
  }

  private leaveDusk() {
    const dark = 'ComBgMaskDark';
    if (this.panel.child<Component>('comBg')?._source?.name !== dark || !UIPackages.Common.isLoaded) return;
    let { dusk } = BasePanel;
    if (!dusk || dusk.isDisposed) {
      dusk = BasePanel.dusk = packages.create('Common', dark);
      dusk.touchable = false;
      root.fillRoot(dusk);
    }
    const { tipLayer } = root;
    tipLayer.addChild(dusk);
    tipLayer.setIndex(dusk, 0);
    stopTweens(dusk);
    dusk.alpha = this.panel.alpha;
    tween(dusk)
      .to(0.14, { alpha: 0 }, ease.quadIn)
      .call(() => dusk.removeFromParent())
      .start();
  }

  protected override onDestroy() {
    super.onDestroy();
    this.showed = false;
    log.info('===============> onDestroy:', this.panelKey);
    for (const group of this.tickList) stopTicks(group);
    this.tickList = [];
    this.stageEvents = [];
  }

  /** The back key of the phone, or Escape. */
  onBackKey() {
    this.hide();
  }

  /** Disposes this screen, but not a newer instance of the same class. */
  protected close() {
    if (PanelManager.getPanel(this.panelKey) === this) PanelManager.disposePanelByKey(this.panelKey);
  }

  // Listeners that are active only while the screen is on stage

  addStageEvent(target: Target, type: EventType, callback: StageEvent['callback'], thisTarget?: object): void;
  /** Example: `this.addStageEvent(netEvents, 'items', () => this.update())`. */
  addStageEvent<Events extends { [name in keyof Events]: unknown[] }, Name extends keyof Events>(
    target: EventBus<Events>,
    type: Name,
    callback: (...args: Events[Name]) => void,
  ): void;
  addStageEvent(source: object, name: PropertyKey, callback: StageEvent['callback'], thisTarget: object = this) {
    const [target, type] = [source as Target, name as EventType];
    this.removeStageEvent(target, type);
    const event = { target, type, callback, thisTarget };
    subscribe(event);
    this.stageEvents.push(event);
  }

  addStageClick(target: KitObject, callback: (event: KitEvent) => void, thisTarget?: object) {
    this.addStageEvent(target, 'click', callback, thisTarget);
  }

  /** Taps on the backdrop, except one that has just closed a pop-up. */
  addStageClickBeside(background: KitObject, callback: () => void) {
    this.addStageClick(background, () => {
      if (!root.hasClosedPopup) callback();
    });
  }

  /** For the page of a controller, or the value of a check button, drop-down or slider. */
  addStageChanged(target: Target, callback: (event: KitEvent) => void, thisTarget?: object) {
    this.addStageEvent(target, 'changed', callback, thisTarget);
  }

  addStageListItemClick<Row extends Component>(
    list: List<Row>,
    callback: (row: Row, event: KitEvent) => void,
    thisTarget?: object,
  ) {
    this.addStageEvent(list, 'itemClick', callback, thisTarget);
  }

  removeStageEvent(target: Target, type: EventType) {
    // Also drops the listeners of disposed rows and pop-ups.
    this.stageEvents = this.stageEvents.filter((event) => {
      if (event.target !== target || event.type !== type) return !isGone(event.target);
      unsubscribe(event);
      return false;
    });
  }

  /** @contract */
  removeStageClick(target: KitObject) {
    this.removeStageEvent(target, 'click');
  }

  /** @contract */
  removeStageChanged(target: Target) {
    this.removeStageEvent(target, 'changed');
  }

  /** @contract */
  removeStageListItemClick(list: KitObject) {
    this.removeStageEvent(list, 'itemClick');
  }

  // Timers that run only while the screen is on stage

  /** The same key and interval again replaces the function. `runNow` runs all functions of that interval once. */
  tick(key: string, doFun: () => void, itv = 1000, runNow = true) {
    let group = this.tickList.find((each) => each.itv === itv);
    if (!group) {
      group = { itv, id: 0, doList: [] };
      this.tickList.push(group);
    }
    const entry = group.doList.find((each) => each.key === key);
    if (entry) entry.doFun = doFun;
    else group.doList.push({ key, doFun });
    if (this.isShowing) this.startTicks(group);
    if (runNow) runTicks(group);
  }

  trigTick() {
    this.tickList.forEach(runTicks);
  }

  /** @contract */
  untick(key: string) {
    this.tickList = this.tickList.filter((group) => {
      group.doList = group.doList.filter((entry) => entry.key !== key);
      if (!group.doList.length) stopTicks(group);
      return group.doList.length;
    });
  }

  private startTicks(group: TickGroup) {
    stopTicks(group);
    group.id = timer.every(group.itv, () => runTicks(group));
  }

  // Stacking order

  /** No other screen lies above this one, apart from tips. */
  get onTop() {
    const above = this.parent?.children.slice(this.parent.indexOf(this) + 1);
    return !!above?.every((child) => !(child instanceof BasePanel) || child.isTip);
  }

  /** The next screen below this one, apart from tips. */
  get below() {
    const under = this.parent?.children.slice(0, this.parent.indexOf(this)) ?? [];
    return under.findLast((child): child is BasePanel => child instanceof BasePanel && !child.isTip);
  }

  /** Number of objects above this screen, apart from tips; `MAX_SAFE_INTEGER` while off stage. */
  get topIdx() {
    if (!this.parent) return Number.MAX_SAFE_INTEGER;
    return this.parent.children.slice(this.parent.indexOf(this) + 1).filter(isNoTip).length;
  }

  /** Moves the screen above all others, but below the tips unless it is one. */
  setToTop() {
    if (!this.parent) log.warn('setToTop no parent');
    else if (!this.onTop) super.show();
  }

  setToBottom() {
    this.parent?.setIndex(this, 0);
  }

  // Position and time

  /** The root's origin in the view's coordinates. @contract */
  get oX() {
    return this.panel.toLocal({ x: 0, y: 0 }).x;
  }
  get oY() {
    return this.panel.toLocal({ x: 0, y: 0 }).y;
  }

  /** Milliseconds since the screen was shown. @contract */
  get showTm() {
    return clock.ticks() - this.panelOpenTm;
  }

  /** Runs once when the game is back in the foreground, unless the screen closes first. */
  onGameResume(callback: () => void) {
    if (this._gameResumeCallback) hostEvents.off('resume', this._gameResumeCallback);
    this._gameResumeCallback = callback;
    hostEvents.once('resume', callback);
  }

  /** Puts the click mask over the screen and returns the function that removes it. */
  private cover() {
    let mask = BasePanel.panelClickMask;
    if (!mask || mask.isDisposed) {
      mask = BasePanel.panelClickMask = new Component();
      mask.opaque = true;
      root.fillRoot(mask);
    }
    this.addChild(mask);
    const showing = ++BasePanel.maskedBy;
    return () => {
      if (showing === BasePanel.maskedBy) mask.removeFromParent();
    };
  }
}

const isNoTip = (child: KitObject) => !(child instanceof BasePanel && child.isTip);
const isGone = (target: Target) => 'isDisposed' in target && target.isDisposed;

function subscribe({ target, type, callback, thisTarget }: StageEvent) {
  (target as KitObject).on(type, callback as never, thisTarget);
}

function unsubscribe({ target, type, callback, thisTarget }: StageEvent) {
  (target as KitObject).off(type, callback as never, thisTarget);
}

function stopTicks(group: TickGroup) {
  timer.cancel(group.id);
  group.id = 0;
}

function runTicks(group: TickGroup) {
  for (const { doFun } of [...group.doList]) doFun();
}
