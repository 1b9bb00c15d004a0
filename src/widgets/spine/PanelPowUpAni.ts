import { root } from '../../kit';
import { UI_PanelPowUpAni } from '../../ui/views/Common';
import { clearOfTitles } from '../clearOfTitles';

/** Where the ribbon usually has its middle, and how high it is with its light. */
const [usualY, height] = [146, 120];

/** Shows how the combat power changes, above everything else; several changes can be collected into one. */
export class PanelPowUpAni {
  private static panel?: UI_PanelPowUpAni;
  private static _cache = false;
  /** The power before the first collected change; −1 without one. */
  private static _startCachePreValue = -1;
  private static _totalCacheChange = 0;

  static show(old: number, change: number) {
    if (PanelPowUpAni._cache) {
      if (PanelPowUpAni._startCachePreValue < 0) PanelPowUpAni._startCachePreValue = old;
      PanelPowUpAni._totalCacheChange += change;
      return;
    }
    if (!PanelPowUpAni.panel || PanelPowUpAni.panel.isDisposed) {
      PanelPowUpAni.panel = UI_PanelPowUpAni.createInstance();
      root.fillRoot(PanelPowUpAni.panel);
    }
    const { panel } = PanelPowUpAni;
    root.tipLayer.addChild(panel);
    panel.comAni.y = clearOfTitles(usualY, height);
    panel.comAni.component.play(old, change, PanelPowUpAni.hide);
  }

  /** From now on changes are summed up, until `stopCachePow` shows them. */
  static startCachePow() {
    PanelPowUpAni.collect(true);
  }

  static stopCachePow() {
    const { _startCachePreValue: old, _totalCacheChange: change } = PanelPowUpAni;
    PanelPowUpAni.collect(false);
    if (old >= 0 && Math.round(change)) PanelPowUpAni.show(old, change);
  }

  static hide() {
    PanelPowUpAni.panel?.removeFromParent();
  }

  /** For a change of account. */
  static reset() {
    PanelPowUpAni.collect(false);
    PanelPowUpAni.panel?.dispose();
  }

  private static collect(on: boolean) {
    PanelPowUpAni._cache = on;
    PanelPowUpAni._startCachePreValue = -1;
    PanelPowUpAni._totalCacheChange = 0;
  }
}
