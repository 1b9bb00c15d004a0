import { App } from '../../app';
import { log, type SkeletonData, tween } from '../../engine';
import { type KitObject, playOnce, root } from '../../kit';
import { type BasePanel, PanelManager, type SpineEntry, SpineResLoad } from '../../ui';
import { UI_PanelAni } from '../../ui/views/Common';

/** Skeleton, clip, target path, and [x, y, x scale, y scale]; numbers may be texts. */
type AniEntry = readonly (readonly (string | number)[])[];

/**
 * An effect that plays once over a screen. There is one at a time: a new one replaces it. `onceOnClose` runs in any
 * case, also when the screen closes or nothing can be loaded.
 */
export class PanelAni {
  /** Set for the next effect: while it plays, touches do not reach what lies under it. */
  static forbidClick = false;
  private static current?: PanelAni;
  private static closing: readonly (() => void)[] = [];

  readonly panel = UI_PanelAni.createInstance();

  private constructor(readonly baseResDir = App.spineEffectPath) {
    PanelAni.current?.dispose();
    PanelAni.current = this;
    root.fillRoot(this.panel);
  }

  static instance() {
    return PanelAni.current ?? null;
  }

  /** Runs once when the effect is over, together with the callbacks of effects that it has replaced. */
  static get onceOnClose() {
    return PanelAni.closing.at(-1);
  }
  static set onceOnClose(callback) {
    PanelAni.closing = callback ? [...PanelAni.closing, callback] : [];
  }

  /** Plays an entry of the table `PanelAni` over the screen that it names. */
  static show([[name], [clip], [path], [x, y, scaleX, scaleY]]: AniEntry, folder = App.spineEffectPath) {
    const effect = new PanelAni(folder);
    const host = PanelManager.getPanel(`${path}`.split('-')[0]);
    const { target, px = 0, py = 0 } = PanelManager.getPanelTargetInfo(`${path}`) ?? {};
    if (!host || !target) return effect.end();
    const { ani } = effect.panel;
    if (target.pivotIsAnchor) ani.setXY(px, py);
    else ani.setXY(px + target.width / 2 + Number(x), py + target.height / 2 + Number(y));
    ani.setScale(Number(scaleX), Number(scaleY));
    SpineResLoad.loadSpine(folder, `${name}`, (data) => effect.play(data, `${clip}`, host));
  }

  /** Plays an effect of the catalogue over an object, or in the middle of the top screen. */
  static showWithSpineData(entry: SpineEntry, clip: string, target?: KitObject, x = 0, y = 0) {
    const effect = new PanelAni();
    SpineResLoad.loadBySpineData(entry, (data) => effect.playOver(data, clip, target, x, y));
  }

  /** The same with data that is there already. @contract */
  static showWithAST(data: SkeletonData, clip: string, target?: KitObject, x = 0, y = 0) {
    new PanelAni().playOver(data, clip, target, x, y);
  }

  /** For a change of account: ends the effect without calling back. */
  static reset() {
    PanelAni.current?.dispose();
    PanelAni.current = undefined;
    PanelAni.forbidClick = false;
    PanelAni.closing = [];
  }

  private playOver(data: SkeletonData, clip: string, target: KitObject | undefined, x: number, y: number) {
    const host = target ? PanelManager.getTargetPanel(target) : PanelManager.getTopPanel();
    // A target may have gone while the effect was loading.
    if (!host && !target) log.error('没有可以播放动画的界面:', clip);
    const { ani, posDef } = this.panel;
    const place = target ?? posDef;
    ani.setXY(place.x + x, place.y + y);
    this.play(data, clip, host);
  }

  private play(data: SkeletonData, clip: string, host?: BasePanel | null) {
    const { panel } = this;
    if (panel.isDisposed) return;
    if (!host?.isShowing) return this.end();
    host.addChild(panel);
    panel.touchable = PanelAni.forbidClick;
    panel.ani.component.setData(data);
    playOnce(panel.ani, clip, () => this.end());
  }

  private end() {
    if (PanelAni.current !== this) return;
    const { panel } = this;
    const { closing } = PanelAni;
    PanelAni.current = undefined;
    PanelAni.reset();
    // Some clips end on a frame that is still visible: it fades out.
    panel.touchable = false;
    tween(panel)
      .to(0.15, { alpha: 0 })
      .call(() => panel.dispose())
      .start();
    for (const callback of closing) callback();
  }

  dispose() {
    this.panel.dispose();
  }
}
