import { App, CnTools, toast } from '../../app';
import { Config, type KungFuRow } from '../../config';
import { ConfigTools, DataItem, Datas, DatasExtKungfu, GameSeting } from '../../data';
import { ease, log, stopTweens, tween } from '../../engine';
import { endWorkIn } from '../../kit';
import { ask, netEvents } from '../../net';
import { Dialog } from '../../ui';
import type { UI_ComMultl_L, UI_ComMultl_R, UI_PanelKungFuWindows } from '../../ui/views/Main';
import { ComTipsCtrl, PanelAlert } from '../../widgets/dialogs';
import { ListRenderKungfuInfo, plainEffect } from '../../widgets/kungfu/ListRenderKungfuInfo';
import { PanelKungfuMainInfoUpdater } from './PanelKungfuMainInfoUpdater';
import { showBook } from './showBook';
import { canDemo, showDemo } from './showDemo';

type Step = UI_ComMultl_L | UI_ComMultl_R;

/** The mountain: how high it is at least, how far its steps lie apart, and what stays free at its top. */
const [leastHeight, leastStride, summit] = [1126, 128, 130];

const universalPages = [4020440, 4020450, 4020460, 4020470, 4020480];
const questions = [
  'studyUse1WztsTips',
  'studyUse2WztsTips',
  'studyUse3WztsTips',
  'studyUse4WztsTips',
  'studyUse5WztsTips',
] as const;

/** An art grows here: in levels with insight, and in ranks with its pages. */
export class PanelKungFuWindows extends Dialog<UI_PanelKungFuWindows> {
  kungfuId = 0;
  /** The first is the lowest. */
  private steps: Step[] = [];
  /** Where the clouds of each hang before they give way. */
  private cloudsOf = new Map<Step, [left: number, right: number]>();

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    const { comMultl, comShow, c_tab, btnLevel, btnMultl, checkQuickLevelUp, btnLeft, btnLeft1 } = body;
    this.steps = (comMultl.g_mult.getIncludeList() as Step[]).sort((a, b) => b.y - a.y);
    for (const step of this.steps) this.cloudsOf.set(step, [step.imgCloud_L.x, step.imgCloud_R.x]);
    comMultl.ldDown.url = App.getBgPath('Multl_down');
    comMultl.ldTop.url = App.getBgPath('Multl_top');
    this.addStageChanged(c_tab, () => this.kungfuId && this.update());
    this.addStageClick(btnLevel, () => this.levelUp());
    this.addStageClick(btnMultl, () => this.rankUp());
    this.addStageClick(checkQuickLevelUp, () => {
      GameSeting.kungfuAutoLevelUp = checkQuickLevelUp.selected;
    });
    this.addStageClick(comShow, () => {
      if (comShow.c_demo_is_yes) showDemo(this.kungfuId);
    });
    this.addStageClick(btnLeft, () => this.turn(-1));
    this.addStageClick(btnLeft1, () => this.turn(1));
    this.addStageEvent(netEvents, 'items', () => this.updateHints());
  }

  setKungfu(id: number) {
    if (id !== this.kungfuId) endWorkIn(this.panel);
    this.kungfuId = id;
  }

  /** `reached`: the rank that this art has just risen to. */
  override update(reached = 0) {
    const art = Config.getKungFu(this.kungfuId);
    if (!art) return;
    const { body } = this.panel;
    const hasLevels = art.type < 5;
    body.btnTabLevelUp.enabled = hasLevels;
    if (!hasLevels) body.c_tab_to_Multl();
    body.tfName.text = art.name;
    const { arts, place } = this.list;
    // An art that is not among them leads to the first.
    body.btnLeft.visible = place !== 0;
    body.btnLeft1.visible = place !== arts.length - 1;
    if (body.c_tab_is_lvup) this.updateOnLevelUp();
    else this.updateOnMultlUp(reached);
  }

  /** The arts that the list behind shows, and where in it this one stands. */
  private get list() {
    const arts = PanelKungfuMainInfoUpdater.instance?.showKungfuList ?? [];
    return { arts, place: arts.findIndex(({ id }) => id === this.kungfuId) };
  }

  private turn(by: number) {
    const { arts, place } = this.list;
    this.setKungfu(arts[place + by]?.id ?? this.kungfuId);
    this.update();
  }

  // Levels

  updateOnLevelUp() {
    const { kungfuId: id } = this;
    const { body } = this.panel;
    const { comShow } = body;
    const art = Config.getKungFu(id)!;
    const { learned, level, multiLevel } = DatasExtKungfu.getKungfuInfoById(id);
    const cap = DatasExtKungfu.getKungfuLevelLimit(id);
    showBook(comShow, art);
    comShow.c_demo.page = canDemo(art) ? 'yes' : 'no';
    body.tfRankLevel.visible = learned;
    body.tfRankLevel.setVars(CnTools.getNumStr(multiLevel), level);
    const realm = Config.getRealmTable(Datas.role.base.realmId)?.name ?? '';
    const howToLearn = DatasExtKungfu.isKungfuCanRankUp(id) ? '残章已齐，到「进阶」修习' : '集齐残章，方可修习';
    body.tfCap.text = learned ? `${realm}境可练到${cap}级` : howToLearn;
    body.btnLevel.enabled = learned;
    body.comLevelUpNeed.component.setData(Config.Data.ConstItemId.YueLi, DatasExtKungfu.getKungfuLevelUpNeedYl(id));
    body.checkQuickLevelUp.selected = GameSeting.kungfuAutoLevelUp;
    body.c_LevelMax.page = DatasExtKungfu.isKungfuMaxLevel(id) ? 'yes' : 'no';
    ListRenderKungfuInfo.render(body.listInfo, id, undefined, { next: level < cap });
    this.updateHints();
  }

  private levelUp() {
    const { kungfuId: id } = this;
    const { btnLevel, checkQuickLevelUp } = this.panel.body;
    const insight = Config.Data.ConstItemId.YueLi;
    if (DatasExtKungfu.getKungfuLevel(id) >= DatasExtKungfu.getKungfuLevelLimit(id))
      return toast(Config.Data.Lang.kungFuLevelUpLimit);
    if (!DataItem.isItemEnough(insight, DatasExtKungfu.getKungfuLevelUpNeedYl(id)))
      return ComTipsCtrl.showItemLess(insight);
    ask(btnLevel, 'skillUp', id, checkQuickLevelUp.selected);
  }

  // Ranks

  /** The clouds around the step that was just reached give way. */
  updateOnMultlUp(reached = 0) {
    const { kungfuId: id } = this;
    const { body } = this.panel;
    const art = Config.getKungFu(id)!;
    const isMax = DatasExtKungfu.isKungfuMaxRank(id);
    this.drawSteps(art, reached);
    body.c_max.page = isMax ? 'yes' : 'no';
    // Others have no second place.
    body.tfMainOnly.visible = art.type <= 2;
    if (!isMax)
      body.comMultUplNeed.component.setData(art.multiLevelUpNeedPropId, DatasExtKungfu.getKungfuRankNeedChipNum(id));
    body.btnMultl.title = DatasExtKungfu.isKungfuLearned(id) ? '进阶' : '修习';
    this.updateHints();
  }

  /** The higher an art leads, the higher is the mountain. */
  private drawSteps(art: KungFuRow, reached: number) {
    const { ground, scroll } = this.panel.body.comMultl;
    const rank = DatasExtKungfu.getKungfuRank(art.id);
    const highest = Math.min(art.multiLevelUpNeedPropNumNew.length - 1, this.steps.length);
    const height = Math.max(leastHeight, highest * leastStride + summit);
    const stride = (height - summit) / highest;
    ground.height = height;
    this.steps.forEach((step, i) => {
      const { imgCloud_L: left, imgCloud_R: right } = step;
      step.visible = i < highest;
      if (!step.visible) {
        step.y = 0;
        return;
      }
      step.y = height - (i + 1) * stride;
      stopTweens(left);
      stopTweens(right);
      [left.x, right.x] = this.cloudsOf.get(step)!;
      const isOpen = i < rank && i + 1 !== reached;
      left.visible = right.visible = !isOpen;
      step.c_get.page = isOpen ? 'yes' : 'no';
      step.tfNumber.setVars(this.gainOf(art, i + 1));
      if (i + 1 === reached) this.reveal(step);
    });
    const next = this.steps[Math.min(rank, highest - 1)];
    scroll!.set(0, next.y + next.height / 2 - scroll!.viewHeight / 2);
  }

  private reveal(step: Step) {
    const { imgCloud_L: left, imgCloud_R: right } = step;
    tween(left).to(0.3, { x: -left.width }, ease.sineIn).start();
    tween(right)
      .to(0.3, { x: step.width }, ease.sineIn)
      .call(() => {
        if (!this.isShowing) return;
        left.visible = right.visible = false;
        step.c_get_to_yes();
      })
      .start();
  }

  /** What a rank brings. */
  private gainOf({ id, multiplicityAddAttribute, multiplicityAddEffect }: KungFuRow, rank: number) {
    const property = multiplicityAddAttribute.find(([at]) => at === rank);
    if (property) return ConfigTools.getPropertyAddStr(property[1], property[2]);
    const effect = multiplicityAddEffect.find(([at]) => at === rank);
    const row = effect && Config.getKungfuAdvancedEffect(effect[1]);
    if (row) return plainEffect(row.desc);
    log.error(`功法:${id} 没有配置${effect ? '功法' : ''}效果:${rank}`);
    return '';
  }

  private rankUp() {
    const { kungfuId: id } = this;
    const { btnMultl } = this.panel.body;
    const rise = () => ask(btnMultl, 'skillRankUp', id);
    const universal = () => DatasExtKungfu.getKungfuCanRankUpUseWzts(id);
    if (universal() <= 0) return rise();
    const { name, wztsUse } = Config.getKungFu(id)!;
    const kind = Math.max(0, universalPages.indexOf(Math.floor(wztsUse / 10) * 10));
    const values = () => (universal() > 0 ? [universal(), name, DataItem.getItemCountNum(wztsUse)] : undefined);
    PanelAlert.showWithContentsArgs(Config.Data.Lang[questions[kind]], values, rise, () => {});
  }

  private updateHints() {
    const { kungfuId: id } = this;
    const { btnTabMultlUp, btnMultl, btnTabLevelUp, btnLevel } = this.panel.body;
    const canRise = DatasExtKungfu.isKungfuWaitingToRise(id);
    const canLevelUp = DatasExtKungfu.isKungfuOnPos(id) && DatasExtKungfu.isKungfuCanLevelUp(id);
    for (const button of [btnTabMultlUp, btnMultl]) button.c_hint.page = canRise ? 'yes' : 'no';
    for (const button of [btnTabLevelUp, btnLevel]) button.c_hint.page = canLevelUp ? 'yes' : 'no';
    btnMultl.enabled = DatasExtKungfu.getKungfuCanRankUpUseWzts(id) >= 0;
  }
}
