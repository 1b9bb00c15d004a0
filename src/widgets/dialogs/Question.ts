import { type Button, type Component, type KitObject, markup, type RichText, type TextField } from '../../kit';
import { BasePanel, type PanelClass } from '../../ui';
import { fitView } from '../fit';

type Answer = () => void;

interface QuestionView extends Component {
  body: Component & {
    tfTitle: TextField;
    tfContent: RichText;
    btnYes: Button;
    btnNo: Button;
    btnClose: KitObject;
    btnNoAlert: Button;
  };
}

interface QuestionClass extends PanelClass<Question> {
  noAlertMap: Record<string, true | undefined>;
  show(): Question;
}

/** As the fourth text: one button, and a tap beside the dialog does not close it. */
const noWayOut = '-';

/**
 * A question with one or two answers. Texts: title, content, first and, if there is a choice, second button. The box
 * "don't ask again" counts until the game ends, however the question was answered.
 */
export abstract class Question<V extends QuestionView = QuestionView> extends BasePanel<V> {
  /** What the box stands for; a question without a key has no box. */
  alertKey = '';
  forbidBgClose = false;
  private answers: { onConfirm?: Answer; onCancel?: Answer } = {};
  /** From the end of the content to the end of the board. */
  protected foot = 0;

  /** Does not ask, but confirms, when the player has ticked the box of this key. */
  static showWithLangConf(
    this: QuestionClass,
    key: string,
    texts: readonly string[],
    onConfirm?: Answer,
    onCancel?: Answer,
  ) {
    if (this.noAlertMap[key]) onConfirm?.();
    else this.show().setData(texts, onConfirm, onCancel, key);
  }

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    this.foot = body.height - body.tfContent.y - body.tfContent.height;
    this.addStageClick(body.btnYes, () => this.answer('onConfirm'));
    this.addStageClick(body.btnNo, () => this.answer('onCancel'));
    this.addStageClick(body.btnClose, () => this.answer('onCancel'));
  }

  /** The question on screen gives way, unanswered. The content may hold pictures and colours. */
  setData([title, content, yes, no]: readonly string[], onConfirm?: Answer, onCancel?: Answer, key = '') {
    const { body } = this.panel;
    this.answers = { onConfirm, onCancel };
    this.alertKey = key;
    this.forbidBgClose = no?.trim() === noWayOut;
    body.btnNoAlert.selected = false;
    body.tfTitle.text = title;
    body.tfContent.setVars(markup(content));
    body.btnYes.title = yes;
    if (no !== undefined) body.btnNo.title = no;
    fitView(body, body.tfContent, this.foot);
  }

  override onBackKey() {
    this.refuse();
  }

  /** By a tap beside the dialog, or the back key. */
  protected refuse() {
    if (!this.forbidBgClose) this.answer('onCancel');
  }

  /** The answer may bring the next question, which then stays. */
  protected answer(which: 'onConfirm' | 'onCancel') {
    const { answers } = this;
    this.remember();
    answers[which]?.();
    if (answers === this.answers) this.hide();
  }

  private remember() {
    if (this.alertKey && this.panel.body.btnNoAlert.selected)
      (this.constructor as unknown as QuestionClass).noAlertMap[this.alertKey] = true;
  }

  protected override onHide() {
    super.onHide();
    this.remember();
    this.answers = {};
    this.alertKey = '';
  }
}
