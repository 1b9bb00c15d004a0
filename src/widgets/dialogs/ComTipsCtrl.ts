import { calls, StrExt } from '../../app';
import { Config } from '../../config';
import { clock, log } from '../../engine';
import { root } from '../../kit';
import { reasonOf } from '../../net';
import { PlatformCommon } from '../../platform';
import { madePanel, openPanel } from '../../ui';
import { UI_ComTips } from '../../ui/views/Common';
import { clearOfTitles } from '../clearOfTitles';

/** Of one line. */
const toastHeight = 64;
/** Throttle: the same text again within this time, in ms, is one toast. */
const repeatTime = 1000;

/** Toasts: short notices that come and go by themselves. */
export class ComTipsCtrl {
  static curUseList: UI_ComTips[] = [];
  static cacheList: UI_ComTips[] = [];
  static preTipContent?: string;
  static preTipTm = 0;

  /**
   * The text is read as markup; what players write goes in through `showFormat`. The result hides the toast early.
   */
  static show(text: string): (() => void) | undefined {
    const now = clock.ticks();
    if (text === ComTipsCtrl.preTipContent && now - ComTipsCtrl.preTipTm < repeatTime) return undefined;
    ComTipsCtrl.preTipContent = text;
    ComTipsCtrl.preTipTm = now;
    const { curUseList, cacheList } = ComTipsCtrl;
    const view = (cacheList.length > 1 && cacheList.pop()) || UI_ComTips.createInstance();
    view.setXY(root.width / 2, clearOfTitles(root.height * 0.3, toastHeight));
    curUseList.push(view);
    let isShown = true;
    const end = () => {
      if (!isShown || view.isDisposed) return;
      isShown = false;
      view.t_ani.stop();
      curUseList.splice(curUseList.indexOf(view), 1);
      cacheList.push(view);
      view.removeFromParent();
    };
    view.component.show(text, end);
    return end;
  }

  /** Fills "{a}" to "{g}". Values are shown letter by letter, unless they come from `markup`. */
  static showFormat(text: string, ...values: unknown[]) {
    return ComTipsCtrl.show(StrExt.fillMarkup(text, values));
  }

  static showErrCode(code: number) {
    const text = reasonOf(code);
    log.error('错误码', code, text);
    ComTipsCtrl.show(text ?? `错误:${code}`);
  }

  /** Tells which item is missing, and opens the list of its sources. Not during fights. */
  static showItemLess(itemId: number, text: string = Config.Data.Lang.txtItemLess, leadsOn = true) {
    if (madePanel('PanelFightMain') || madePanel('PanelFightCuZhi')) return log.info('战斗中，不提示道具不足', itemId);
    const item = Config.getItem(itemId);
    if (!item) return log.warn('缺少道具配置：', itemId);
    ComTipsCtrl.showFormat(text, item.name);
    if (!leadsOn) return;
    calls.shop?.offerMissing(itemId);
    if (item.from.length && !PlatformCommon.needHidePayEntry && !calls.guide?.isStrict())
      openPanel('PanelItemFrom', (panel) => panel.setItemId(itemId));
  }

  static stopAndDestroyAll() {
    const { curUseList, cacheList } = ComTipsCtrl;
    for (const { component } of [...curUseList, ...cacheList]) component.dispose();
    ComTipsCtrl.curUseList = [];
    ComTipsCtrl.cacheList = [];
  }
}
