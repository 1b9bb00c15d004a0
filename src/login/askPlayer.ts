import { onAccountChange } from '../data';
import { timer } from '../engine';
import { packages } from '../kit';
import { type BasePanel, openPanel, PanelEvents, PanelManager, PanelNames } from '../ui';
import { outsideNotice } from './outsideNotice';

interface Dialog extends BasePanel {
  setData(texts: readonly string[], onConfirm: () => void, onCancel: () => void): void;
}

interface Question {
  texts: readonly string[];
  onYes: () => void;
  onNo: () => void;
  /** What the player has chosen; it runs when the dialog is gone. */
  chosen?: () => void;
  /** Takes the question off the screen. */
  hide?: () => void;
  /** The screen that asks it. */
  dialog?: BasePanel;
}

/** The dialog of the login is loaded with its first screen, that of the game later. */
const dialogs = [PanelNames.PanelLoginAlert, PanelNames.PanelAlert];

/** The first one is on the screen, also in place of what a screen asks; the others wait their turn. */
let queue: Question[] = [];

/**
 * Asks the player, in the best dialog that is loaded. Texts: title, content, first and second button. Closing the
 * dialog counts as the last button. The result takes the question back.
 */
export function askPlayer([title, content, yes, no]: readonly string[], onYes: () => void, onNo = onYes): () => void {
  const question: Question = { texts: [title, content, yes, no], onYes, onNo };
  queue.push(question);
  if (queue[0] === question) showFirst();
  return () => {
    const isShown = queue[0] === question;
    queue = queue.filter((other) => other !== question);
    if (isShown) question.hide?.();
  };
}

/** All questions are dropped when the account changes; what opens meanwhile, such as the result of a fight, comes below. */
export function registerQuestions() {
  onAccountChange('alerts', () => {
    const [shown] = queue;
    queue = [];
    shown?.hide?.();
  });
  PanelEvents.onAnyPanelOpen(() => {
    const dialog = queue[0]?.dialog;
    if (dialog?.isShowing) dialog.setToTop();
  });
}

function showFirst() {
  const [question] = queue;
  if (!question) return;
  const { texts, onYes, onNo } = question;
  const choose = (then: () => void) => () => {
    question.chosen = then;
  };
  const key = packages.get('Theme') && dialogs.find((key) => PanelManager.getPanelUIPackage(key)?.isLoaded);
  if (!key) {
    const answer = (then: () => void) => () => {
      question.chosen = then;
      goOn();
    };
    question.hide = outsideNotice(texts, answer(onYes), answer(onNo));
    return;
  }
  // However the dialog closes: a question without an answer comes again.
  PanelEvents.onPanelClose(key, goOnSoon, undefined, true);
  const [title, content, yes, no = '-'] = texts;
  question.hide = () => PanelManager.hidePanelByKey(key);
  openPanel(key, (panel) => {
    question.dialog = panel as BasePanel;
    (panel as Dialog).setData([title, content, yes, no], choose(onYes), choose(onNo));
  });
}

/** The dialog still has to close: what comes next may open it again. */
const goOnSoon = () => void timer.once(0, goOn);

function goOn() {
  const [question] = queue;
  if (question?.chosen) {
    queue.shift();
    question.chosen();
  }
  showFirst();
}
