import { toast } from '../app';
import { Config } from '../config';
import { Datas } from '../data';
import { updateBtnStateOnPanelOpen } from '../features/guide/buttonLocks';
import { PanelMainIns } from '../features/main/home/PanelMainIns';
import type { KitEvent, KitObject } from '../kit';
import { ask } from '../net';
import { BasePanel, PanelNames } from '../ui';
import type { UI_ComGmAddItem, UI_ComGmChoice, UI_PanelGm } from '../ui/views/GM';
import { passGuide } from './boost';

/** A command with an input for its parameter, with choices, or with both. */
interface Line {
  cmd: string;
  page: string;
  name: string;
  tips?: string;
  param?: string;
  choices?: readonly (readonly [name: string, param: string])[];
  /** The parameter of the choice that holds. */
  now?: string;
}

/** Asks the server what it offers beside the table `GmCmd`, and how that stands. */
const offers = 'GmList';
const firstPage = '常用';
/** Choices stand below the input, or in its place. */
const choicesAt = { yes: 138, no: 62 };
const choicesInLine = 5;
const choiceHeight = 62;

/** Commands that have a request of their own. */
const requests: Record<string, ((button: KitObject, param: string) => Promise<unknown>) | undefined> = {
  sendWorldMail: (button, items) => ask(button, 'sendWorldMail', 0, items),
  async SetMainTask(button, param) {
    const taskId = Number(param);
    const isSet = await ask(button, 'setMainTask', taskId);
    if (isSet) {
      Datas.role.mainTask = { taskId };
      PanelMainIns.updater?.updateTask();
    }
    return isSet;
  },
  SetGuide(button, param) {
    const [key, val] = param.split('&').map(Number);
    return ask(button, 'setGuideId', { key, val });
  },
  ChatTest: (button, words) => ask(button, 'worldChat', 0, words),
};

/** What developers can have done by the server. It decides what each command does, and who may send it. */
export class PanelGm extends BasePanel<UI_PanelGm> {
  private lines: readonly Line[] = [];
  private page = firstPage;
  /** Open until the server has answered. */
  private hasOffers?: boolean;
  /** What was written into the inputs, as long as the panel exists. */
  private readonly written = new Map<string, string>();

  protected override onInit() {
    const { comBg, btnClose, listPages, listItems } = this.panel;
    for (const closer of [comBg, btnClose]) this.addStageClick(closer, () => PanelGm.hide());
    listPages.itemRenderer = (i, tab) => {
      tab.name = this.pages[i];
      tab.title = tab.name;
    };
    this.addStageListItemClick(listPages, () => {
      this.page = this.pages[listPages.selectedIndex];
      this.update();
      listItems.scrollToTop();
    });
    listItems.itemRenderer = (i, row) => this.draw(row, this.shown[i]);
    this.addStageListItemClick(listItems, (row: UI_ComGmAddItem, { initiator }) => {
      if (initiator === row.btnSend) this.send(row.btnSend, row.data, row.ipt.text);
    });
    this.fill([]);
  }

  protected override onShown() {
    super.onShown();
    this.hasOffers ||= undefined;
    this.askOffers();
  }

  /** The server says what can be done, and how things stand. One that has no such list is not asked again and again. */
  private async askOffers() {
    if (this.hasOffers === false) return;
    const { result = '' } = (await ask('execGm', offers, '')) ?? {};
    const isList = result.startsWith('[');
    // An answer that got lost with the line says nothing about the server.
    this.hasOffers ||= isList;
    if (isList) this.fill(JSON.parse(result));
  }

  private fill(offered: readonly Line[]) {
    const own = Config.Data.GmCmd.map(
      ({ Cmd, Name, Param, Tips }): Line => ({ cmd: Cmd, page: firstPage, name: Name, param: Param, tips: Tips }),
    );
    this.lines = [...own, ...offered];
    this.update();
  }

  private get pages() {
    return [...new Set(this.lines.map(({ page }) => page))];
  }
  private get shown() {
    return this.lines.filter(({ page }) => page === this.page);
  }

  override update() {
    const { listPages, listItems } = this.panel;
    listPages.numItems = this.pages.length;
    listPages.selectedIndex = this.pages.indexOf(this.page);
    listItems.numItems = this.shown.length;
  }

  private draw(row: UI_ComGmAddItem, line: Line) {
    const { name, tips = '', param, choices = [], now } = line;
    const { ipt, listChoices } = row;
    row.data = line;
    row.name = name;
    row.tf.text = name;
    row.tfDesc.text = tips;
    row.c_input.page = param === undefined ? 'no' : 'yes';
    ipt.text = this.written.get(name) ?? param ?? '';
    ipt.on('input', this.remember, this);

    listChoices.itemRenderer = (i, choice) => {
      [choice.title] = choices[i];
      choice.data = [line, choices[i][1]];
    };
    listChoices.numItems = choices.length;
    listChoices.selectedIndex = choices.findIndex(([, param]) => param === now);
    listChoices.on('itemClick', this.choose, this);
    listChoices.y = choicesAt[row.c_input.page];
    row.height = listChoices.y + Math.ceil(choices.length / choicesInLine) * choiceHeight + 4;
  }

  private remember({ sender }: KitEvent) {
    const { data, ipt } = sender.parent as UI_ComGmAddItem;
    this.written.set((data as Line).name, ipt.text);
  }

  private choose(choice: UI_ComGmChoice) {
    const [line, param] = choice.data as [Line, string];
    this.send(choice, line, param);
  }

  private async send(button: KitObject, { cmd, name, choices }: Line, param: string) {
    const isDone = await (requests[cmd]?.(button, param) ?? ask(button, 'execGm', cmd, param));
    // From now on the input says how things stand.
    if (isDone && choices) this.written.delete(name);
    this.askOffers();
    if (!isDone) return;
    toast(`${name}：已照办`);
    if (!name.includes('关闭模块限制') || param === '0') return;
    passGuide();
    updateBtnStateOnPanelOpen(PanelNames.PanelMain);
  }
}
