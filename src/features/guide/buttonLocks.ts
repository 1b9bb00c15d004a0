import { Config } from '../../config';
import { DataGuide, Datas } from '../../data';
import { log } from '../../engine';
import type { Component } from '../../kit';
import { GameServerSenderNew } from '../../net';
import { type PanelKey, PanelManager } from '../../ui';
import { updateDots } from '../../widgets/homeDot';

/**
 * Opens and locks the buttons of a screen, as the table `GuideButtonLimit` has them: by the player's step in a guide, else
 * by the opening rule of the feature, whose id stays in the `data` of the button.
 */
export function updateBtnStateOnPanelOpen(key: PanelKey) {
  if (!Datas.allData || !PanelManager.getPanel(key)) return;
  let hasChanged = false;
  for (const { target, limit, sysOpenId } of Config.Data.GuideButtonLimit) {
    if (target.split('-', 1)[0] !== key) continue;
    const button = PanelManager.getPanelTargetInfo(target)?.target as Component | undefined;
    const lock = button?.controller?.('c_sysOpen');
    if (!button || !lock) {
      log.warn(button ? '按钮状态-目标按钮不存在开启&关闭状态:' : '按钮状态-配置的目标对象不存在:', target);
      continue;
    }
    const [series, step] = limit;
    const isReached = step !== undefined && DataGuide.stepOf(series) >= step;
    if (!isReached) button.data = sysOpenId;
    const isOpen = isReached || !DataGuide.getSysOpenInfo(sysOpenId);
    if (isOpen && !lock.selectedIndex && target === Config.Data.ConstGuideButton.ZhuYeYouXiangRK)
      GameServerSenderNew.mailList();
    hasChanged ||= lock.selectedIndex !== Number(isOpen);
    lock.selectedIndex = Number(isOpen);
  }
  // A dot waits for the door behind it.
  if (hasChanged) updateDots();
}

/** On all screens that can be seen. */
export function updateAllButtons() {
  for (const { panelKey, onStage } of PanelManager.panelList) if (onStage) updateBtnStateOnPanelOpen(panelKey);
}
