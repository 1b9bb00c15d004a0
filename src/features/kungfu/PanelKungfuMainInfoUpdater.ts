import { CnTools, toast } from '../../app';
import { Config, type KungFuRow } from '../../config';
import { DataGuide, Datas, DatasExtKungfu, type KungfuSlot } from '../../data';
import { type KitObject, root } from '../../kit';
import { ask } from '../../net';
import { type BasePanel, openPanel } from '../../ui';
import type { UI_ComKungfuIconFrame, UI_ComKungfuMainInfoNew, UI_PanelKungfu } from '../../ui/views/Main';
import { PanelAlert } from '../../widgets/dialogs';
import { ListRenderKungfuInfo } from '../../widgets/kungfu/ListRenderKungfuInfo';
import { artsOf, typesOnPage } from './hints';
import { showBook } from './showBook';
import { canDemo, showDemo } from './showDemo';

/** Height of the tabs below the shelves, and of one shelf. */
const [foot, shelf] = [124, 236];

const pages = ['jianfa', 'jueji', 'neigong', 'shenfa', 'teshu'] as const;

interface Place {
  frame: UI_ComKungfuIconFrame;
  slot: KungfuSlot;
  /** The type of arts that stand here. */
  type: number;
  isMain: boolean;
}

/** The arts that the player knows and can learn, those in use, and what the chosen one does. */
export class PanelKungfuMainInfoUpdater {
  static instance: PanelKungfuMainInfoUpdater;

  readonly panel: UI_ComKungfuMainInfoNew;
  /** 1 to 4; 5 for all that need no place. */
  currentShowKungfuType = 1;
  curSelectKungfuId = -1;
  /** What the list shows, in its order. */
  showKungfuList: KungFuRow[] = [];
  private readonly places: Place[];

  constructor(readonly srcPanel: BasePanel<UI_PanelKungfu>) {
    PanelKungfuMainInfoUpdater.instance = this;
    const panel = srcPanel.panel.comKungfuMainInfo;
    this.panel = panel;
    this.places = [
      { frame: panel.comKungfuJian1, slot: 'mainSword', type: 1, isMain: true },
      { frame: panel.comKungfuJian2, slot: 'sword1', type: 1, isMain: false },
      { frame: panel.comKungfuJian3, slot: 'sword2', type: 1, isMain: false },
      { frame: panel.comKungfuJue1, slot: 'jueji', type: 2, isMain: true },
      { frame: panel.comKungfuJue2, slot: 'jueji1', type: 2, isMain: false },
      { frame: panel.comKungfuJue3, slot: 'jueji2', type: 2, isMain: false },
      { frame: panel.comKungfuNei1, slot: 'neigong', type: 3, isMain: true },
      { frame: panel.comKungfuShen1, slot: 'shenfa', type: 4, isMain: true },
    ];
    const { listKungfuBook } = panel;
    listKungfuBook.itemRenderer = (i, book) => {
      const art = this.showKungfuList[i];
      book.data = art.id;
      book.comInner.component.setData(art, Datas.getUseKungfuGroup(), Datas.allData.skill.skills);
    };
    srcPanel.addStageListItemClick(listKungfuBook, (book) => this.choose(book.data));
    // A type is also chosen while the screen is only opening.
    panel.c_kungfuType.on('changed', () => this.open());
    for (const place of this.places) srcPanel.addStageClick(place.frame, () => this.tapPlace(place));

    const { btnUp, btnDown, btnDelete, btnKungfuLvUp, btnKungfuMultl, btnMiYao, comShow } = panel;
    srcPanel.addStageClick(btnUp, () => this.use(btnUp, this.curSelectKungfuId, true));
    srcPanel.addStageClick(btnDown, () => this.takeDown());
    srcPanel.addStageClick(btnDelete, () => this.reset());
    srcPanel.addStageClick(btnKungfuLvUp, () => this.grow('lvup'));
    srcPanel.addStageClick(btnKungfuMultl, () => this.grow('Multl'));
    srcPanel.addStageClick(btnMiYao, () => this.openManual());
    srcPanel.addStageClick(comShow, () => {
      if (comShow.c_demo_is_yes) showDemo(this.curSelectKungfuId);
    });
  }

  /** Opens the page of a type: its first art is chosen. */
  initPanel(kungfuType: number) {
    const page = pages[kungfuType - 1] ?? 'teshu';
    if (this.panel.c_kungfuType.page === page) this.open();
    else this.panel.c_kungfuType.page = page;
  }

  /** Those in use come first, then those that the player has practised most. */
  chooseWithManual() {
    const inUse = this.places.map(({ slot }) => Datas.getUseKungfuGroup()?.[slot] ?? 0);
    const known = [...Datas.allData.skill.skills].sort((a, b) => (b.level ?? 0) - (a.level ?? 0));
    const arts = [...inUse, ...known.map(({ tplId }) => tplId ?? 0)];
    const id = arts.find((each) => Config.getKungFuConfidential(each));
    if (!id) return;
    this.initPanel(Config.getKungFu(id)!.type);
    this.curSelectKungfuId = id;
    this.udpateNowChooseKungfu();
  }

  /** Only here the arts are put into their order, so that none moves away under a finger. */
  private open() {
    this.currentShowKungfuType = pages.indexOf(this.panel.c_kungfuType.page) + 1;
    const types = typesOnPage[this.currentShowKungfuType - 1];
    const ranks = new Map(artsOf(types).map((art) => [art, this.urgencyOf(art)]));
    this.showKungfuList = [...ranks.keys()].sort((a, b) => compare(ranks.get(a)!, ranks.get(b)!));
    this.curSelectKungfuId = this.showKungfuList[0]?.id ?? -1;
    this.onChangeKunfuType();
    this.panel.listKungfuBook.scrollToTop();
  }

  /** Smaller numbers come first. */
  private urgencyOf({ id, quality }: KungFuRow) {
    const place = this.places.findIndex(({ slot }) => Datas.getUseKungfuGroup()?.[slot] === id);
    const isLearned = DatasExtKungfu.isKungfuLearned(id);
    return [
      place < 0 ? this.places.length : place,
      DatasExtKungfu.isKungfuCanRankUp(id) ? 0 : 1,
      isLearned ? 0 : 1,
      -quality,
      -DatasExtKungfu.getKungfuLevel(id),
    ];
  }

  /** Where more than three shelves find room, four larger books stand on each in place of five. */
  fitShelves() {
    const { listKungfuBook: list, height, width } = this.panel;
    const room = height - foot - list.y;
    const scale = room > 3 * shelf ? 5 / 4 : 1;
    list.setScale(scale, scale);
    list.setSize((width - 2 * list.x) / scale, room / scale);
  }

  /** Shows list, places and the chosen art as they are now. */
  onChangeKunfuType() {
    const { listKungfuBook } = this.panel;
    listKungfuBook.numItems = this.showKungfuList.length;
    const group = Datas.getUseKungfuGroup();
    for (const { frame, slot, type, isMain } of this.places) {
      const id = group?.[slot] ?? 0;
      const isListed = type === this.currentShowKungfuType;
      frame.c_empty.page = id ? 'no' : isMain ? 'yes' : 'yesminor';
      frame.c_main.page = isMain ? (isListed ? 'yesInView' : 'yesInHide') : isListed ? 'noInView' : 'noInHide';
      if (id) frame.comKungfuIcon.component.setData(id);
    }
    this.udpateNowChooseKungfu();
  }

  /** The choice is a matter of the data: the row may be out of view. */
  udpateNowChooseKungfu() {
    const id = this.curSelectKungfuId;
    this.panel.listKungfuBook.selectedIndex = this.showKungfuList.findIndex((art) => art.id === id);
    this.updateKungfuInfo(id);
  }

  /** A book that is complete is learned by the tap that chooses it. */
  private choose(id: number) {
    this.curSelectKungfuId = id;
    this.udpateNowChooseKungfu();
    const isComplete = !DatasExtKungfu.isKungfuLearned(id) && DatasExtKungfu.isKungfuCanRankUp(id);
    // Another one may be complete, too: no control is kept waiting.
    if (isComplete) ask('skillRankUp', id);
  }

  updateKungfuInfo(id: number) {
    const { panel } = this;
    const { comShow } = panel;
    const art = Config.getKungFu(id);
    if (!art) return;
    const { learned, level, multiLevel } = DatasExtKungfu.getKungfuInfoById(id);
    const isInUse = DatasExtKungfu.isKungfuOnPos(id);
    const isWaiting = DatasExtKungfu.isKungfuWaitingToRise(id) || DatasExtKungfu.isKungfuWaitingToImprove(id);

    showBook(comShow, art);
    comShow.c_demo.page = canDemo(art) ? 'yes' : 'no';
    panel.tfNowKungfuInfo.text = art.name;
    panel.tfNowKungfuInfoLv.text = CnTools.getNumStr(multiLevel);
    panel.btnDelete.touchable = level > 0;
    panel.c_delete.page = level > 0 ? 'yes' : 'no';
    // What matters now is golden: to learn an art, then to use it, then to practise it.
    panel.btnKungfuMultl.title = learned ? '进阶' : '修习';
    panel.btnKungfuMultl.c_gold.page = !learned && DatasExtKungfu.isKungfuCanRankUp(id) ? 'yes' : 'no';
    panel.c_LvUp.page = isInUse && DatasExtKungfu.isKungfuCanLevelUp(id) ? 'yes' : 'no';
    for (const button of [panel.btnKungfuLvUp, panel.btnKungfuMultl]) button.c_hint.page = isWaiting ? 'yes' : 'no';
    ListRenderKungfuInfo.renderCombine(panel.listInfo, id);
    panel.c_ctrl.page = !learned || art.type >= 5 ? 'none' : isInUse ? 'down' : 'up';
    this.showManual(id, isInUse);
  }

  /** Special arts have none, and what was never learned has none yet. */
  private showManual(id: number, isInUse: boolean) {
    const { btnMiYao, tfNowKungfuInfoMiyaoLv: tfLevel, comShow, c_ctrl } = this.panel;
    const { kungfu_tab_miyao: feature, kungfu_tab_miyaoShow: sight } = Config.Data.ConstSysOpenId;
    const manual = c_ctrl.page === 'none' ? null : Config.getKungFuConfidential(id);
    const isOpen = !DataGuide.getSysOpenInfo(feature);
    const level = DatasExtKungfu.getKungfuMiyaoLevel(id);
    btnMiYao.visible = !!manual && !DataGuide.getSysOpenInfo(sight);
    btnMiYao.c_sysOpen.selectedIndex = isOpen ? 1 : 0;
    btnMiYao.c_hint.page = isInUse && DatasExtKungfu.isKungfuCanUpgradeMiyao(id) ? 'yes' : 'no';
    tfLevel.visible = btnMiYao.visible && isOpen;
    tfLevel.text = `${level}`;
    comShow.c_pro.page = tfLevel.visible && level >= manual!.swordQi ? 'yes' : 'no';
  }

  private openManual() {
    const lock = DataGuide.getSysOpenInfo(Config.Data.ConstSysOpenId.kungfu_tab_miyao);
    if (lock) toast(lock);
    else openPanel('PanelKungfuMiyaoMain', (manual) => manual.setKungfu(this.curSelectKungfuId));
  }

  private grow(tab: 'lvup' | 'Multl') {
    openPanel('PanelKungFuWindows', (window) => {
      window.panel.body.c_tab.page = tab;
      window.setKungfu(this.curSelectKungfuId);
    });
  }

  /** A place of another type leads to its page; one of this type is emptied. */
  private tapPlace({ frame, type, slot }: Place) {
    const id = Datas.getUseKungfuGroup()?.[slot];
    if (type !== this.currentShowKungfuType) this.initPanel(type);
    else if (id) ask(frame, 'skillUse', id, false);
    else toast('在下方选一门武学，再点「上阵」');
  }

  /** The button that undoes it appears in the same place: a second tap out of habit must not meet it. */
  private async use(button: KitObject, id: number, isOn: boolean) {
    await ask(button, 'skillUse', id, isOn);
    root.lockClick(0.2);
  }

  /** Young arts can be reset at the same time, which costs nothing. */
  private takeDown() {
    const { btnDown } = this.panel;
    const id = this.curSelectKungfuId;
    const level = DatasExtKungfu.getKungfuLevel(id);
    const takeDown = () => this.use(btnDown, id, false);
    if (!level || level > 50) return takeDown();
    const resetToo = async () => {
      if (await ask(btnDown, 'skillDecompose', id)) takeDown();
    };
    const { kongFuLvRemake1to50Down: question } = Config.Data.Lang;
    // It may grow behind the question.
    const refund = () => (DatasExtKungfu.getKungfuLevel(id) <= 50 ? [spentOn(id)] : undefined);
    PanelAlert.choose(question, refund, resetToo, takeDown);
  }

  private reset() {
    const id = this.curSelectKungfuId;
    const { btnDelete } = this.panel;
    if (!DatasExtKungfu.getKungfuLevel(id)) return;
    const question = () => {
      const { kongFuLvRemake1to50, kongFuLvRemake51to100, kongFuLvRemake101up } = Config.Data.Lang;
      const level = DatasExtKungfu.getKungfuLevel(id);
      return level <= 50 ? kongFuLvRemake1to50 : level <= 100 ? kongFuLvRemake51to100 : kongFuLvRemake101up;
    };
    const refund = () => [spentOn(id)];
    PanelAlert.showWithContentsArgs(question, refund, () => ask(btnDelete, 'skillDecompose', id));
  }
}

/** All insight that the levels of an art have cost. */
const spentOn = (id: number) =>
  Config.getKungFu(id)!
    .levelUpNeedYlNew.slice(0, DatasExtKungfu.getKungfuLevel(id))
    .reduce((all, each) => all + each, 0);

function compare(a: readonly number[], b: readonly number[]) {
  const differs = a.findIndex((value, i) => value !== b[i]);
  return differs < 0 ? 0 : a[differs] - b[differs];
}
