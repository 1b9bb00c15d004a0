import { calls } from '../app';
import { host, hostEvents, log } from '../engine';
import { root } from '../kit';
import { BasePanel, type PanelKey, PanelManager, PanelNames, showHome } from '../ui';

/** Screens that the back key leaves alone. */
const stay: readonly PanelKey[] = [
  'PanelMain',
  'PanelFirstChooseRole',
  'PanelGuideAni',
  'PanelGuideClick',
  'PanelGuideDialog',
  'PanelGuideNewSys',
  'PanelGuideText',
  'PanelGuideTip',
  'PanelFightMain',
  'PanelAniNormal',
  'PanelFightCuZhi',
  'PanelMeridiansNew',
  'PanelCuZhiItemGat',
  'PanelKungfu',
];
/** Boards that are disposed on "back", so that they open in their initial state. */
const disposed: readonly PanelKey[] = ['PanelChessWarFight', 'PanelChessWarMain', 'PanelTongRenFight'];

/** What a phone's back key does. */
function goBack() {
  if (calls.guide?.isStrict()) return log.info('引导期间不能使用退出键');
  const top = PanelManager.getTopPanel();
  if (!root.touchable || !top?.showed || BasePanel.isOpening || stay.includes(top.panelKey)) return;
  if (disposed.includes(top.panelKey)) PanelManager.disposePanelByKey(top.panelKey);
  else top.onBackKey();
  if (PanelManager.getTopPanelKey() === PanelNames.PanelMain) showHome(true);
}

/** Desktops have no back key: Escape takes its place. */
export function hearBackKey() {
  const isDesktop = host.kind === 'browser' || ['devtools', 'windows', 'mac'].includes(host.os);
  if (!isDesktop) return;
  hostEvents.on('keyDown', (key) => key === 'Escape' && goBack());
}
