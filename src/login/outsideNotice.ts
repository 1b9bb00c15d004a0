/*
 * Asks the player something through WeChat's modal or, elsewhere, through an element laid over the
 * page, and calls back with the answer.
 */
import { wechat } from '../engine';

const style = `
  .outside { position: fixed; inset: 0; display: grid; place-items: center; background: #0a0b10cc; z-index: 1;
    font: 16px/1.6 "Songti SC", "Noto Serif CJK SC", serif; color: #e8dcc4 }
  .outside div { max-width: 280px; padding: 28px 24px 22px; text-align: center; background: #1a1b22;
    border: 1px solid #6b5a3c; border-radius: 6px; box-shadow: 0 0 60px #ff7a1833 }
  .outside p { margin: 0 0 20px; white-space: pre-line }
  .outside button { font: inherit; color: #2a1808; background: linear-gradient(#f6cf83, #c98a35); border: 0;
    border-radius: 4px; padding: 8px 28px; margin: 0 6px }`;

/**
 * Tells something while the game cannot draw yet, with the page's or the host's own means. `no` may be left out. The
 * result takes the notice away.
 */
export function outsideNotice([title, content, yes, no]: readonly string[], onYes: () => void, onNo = onYes) {
  const runtime = wechat();
  if (runtime) {
    // `onNo` is `onYes` when left out, so both values of `cancel` then lead to the same call.
    const success = ({ cancel }: { cancel: boolean }) => (cancel ? onNo() : onYes());
    runtime.showModal({ title, content, confirmText: yes, cancelText: no, showCancel: !!no, success });
    return () => {};
  }
  const notice = document.createElement('div');
  notice.className = 'outside';
  notice.innerHTML = `<style>${style}</style><div role="alertdialog"><p></p></div>`;
  const box = notice.lastElementChild!;
  // Set as text, so that a "<" in the message shows as written and isn't parsed as markup.
  box.firstElementChild!.textContent = content;
  const addButton = (text: string, then: () => void) => {
    const button = box.appendChild(document.createElement('button'));
    button.textContent = text;
    button.onclick = () => {
      // Goes first, so that a callback which puts up another notice doesn't stack it on this one.
      notice.remove();
      then();
    };
  };
  addButton(yes, onYes);
  if (no) addButton(no, onNo);
  document.body.append(notice);
  // May be called after a button was pressed: removing a detached element does nothing.
  return () => notice.remove();
}
