import { openPanel, PanelManager, PanelNames } from '../../ui';
import type { PanelLoading } from '../../widgets/dialogs';
import type { PanelLogin } from '../screens/PanelLogin';
import type { PanelLoginCode } from '../screens/PanelLoginCode';

// The flow reaches its screens by their keys, so that it also runs without them.

export const loginScreen = () => PanelManager.getPanel(PanelNames.PanelLogin) as PanelLogin | null;

export const askForCode = (...question: Parameters<PanelLoginCode['setData']>) =>
  openPanel('PanelLoginCode', (panel) => (panel as PanelLoginCode).setData(...question));

/** The player is about to name another account. */
export const isCodeAsked = () => !!PanelManager.getPanel(PanelNames.PanelLoginCode)?.onStage;

/** Says how long the connection has been away, over everything else. */
export function showOutage(since: number, seconds: number) {
  openPanel('PanelLoading', (panel) => {
    const mask = panel as PanelLoading;
    mask.setData('断线重连中({a})', true);
    mask.startTickTm(since, seconds, 0);
  });
}
