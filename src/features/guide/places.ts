import { type Component, root } from '../../kit';
import { type BasePanel, openPanel, type PanelKey, PanelManager, PanelNames, showHome } from '../../ui';
import type { UI_ComBottomTabs } from '../../ui/views/Main';
import { foldBar } from '../activity/bar';

/** Says what the power has become, over whatever is open. */
const stays = 'PanelPowUpAni';

/** Leaves one screen open; the tabs of home close their own ones. */
export function closeElse(key: string) {
  for (const screen of [...PanelManager.panelList]) {
    if (!screen.isShowing || screen.panelKey === key || screen.panelKey === stays) continue;
    const { comTabs } = (screen as BasePanel & { panel: { comTabs?: UI_ComBottomTabs } }).panel;
    if (comTabs && key === PanelNames.PanelMain) root.press(comTabs.btnMain);
    else if (screen.panelKey !== PanelNames.PanelMain) screen.hide();
  }
  if (key === PanelNames.PanelMain) {
    showHome(true);
    foldBar();
  }
  if (!PanelManager.getPanel(key)?.isShowing) openPanel(key as PanelKey);
}

/** Takes the lock off a button. */
export function openButton(path: string) {
  const lock = (PanelManager.getPanelTargetInfo(path)?.target as Component | undefined)?.controller?.('c_sysOpen');
  if (lock) lock.selectedIndex = 1;
}
