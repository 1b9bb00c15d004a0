import { LongTools, SoundPlayer, StrExt } from '../../app';
import { Config } from '../../config';
import { DataItem, Datas, DatasExtKungfu, GameSeting } from '../../data';
import { log, type SkeletonData, timer } from '../../engine';
import { playOnce } from '../../kit';
import { ask } from '../../net';
import { ProtoData, type SkillDrawDTO } from '../../proto';
import { type BasePanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComKungFuBookChip } from '../../ui/views/Common';
import type { UI_ComKungfuGet, UI_PanelKungfu } from '../../ui/views/Main';
import { adDraws, freeDraws, hasDraw, manyDraws } from './hints';
import { holdNewArts } from './newArts';

/** Who waits longer than this for the book sees what it holds without it. */
const patience = 3000;
/** The page of cards from which on a find is rare. */
const rare = 2;
/** From one find to the next, and until the last one has been seen, in ms. */
const [pace, lastLook] = [170, 700];
const promises = ['kungfuGacha50', 'kungfuGacha100', 'kungfuGacha200', 'kungfuGacha400'] as const;

/** Draws of new arts: what they cost, what is promised, and what they bring. */
export class PanelKungfuGetUpdater {
  static instance: PanelKungfuGetUpdater;

  readonly panel: UI_ComKungfuGet;
  /** The type of arts that the chosen group brings. */
  curSelectKungfuType = 1;
  private book?: SkeletonData;
  private isLoading = false;
  /** Tells what else the draw has achieved, once its results show. */
  announce?: () => void;
  /** Ends what is waited for before the results show. */
  private stopWaiting = () => {};
  /** So many finds lie there. */
  private laid = 0;

  constructor(readonly srcPanel: BasePanel<UI_PanelKungfu>) {
    PanelKungfuGetUpdater.instance = this;
    this.panel = srcPanel.panel.comGet;
    const { listGroup, checkNoAni } = this.panel;
    listGroup.itemRenderer = (i, tab) => {
      const group = Config.Data.KungFuBannerGoupName[i];
      [tab.tfName.text = '', tab.tfName2.text = ''] = group.name;
      tab.c_hint.page = hasDraw(group) ? 'yes' : 'no';
    };
    srcPanel.addStageClick(checkNoAni, () => {
      GameSeting.kungfuGetJumpAni = !GameSeting.kungfuGetJumpAni;
      checkNoAni.selected = GameSeting.kungfuGetJumpAni;
    });
  }

  /** The group whose tab is chosen. */
  get group() {
    return Config.Data.KungFuBannerGoupName[Math.max(0, this.panel.listGroup.selectedIndex)];
  }

  choose(groupId: number) {
    const index = Config.Data.KungFuBannerGoupName.findIndex(({ id }) => id === groupId);
    if (index >= 0) this.panel.listGroup.selectedIndex = index;
  }

  /** Opens the group that brings arts of this type. */
  initPanel(kungfuType: number) {
    const groups = Config.Data.KungFuBannerGoupName;
    this.panel.listGroup.numItems = groups.length;
    this.panel.listGroup.selectedIndex = Math.max(
      0,
      groups.findLastIndex((group) => group.kungfuType === kungfuType),
    );
    this.rest();
    this.loadBook();
    this.updateOnChangeTab();
  }

  private loadBook() {
    if (this.book || this.isLoading) return;
    this.isLoading = true;
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_wulinmijichouqu, (book) => {
      this.isLoading = false;
      this.book = book;
      const { component } = this.panel.aniBook;
      component.setData(book);
      if (this.panel.c_state_is_drawing) this.openBook();
      else component.play('idle', true);
    });
  }

  /** Back to the choice, whatever was going on. */
  rest() {
    this.stopWaiting();
    this.panel.c_state_to_idle();
    if (this.book) this.panel.aniBook.component.play('idle', true);
    this.updateMustGetInfo();
  }

  /** Shows the chosen group with what is left of it today. */
  updateOnChangeTab() {
    const { panel, group } = this;
    const { comOneNeed, comOneNeed_reward, comTenNeed, comTenNeed_reward } = panel;
    this.curSelectKungfuType = group.kungfuType;
    panel.listGroup.redraw();
    this.updateMustGetInfo();
    for (const need of [comOneNeed, comOneNeed_reward]) need.component.setData(group.spendItemId, 1);
    for (const need of [comTenNeed, comTenNeed_reward]) need.component.setData(group.spendItemId, manyDraws);
    panel.comNeedTjl.component.updateItemId(group.spendItemId);
    panel.checkNoAni.selected = GameSeting.kungfuGetJumpAni;
    const tokens = DataItem.getItemCountNum(group.spendItemId);
    panel.btnGetOne.c_hint.page = tokens >= 1 ? 'yes' : 'no';
    panel.btnGetTen.c_hint.page = tokens >= manyDraws ? 'yes' : 'no';
    const free = freeDraws(group);
    const ads = adDraws(group);
    panel.c_free.page = free.left ? 'yes' : 'no';
    panel.tfFreeLessCount.setVars(free.left, free.limit);
    panel.c_hasAd.page = ads.left ? 'yes' : 'no';
    panel.tfAdLessCount.setVars(ads.left, ads.limit);
    this.showProgress();
  }

  /** How many draws are left until the next one whose quality is certain. */
  updateMustGetInfo() {
    const { panel, group } = this;
    const total = Datas.allData.skill.drawLogs.find(({ key }) => key === group.id)?.val ?? 0;
    const steps = Config.getKungFuBannerBaodi(group.id)!.outNumNew;
    const next = steps.findIndex((step) => step > total);
    const index = next < 0 ? steps.length - 1 : next;
    if (index > 2) return log.error('设置必出,错误的idx', index);
    const step = steps[index];
    const promise = promises[index + (index === 2 && Math.floor(total / step) % 2 ? 1 : 0)];
    const text = Config.Data.Lang[`${promise}${panel.c_state_is_idle ? 'Black' : 'White'}`];
    panel.tfMustGet.text = StrExt.replacePlaceholder(text, [step - (total % step)]);
  }

  /** The server has answered: the book opens, unless the player has seen it often enough. */
  showGetedKungfu() {
    this.stopWaiting();
    if (this.panel.checkNoAni.selected) return this.showGetedList();
    this.panel.c_state_to_drawing();
    this.writeBest();
    if (this.book) return this.openBook();
    const late = timer.once(patience, () => this.showGetedList());
    this.stopWaiting = () => timer.cancel(late);
  }

  /** The best find will stand on the scroll. */
  private writeBest() {
    const { comLight, comBest } = this.panel;
    const best = bestOf(ProtoData.instance.skillDraw?.reward ?? []);
    if (!best) return;
    const { tfName, c_quality } = comBest.comPaper;
    tfName.text = artOfPage(best.id)?.name ?? best.name;
    c_quality.selectedIndex = comLight.c_quality.selectedIndex = best.quality - 1;
  }

  private openBook() {
    this.stopWaiting();
    this.panel.comLight.t_shine.play();
    this.panel.comBest.t_write.play();
    this.stopWaiting = playOnce(this.panel.aniBook, 'start', (how) => how !== 'gone' && this.showGetedList());
  }

  showGetedList() {
    const { panel } = this;
    const { reward: drawn = [], MoLiScore: score = 0 } = ProtoData.instance.skillDraw ?? {};
    this.stopWaiting();
    panel.c_state_to_reward();
    if (this.book) panel.aniBook.component.play('end_idle', true);
    const frame = panel.comKungfuShowFrame;
    frame.c_state.page = drawn.length === 1 ? 'one' : 'ten';
    const { card1, card2, card3, card4, card5, card6 } = frame;
    const cards = [card1, card2, card3, card4, card5, card6];
    for (const [i, card] of cards.entries()) if (drawn[i]) showCard(card, drawn[i]);
    this.lay(cards, drawn.length);
    this.learnComplete(drawn);
    panel.c_moli.page = score > 0 ? 'yes' : 'no';
    panel.tfMoLi.setVars(score);
    this.updateMustGetInfo();
    this.announce?.();
    this.announce = undefined;
  }

  /** One find after another; arts that they complete have their turn when all lie there. */
  private lay(cards: readonly UI_ComKungFuBookChip[], count: number) {
    const waits = cards.slice(0, count).map((card, i) =>
      timer.once(pace * i, () => {
        card.visible = true;
        card.t_get.play();
        if (card.c_quality.selectedIndex >= rare && !card.c_num_is_icon) SoundPlayer.playEffect('gong');
        this.laid = i + 1;
        this.showProgress();
      }),
    );
    for (const card of cards) card.visible = false;
    this.laid = 0;
    this.showProgress();
    holdNewArts(true);
    waits.push(timer.once(pace * count + lastLook, () => holdNewArts(false)));
    this.stopWaiting = () => {
      for (const wait of waits) timer.cancel(wait);
      holdNewArts(false);
    };
  }

  /** Below each card that lies there, how far the player is with its art. */
  private showProgress() {
    const { tfState1, tfState2, tfState3, tfState4, tfState5, tfState6 } = this.panel.comKungfuShowFrame;
    const drawn = ProtoData.instance.skillDraw?.reward?.slice(0, this.laid) ?? [];
    for (const [i, text] of [tfState1, tfState2, tfState3, tfState4, tfState5, tfState6].entries())
      text.text = drawn[i] ? progressOf(drawn[i]) : '';
  }

  /** Whose pages are all there now is learned at once. */
  private learnComplete(drawn: readonly SkillDrawDTO[]) {
    for (const page of new Set(drawn.map((entry) => chipOf(entry).tplId))) {
      const id = artOfPage(page)?.id;
      if (id && !DatasExtKungfu.isKungfuLearned(id) && DatasExtKungfu.isKungfuCanRankUp(id)) ask('skillRankUp', id);
    }
  }
}

const artOfPage = (page = 0) =>
  Config.Data.KungFu.find(({ multiLevelUpNeedPropId }) => multiLevelUpNeedPropId === page);

/** Of two items the second was drawn, and the first is what it was exchanged for. */
const chipOf = ({ item: [first = {}, second] = [] }: SkillDrawDTO) => second ?? first;

/** The rarest art, by a whole book before a single page; other things only where there is none. */
function bestOf(drawn: readonly SkillDrawDTO[]) {
  const finds = drawn.flatMap((entry) => {
    const { tplId = 0, count } = chipOf(entry);
    const item = Config.getItem(tplId);
    if (!item) return [];
    return { item, worth: artOfPage(tplId) ? 10 * item.quality + (LongTools.toNumber(count) > 1 ? 5 : 0) : 0 };
  });
  return finds.sort((a, b) => b.worth - a.worth)[0]?.item;
}

function showCard(card: UI_ComKungFuBookChip, entry: SkillDrawDTO) {
  card.comAniGet.visible = false;
  card.component.setData(chipOf(entry), entry.item?.[1] ? entry.item[0] : null);
}

/** How far the player is with the art now. */
function progressOf(entry: SkillDrawDTO) {
  const art = artOfPage(chipOf(entry).tplId);
  if (!art || entry.item?.[1]) return '';
  const [has, need] = [
    DataItem.getItemCountNum(art.multiLevelUpNeedPropId),
    DatasExtKungfu.getKungfuRankNeedChipNum(art.id),
  ];
  if (DatasExtKungfu.isKungfuLearned(art.id)) return has >= need ? '可进阶' : `进阶 ${has}/${need}`;
  return has >= need ? '已集齐' : `残章 ${has}/${need}`;
}
