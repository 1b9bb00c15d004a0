import { BasePanel } from '../../ui';
import type { UI_PanelLoginCode } from '../../ui/views/Login';
import { fitList, fitView } from '../../widgets/fit';

/** So much of a row below tells that there are more. */
const peek = 36;
/** Room below the last thing on the board. */
const foot = 60;

interface CodeQuestion {
  /** Stands in the field already. */
  code: string;
  /** Used on this device before, the latest first. */
  codes: string[];
  /** The player may leave it at the account that he has. */
  canClose: boolean;
}

/** Asks a player in the browser who he is. */
export class PanelLoginCode extends BasePanel<UI_PanelLoginCode> {
  private question: CodeQuestion = { code: '', codes: [], canClose: false };
  private done?: (code: string) => void;
  /** What does not find room in the list is scrolled to. */
  private longest = 0;

  static ask(question: CodeQuestion, done: (code: string) => void) {
    PanelLoginCode.show().setData(question, done);
  }

  protected override onInit() {
    super.onInit();
    const { comBg, body } = this.panel;
    this.longest = body.listCodes.height;
    body.listCodes.itemRenderer = (index, row) => {
      row.data = this.question.codes[index];
      row.setVars(row.data);
    };
    this.addStageClick(comBg, () => this.onBackKey());
    this.addStageClick(body.btnSave, () => this.answer(body.iptCode.text));
    this.addStageEvent(body.iptCode, 'submit', () => this.answer(body.iptCode.text));
    this.addStageListItemClick(body.listCodes, (row) => this.answer(row.data));
  }

  setData(question: CodeQuestion, done: (code: string) => void) {
    const { body } = this.panel;
    Object.assign(this, { question, done });
    body.iptCode.text = question.code;
    body.c_missing.page = 'no';
    body.c_codes.page = question.codes.length ? 'yes' : 'no';
    body.listCodes.numItems = question.codes.length;
    fitList(body.listCodes);
    body.listCodes.height = Math.min(body.listCodes.height, this.longest + peek);
    body.listCodes.scrollToTop();
    fitView(body, question.codes.length ? body.listCodes : body.btnSave, foot);
  }

  /** Without an account nothing leads on. */
  override onBackKey() {
    if (this.question.canClose) this.hide();
  }

  private answer(text: string) {
    const code = text.trim();
    const { c_missing, iptCode } = this.panel.body;
    c_missing.page = code ? 'no' : 'yes';
    if (!code) return iptCode.focus();
    this.hide();
    this.done?.(code);
  }
}
