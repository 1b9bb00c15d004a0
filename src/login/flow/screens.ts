import { madePanel, openPanel, shownPanel } from '../../ui';
import type { PanelLoginCode } from '../screens/PanelLoginCode';

// The flow reaches its screens by their keys, so that it also runs without them.

export const loginScreen = () => madePanel('PanelLogin');

export const askForCode = (...question: Parameters<PanelLoginCode['setData']>) =>
  openPanel('PanelLoginCode', (panel) => panel.setData(...question));

/** The player is about to name another account. */
export const isCodeAsked = () => !!shownPanel('PanelLoginCode');

/** Says how long the connection has been away, over everything else. */
export function showOutage(since: number, seconds: number) {
  openPanel('PanelLoading', (panel) => {
    panel.setData('断线重连中({a})', true);
    panel.startTickTm(since, seconds, 0);
  });
}
