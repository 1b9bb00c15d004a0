import { root } from '../../kit';
import { type BasePanel, PanelManager, PanelNames } from '../../ui';
import type { UI_ComBottomTabs } from '../../ui/views/Main';
import { anvil, leadToPlace } from '../main/home/leadTo';

/** Where items come from, by the codes of the table `ItemFrom`: all ways begin at home. */
const places: Record<string, Parameters<typeof leadToPlace>[0]> = {
  1: anvil,
  2: ({ btnLevel }) => [btnLevel, 'opens'],
  3: ({ comTask }) => [comTask],
  4: ({ comTabs }) => [comTabs.btnForge, 'opens'],
  5: ({ btnGongFa }) => [btnGongFa, 'opens'],
  6: ({ btnQiYu }) => [btnQiYu, 'opens'],
};

export function guideToSource(code: string) {
  goHome();
  leadToPlace(places[code]);
}

/** Closes all screens above the home screen; the tabs close their own ones. */
function goHome() {
  const above = PanelManager.panelList.filter(
    ({ panelKey, isShowing, isTip }) => isShowing && !isTip && panelKey !== PanelNames.PanelMain,
  );
  for (const screen of above) {
    const { comTabs } = (screen as BasePanel & { panel: { comTabs?: UI_ComBottomTabs } }).panel;
    if (comTabs) root.press(comTabs.btnMain);
    else screen.hide();
  }
}
