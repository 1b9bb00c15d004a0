import { calls, toast } from '../../app';
import { Config } from '../../config';
import { DataGuide, Datas, gainsOfRanks } from '../../data';
import { isHeldUp, type KitObject } from '../../kit';
import { ask, netEvents } from '../../net';
import { RewardAd } from '../../platform';
import { BasePanel, openPanel } from '../../ui';
import type { UI_PanelKungfu } from '../../ui/views/Main';
import { payWith } from '../../widgets/payWith';
import { ComKungfuDetailsCtrl } from './ComKungfuDetails';
import { ComSkillInfoPanelCtrl } from './ComSkillInfoPanel';
import { hasArtToRaise, hasDraw, manyDraws, typesOnPage } from './hints';
import { PanelKungfuGetUpdater } from './PanelKungfuGetUpdater';
import { PanelKungfuMainInfoUpdater } from './PanelKungfuMainInfoUpdater';
import { PanelKungfuSchoolUpdate } from './PanelKungfuSchoolUpdate';

/** How a draw is paid for. */
const [free, advertisement, paid] = [1, 2, 3];
const [buyMissing, withTokens] = [1, 2];

/** Martial arts: the schools, the arts that the player knows, and draws of new ones. */
export class PanelKungfu extends BasePanel<UI_PanelKungfu> {
  /** The slips that tell about arts anywhere in the game. */
  static readonly tips = { arts: ComKungfuDetailsCtrl, opponents: ComSkillInfoPanelCtrl };
  protected override readonly coversHome = true;

  private readonly arts = new PanelKungfuMainInfoUpdater(this);
  private readonly draws = new PanelKungfuGetUpdater(this);
  private readonly schools = new PanelKungfuSchoolUpdate(this);

  /** A page of the arts: 1 to 4 by type, any other number the special ones. */
  setChooseChooseTab(kungfuType: number) {
    this.panel.c_tab_to_kungfu();
    this.arts.initPanel(kungfuType);
  }

  /** An art that has a secret manual, if the player knows one. */
  showManual() {
    this.panel.c_tab_to_kungfu();
    this.arts.chooseWithManual();
  }

  /** The draws of a type of arts. */
  showDrawPanel(kungfuType: number) {
    this.panel.c_tab_to_get();
    this.draws.initPanel(kungfuType);
  }

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    const { comGet } = panel;
    const { btnFree, btnAdGet, btnGetOne, btnGetTen, btnRateInfo, btnBack, btnBack2, listGroup } = comGet;
    this.addStageChanged(panel.c_tab, () => this.changePage());
    // A draw also ends while the screen closes.
    comGet.c_state.on('changed', () => this.lock());
    this.addStageClick(panel.btnBack, () => this.hide());
    this.addStageClick(panel.btnInfo, () =>
      openPanel('PanelRolePropertyInfo', (info) => info.setData(gainsOfRanks(Datas.allData.skill.skills))),
    );

    this.addStageClick(btnFree, () => this.draw(btnFree, 1, free));
    this.addStageClick(btnAdGet, () => {
      const { group } = this.draws;
      // Nobody watches a video for a draw that cannot begin.
      if (!this.isHeldUp(btnAdGet)) RewardAd.show((watched) => watched && this.draw(btnAdGet, 1, advertisement, group));
    });
    this.addStageClick(btnGetOne, () => this.drawPaid(btnGetOne, 1));
    this.addStageClick(btnGetTen, () => this.drawPaid(btnGetTen, manyDraws));
    this.addStageClick(btnRateInfo, () =>
      openPanel('PanelKungfuProbability', (odds) => odds.setData(this.draws.group.id)),
    );
    for (const button of [btnBack, btnBack2]) this.addStageClick(button, () => this.draws.rest());
    this.addStageListItemClick(listGroup, () => this.draws.updateOnChangeTab());
    this.arts.initPanel(1);
    this.addStageEvent(netEvents, 'items', () => this.update());
  }

  protected override onShown() {
    this.arts.fitShelves();
    super.onShown();
  }

  protected override onHide() {
    super.onHide();
    this.draws.rest();
  }

  override onResize() {
    this.arts.fitShelves();
    super.onResize();
  }

  /** Draws what can be seen again; lists keep their order and their place. */
  override update() {
    const { c_tab } = this.panel;
    if (c_tab.page === 'kungfu') this.arts.onChangeKunfuType();
    else if (c_tab.page === 'get') this.draws.updateOnChangeTab();
    else this.schools.initPanel();
    this.updateHints();
  }

  /** The server has answered a draw from this group; another may have been chosen meanwhile. */
  showDrawn(groupId: number) {
    this.draws.choose(groupId);
    this.draws.updateOnChangeTab();
    this.draws.showGetedKungfu();
    this.updateHints();
  }

  updateHints() {
    const { comKungfuMainInfo: arts, btnKungfu, btnGet } = this.panel;
    const tabs = [arts.tabSword, arts.tabJueji, arts.tabNeigong, arts.tabShenfa, arts.tabTeshu];
    const waiting = typesOnPage.map((types) => hasArtToRaise(types));
    for (const [i, tab] of tabs.entries()) tab.c_hint.page = waiting[i] ? 'yes' : 'no';
    btnKungfu.c_hint.page = waiting.includes(true) ? 'yes' : 'no';
    const lock = DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.Kungfu_BtnToGet);
    btnGet.c_sysOpen.selectedIndex = lock ? 0 : 1;
    btnGet.c_hint.page = !lock && Config.Data.KungFuBannerGoupName.some(hasDraw) ? 'yes' : 'no';
  }

  /** The type of arts travels with the player from one page to the next. */
  private changePage() {
    const { c_tab, comGet } = this.panel;
    const { arts, draws, schools } = this;
    const lock = DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.Kungfu_BtnToGet);
    const cameFrom = (['school', 'kungfu', 'get'] as const)[c_tab.previousIndex];
    // Where he stands nothing has changed.
    if (lock && cameFrom === 'get') return;
    if (c_tab.page !== 'get') draws.rest();
    if (c_tab.page === 'school') schools.initPanel();
    else if (c_tab.page === 'kungfu')
      arts.initPanel(cameFrom === 'get' ? draws.curSelectKungfuType : arts.currentShowKungfuType);
    else if (lock) {
      toast(lock);
      c_tab.selectedIndex = c_tab.previousIndex;
    } else {
      comGet.c_state_to_idle();
      draws.initPanel(cameFrom === 'kungfu' ? arts.currentShowKungfuType : draws.curSelectKungfuType);
    }
  }

  /** While the book opens there is no other way to go. */
  private lock() {
    const { c_lockCtrl, comGet } = this.panel;
    c_lockCtrl.page = ({ idle: 'no', drawing: 'yes', reward: 'hidBtn' } as const)[comGet.c_state.page];
  }

  // Draws

  private isHeldUp(button: KitObject) {
    const { btnFree, btnAdGet, btnGetOne, btnGetTen } = this.panel.comGet;
    return isHeldUp(button, [btnFree, btnAdGet, btnGetOne, btnGetTen]);
  }

  private draw(button: KitObject, times: number, drawType: number, { id } = this.draws.group, useType = withTokens) {
    if (this.isHeldUp(button)) return;
    this.draws.announce = calls.luminaries?.watchDraw(id + 1, 30);
    ask(button, 'skillDraw', id, times, drawType, useType);
  }

  private drawPaid(button: KitObject, times: number) {
    const { group } = this.draws;
    if (this.isHeldUp(button)) return;
    payWith(group.spendItemId, times, (isBuying) =>
      this.draw(button, times, paid, group, isBuying ? buyMissing : withTokens),
    );
  }
}
