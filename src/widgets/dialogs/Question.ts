import { toast } from '../../app';
import { type Button, type Component, type KitObject, markup, type RichText, type TextField } from '../../kit';
import { BasePanel, type PanelClass, PanelEvents } from '../../ui';
import { fitView } from '../fit';

type Answer = () => void;

/**
 * Title, content, first and, if there is a choice, second button. As a function they are read again when the player says
 * yes; it gives nothing when there is nothing left to ask.
 */
export type Texts = readonly string[] | (() => readonly string[] | undefined);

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
 * A question with one or two answers. It holds for what it was asked about: it goes with the screen that it was asked on,
 * and a yes to something else than what the player has read does nothing but ask him anew. The box "don't ask again"
 * counts until the game ends, however the question was answered.
 */
export abstract class Question<V extends QuestionView = QuestionView> extends BasePanel<V> {
  /** What the box stands for; a question without a key has no box. */
  alertKey = '';
  forbidBgClose = false;
  private answers: { onConfirm?: Answer; onCancel?: Answer } = {};
  private texts: Texts = [];
  private read = '';
  /** The screen that it was asked on. What the game itself has to ask has none. */
  private asker?: BasePanel;
  /** From the end of the content to the end of the board. */
  protected foot = 0;

  /** Does not ask, but confirms, when the player has ticked the box of this key. */
  static showWithLangConf(this: QuestionClass, key: string, texts: Texts, onConfirm?: Answer, onCancel?: Answer) {
    if (this.noAlertMap[key]) onConfirm?.();
    else this.show().ask(texts, onConfirm, onCancel, key);
  }

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    this.foot = body.height - body.tfContent.y - body.tfContent.height;
    this.addStageClick(body.btnYes, () => this.answer('onConfirm'));
    this.addStageClick(body.btnNo, () => this.answer('onCancel'));
    this.addStageClick(body.btnClose, () => this.answer('onCancel'));
    this.addStageEvent(PanelEvents.eventTarget, PanelEvents.HIDE, () => {
      if (this.asker && !this.asker.onStage) this.hide();
    });
  }

  /** Asks on behalf of the screen below. */
  ask(texts: Texts, onConfirm?: Answer, onCancel?: Answer, key = '') {
    const now = read(texts);
    if (!now) return this.hide();
    this.setData(now, onConfirm, onCancel, key);
    Object.assign(this, { texts, asker: this.below });
  }

  /** The question on screen gives way, unanswered. The content may hold pictures and colours. */
  setData(texts: readonly string[], onConfirm?: Answer, onCancel?: Answer, key = '') {
    const { body } = this.panel;
    const [title, content, yes, no] = texts;
    this.answers = { onConfirm, onCancel };
    Object.assign(this, { texts, read: `${texts}`, asker: undefined });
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
    if (which === 'onConfirm' && `${read(this.texts)}` !== this.read) return this.askAnew();
    this.remember();
    answers[which]?.();
    if (answers === this.answers) this.hide();
  }

  /** Things have changed behind it. */
  private askAnew() {
    const { answers, texts, alertKey } = this;
    this.panel.body.btnNoAlert.selected = false;
    this.hide();
    sayChanged();
    if (read(texts))
      (this.constructor as unknown as QuestionClass).show().ask(texts, answers.onConfirm, answers.onCancel, alertKey);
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

/** He has said yes to something that is not so any more. */
export const sayChanged = () => toast('情形有变，请再看一眼');

/** How it is now. */
export const read = <Value>(value: Value | (() => Value)) =>
  typeof value === 'function' ? (value as () => Value)() : value;
