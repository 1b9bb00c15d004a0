import { StrExt } from '../../app';
import { Config } from '../../config';
import { reasonOf } from '../../net';
import type { UI_PanelAlert } from '../../ui/views/Common';
import { Question, read, type Texts } from './Question';

type Answer = () => void;
/** A function is called again when the player says yes; `undefined`: there is nothing left to ask. */
type Values = readonly unknown[] | (() => readonly unknown[] | undefined);

/** Questions with a red button: a yes destroys something, or loses it for good. */
const lastQuestions = [
  'equipAlertSell',
  'gangDissolution',
  'gangLeave',
  'gangEviction',
  'gangHandOver',
  'accountCancelPrompt1',
  'kongFuLvRemake1to50',
  'kongFuLvRemake51to100',
  'kongFuLvRemake101up',
  'kongFuLvRemake1to50Down',
] as const;

/** The modal dialog for questions and longer notices. */
export class PanelAlert extends Question<UI_PanelAlert> {
  /** Questions that are not to come again, by their keys. */
  static noAlertMap: Record<string, true | undefined> = {};

  /** There is a choice only with both answers. */
  static showMsg(text: string, onConfirm?: Answer, onCancel?: Answer) {
    const choice = onConfirm && onCancel ? ['取消'] : [];
    PanelAlert.showWithContents(['提示', text, '确认', ...choice], onConfirm, onCancel);
  }

  static showWithContents(texts: Texts, onConfirm?: Answer, onCancel?: Answer) {
    PanelAlert.show().ask(texts, onConfirm, onCancel);
  }

  /**
   * Fills "{a}" to "{g}" of the content. Values are shown letter by letter, unless they come from `markup`. A price or
   * a target that can change while the question is open is given as a function: `() => [priceOf(gate)]`.
   */
  static showWithContentsArgs(texts: Texts, values: Values, onConfirm?: Answer, onCancel?: Answer) {
    PanelAlert.showWithContents(fill(texts, values), onConfirm, onCancel);
  }

  static showWithKeyContentsArgs(key: string, texts: Texts, values: Values, onConfirm?: Answer, onCancel?: Answer) {
    PanelAlert.showWithLangConf(key, fill(texts, values), onConfirm, onCancel);
  }

  /** Which of two things to do: whoever closes the question wants neither. */
  static choose(texts: Texts, values: Values, first: Answer, second: Answer, key = '') {
    PanelAlert.show().choose(fill(texts, values), first, second, key);
  }

  /** With a red button: for a yes that loses something for good. */
  static showLast(texts: Texts, values: Values, onConfirm: Answer) {
    const question = PanelAlert.show();
    question.ask(fill(texts, values), onConfirm);
    question.panel.body.btnYes.c_state_to_red();
  }

  /** @contract */
  static showErrCode(code: number, onConfirm?: Answer, onCancel?: Answer) {
    const text = reasonOf(code);
    PanelAlert.showMsg(text ? `${text}(${code})` : `错误:${code}`, onConfirm, onCancel);
  }

  protected override onInit() {
    super.onInit();
    this.addStageClick(this.panel.comBg, () => this.refuse());
  }

  override setData(texts: readonly string[], onConfirm?: Answer, onCancel?: Answer, key = '') {
    super.setData(texts, onConfirm, onCancel, key);
    const { body } = this.panel;
    const { Lang } = Config.Data;
    body.btnYes.c_state.page = lastQuestions.some((question) => Lang[question][0] === texts[0]) ? 'red' : 'gold';
    if (texts.length < 4 || this.forbidBgClose) body.c_buttonNum_to_1();
    else body.c_buttonNum_to_2();
    if (key) return body.c_hasNoAlert_to_yes();
    body.c_hasNoAlert_to_no();
    body.height -= body.btnYes.y - body.btnNoAlert.y;
  }
}

const fill = (texts: Texts, values: Values) => () => {
  const [said, known] = [read(texts), read(values)];
  if (!said || !known) return undefined;
  const [title, content, ...buttons] = said;
  return [title, StrExt.fillMarkup(content, known), ...buttons];
};
