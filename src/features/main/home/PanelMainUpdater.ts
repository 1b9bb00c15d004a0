import { CnTools, calls, downwards, GameEvents, LongTools } from '../../../app';
import { Config, Const } from '../../../config';
import { boxCapacity, boxCount, DataItem, Datas, DatasTask } from '../../../data';
import { ease, stopTweens, tween } from '../../../engine';
import type { SkillDTO } from '../../../proto';
import { SpineData, shownPanel } from '../../../ui';
import type { UI_ComKungFuIcon } from '../../../ui/views/Common';
import type { UI_BarLeft, UI_PanelMain } from '../../../ui/views/Main';
import { playEffect } from '../../../widgets/spine/playEffect';
import { canBreakThrough } from './canBreakThrough';

/** The melt is hottest where it ends; its groove rises behind the anvil button. */
function moveFlare({ imgFlare, value, max, width }: UI_BarLeft) {
  const x = Math.min(value / max, 1) * width;
  const rise = (Math.min(x, width - x) - 208) * 0.475;
  imgFlare.setXY(x, 62 - Math.max(0, Math.min(rise, 38)));
  imgFlare.visible = value > 0 && value < max;
}

/** Brings the parts of the home screen up to date with the player state. */
export class PanelMainUpdater {
  /** What the bar of experience shows the way to. */
  private level = 0;

  constructor(readonly panel: UI_PanelMain) {}

  /** The seal of a martial art, or an empty place. @contract */
  static setKungfuIcon(icon: UI_ComKungFuIcon, skill?: SkillDTO | null) {
    if (skill) {
      icon.c_empty_to_no();
      icon.component.setData(skill.tplId!);
    } else {
      icon.c_empty_to_yes();
      icon.component.clearData();
    }
  }

  onShow() {
    GameEvents.onItemChange(Const.ItemId.peiYuanDan, this.updatePeiyuandanNum, this);
  }

  onHide() {
    GameEvents.offItemChange(Const.ItemId.peiYuanDan, this.updatePeiyuandanNum, this);
  }

  updatePeiyuandanNum() {
    this.panel.comTabs.btnDuanZao.tfNumber.text = DataItem.getItemCountStr(Const.ItemId.peiYuanDan);
  }

  /** In this order: the texts first, then what they lead to. */
  updateAll() {
    this.updateHead();
    this.updateName();
    this.updatePower();
    this.updateRealm();
    this.updateExpBar();
    this.updateTask();
    this.updateNGMJ();
    this.updateBox();
    this.updateForgeBtn();
    this.updateTupoBtn();
  }

  updateHead() {
    this.panel.comHead.component.setData(Datas.allData.skin, Datas.role.base.realmId);
  }

  updateName() {
    this.panel.comName.tfName.plainText = Datas.role.base.name ?? '';
  }

  updatePower() {
    this.panel.comPow.component.setPowNum(LongTools.toNumber(Datas.role.base.power));
  }

  updateRealm() {
    const { tfRealm, ldRealmIcon, tfLevel } = this.panel.comRankLevel;
    const { realmId, level } = Datas.role.base;
    const { name = '', icon = '' } = Config.getRealmTable(realmId) ?? {};
    tfRealm.text = downwards(name);
    ldRealmIcon.url = icon && `ui://Common/${icon}`;
    tfLevel.setVars(CnTools.getNumStr(level));
  }

  /** Experience flows into its groove; full, it glows until the next level. */
  updateExpBar(shown = Datas.role.base.exp, bar = shown) {
    const { barExp } = this.panel;
    const { level } = Datas.role.base;
    const { comFullAni } = barExp;
    const { Fx_ui_jinyantiao: effect } = SpineData.instance;
    this.updatePeiyuandanNum();
    const max = Config.getRoleExp(level)?.toNextNeed ?? shown;
    stopTweens(barExp);
    barExp.max = max;
    if (this.level !== level) barExp.value = this.level ? 0 : bar;
    this.level = level;
    barExp.tfShare.setVars(Math.floor((100 * Math.min(bar, max)) / (max || 1)));
    tween(barExp)
      .to(0.6, { value: bar }, ease.cubicOut)
      .start(() => moveFlare(barExp));

    if (bar >= max) {
      comFullAni.visible = true;
      playEffect(comFullAni, effect, 'start');
      this.updateTupoBtn();
    } else if (comFullAni.component.skeleton.animation !== 'shenji') comFullAni.visible = false;

    shownPanel('PanelTupo')?.updateExpBar();
  }

  /** The box fills with what the exercise brings. */
  updateBox() {
    const { comBox } = this.panel.comScene;
    const { comAni, tfNumber } = comBox;
    const count = boxCount();
    const isFull = count > 0 && count >= boxCapacity();
    comBox.c_max.page = isFull ? 'yes' : 'no';
    if (count > 0) {
      comBox.c_show_to_yes();
      tfNumber.setVars(CnTools.formatNum(count));
    } else comBox.c_show_to_no();
    const clip = count > 0 ? (isFull ? 'idle_full' : 'idle_notfull') : 'idle_empty';
    playEffect(comAni, SpineData.instance.Fx_ui_zhuangbeilou, clip, () =>
      comAni.component.addGObjectToPath('root/Fx_icon/zi', tfNumber),
    );
  }

  /** Gold when nothing stands before the next realm. */
  updateTupoBtn() {
    const { btnTupo } = this.panel.comRankLevel;
    const { realmTasks } = Datas.role;
    btnTupo.c_state.page = canBreakThrough() ? 'man' : 'meiman';
    btnTupo.c_hint.page = realmTasks.some(DatasTask.isClaimable) ? 'yes' : 'no';
  }

  updateTask() {
    this.panel.comTask.component.update();
  }

  /** The forge desk can become better. */
  updateForgeBtn() {
    this.panel.comForgeGear.c_LvUp.page = calls.forge?.canUpgrade() ? 'yes' : 'no';
  }

  /** The desk forges by itself. */
  startForgeGear() {
    const { comForgeGear } = this.panel;
    comForgeGear.c_state_to_yes();
    if (!comForgeGear.t0.playing) comForgeGear.t0.play(undefined, -1);
    this.updateForgeBtn();
  }

  stopForgeGear() {
    const { comForgeGear } = this.panel;
    comForgeGear.c_state_to_no();
    comForgeGear.t0.stop();
  }

  /** Whether the secret manual was bought. */
  updateNGMJ() {
    this.panel.c_neigong.page = Datas.allData.secretScriptureInfo?.IsPay ? 'yes' : 'no';
  }
}
