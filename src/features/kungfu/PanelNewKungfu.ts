import { downwards } from '../../app';
import { Config } from '../../config';
import { type SkeletonData, timer } from '../../engine';
import { playOnce } from '../../kit';
import { BasePanel, SpineData, SpineResLoad } from '../../ui';
import type { UI_PanelNewKungfu } from '../../ui/views/Main';
import { ListRenderKungfuInfo } from '../../widgets/kungfu/ListRenderKungfuInfo';
import { announced, seen } from './newArts';

/** Who waits longer than this for the book reads at once, in ms. */
const patience = 3000;

/** An art that has just been learned: a book opens, and tells its name and what it does. */
export class PanelNewKungfu extends BasePanel<UI_PanelNewKungfu> {
  private late = 0;

  protected override onInit() {
    super.onInit();
    const { comBg, btnClose } = this.panel;
    for (const closer of [comBg, btnClose]) this.addStageClick(closer, () => PanelNewKungfu.dispose());
  }

  protected override onShown() {
    super.onShown();
    const { Fx_ui_wulinmijizhuanchang: words, Fx_ui_wulinmijizhuanchangshu: book } = SpineData.instance;
    const { comAni_1, comAni_2, c_state } = this.panel;
    let missing = 2;
    const hand = (holder: typeof comAni_1) => (data: SkeletonData) => {
      holder.component.setData(data);
      if (--missing || !this.isShowing || this.panel.c_state_is_yes) return;
      timer.cancel(this.late);
      this.open();
    };
    c_state.page = 'no';
    this.late = timer.once(patience, () => this.describe());
    SpineResLoad.loadBySpineData(words, hand(comAni_1));
    SpineResLoad.loadBySpineData(book, hand(comAni_2));
  }

  /** Great arts are announced by a word before. */
  private open() {
    const { comAni_1, comAni_2 } = this.panel;
    const { quality } = Config.getKungFu(announced()) ?? { quality: 1 };
    const openBook = () => playOnce(comAni_2, `shu_lv${quality}`, (how) => how !== 'gone' && this.describe());
    const word = { 4: 'zi_zhenpai', 5: 'zi_jueshi' }[quality];
    if (word) playOnce(comAni_1, word, (how) => how !== 'gone' && openBook());
    else openBook();
  }

  private describe() {
    const { panel } = this;
    const id = announced();
    const { name = '', quality = 1 } = Config.getKungFu(id) ?? {};
    panel.c_state_to_yes();
    panel.c_quality.selectedIndex = quality - 1;
    panel.tfNowKungfuName.text = downwards(name);
    panel.c_nameLength.selectedIndex = [...name].length - 1;
    ListRenderKungfuInfo.renderCombine(panel.listInfo, id, true);
  }

  protected override onHide() {
    super.onHide();
    timer.cancel(this.late);
    seen();
  }
}
