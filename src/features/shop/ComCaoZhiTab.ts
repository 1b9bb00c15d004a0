import { Datas, PayTools } from '../../data';
import { BaseComponent, PanelManager } from '../../ui';
import type { UI_ComCaoZhiTab } from '../../ui/views/Activity';

const tabs = {
  tabYuanBao: 'PanelActPayNormal',
  tabLiBao: 'PanelActPayChaoZhi',
  tabYueka: 'PanelActPayCardMonth',
  tabZhongShenKa: 'PanelActPayCardLife',
} as const;
type Tab = keyof typeof tabs;

/** The way between the four screens of the mall. One takes the place of the other, as if only the page had turned. */
export class ComCaoZhiTab extends BaseComponent<UI_ComCaoZhiTab> {
  constructor(ui: UI_ComCaoZhiTab) {
    super(ui);
    for (const tab of Object.keys(tabs) as Tab[]) ui[tab].on('click', () => this.turnTo(tabs[tab]));
  }

  private turnTo(key: (typeof tabs)[Tab]) {
    const now = PanelManager.getTargetPanel(this.ui)?.panelKey;
    if (now === key) return;
    PanelManager.withScreen(key as 'PanelActPayNormal', (screen) => {
      screen.show('false');
      for (const other of Object.values(tabs)) if (other !== key) PanelManager.disposePanelByKey(other);
    });
  }

  /** Marks the page at hand, and those on which something waits. */
  updateRed() {
    const { c_tab, tabYuanBao, tabLiBao, tabYueka, tabZhongShenKa } = this.ui;
    const marks = [
      [tabYuanBao, 'yuanBao', false],
      [tabLiBao, 'liBao', PayTools.hasRedChaoZhi || PayTools.hasRedZiXuan],
      [tabYueka, 'yueKa', Datas.isMonthVip && !Datas.isMonthCardRewardGeted],
      [tabZhongShenKa, 'zhongShenKa', Datas.isLifeVip && !Datas.isLifeCardRewardGeted],
    ] as const;
    for (const [tab, page, isWaiting] of marks) {
      tab.c_on.page = c_tab.page === page ? 'yes' : 'no';
      tab.c_hint.page = isWaiting ? 'yes' : 'no';
    }
  }
}
