/*
 * Shows the points of two channels with the qi that fits the chosen one, and a third page where
 * pills are spent on condensing. A change of c_tab runs updateView, which ends a running draw and
 * redraws the new page. On a channel page it draws the points, chooses one, lists what fits and
 * asks the server for fresh records. A draw goes out as a request; the message listener stores the
 * answer and hands it to showDrawResult, which plays the clip and then opens the results. The
 * fields selected, shown and drawn hold what the renderers read, so they are set before drawing.
 */
import { App, CnTools } from '../../app';
import { Config } from '../../config';
import { ConfigTools, DataItem, Datas } from '../../data';
import { storage } from '../../engine';
import { type PlayEnd, playOnce } from '../../kit';
import { ask } from '../../net';
import type { ZhenQiDTO } from '../../proto';
import { BasePanel, openPanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelMeridiansNew, UI_PanelMeridiansNew_body } from '../../ui/views/Main';
import { ComTipsCtrl } from '../../widgets/dialogs';
import { byScore, duMai, isInlaid, isOpen, isStored, pointAt, pointOf, pointsToImprove, renMai } from './trueQi';

const positions = [1, 2, 3, 4, 5, 6, 7, 8, 9] as const;
/** So many breaths at one go. */
const many = 10;
/** So much sooner is it over for who has chosen that and holds the card for life. */
const fast = 3;

/** The two channels with what lies in their points, and the room where breath is condensed into true qi. */
export class PanelMeridiansNew extends BasePanel<UI_PanelMeridiansNew> {
  protected override readonly coversHome = true;
  /**
   * Position of the chosen point, 1 to 9, within the channel that is shown.
   */
  private selected = 1;
  private shown: ZhenQiDTO[] = [];
  private drawn: readonly ZhenQiDTO[] = [];
  /** No other draw begins until the results of the last one are in sight. */
  private canDraw = true;
  /** Ends the wait for the clip of a draw. */
  private stopWaiting?: () => void;
  /**
   * True while the opening transition plays; turnTo ignores taps until then.
   */
  private isOpening = false;

  private get body(): UI_PanelMeridiansNew_body {
    return this.panel.body;
  }

  private get channel() {
    // Whatever is not the duMai page counts as renMai, the draws page too.
    return this.body.c_tab_is_duMai ? duMai : renMai;
  }

  protected override onInit() {
    super.onInit();
    const { body } = this;
    const { pill } = this;
    // Pages are changed through c_tab alone, and this handler does the drawing.
    this.addStageChanged(body.c_tab, () => this.updateView());
    this.addStageClick(body.BtnRenMai, () => this.turnTo('renMai'));
    this.addStageClick(body.BtnDuMai, () => this.turnTo('duMai'));
    this.addStageClick(body.btnBack, () => PanelMeridiansNew.dispose());
    this.addStageClick(body.btnInfo, () => openPanel('PanelMeridiansProbability'));
    this.addStageClick(body.btnNumberInfo, () =>
      openPanel('PanelMeridiansProperty', (totals) => totals.updateView_mine()),
    );
    for (const button of [body.btnBeg, body.btnBegMai])
      this.addStageClick(button, () => openPanel('PanelMeridiansQiHai'));
    // A tap beside the results closes them as well as the button does.
    for (const closer of [body.comBg, body.btnClose]) this.addStageClick(closer, () => body.c_draw_to_no());
    for (const position of positions)
      this.addStageClick(this.iconAt(position), () => {
        this.chooseXueWei(position);
      });
    const draw = (times: number) => () => {
      // Both buttons are checked, so a single draw in progress also holds back a draw of ten.
      if (!this.canDraw || body.btnGetOne.isAtWork || body.btnGetTen.isAtWork) return;
      // One breath costs one pill: ten breaths with 7 pills show the shortage and send nothing.
      if (!DataItem.isItemEnough(pill, times)) ComTipsCtrl.showItemLess(pill);
      else ask(times === 1 ? body.btnGetOne : body.btnGetTen, 'meridiansCondensateGas', times);
    };
    this.addStageClick(body.btnGetOne, draw(1));
    this.addStageClick(body.btnGetTen, draw(many));
    this.addStageClick(body.checkNoAni, () => storage.set(this.noAniKey, body.checkNoAni.selected ? '1' : '0'));
    // The renderer reads from shown, so that list must be replaced before numItems is set.
    body.list.itemRenderer = (i, card) => {
      card.component.setData(this.shown[i], 'xuewei');
      card.btnSelect.selected = isInlaid(this.shown[i]);
    };
    // Loaded in advance, so that showBarEffect has its clip when experience comes in.
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_jindutiaogaoliang, (data) =>
      body.comEffect.comAni.component.setData(data),
    );
  }

  protected override onShown() {
    super.onShown();
    const { body } = this;
    const look = Config.getCharacterImage(ConfigTools.getUseRoleId(Datas.allData.skin, Datas.role.base.realmId));
    // A look without a picture of its own leaves the one already there.
    if (look?.dantianResId) body.ldSit.url = App.resMeridiansImgPath(look.dantianResId);
    if (look?.dantianResIdYY) body.ldSit_black.url = App.resMeridiansImgPath(look.dantianResIdYY);
    body.checkNoAni.selected = storage.get(this.noAniKey) === '1';
    // On these buttons 'yes' stands for an open channel, as the next line shows; the first one is
    // open to everybody.
    body.BtnRenMai.c_lock.page = 'yes';
    body.BtnDuMai.c_lock.page = isOpen(duMai) ? 'yes' : 'no';
    this.isOpening = true;
    body.t0.play(() => {
      this.isOpening = false;
    });
    // Setting a page that is already set is no change and would not run updateView, so it is
    // called directly in that case. Otherwise the switch runs it.
    if (body.c_tab_is_renMai) this.updateView();
    else body.c_tab_to_renMai();
  }

  protected override onHide() {
    super.onHide();
    this.endDraw();
  }

  private get pill() {
    return Config.Data.ConstItemId.XiaoHuanDan;
  }

  /**
   * The choice is stored under the role's id, so characters on one device keep their own.
   */
  private get noAniKey() {
    return `meridiansDraw_${Datas.role.base.id}_isSelected`;
  }

  private iconAt(position: number) {
    // The cast only satisfies the type of the generated names; position runs from 1 to 9.
    return this.body.ComTab[`comIcon${position as 1}`];
  }

  private turnTo(page: 'renMai' | 'duMai') {
    if (this.isOpening) return;
    const { c_tab } = this.body;
    const { unlockLevel = 0 } = Config.getMeridiansPulse(duMai) ?? {};
    // A closed channel names the realm that opens it and leaves the page as it is.
    if (page === 'duMai' && !isOpen(duMai))
      ComTipsCtrl.showFormat('境界达到{a}后解锁', Config.getRealmTable(unlockLevel)?.name ?? '');
    else c_tab.page = page;
    // Needed even when the page stays, because the tapped button may have marked itself as
    // selected.
    this.markPage();
  }

  private markPage() {
    const { body } = this;
    body.BtnRenMai.selected = body.c_tab_is_renMai;
    body.BtnDuMai.selected = body.c_tab_is_duMai;
    body.BtnBag.selected = body.c_tab_is_get;
  }

  // The channels

  /** The first point that is still empty is chosen. */
  private updateView() {
    const { body } = this;
    // Comes first, so that a clip still running cannot open its results over the new page.
    this.endDraw();
    this.markPage();
    this.updateDanTianInfo();
    this.updateRedPoints();
    if (body.c_tab_is_get) return this.showDrawView();
    const filled = this.drawPoints();
    // With 1, 2 and 4 filled, point 3 is chosen; with all nine filled, point 1.
    this.chooseXueWei(positions.find((position) => !filled.has(position)) ?? 1);
  }

  /** Draws what lies in the points; gives the positions that are filled. */
  private drawPoints() {
    const { channel } = this;
    const inlaid = Datas.allData.zhenQiList.filter((qi) => qi.pulseId === channel && isInlaid(qi));
    // Keyed by position, so the renderer and the search for an empty point share one lookup.
    const filled = new Map(inlaid.map((qi) => [qi.position!, qi]));
    for (const position of positions)
      this.iconAt(position).component.setData(pointAt(channel, position), filled.get(position));
    return filled;
  }

  /** The server tells anew what the player has for the point. */
  private chooseXueWei(position: number) {
    // Must be set before the list is built, which looks up the chosen point by it.
    this.selected = position;
    // Goes through all nine, so the ring of the former choice is put out.
    for (const place of positions) this.iconAt(place).component.isShowAni(place === position);
    this.body.tfName.text = `${pointAt(this.channel, position)?.name ?? ''}真气`;
    this.updateZhenQiList();
    // The list is drawn from known records first; the answer brings it up to date without choosing
    // anew.
    ask('meridiansZhenQi');
  }

  /** What fits the chosen point: first what lies in it, then the best. */
  updateZhenQiList() {
    const { body } = this;
    if (body.c_tab_is_get) return;
    // Point and qi belong together when the itemId of the one equals the configId of the other.
    const kind = pointAt(this.channel, this.selected)?.itemId;
    const fitting = Datas.allData.zhenQiList.filter(({ configId }) => configId === kind);
    // filter makes new arrays, so sorting leaves the order in the player state alone.
    this.shown = [...fitting.filter(isInlaid), ...fitting.filter(isStored).sort(byScore)];
    body.c_empty.page = this.shown.length ? 'no' : 'yes';
    body.list.numItems = this.shown.length;
  }

  /** The player state is another one; the page and the choice stay. */
  override lookAgain() {
    this.updateDanTianInfo();
    this.updateRedPoints();
    // Returns by itself on the draws page, where there are no points to draw.
    this.updateView_put();
  }

  /** Something else lies in a point; the choice stays. */
  updateView_put() {
    if (this.body.c_tab_is_get) return;
    // Points before the choice: the choice puts the ring on icons that already show their new
    // content.
    this.drawPoints();
    this.chooseXueWei(this.selected);
  }

  updateDanTianInfo() {
    const { tfJieJi, bar } = this.body;
    const { level = 0, exp = 0 } = Datas.allData.meridiansInfo;
    tfJieJi.text = `丹田${CnTools.getNumStr(level)}重`;
    // A level without a row in the table gives the bar a maximum of 0.
    bar.max = Config.getMeridiansLevel(level)?.exp ?? 0;
    bar.value = exp;
  }

  updateRedPoints() {
    const { body } = this;
    // Gives positions, not records, which is why they can be matched with the icons below.
    const ren = pointsToImprove(renMai);
    const du = pointsToImprove(duMai);
    const pills = DataItem.getItemCountNum(this.pill);
    const mark = ({ c_hint }: { c_hint: { page: string } }, isWaiting: boolean) => {
      c_hint.page = isWaiting ? 'yes' : 'no';
    };
    mark(body.BtnRenMai, ren.length > 0);
    mark(body.BtnDuMai, du.length > 0);
    mark(body.BtnBag, pills > 0);
    mark(body.btnGetOne, pills > 0);
    // Seven pills mark the bag and the single draw, but the draw of ten needs all ten.
    mark(body.btnGetTen, pills >= many);
    const here = this.channel === duMai ? du : ren;
    // Icons are marked for the channel in sight, while the two channel buttons show their own
    // state at any time.
    for (const position of positions) mark(this.iconAt(position), here.includes(position));
  }

  /** The bar of the elixir field lights up. */
  showBarEffect() {
    const { comEffect } = this.body;
    comEffect.visible = true;
    playOnce(comEffect.comAni, 'start', (how) => {
      // 'gone' means the clip's component no longer exists, so it must not be touched.
      if (how !== 'gone') comEffect.visible = false;
    });
  }

  // Condensing

  private showDrawView() {
    const { body } = this;
    const { comAni, comOneNeed, comTenNeed } = body;
    comOneNeed.component.setData(this.pill, 1);
    comTenNeed.component.setData(this.pill, many);
    // Results of an earlier draw are closed when the page is entered again.
    body.c_draw_to_no();
    const { MeridiansIdle } = ConfigTools.getCharacterRes();
    const rest = () => {
      // The player may have left the page while the clip was loading.
      if (body.c_tab_is_get) comAni.component.play(MeridiansIdle, true);
    };
    // Once loaded, the figure just goes back to its resting loop.
    if (comAni.component.loaded) return rest();
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_jinmaichouqu, (data) => {
      comAni.component.setData(data);
      rest();
    });
  }

  /**
   * Lets the message listener choose between showing the results here and a toast.
   */
  get isAtDraws() {
    return this.body.c_tab_is_get;
  }

  showDrawResult(entries: readonly ZhenQiDTO[]) {
    const { comAni, checkNoAni } = this.body;
    // Kept before the early return, as initDrawList reads the records from here in both cases.
    this.drawn = entries;
    this.canDraw = false;
    // Without the animation the results open at once, and drawing is allowed again straight away.
    if (checkNoAni.selected) return this.initDrawList();
    const { MeridiansDraw, MeridiansIdle } = ConfigTools.getCharacterRes();
    const over = (how: PlayEnd) => {
      if (how === 'gone') return;
      // The wait is over, so endDraw has nothing left to stop.
      this.stopWaiting = undefined;
      comAni.component.play(MeridiansIdle, true);
      this.initDrawList();
    };
    // At three times the speed a clip of 3 seconds takes 1.
    const timeScale = Datas.allData.meridiansSetting.isSpeedUp ? fast : 1;
    this.stopWaiting = playOnce(comAni, MeridiansDraw, over, { timeScale });
  }

  /** Another page or screen comes before the results: they lie in the sea of qi by now. */
  private endDraw() {
    // Stopping keeps the pending callback from opening results; the records were stored before the
    // clip began.
    this.stopWaiting?.();
    this.stopWaiting = undefined;
    this.canDraw = true;
  }

  private initDrawList() {
    const { body } = this;
    body.c_draw_to_yes();
    // A single result has its own layout; any other number uses the one for ten.
    body.c_ten.page = this.drawn.length === 1 ? 'no' : 'yes';
    this.canDraw = true;
    // Runs over all ten places, so that those left from a larger draw are cleared.
    for (let i = 0; i < many; i++) {
      const icon = body[`comAcquireIcon${(i + 1) as 1}`];
      const qi = this.drawn[i];
      // Places without a result turn transparent rather than being removed.
      icon.alpha = qi ? 1 : 0;
      if (!qi) continue;
      const { quality = 1, reamId = 0 } = qi;
      const point = pointOf(qi);
      icon.ldIcon.url = point ? App.resMeridiansImgPath(point.picImg) : '';
      icon.tfName.text = point?.name ?? '';
      icon.tfRealm.text = Config.getRealmTable(reamId)?.name ?? '';
      icon.c_quality.page = `${quality}`;
      SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_jinmaiqiu, (data) => {
        // The loader may answer after the screen is gone.
        if (icon.isDisposed) return;
        // The skeleton is set once per icon; later draws merely switch the loop, to lv3 for
        // quality 3.
        if (!icon.comAni.component.loaded) icon.comAni.component.setData(data);
        icon.comAni.component.play(`lv${quality}`, true);
      });
    }
  }
}
