import { toast } from '../../../app';
import { DataGuide, Datas } from '../../../data';
import { ask, GameServerSenderNew, netEvents } from '../../../net';
import {
  BaseComponent,
  type BasePanel,
  madePanel,
  openPanel,
  type PanelKey,
  PanelManager,
  PanelNames,
  SpineData,
  showHome,
} from '../../../ui';
import type { UI_ComBottomTabs } from '../../../ui/views/Main';
import { playEffect } from '../../../widgets/spine/playEffect';
import { PanelMainIns } from './PanelMainIns';

/** The screens behind the tabs; each holds a bench of its own. */
const tabs = {
  btnGroup: ['gang', PanelNames.PanelGang],
  btnForge: ['forge', PanelNames.PanelForgeEquip],
  btnMain: ['main', PanelNames.PanelMain],
  btnBiwu: ['biwu', PanelNames.PanelShiJing],
  btnJianghulu: ['jiagnhulu', PanelNames.PanelJiangHu],
} as const;
type Tab = keyof typeof tabs;
const names = Object.keys(tabs) as Tab[];

type Screen = BasePanel & { panel: { comTabs?: UI_ComBottomTabs } };

/** The bench at the foot of the five home screens, which leads from one to the other. */
export class ComBottomTabs extends BaseComponent<UI_ComBottomTabs> {
  /** Chosen last, on whichever bench. */
  static nowShowPageKey: string = PanelNames.PanelMain;

  constructor(ui: UI_ComBottomTabs) {
    super(ui);
    for (const tab of names) ui[tab].on('click', () => this.choose(tab));
  }

  private choose(tab: Tab) {
    const { ui } = this;
    const [page] = tabs[tab];
    if (ui.c_inPage.page === page) return;
    if (tab === 'btnMain') return this.goHome();
    const button = ui[tab];
    if (!button.c_sysOpen.selectedIndex) return toast(DataGuide.getSysOpenInfo(button.data));
    // Without a guild there is only the list of guilds, which comes with the reply.
    if (tab === 'btnGroup' && !Datas.allData.gangdata.gang) return ask(button, 'gangList');
    this.open(tab);
  }

  /** In place of the screen that is there now. */
  open(tab: Exclude<Tab, 'btnMain'>) {
    const [, key] = tabs[tab];
    openPanel(key, (panel) => {
      this.hideAll(key);
      this.onPanelChange(panel);
      ComBottomTabs.nowShowPageKey = key;
      if (tab === 'btnGroup') GameServerSenderNew.gangPowerData();
    });
  }

  goHome() {
    this.hideAll();
    const home = madePanel('PanelMain');
    if (!home) return;
    showHome(true);
    this.onPanelChange(home);
    netEvents.emit('activities');
  }

  /** Leaves all five, or all but one. The home screen stays on stage, unseen, because the smith works on. */
  hideAll(except?: PanelKey) {
    showHome(false);
    for (const key of [PanelNames.PanelShiJing, PanelNames.PanelForgeEquip, PanelNames.PanelGang])
      if (key !== except) PanelManager.hidePanelByKey(key);
    if (except !== PanelNames.PanelJiangHu) PanelManager.disposePanelByKey(PanelNames.PanelJiangHu);
  }

  /** The bench of the home screen knows all marks; the others take them from it. */
  onPanelChange(shown: BasePanel) {
    const home = madePanel('PanelMain');
    const bench = (shown as Screen).panel.comTabs;
    if (shown !== home && bench && home?.panel.comTabs) copyMarks(home.panel.comTabs, bench);
    if (this.panel === home && shown !== home) PanelMainIns.aniBg?.stopAni();
  }

  /** New pieces wait: their mark shines. */
  sureHasEquipAni() {
    playEffect(this.ui.btnEquip.comAni, SpineData.instance.Fx_ui_xinzhuangbeitishi, 'idle');
  }
}

function copyMarks(from: UI_ComBottomTabs, to: UI_ComBottomTabs) {
  for (const tab of names) to[tab].c_hint.page = from[tab].c_hint.page;
  to.c_Equip.page = from.c_Equip.page;
  to.c_max.page = from.c_max.page;
  if (to.c_Equip_is_yes) to.component.sureHasEquipAni();
}
