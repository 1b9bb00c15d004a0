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

/** How a screen opens: "def" lets its `body` grow when that is smaller than the screen, "true" always, "false" never. */
export type OpenMode = 'def' | 'true' | 'false';

export interface PanelClass<P extends BasePanel = BasePanel> {
  new (mode?: OpenMode): P;
  readonly PanelKey: PanelKey;
  /** The name of the landscape that it stands in, where the layout does not say that. */
  landscape?(): string;
  show(): unknown;
}

/** What a screen can listen to: its objects, and the controllers of its views; also a bus of events outside. */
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

/** The dark comes with the board. */
const fadeSeconds = 0.1;
/** Back-out, with less beyond the end than usual: a board is nearly as wide as a phone. */
export const settle = (share: number) => 1 + (2 * (share - 1) + 1) * (share - 1) ** 2;

const platformPages: Record<string, string | undefined> = { android: 'android', ios: 'ios', wechat: 'wx' };

/**
 * A screen. Its class, its key and its view have the same name. Controls are wired once, in `onInit()`, and react only
 * while the screen is on stage. `update()` draws the data; it runs shortly after `show()` has returned, so callers may
 * still hand data over. The same object is shown again until it is disposed.
 */
export class BasePanel<V extends Component = Component> extends Window {
  /** Keeps touches from a screen that is still opening, and from all below it. One for all screens. */
  private static panelClickMask?: Component;
  /** What is left of the dark when a dialog goes; another one may follow at once. */
  private static dusk?: Component;
  /** The showing that put the mask up last; only that one takes it away. */
  private static maskedBy = 0;

  /** The name of the class, set when the screen is registered. */
  static readonly PanelKey: PanelKey;

  /** A screen is opening, and nobody can touch anything. */
  static get isOpening() {
    return !!BasePanel.panelClickMask?.onStage;
  }

  readonly panelKey = (this.constructor as PanelClass).PanelKey;
  readonly panel: V;
  /** Home is not seen behind it; the smith goes on working. */
  protected readonly coversHome: boolean = false;
  /** It stands in a landscape of its own, and not in a veil over other screens. */
  protected readonly hasGround: boolean;
  /** Gives the window of a dialog the height that suits its content and the phone. */
  fit?: () => void;
  /** What grows when the screen opens. */
  readonly uiBody?: KitObject;
  readonly needAniBody: boolean;
  /** Set 100 ms after the opening; the back key leaves younger screens alone. */
  showed = false;
  /** It shows data, and takes new ones only by `update()`. */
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

  // Reached from everywhere: `PanelMail.show()`

  static show<P extends BasePanel>(this: PanelClass<P>, mode?: OpenMode): P;
  /** A screen may have a `show` of its own, with optional data in place of the mode. */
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

  // The life of a screen

  protected override doShowAnimation() {
    const uncover = this.cover();
    const body = this.uiBody;
    if (!body) {
      timer.once(300, uncover);
      // A screen of its own appears whole, in place of the one before.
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
        // The body must still grow, or the game stays covered.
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
    // A listener may have closed the screen.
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

  /** The phone was turned, or the window has another height: what was measured by it is measured anew. */
  override onResize() {
    if (!this.isDrawn) return;
    this.update();
    this.fit?.();
  }

  /** Draws the screen from the player state: each time it opens, and when `refreshPanel` asks for it. */
  update() {}

  /**
   * The player state has changed unseen: the line was down, or a new day has begun. What the player has chosen and not
   * saved must stay; a screen that shows more than his state asks for that, too.
   */
  lookAgain() {
    this.update();
  }

  /** The body has grown to its size. */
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

  /** At once, for whoever stops the movements that would take it away. */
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

  /** The player wants to go back, by the key of his phone or Escape. */
  onBackKey() {
    this.hide();
  }

  /** For good. Another one of its kind may be open by now: that one stays. */
  protected close() {
    if (PanelManager.getPanel(this.panelKey) === this) PanelManager.disposePanelByKey(this.panelKey);
  }

  // Events that reach the screen only while it is on stage

  addStageEvent(target: Target, type: EventType, callback: StageEvent['callback'], thisTarget?: object): void;
  /** Such as `this.addStageEvent(netEvents, 'items', () => this.update())`. */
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

  /** A tap beside what the screen says; one that closes a tip means no more than that. */
  addStageClickBeside(background: KitObject, callback: () => void) {
    this.addStageClick(background, () => {
      if (!root.hasClosedPopup) callback();
    });
  }

  /** The page of a controller, or the value of a check button, drop-down or slider. */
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
    // Rows and pop-ups that are gone leave with the next change.
    this.stageEvents = this.stageEvents.filter((event) => {
      if (event.target !== target || event.type !== type) return !isGone(event.target);
      unsubscribe(event);
      return false;
    });
  }

  removeStageClick(target: KitObject) {
    this.removeStageEvent(target, 'click');
  }

  removeStageChanged(target: Target) {
    this.removeStageEvent(target, 'changed');
  }

  removeStageListItemClick(list: KitObject) {
    this.removeStageEvent(list, 'itemClick');
  }

  // Repeating work, while the screen is on stage

  /** The same key and interval again replaces the function. `runNow` runs everything of that interval once. */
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

  // The order of the screens

  /** No other ordinary screen lies above this one; pop-ups and tips do not count. */
  get onTop() {
    const above = this.parent?.children.slice(this.parent.indexOf(this) + 1);
    return !!above?.every((child) => !(child instanceof BasePanel) || child.isTip);
  }

  /** The ordinary screen that this one lies over. */
  get below() {
    const under = this.parent?.children.slice(0, this.parent.indexOf(this)) ?? [];
    return under.findLast((child): child is BasePanel => child instanceof BasePanel && !child.isTip);
  }

  /** How many objects lie above, tips not counted; larger than any number while off stage. */
  get topIdx() {
    if (!this.parent) return Number.MAX_SAFE_INTEGER;
    return this.parent.children.slice(this.parent.indexOf(this) + 1).filter(isNoTip).length;
  }

  /** Above everything but the tips; a tip above those too. */
  setToTop() {
    if (!this.parent) log.warn('setToTop no parent');
    else if (!this.onTop) super.show();
  }

  setToBottom() {
    this.parent?.setIndex(this, 0);
  }

  // Place and time

  /** The root's corner in the view's own units: added to a touch it gives the place in the view. */
  get oX() {
    return this.panel.toLocal({ x: 0, y: 0 }).x;
  }
  get oY() {
    return this.panel.toLocal({ x: 0, y: 0 }).y;
  }

  /** Milliseconds since the screen was shown. */
  get showTm() {
    return clock.ticks() - this.panelOpenTm;
  }

  /** Runs once when the game is back in the foreground, unless the screen closes first. */
  onGameResume(callback: () => void) {
    if (this._gameResumeCallback) hostEvents.off('resume', this._gameResumeCallback);
    this._gameResumeCallback = callback;
    hostEvents.once('resume', callback);
  }

  /** Puts the click mask over the screen and gives what takes it away again. */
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
