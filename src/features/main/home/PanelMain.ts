import { calls, toast } from '../../../app';
import { Config } from '../../../config';
import { boxCount, DataGuide, Datas, hasNewHead, hasNewLook, hasNewTitle } from '../../../data';
import type { KitObject } from '../../../kit';
import { ask, GameServerSenderNew, NewServerMsgRunnerCtrl, netEvents } from '../../../net';
import { PlatformCommon } from '../../../platform';
import { ChatChannel, ProtoData } from '../../../proto';
import { BasePanel, type OpenMode, openPanel, type PanelKey, PanelManager, PanelNames, showHome } from '../../../ui';
import type { UI_PanelMain } from '../../../ui/views/Main';
import { openChat } from '../../../widgets/chat/openChat';
import { ComBottomTabs } from './ComBottomTabs';
import { leadTo } from './leadTo';
import { PanelMainAniBg } from './PanelMainAniBg';
import { PanelMainIns } from './PanelMainIns';
import { PanelMainRole } from './PanelMainRole';
import { PanelMainUpdater } from './PanelMainUpdater';

interface Entry {
  key: PanelKey;
  /** Why it is locked is told by the opening rule of this feature; entries without one are never locked. */
  feature?: keyof typeof Config.Data.ConstSysOpenId;
  /** For more than the bare screen. */
  open?: () => void;
}

/** What the entries on both sides open. */
const entries = {
  btnBag: { key: PanelNames.PanelBag, feature: 'ZhuJieMian_BB' },
  btnGongFa: {
    key: PanelNames.PanelKungfu,
    feature: 'ZhuJieMian_GF',
    open: () => openPanel('PanelKungfu', (panel) => panel.setChooseChooseTab(1)),
  },
  btnCuZhi: { key: PanelNames.PanelCuZhiMain, feature: 'ZhuJieMian_CuZhi' },
  btnFriends: { key: PanelNames.PanelFriends, feature: 'ZhuJieMian_XiaLv' },
  btnJingmai: { key: PanelNames.PanelMeridiansNew, feature: 'ZhuJieMian_JingMai' },
  btnMailEnter: { key: PanelNames.PanelMail, feature: 'ZhuJieMian_YX' },
  btnShop: {
    key: PanelNames.PanelExchangeShop,
    feature: 'ZhuJieMian_PTDP',
    open: () => openPanel('PanelExchangeShop', (panel) => panel.setShopItemType(1)),
  },
  btnLevel: { key: PanelNames.PanelLevel },
} satisfies Partial<Record<keyof UI_PanelMain, Entry>>;

/** Home, at the forge: below all other screens for as long as somebody plays. */
export class PanelMain extends BasePanel<UI_PanelMain> {
  constructor(mode?: OpenMode) {
    super(mode);
    const { panel } = this;
    PanelMainIns.updater = new PanelMainUpdater(panel);
    PanelMainIns.role = new PanelMainRole(panel);
    PanelMainIns.aniBg = new PanelMainAniBg(panel.comScene.aniBg.component);
  }

  /** Home comes back whole, however it was left. */
  static override show(mode?: OpenMode) {
    const home = super.show<PanelMain>(mode);
    showHome(true);
    return home;
  }

  /** How many of the scene and the smith are there: the login waits for both. */
  get loadedAnis() {
    return Number(!!PanelMainIns.role?.loaded) + Number(!!PanelMainIns.aniBg?.loaded);
  }

  protected override onInit() {
    super.onInit();
    const { panel } = this;
    const { comRankLevel, comNum, comDiamond, comScene, comTask } = panel;
    for (const [name, entry] of Object.entries(entries) as [keyof typeof entries, Entry][])
      this.addStageClick(panel[name], () => this.enter(name, entry));

    this.addStageClick(comTask, ({ initiator }) => this.pursueTask(initiator));
    this.addStageClick(comRankLevel.btnTupo, () => {
      if (Datas.role.base.level >= 1) openPanel('PanelTupo');
      else if (comRankLevel.btnTupo.c_state_is_man) ask(comRankLevel.btnTupo, 'realmUp');
    });
    this.addStageClick(comRankLevel.btnJi, () => ask(comRankLevel.btnJi, 'getUserInfo', Datas.role.base.id));
    this.addStageClick(panel.comPow, () => ask(panel.comPow, 'tempProp', Datas.role.base.id));
    this.addStageClick(panel.comHead, () => openPanel('PanelSetting'));
    this.addStageClick(panel.comName, () => openPanel('PanelChangeName'));
    this.addStageClick(comScene.comBox, () => {
      if (boxCount() > 0) ask(comScene.comBox, 'receiveExerciseAward');
      else toast('箱中空空，练功自有所得');
    });
    this.addStageClick(panel.comChatEnter, () => openChat(panel.comChatEnter));
    // Whoever is met on the way can be seen at once.
    this.addStageClick(panel.btnQiYu, () => openPanel('PanelQiYu'));
    this.addStageClick(panel.btnNeigongMiDian, () => openPanel('PanelActNeiGongMiDian'));
    this.addStageClick(comNum.btnAdd, () => calls.shop?.buyGoods(Config.Data.ConstShopId.YanWuLing));
    if (PlatformCommon.needHidePayEntry) comDiamond.c_state_to_no();
    else this.addStageClick(comDiamond.btnAdd, () => openPanel('PanelActPayNormal'));
    this.addStageClick(panel.btnGm, () => openPanel('PanelGm'));
    this.updateRedPoint_head();
  }

  protected override onShown() {
    super.onShown();
    NewServerMsgRunnerCtrl.trig('heart');
    this.panel.btnGm.visible = Datas.isDeveloper && PanelManager.knows(PanelNames.PanelGm);
    PanelMainIns.updater?.onShow();
  }

  protected override onHide() {
    super.onHide();
    PanelMainIns.updater?.onHide();
  }

  protected override onDestroy() {
    super.onDestroy();
    PanelMainIns.role?.leave();
    Object.assign(PanelMainIns, { role: undefined, updater: undefined, aniBg: undefined });
  }

  /** It was hidden behind another screen, and can be seen again. */
  comeBack() {
    ComBottomTabs.nowShowPageKey = PanelNames.PanelMain;
    // The change of power that was being shown is old by now.
    this.panel.comPow.c_show_to_value();
    PanelMainIns.aniBg?.playRandomAni();
    PanelMainIns.updater?.updateTask();
    calls.guide?.on('pageOpenElseWay', PanelNames.PanelMain);
  }

  /** The scene and the smith go on. */
  override lookAgain() {
    PanelMainIns.updater?.updateAll();
  }

  override update() {
    const { role, updater, aniBg } = PanelMainIns;
    askForNews();
    role?.updateRole();
    aniBg?.update();
    updater?.updateAll();
    netEvents.emit('activities');
  }

  /** Hands the task of the main line in, or leads to where it is done. */
  private pursueTask(touched: KitObject) {
    const { comTask } = this.panel;
    const { component: task, list } = comTask;
    if (task.completed) ask(comTask, 'mainTaskCommit');
    // Rewards only tell what they are.
    else if (touched.parent !== list && !calls.guide?.on('mainTaskBtn')) leadTo(Datas.role.mainTask?.taskId ?? 0);
  }

  private enter(name: keyof typeof entries, { key, feature, open }: Entry) {
    if (!this.panel[name].c_sysOpen.selectedIndex) {
      const reason = feature && DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId[feature]);
      if (reason) toast(reason);
      // The lock of a feature that has opened meanwhile may be stale.
      if (reason !== '') return;
    }
    if (open) open();
    else openPanel(key);
  }

  /** There are adventures, or there are none. */
  updateQiyuEnterBtn() {
    this.panel.btnQiYu.visible = !!Datas.allData.adventureEventTask;
  }

  // The head

  updateHeadRectData() {
    PanelMainIns.updater?.updateHead();
  }

  updateRedPoint_head() {
    this.panel.comHead.c_hint.page = hasNewTitle() || hasNewLook() || hasNewHead() ? 'yes' : 'no';
  }
}

/** What the marks and previews of the home screen are drawn from. */
function askForNews() {
  const { ConstSysOpenId } = Config.Data;
  const { gang, role } = Datas.allData.gangdata;
  const isOpen = (feature: number) => !DataGuide.getSysOpenInfo(feature);
  if (gang && ['GT_Master', 'GT_Assistant'].includes(role?.type ?? '')) GameServerSenderNew.gangAskList();
  GameServerSenderNew.chatList(ChatChannel.WorldChat);
  GameServerSenderNew.chatList(ChatChannel.UnionChat);
  if (isOpen(ConstSysOpenId.ShiJing_YingXL)) GameServerSenderNew.heroTargets(true);
  if (!ProtoData.instance.swordInfo && isOpen(ConstSysOpenId.JiangHu_Ljf)) GameServerSenderNew.swordInfo();
}
