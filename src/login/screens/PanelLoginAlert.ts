import { BasePanel } from '../../ui';
import type { UI_PanelLoginAlert } from '../../ui/views/Login';

/** Without a second button and not to be closed by a tap beside it. */
const oneWay = '-';

/** The question dialog of the login: it needs none of the packages that are still on their way. */
export class PanelLoginAlert extends BasePanel<UI_PanelLoginAlert> {
  forbidBgClose = false;
  private answers: { onConfirm?: () => void; onCancel?: () => void } = {};

  static showWithContents(texts: readonly string[], onConfirm?: () => void, onCancel?: () => void) {
    PanelLoginAlert.show().setData(texts, onConfirm, onCancel);
  }

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    this.addStageClick(comBg, () => this.forbidBgClose || this.answer('onCancel'));
    this.addStageClick(body.btnYes, () => this.answer('onConfirm'));
    this.addStageClick(body.btnNo, () => this.answer('onCancel'));
  }

  /** Title, content, first and, if there is a choice, second button. The question on screen gives way, unanswered. */
  setData([title, content, yes, no = '']: readonly string[], onConfirm?: () => void, onCancel?: () => void) {
    const { body } = this.panel;
    this.answers = { onConfirm, onCancel };
    this.forbidBgClose = no.trim() === oneWay;
    body.c_buttonNum.page = no && !this.forbidBgClose ? '2' : '1';
    body.tfTitle.text = title;
    body.tfContent.text = content;
    body.btnYes.title = yes;
    body.btnNo.title = no;
  }

  /** The answer may bring the next question, which then stays. */
  private answer(which: 'onConfirm' | 'onCancel') {
    const { answers } = this;
    answers[which]?.();
    if (answers === this.answers) this.hide();
  }

  protected override onHide() {
    super.onHide();
    this.answers = {};
  }
}
