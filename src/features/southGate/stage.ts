import { Datas } from '../../data';
import { madePanel, openPanel, type PanelKey, PanelManager, refreshPanel } from '../../ui';
import { isFighting } from './rules';

/** What lies over the two screens of the tournament. */
const windows = [
  'PanelReady',
  'PanelNanAward',
  'PanelCuzhiNanRuanke',
  'PanelNanLogs',
  'PanelCuzhiNanTask',
  'PanelCuzhiNanRuankePro',
] as const;

/** The screen for the stage that is on: another one for those who fight. */
export const screenOfStage = () => (isFighting() ? 'PanelNanFight' : 'PanelCuzhiNanMain');

/** Whoever is at the South Gate gets the screen of the new stage; when all is over he goes home. */
export function followStage() {
  const screen = screenOfStage();
  const other = isFighting() ? 'PanelCuzhiNanMain' : 'PanelNanFight';
  const leave = () => PanelManager.disposePanelByKey(other);
  if (!Datas.allData.cricketServerSouthGateInfo?.stage) {
    PanelManager.disposePanelByKey(screen);
    leave();
  } else if (madePanel(other)) {
    const above = screensAbove(other);
    openPanel(screen, () => {
      leave();
      for (const panel of above) if (panel.onStage) panel.setToTop();
    });
  } else refreshPanel(screen);
}

/** What the player has opened from a screen, the lowest first: under the next one it would wait unseen. */
function screensAbove(key: PanelKey) {
  const place = madePanel(key)!.topIdx;
  const above = PanelManager.panelList.filter(({ topIdx, isTip }) => topIdx < place && !isTip);
  return above.sort((one, other) => other.topIdx - one.topIdx);
}

/** What was begun in one stage does not go on in the next. */
export function closeWindows() {
  for (const key of windows) PanelManager.disposePanelByKey(key);
}

/** The next player has a tournament of his own. */
export function forgetTournament() {
  closeWindows();
  for (const key of ['PanelCuzhiNanMain', 'PanelNanFight'] as const) PanelManager.disposePanelByKey(key);
}
