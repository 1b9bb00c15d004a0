import { App, CnTools, calls, downwards, GameEvents, LongTools, SoundPlayer, toast } from '../../app';
import { Config } from '../../config';
import { DataArmor, DataEquip, DataGuide, DataItem, DataRefine, Datas } from '../../data';
import { ease, log, stopTweens, timer, tween } from '../../engine';
import { root } from '../../kit';
import { PlatformCommon } from '../../platform';
import type { EquipDTO, Int64 } from '../../proto';
import { BasePanel, ObjPool, openPanel, PanelEvents, SpineData, SpineResLoad } from '../../ui';
import { UI_ComEquipIcon, UI_ComSpineFrame } from '../../ui/views/Common';
import type { UI_ComEquip2, UI_PanelForgeEquip } from '../../ui/views/Main';
import { playEffect } from '../../widgets/spine/playEffect';
import { playEntry } from '../../widgets/spine/playEntry';
import { ForgeHandler } from './auto/ForgeHandler';
import { ForgeHandlerData } from './auto/ForgeHandlerData';
import { ComCoinFlyIcon } from './ComCoinFlyIcon';
import { rememberOpened } from './openedBoxes';

/** After a box has opened the player sees what is in it, in ms. */
const look = 300;
/** In seconds. */
const flight = 0.2;
const blink = 0.1;

/** The forge: what the player wears, what waits on the bench, and the furnace. Here he sees all that becomes of a piece. */
export class PanelForgeEquip extends BasePanel<UI_PanelForgeEquip> {
  /** The places of the parts 1 to 12. */
  comEquips!: UI_ComEquip2[];
  /** What waits on the bench, in its order. */
  tobeCtrlEquips: EquipDTO[] = [];
  /** The next showing begins with the stones. */
  goStoneTabOnce = false;
  private readonly coinOutAniList = new ObjPool(UI_ComSpineFrame.createInstance);
  private flyEquipIcon?: UI_ComEquipIcon;
  /** The place that it flies to changes when it arrives. */
  private awaiting?: UI_ComEquip2;
  /** Brings the piece that flies into its place. */
  private arrive = () => {};
  /** What follows the animations under way; at once when the player leaves. */
  private readonly endings = new Set<() => void>();

  protected override onInit() {
    const { panel } = this;
    const { comNeiJia } = panel;
    this.comEquips = panel.comEquipContainer.g_equip.getIncludeList() as UI_ComEquip2[];
    panel.comAniBoxOpen.visible = panel.comIconOpenEquip.visible = false;
    this.comEquips.forEach((place, i) => {
      this.addStageClick(place, () => DataEquip.getEquipByPart(i + 1) || toast('此处还空着，开炉打一件来穿'));
    });
    this.addStageClick(panel.btnHit, () => this.startOrStop());
    this.addStageClick(comNeiJia, () => {
      if (!comNeiJia.c_sysOpen.selectedIndex)
        return toast(DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.DuanZao_NeiJ));
      PanelEvents.onPanelClose('PanelNeijia', this.udpateNeiJia, this, true);
      openPanel('PanelNeijia');
    });
    this.addStageClick(panel.comDuanZaoTai, () => openPanel('PanelForgeDesk'));
    this.addStageClick(panel.btnAdd, () => openPanel('PanelEquipPosBuy'));
    this.addStageClick(panel.btnPropertyXiang, () => openPanel('PanelAttributeStone'));
    this.addStageClick(panel.btnJingLian, () => openPanel('PanelJingLianMain'));
    if (PlatformCommon.needHidePayEntry) panel.comDiamond.c_state_to_no();
    else this.addStageClick(panel.comDiamond.btnAdd, () => openPanel('PanelActPayNormal'));
  }

  private startOrStop() {
    if (!ForgeHandlerData.instance.itvForgeId) return openPanel('PanelAutoForge');
    log.info('锻造停止：主动点击停止');
    ForgeHandler.runStopAutoForge();
  }

  protected override onShown() {
    const { panel } = this;
    const { Fx_ui_duanzao_datie, Fx_ui_duanzao_chilunS, Fx_ui_tongqianfenjie, Fx_ui_zhuangbeidakai } =
      SpineData.instance;
    GameEvents.onItemChange(Config.Data.ConstItemId.MuTan, this.updateMuTanNum, this);
    if (!panel.comDuanZaoTai.comAni.component.loaded)
      playEffect(panel.comDuanZaoTai.comAni, Fx_ui_duanzao_datie, 'idle');
    if (!panel.btnHit.comAni.comAni.component.loaded)
      playEntry(panel.btnHit.comAni.comAni, Fx_ui_duanzao_chilunS, 'idle');
    panel.c_tab.page = this.goStoneTabOnce ? 'stone' : 'equip';
    this.goStoneTabOnce = false;
    super.onShown();
    this.updateMuTanNum();
    // So that the first coins and the first box do not have to wait.
    for (const effect of [Fx_ui_tongqianfenjie, Fx_ui_zhuangbeidakai]) SpineResLoad.loadBySpineData(effect);
    panel.btnJingLian.visible = !DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.zhuangBeiJingLian);
  }

  protected override onHide() {
    super.onHide();
    GameEvents.offItemChange(Config.Data.ConstItemId.MuTan, this.updateMuTanNum, this);
    for (const end of [...this.endings]) end();
    for (const place of this.comEquips) {
      stopTweens(place);
      place.alpha = 1;
    }
  }

  // What is seen

  override update() {
    const { panel } = this;
    this.comEquips.forEach((place, i) => {
      if (place !== this.awaiting) place.component.setData(DataEquip.getEquipByPart(i + 1));
    });
    this.tobeCtrlEquips = DataEquip.waiting;
    panel.comEquipStoreBar.component.update();
    this.updateExpAndProp();
    this.udpateNeiJia();
    this.updateRedPoints();
    this.updateStoreEquipNum();
    if (ForgeHandlerData.instance.itvForgeId) this.startForge();
    else this.stopForge();
  }

  override lookAgain() {
    super.lookAgain();
    this.updateMuTanNum();
  }

  /** How near the player's level is to the next forge level. */
  updateExpAndProp() {
    const { barExp } = this.panel;
    const { level } = Datas.role.base;
    const { level: forgeLevel } = Datas.role.forging;
    const before = Config.getForgeLevel(forgeLevel - 1)?.levelLimit ?? 0;
    const next = Config.getForgeLevel(forgeLevel)?.levelLimit;
    // After the last level it stays full.
    Object.assign(barExp, next ? { max: next - before, value: Math.max(level - before, 0) } : { max: 1, value: 1 });
    barExp.tfTitle.text = next ? `${Math.min(level, next)}/${next}` : '已登顶';
    barExp.comFullAni.visible = !!next && barExp.value >= barExp.max;
    if (barExp.comFullAni.visible) playEffect(barExp.comFullAni, SpineData.instance.Fx_ui_duanzaotaitiao, 'start');
  }

  updateStoreEquipNum() {
    const { tfPosInfo, tfMax } = this.panel;
    tfPosInfo.text = downwards(CnTools.getNumStr(DataEquip.waiting.length));
    tfMax.text = downwards(CnTools.getNumStr(DataEquip.equipBagPosNum));
  }

  udpateNeiJia() {
    const { bigIcon } = Config.getArmor(DataArmor.now.tplId) ?? Config.Data.Armor[0];
    this.panel.comNeiJia.ldIcon.url = App.getResArmorIcon(bigIcon);
  }

  updateMuTanNum() {
    this.panel.comMuTanNum.tfNum.text = DataItem.getItemCountStr(Config.Data.ConstItemId.MuTan);
  }

  /** What can be made better. */
  updateRedPoints() {
    const { comDuanZaoTai, comNeiJia, btnJingLian } = this.panel;
    comDuanZaoTai.c_hint.page = DataEquip.canForgeUpgrade() ? 'yes' : 'no';
    comNeiJia.c_hint.page = DataArmor.hasWork ? 'yes' : 'no';
    btnJingLian.c_hint.page = DataRefine.hasWork ? 'yes' : 'no';
  }

  startForge() {
    const { c_state, comAni } = this.panel.btnHit;
    if (c_state.page === 'forge') return;
    c_state.page = 'forge';
    playEffect(comAni.comAni, SpineData.instance.Fx_ui_duanzao_chilunS, 'start');
  }

  stopForge() {
    const { c_state, comAni } = this.panel.btnHit;
    if (c_state.page === 'idle') return;
    c_state.page = 'idle';
    playEntry(comAni.comAni, SpineData.instance.Fx_ui_duanzao_chilunS, 'idle');
  }

  /** @contract */
  onGuideEnd() {}

  // What happens to a piece

  /** What has to follow an animation follows once: at its end, or when the player leaves before. */
  private ending(follow: () => void) {
    const end = () => {
      if (this.endings.delete(end)) follow();
    };
    this.endings.add(end);
    return end;
  }

  /** The steel heats, the hammer falls, and new pieces lie on the bench. The blow is heard with its sparks. */
  playAniAndUpdate() {
    playEntry(this.panel.comDuanZaoTai.comAni, SpineData.instance.Fx_ui_duanzao_datie, 'start', undefined, 1.5);
    const strike = this.ending(() => this.update());
    timer.once(Config.Data.ConstServer.forgeBaseParams[0] / 2, strike);
  }

  /** The box of a new piece opens, the first time that the player sees it. */
  showOpenBoxAniAndUpdate(piece: EquipDTO, done: () => void) {
    const { comAniBoxOpen, comEquipStoreBar } = this.panel;
    this.update();
    const icon = comEquipStoreBar.component.iconOf(piece);
    if (!icon || icon.c_box.page === 'no') return done();
    const end = this.ending(() => {
      comAniBoxOpen.visible = false;
      icon.c_box.page = icon.c_hint.page = 'no';
      rememberOpened(piece);
      done();
    });
    const { Fx_ui_zhuangbeidakai } = SpineData.instance;
    const [row = Config.Data.EquipQualityTable[0]] = Config.getEquipQualityTable_level(piece.rank ?? 1);
    const clips = [...row.openAniSetNew];
    comAniBoxOpen.setXY(this.getEquipStoreBarIconOnPanelPosX(icon), this.getEquipStoreBarIconOnPanelPosY(icon));
    comAniBoxOpen.visible = true;
    const next = () => {
      if (!this.onStage) return;
      const [clip, timeScale] = clips.shift() ?? [];
      if (!clip) {
        icon.c_box.page = icon.c_hint.page = 'no';
        timer.once(look, end);
        return;
      }
      // The light bursts at the beginning of each clip.
      SoundPlayer.inst.playOneShot(App.getSoundPath('duanzaokaixiang.mp3'));
      playEntry(comAniBoxOpen, Fx_ui_zhuangbeidakai, `lv${clip}`, next, timeScale);
    };
    next();
  }

  /** Where an icon of the bench is seen: its middle. */
  getEquipStoreBarIconOnPanelPosX(icon: UI_ComEquipIcon) {
    return this.panel.toLocal(icon.toGlobal({ x: icon.width / 2, y: 0 })).x;
  }
  getEquipStoreBarIconOnPanelPosY(icon: UI_ComEquipIcon) {
    return this.panel.toLocal(icon.toGlobal({ x: 0, y: icon.height / 2 })).y;
  }

  /** Sold pieces turn into coins, which fly into the purse. Who has sold them himself waits for that. */
  showSellAndUpdate(ids: readonly Int64[], done: () => void, isByPlayer = true) {
    const { comCoin, comEquipStoreBar } = this.panel;
    const bar = comEquipStoreBar.component;
    const icons = bar.equipNowShowEquipIconList.filter(
      ({ component, visible }) => visible && ids.some((id) => LongTools.equals(id, component.equipData?.id)),
    );
    if (!icons.length) {
      log.info('没有出售的装备 , 直接完成');
      this.update();
      return done();
    }
    const locks = isByPlayer && !calls.guide?.isStrict();
    if (locks) root.lockClick(3);
    comCoin.component.lockUpdate();
    const landed = this.ending(() => comCoin.component.unlockUpdateByAni());
    const end = this.ending(() => {
      if (locks) root.unlockClick();
      done();
    });
    icons.forEach((icon, i) => {
      const x = this.getEquipStoreBarIconOnPanelPosX(icon);
      const y = this.getEquipStoreBarIconOnPanelPosY(icon);
      this.playCoinOutAni(x, y, () => {
        // The player may have left the game meanwhile.
        if (this.isDisposed) return;
        ComCoinFlyIcon.show({ x, y }, { x: comCoin.x, y: comCoin.y }, i ? undefined : landed);
        if (!i) bar.update(true, end);
      });
    });
    this.tobeCtrlEquips = DataEquip.waiting;
    bar.updateHide();
  }

  /** Coins burst out of what lay there. */
  playCoinOutAni(x: number, y: number, done: () => void) {
    const burst = this.coinOutAniList.create();
    this.panel.addChild(burst);
    burst.setXY(x, y);
    playEntry(burst, SpineData.instance.Fx_ui_tongqianfenjie, 'start', () => {
      burst.removeFromParent();
      this.coinOutAniList.recover(burst);
      done();
    });
  }

  /** The new piece flies into its place; what it replaces is sold. */
  sellAndEquipUpdate(_sold: Int64 | undefined, worn: EquipDTO, done: () => void) {
    this.wear(worn);
    this.showSellAndUpdate([worn.id!], done);
  }

  /** A piece leaves the bench for its place on the rack. */
  wear(worn: EquipDTO) {
    const { panel } = this;
    const icon = panel.comEquipStoreBar.component.iconOf(worn);
    const place = this.comEquips[(Config.getEquip(worn.tplId ?? 0)?.part ?? 0) - 1];
    if (!icon || !place) return log.info('替换装备,未找到穿戴的装备图标');
    this.arrive();
    this.flyEquipIcon ??= UI_ComEquipIcon.createInstance();
    const flying = this.flyEquipIcon;
    for (const child of flying.children) child.alpha = child === flying.ldIcon ? 1 : 0;
    flying.component.setData(worn);
    panel.addChild(flying);
    const from = { x: this.getEquipStoreBarIconOnPanelPosX(icon), y: this.getEquipStoreBarIconOnPanelPosY(icon) };
    const to = panel.toLocal(place.toGlobal({ x: place.width / 2, y: place.height / 2 }));
    flying.setXY(from.x - flying.width / 2, from.y - flying.height / 2);
    this.awaiting = place;
    this.arrive = this.ending(() => {
      stopTweens(flying);
      flying.removeFromParent();
      this.awaiting = undefined;
      place.component.setData(worn);
      tween(place).to(blink, { alpha: 1 }).start();
    });
    tween(flying)
      .to(flight, { x: to.x - flying.width / 2, y: to.y - flying.height / 2 }, ease.quadInOut)
      .start();
    tween(place)
      .wait(flight)
      .to(blink, { alpha: 0 })
      .call(() => this.arrive())
      .start();
  }
}
