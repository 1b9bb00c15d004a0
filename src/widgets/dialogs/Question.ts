import { sayChanged } from '../../app';
import { ServerTime } from '../../data';
import { type Button, type Component, type KitObject, markup, type RichText, root, type TextField } from '../../kit';
import { BasePanel, type PanelClass, PanelEvents } from '../../ui';
import { fitView } from '../fit';

type Answer = () => void;

/**
 * Title, content, first and, if there is a choice, second button. A function is called again when the player says yes;
 * `undefined`: there is nothing left to ask.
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
 * A modal question with one or two answers. It closes, unanswered, with the screen that it was asked on. When its texts
 * have changed by the time the player says yes, nothing is done, and he is asked again. The box "don't ask again"
 * counts until the game ends, however the question was answered.
 */
export abstract class Question<V extends QuestionView = QuestionView> extends BasePanel<V> {
  /** Key of "don't ask again"; a question without one has no such box. */
  alertKey = '';
  forbidBgClose = false;
  private answers: { onConfirm?: Answer; onCancel?: Answer } = {};
  /** The second button does something, too: to close the question is not to tap it. */
  private hasTwoDeeds = false;
  private texts: Texts = [];
  private read = '';
  /** The server's day on which it was asked; none for questions of the game itself. */
  private day?: string;
  /** The screen that it was asked on; none for questions of the game itself. */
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
    this.addStageClick(body.btnClose, () => this.dismiss());
    this.addStageEvent(PanelEvents.eventTarget, PanelEvents.HIDE, () => {
      if (this.asker && !this.asker.onStage) this.hide();
    });
  }

  /** Asks on behalf of the screen below. */
  ask(texts: Texts, onConfirm?: Answer, onCancel?: Answer, key = '') {
    const now = read(texts);
    if (!now) return this.hide();
    this.setData(now, onConfirm, onCancel, key);
    Object.assign(this, { texts, asker: this.below, day: ServerTime.today });
  }

  /** Replaces an open question, unanswered. The content is read as markup. */
  setData(texts: readonly string[], onConfirm?: Answer, onCancel?: Answer, key = '') {
    const { body } = this.panel;
    const [title, content, yes, no] = texts;
    // Two questions need two decisions.
    root._touch.renewed();
    this.answers = { onConfirm, onCancel };
    this.hasTwoDeeds = false;
    Object.assign(this, { texts, read: `${texts}`, asker: undefined, day: undefined });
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
    if (!this.forbidBgClose) this.dismiss();
  }

  private dismiss() {
    if (this.hasTwoDeeds) this.hide();
    else this.answer('onCancel');
  }

  /** Asks which of two things to do; whoever closes the question wants neither. */
  choose(texts: Texts, first: Answer, second: Answer, key = '') {
    this.ask(texts, first, second, key);
    this.hasTwoDeeds = true;
  }

  /** The callback may ask the next question, which then stays open. */
  protected answer(which: 'onConfirm' | 'onCancel') {
    const { answers } = this;
    if (which === 'onConfirm' && this.isOutdated) return this.askAnew();
    this.remember();
    answers[which]?.();
    if (answers === this.answers) this.hide();
  }

  /** The texts have changed since the player read them, or what they are about may have, with the new day. */
  private get isOutdated() {
    return `${read(this.texts)}` !== this.read || this.isOfPastDay;
  }

  private get isOfPastDay() {
    if (this.day === undefined) return false;
    return this.day !== ServerTime.today || (typeof this.texts === 'function' && ServerTime.isDayChanging());
  }

  private askAnew() {
    const { answers, texts, alertKey, isOfPastDay, hasTwoDeeds } = this;
    this.panel.body.btnNoAlert.selected = false;
    this.hide();
    sayChanged();
    if (!read(texts) || isOfPastDay) return;
    const next = (this.constructor as unknown as QuestionClass).show();
    next.ask(texts, answers.onConfirm, answers.onCancel, alertKey);
    next.hasTwoDeeds = hasTwoDeeds;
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

/** The current value. */
export const read = <Value>(value: Value | (() => Value)) =>
  typeof value === 'function' ? (value as () => Value)() : value;
