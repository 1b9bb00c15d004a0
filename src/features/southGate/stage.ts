import { Datas } from '../../data';
import { endScreens, farewell, madePanel, openPanel, type PanelKey, PanelManager, refreshPanel } from '../../ui';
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

const screens = ['PanelCuzhiNanMain', 'PanelNanFight'] as const;

export const stageNow = () => Datas.allData.cricketServerSouthGateInfo?.stage ?? 0;

/** The screen for the stage that is on: another one for those who fight. */
export const screenOfStage = () => (isFighting() ? 'PanelNanFight' : 'PanelCuzhiNanMain');

/** Whoever is at the South Gate gets the screen of the new stage; when all is over he goes home. */
export function followStage() {
  const screen = screenOfStage();
  const other = isFighting() ? 'PanelCuzhiNanMain' : 'PanelNanFight';
  const leave = () => PanelManager.disposePanelByKey(other);
  if (!stageNow()) {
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

/** What was begun in one stage does not go on in the next; whoever is there reads what that is for. */
export const closeWindows = () => endScreens(windows, callTo(), screens);

const calls = [
  '',
  '南门秋兴点名，静候分组',
  '此时分组，静候开场',
  '南门已开，放虫相斗',
  '秋兴已毕，论功行赏',
  '此时休赛，来季再会',
];
const callTo = () => calls[stageNow()] || farewell('南门秋兴');

/** The next player has a tournament of his own. */
export function forgetTournament() {
  for (const key of [...windows, ...screens]) PanelManager.disposePanelByKey(key);
}
