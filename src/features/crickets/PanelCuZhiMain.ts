/*
 * Runs the cricket screen, whose tab controller picks one of three sub-views. Update redraws the
 * sub-view of the open page and then the dots on the tab buttons, which are read afresh from
 * DataCuZhi each time. Tab changes and item news lead to update, while the lock and unlock
 * commands come in through GameCmd and are taken off again when the screen is destroyed.
 */
import { App, GameCmd } from '../../app';
import { DataCuZhi, Datas } from '../../data';
import { netEvents } from '../../net';
import type { GamerCricketDrawS2C } from '../../proto';
import { BasePanel, openPanel } from '../../ui';
import type { UI_PanelCuZhiMain } from '../../ui/views/CuZhi';
import { forgetPictures } from '../../widgets/forgetPictures';

/** At home with the crickets: their bonds, the collection, and the search for new ones. */
export class PanelCuZhiMain extends BasePanel<UI_PanelCuZhiMain> {
  protected override readonly coversHome = true;
  /** Whoever has opened the screen wants the search. */
  private opensSearch = false;

  protected override onInit() {
    const { panel } = this;
    this.addStageClick(panel.btnBack, () => PanelCuZhiMain.dispose());
    this.addStageClick(panel.btnInfo, () =>
      openPanel('PanelRolePropertyInfo', (info) => info.setData(DataCuZhi.bonuses(Datas.allData))),
    );
    this.addStageChanged(panel.c_tab, () => this.update());
    this.addStageClick(panel.btnSchool, () => panel.c_tab_to_school());
    this.addStageClick(panel.btnGet, () => panel.c_tab_to_get());
    this.addStageClick(panel.btnCuZhiList, () => {
      // A tap on the collection button while that tab is already open leads to the tile with the
      // dot instead of switching.
      if (panel.c_tab_is_cuzhi) panel.comCuZhi.component.flyToRedPoint();
      else panel.c_tab_to_cuzhi();
    });
    GameCmd.on(GameCmd.cmd_lockPanelCuZhiCtrl, this.lock, this);
    GameCmd.on(GameCmd.cmd_unlockPanelCuZhiCtrl, this.unlock, this);
    this.addStageEvent(netEvents, 'heard', () => this.updateRedPonit());
    this.addStageEvent(netEvents, 'items', () => this.update());
  }

  /** Keeps the player on the open tab. */
  private lock() {
    this.panel.c_lockCtrl_to_yes();
  }

  private unlock() {
    this.panel.comCuZhiGet.component.rest();
  }

  setToCuZhiGet() {
    this.opensSearch = true;
    this.panel.c_tab_to_get();
  }

  protected override onShown() {
    this.panel.c_lockCtrl_to_no();
    // The tab that setToCuZhiGet has picked is left alone once. Clearing the flag afterwards makes
    // the next showing start on the collection again.
    if (!this.opensSearch) this.panel.c_tab_to_cuzhi();
    this.opensSearch = false;
    super.onShown();
  }

  protected override onDestroy() {
    super.onDestroy();
    GameCmd.off(GameCmd.cmd_lockPanelCuZhiCtrl, this.lock, this);
    GameCmd.off(GameCmd.cmd_unlockPanelCuZhiCtrl, this.unlock, this);
    // The slash at the end keeps folders out whose names merely begin with the same letters.
    const folder = `${App.resBasePath}/cuzhi/`;
    forgetPictures((address) => address.startsWith(folder));
  }

  override update() {
    const { c_tab, comCuZhiSchool: school, comCuZhi: cuzhi, comCuZhiGet: get } = this.panel;
    // The keys must match the page names of c_tab: page 'get' finds comCuZhiGet. A page without an
    // entry here would fail on component.
    ({ school, cuzhi, get })[c_tab.page].component.updateView();
    this.updateRedPonit();
  }

  updateRedPonit() {
    const { btnGet, btnCuZhiList, btnSchool } = this.panel;
    btnGet.c_hint.page = DataCuZhi.hasRedPointCuZhi_Draw ? 'yes' : 'no';
    btnCuZhiList.c_hint.page = DataCuZhi.hasRedPointCuZhi_InfoList ? 'yes' : 'no';
    btnSchool.c_hint.page = DataCuZhi.hasRedPointCuZhi_School ? 'yes' : 'no';
  }

  /** A search has found something. */
  getCuZhi_CallBack(found: GamerCricketDrawS2C) {
    const { panel } = this;
    panel.c_tab_to_get();
    const { component } = panel.comCuZhiGet;
    component.updateView();
    component.showGetedCuZhi(found);
    this.updateRedPonit();
  }
}
