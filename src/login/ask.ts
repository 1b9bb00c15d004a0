import { timer } from '../engine';
import { packages } from '../kit';
import { type BasePanel, openPanel, PanelManager, PanelNames } from '../ui';
import { outsideNotice } from './outsideNotice';

interface Dialog extends BasePanel {
  setData(texts: readonly string[], onConfirm: () => void, onCancel: () => void): void;
}

/** The login's own dialog comes with its first screen, that of the game later. */
const dialogs = [PanelNames.PanelLoginAlert, PanelNames.PanelAlert];
let asked = 0;

/**
 * Asks the player in whatever look is there by now; a new question takes the place of the old one. Texts: title,
 * content, first and second button. No way of closing leads nowhere: it counts as the last button. The result takes
 * the question back.
 */
export function ask([title, content, yes, no]: readonly string[], onYes: () => void, onNo = onYes): () => void {
  const question = ++asked;
  const texts = [title, content, yes, no ?? '-'];
  const key = packages.get('Theme') && dialogs.find((key) => PanelManager.getPanelUIPackage(key)?.isLoaded);
  if (!key) return outsideNotice([title, content, yes, no], onYes, onNo);
  // The dialog still has to close: what comes next may open it again.
  const answer = (then: () => void) => () => timer.once(0, () => question === asked && then());
  openPanel(key, (panel) => (panel as Dialog).setData(texts, answer(onYes), answer(onNo)));
  return () => {
    if (question === asked) PanelManager.hidePanelByKey(key);
  };
}
