import { App, calls } from '../../app';
import { Config } from '../../config';
import { DataCuZhi, DataItem, Datas, GameSeting } from '../../data';
import { timer } from '../../engine';
import { type Button, isHeldUp, playOnce } from '../../kit';
import { ask } from '../../net';
import { RewardAd } from '../../platform';
import type { GamerCricketDrawS2C } from '../../proto';
import { BaseComponent, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_ComCuZhiGet, UI_PanelCuZhiMain } from '../../ui/views/CuZhi';
import { payWith } from '../../widgets/payWith';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';
import { search } from './search';

/** How a search is paid for. */
const [free, withVideo, paid] = [1, 2, 3];
const grass = 4020410;
const [one, six] = [1, 6];
/** Searches count for the event of the luminaries, which announces what they reach from a level on. */
const [cricketTurn, announcedFrom] = [6, 100];
/** Who waits longer than this for the jar, in ms, sees what was in it without it. */
const patience = 3000;

/** The best of the new crickets, or else of those that parts were found of. */
function bestOf({ reward = [], cricketInfo = [] }: GamerCricketDrawS2C) {
  const found = new Set(cricketInfo.length ? cricketInfo.map((it) => it.cricketId) : reward.map((it) => it.tplId));
  const rows = Config.Data.Cricket.filter((row) => found.has(row.id) || found.has(row.starStarUpNeedPropId));
  return rows.sort((a, b) => b.quality - a.quality)[0];
}

/** The search: the jar opens, and something jumps out. */
export class ComCuZhiGet extends BaseComponent<UI_ComCuZhiGet> {
  /** Ends the wait for what the jar holds, while there is one. */
  private stopWaiting?: () => void;
  /** Tells what else the search has achieved, when the jar has been opened. */
  private announce?: () => void;

  constructor(ui: UI_ComCuZhiGet) {
    super(ui);
    const { btnFree, btnAdGet, btnGetOne, btnGetTen, btnRateInfo, checkNoAni } = ui;
    btnFree.on('click', () => this.draw(btnFree, one, free));
    btnAdGet.on('click', () => {
      if (!this.isHeldUp(btnAdGet)) RewardAd.show((watched) => watched && this.draw(btnAdGet, one, withVideo));
    });
    btnGetOne.on('click', () => this.drawPaid(btnGetOne, one));
    btnGetTen.on('click', () => this.drawPaid(btnGetTen, six));
    btnRateInfo.on('click', () => openPanel('PanelCuZhiProbability'));
    checkNoAni.on('click', () => {
      GameSeting.cuzhiGetJumpAni = checkNoAni.selected;
    });
  }

  protected override onShow() {
    this.rest();
    this.updateView();
  }

  /** Whoever leaves in the middle finds the jar closed, and his crickets in the collection. */
  protected override onHide() {
    if (!this.stopWaiting) return;
    this.rest();
    PanelPowUpAni.stopCachePow();
    this.announceRest();
  }

  updateView() {
    const { ui } = this;
    const { free, video } = DataCuZhi.drawsLeft;
    const { cricketDrawFreeLimit, cricketDrawAdLimit } = Config.Data.ConstServer;
    ui.c_free.page = free ? 'yes' : 'no';
    ui.c_hasAd.page = video ? 'yes' : 'no';
    ui.btnFree.c_hint.page = free ? 'yes' : 'no';
    ui.btnAdGet.c_hint.page = video ? 'yes' : 'no';
    ui.tfFreeLessCount.setVars(free, cricketDrawFreeLimit[0][1]);
    ui.tfAdLessCount.setVars(video, cricketDrawAdLimit[0][1]);

    const { outNum } = Config.getCricketBannerGuarantBaodi(search)!;
    ui.tfMax.setVars(outNum - ((Datas.allData.cricketDrawInfo?.drawTimes ?? 0) % outNum));
    for (const price of [ui.comOneNeed, ui.comOneNeed_reward]) price.component.setData(grass, one);
    for (const price of [ui.comTenNeed, ui.comTenNeed_reward]) price.component.setData(grass, six);
    ui.comNeedTjl.component.updateItemId(grass);
    ui.btnGetOne.c_hint.page = DataItem.isItemEnough(grass, one) ? 'yes' : 'no';
    ui.btnGetTen.c_hint.page = DataItem.isItemEnough(grass, six) ? 'yes' : 'no';
    ui.checkNoAni.selected = GameSeting.cuzhiGetJumpAni;
  }

  private isHeldUp(button: Button) {
    const { btnFree, btnAdGet, btnGetOne, btnGetTen } = this.ui;
    return isHeldUp(button, [btnFree, btnAdGet, btnGetOne, btnGetTen]);
  }

  private async draw(button: Button, times: number, payment: number) {
    if (this.isHeldUp(button)) return;
    const announce = calls.luminaries?.watchDraw(cricketTurn, announcedFrom);
    PanelPowUpAni.startCachePow();
    if (!(await ask(button, 'cricketDraw', times, payment))) return PanelPowUpAni.stopCachePow();
    this.announce = announce;
    if (!this.stopWaiting) this.announceRest();
  }

  private announceRest() {
    this.announce?.();
    this.announce = undefined;
  }

  private drawPaid(button: Button, times: number) {
    if (!this.isHeldUp(button)) payWith(grass, times, () => this.draw(button, times, paid));
  }

  /** The server has answered: the jar opens, unless the player has seen it often enough. */
  showGetedCuZhi(drawn: GamerCricketDrawS2C) {
    const { ui } = this;
    this.stopWaiting?.();
    if (GameSeting.cuzhiGetJumpAni) return this.showResults(drawn);
    ui.c_state_to_drawing();
    this.showControls(false);
    ui.ldFound.url = App.resCuZhiImgPath(bestOf(drawn)?.image ?? '');
    const show = () => this.showResults(drawn);
    const late = timer.once(patience, show);
    const stop = () => timer.cancel(late);
    this.stopWaiting = stop;
    this.withJar(() => {
      if (this.stopWaiting !== stop) return;
      stop();
      this.leap();
      this.stopWaiting = playOnce(ui.aniGatCuZhi, 'start', (how) => how !== 'gone' && show());
    });
  }

  /** What was found jumps out of the jar. */
  private leap() {
    const { aniGatCuZhi, ldFound } = this.ui;
    const jar = aniGatCuZhi.component;
    jar.setSlotVisible('cricket', false);
    jar.addGObjectToPath('root/cricket', ldFound);
    jar.addEventListener('show', () => {
      ldFound.visible = true;
    });
  }

  private showResults(drawn: GamerCricketDrawS2C) {
    this.rest();
    openPanel('PanelActivityGet', (results) => results.setDrawData(drawn));
    this.announceRest();
  }

  /** The jar stands closed and waits. */
  rest() {
    this.stopWaiting?.();
    this.stopWaiting = undefined;
    this.ui.ldFound.visible = false;
    this.ui.aniGatCuZhi.component.skeleton.unpin(this.ui.ldFound);
    this.ui.c_state_to_idle();
    this.showControls(true);
    this.withJar(() => this.stopWaiting || this.ui.aniGatCuZhi.component.play('idle', true));
  }

  /** While the jar opens there is no other way to go. */
  private showControls(shown: boolean) {
    const screen = this.ui.parent as UI_PanelCuZhiMain | null;
    if (screen) screen.c_lockCtrl.page = shown ? 'no' : 'hidBtn';
  }

  private withJar(use: () => void) {
    const { component } = this.ui.aniGatCuZhi;
    if (component.loaded) return use();
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_ququchouqu, (jar) => {
      if (!component.loaded) component.setData(jar);
      if (!this.ui.isDisposed) use();
    });
  }
}
