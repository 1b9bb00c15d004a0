/*
 * Lists the stored qi and lets the player refine some of it into experience. In its normal state
 * the dialog only shows and locks; beginRefining turns on a choice, which lives in _showList
 * beside the records. Cards report taps through selectZhenQi, and the main button sends the chosen
 * indexes. When the server has answered, the listener calls updateViewAfterAni, which plays the
 * effect over the old list before drawing the new one. Calls that rebuild the list pass on the
 * choice by index, or drop it on purpose.
 */
import { CnTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { playOnce } from '../../kit';
import { ask } from '../../net';
import type { ZhenQiDTO } from '../../proto';
import { Dialog, openPanel, SpineData, SpineResLoad, shownPanel } from '../../ui';
import type { UI_PanelMeridiansQiHai } from '../../ui/views/Main';
import { byScore, isStored } from './trueQi';

interface Entry {
  zhenqiData: ZhenQiDTO;
  /**
   * Belongs to the screen alone; the record itself does not know that it is chosen.
   */
  isSelect: boolean;
}

/** Locked ones first, then by realm, quality and kind. */
const byWorth = (a: ZhenQiDTO, b: ZhenQiDTO) =>
  Number(!!b.isLock) - Number(!!a.isLock) ||
  (b.reamId ?? 0) - (a.reamId ?? 0) ||
  (b.quality ?? 0) - (a.quality ?? 0) ||
  (a.configId ?? 0) - (b.configId ?? 0);

/** Everything that waits for a point. What is not worth keeping is refined into experience of the elixir field. */
export class PanelMeridiansQiHai extends Dialog<UI_PanelMeridiansQiHai> {
  private _showList: Entry[] = [];
  private _isLianQi = false;
  /** False while the effect of a refining plays. */
  private _canClick = true;

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    this.addStageClick(body.btnInstall, () => openPanel('PanelMeridansAcquire'));
    this.addStageClick(body.btnNumberInfo, () => this.beginRefining());
    this.addStageClick(body.btnCancel, () => this.endRefining());
    this.addStageClick(body.btnGat, () => {
      // Taps during the effect are ignored, since the list then still holds qi that no longer
      // exists.
      if (this._canClick && this.chosen.length) ask(body.btnGat, 'meridiansZhenQiDecompose', this.chosen);
    });
    // A check box makes the whole choice anew, so single cards tapped before are overruled.
    for (const check of [...body.listQuality.rows(), body.btnRealm])
      this.addStageClick(check, () => this.updateView_Select());
    body.list.itemRenderer = (i, card) => {
      const { zhenqiData, isSelect } = this._showList[i];
      card.data = zhenqiData.index;
      // The card needs its chooser first, because setData asks it whether refining is on.
      card.component.setParent(this);
      card.component.setData(zhenqiData, 'qihai');
      card.btnSelect.selected = isSelect;
    };
    SpineResLoad.loadBySpineData(SpineData.instance.Fx_ui_zhenqifenjie, (data) =>
      body.comEffect.comAni.component.setData(data),
    );
  }

  protected override onShown() {
    super.onShown();
    ask('meridiansZhenQi');
  }

  override update() {
    // The old choice is read from _showList before list replaces it; outside refining nothing is
    // chosen.
    this.list(Datas.allData.zhenQiList.filter(isStored).sort(byWorth), this._isLianQi ? this.chosen : []);
  }

  /** An answer that comes late leaves the player's choice as it is; only what is locked leaves it. */
  private get chosen() {
    return this._showList.filter(({ isSelect }) => isSelect).map(({ zhenqiData }) => zhenqiData.index!);
  }

  updateView_afterLock() {
    // Without a choice to protect, the normal order with locked ones first is enough.
    if (!this._isLianQi) return this.update();
    // While refining the order is by score, so a newly locked card does not jump to the top.
    const stored = Datas.allData.zhenQiList.filter(isStored).sort(byScore);
    const locked = stored.filter(({ isLock }) => isLock).map(({ index }) => index);
    this.list(
      stored,
      this.chosen.filter((index) => !locked.includes(index)),
    );
  }

  /** Shows the effect of a refining, then what is left. */
  updateViewAfterAni() {
    const { comEffect, list } = this.panel.body;
    // What has been refined is still to be seen, but cannot be locked any more.
    this._canClick = list.touchable = false;
    comEffect.visible = true;
    playOnce(comEffect.comAni, 'start', (how) => {
      // The dialog was closed meanwhile, so its components are left alone.
      if (how === 'gone') return;
      comEffect.visible = false;
      this._canClick = list.touchable = true;
      shownPanel('PanelMeridiansNew')?.showBarEffect();
      // No choice is passed on: what was chosen has been refined, and the next round starts with
      // none, still in refining mode.
      this.list(Datas.allData.zhenQiList.filter(isStored).sort(byWorth));
    });
  }

  getIsLianQi() {
    return this._isLianQi;
  }

  selectZhenQi(index: number, selected: boolean) {
    // An index that has left the list meanwhile is ignored.
    const entry = this._showList.find(({ zhenqiData }) => zhenqiData.index === index);
    if (entry) entry.isSelect = selected;
    this.redraw();
  }

  private beginRefining() {
    const { body } = this.panel;
    this._isLianQi = true;
    body.c_exp_to_yes();
    body.listQuality.rows().forEach((check, i) => {
      // Refining begins with the two lowest qualities ticked, 1 and 2, and the choice is made from
      // that below.
      check.selected = i < 2;
    });
    body.btnRealm.selected = false;
    this.updateView_Select();
  }

  private endRefining() {
    if (!this._canClick) return;
    // Must be cleared before update, which would otherwise carry the choice over, and the cards
    // would still draw themselves for choosing.
    this._isLianQi = false;
    this.panel.body.c_exp_to_no();
    this.update();
  }

  private list(stored: readonly ZhenQiDTO[], chosen: readonly unknown[] = []) {
    // Entries are built anew, so a choice survives only through the indexes that are passed in.
    this._showList = stored.map((zhenqiData) => ({ zhenqiData, isSelect: chosen.includes(zhenqiData.index) }));
    this.panel.body.c_empty.page = stored.length ? 'no' : 'yes';
    this.redraw();
  }

  /** Chooses by quality, and what is below the player's realm. */
  private updateView_Select() {
    const { listQuality, btnRealm } = this.panel.body;
    // Rows count from 0 and qualities from 1: ticks in the first and third row give [1, 3].
    const qualities = listQuality.rows().flatMap(({ selected }, i) => (selected ? [i + 1] : []));
    for (const entry of this._showList) {
      const { isLock, reamId = 0, quality = 1 } = entry.zhenqiData;
      // Strictly below: for a player in realm 5, qi of realm 4 is low and qi of realm 5 is not. A
      // missing realm counts as 0.
      const isLow = btnRealm.selected && reamId < Datas.role.base.realmId;
      // Either reason is enough, but a lock outweighs both.
      entry.isSelect = !isLock && (isLow || qualities.includes(quality));
    }
    this.redraw();
  }

  private redraw() {
    const { list, tfNum, tfDanTian, btnGat } = this.panel.body;
    const { level = 0, exp = 0 } = Datas.allData.meridiansInfo;
    const row = Config.getMeridiansLevel(level);
    // Setting the number makes the cards render from _showList, so the entries must be complete by
    // now.
    list.numItems = this._showList.length;
    tfNum.setVars(this._showList.length, row?.maxNum ?? 0);
    tfDanTian.setVars(CnTools.getNumStr(level), exp, row?.exp ?? 0);
    // Grey is only the look; the click handler checks for an empty choice itself.
    btnGat.grey = !this._showList.some(({ isSelect }) => isSelect);
  }
}
