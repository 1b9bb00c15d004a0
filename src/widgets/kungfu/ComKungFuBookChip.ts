/*
 * Shows one drawn item and answers taps on it. `setData` keeps the item and its exchange for the
 * later tap, chooses how the number is shown, and then calls `showAnimation`, which reads that
 * choice to decide on the light; so the order of these two steps matters.
 */
import { calls, downwards, LongTools } from '../../app';
import { Config, Const, type ItemRow } from '../../config';
import { log } from '../../engine';
import type { ItemDTO } from '../../proto';
import { BaseComponent, SpineData } from '../../ui';
import type { UI_ComKungFuBookChip } from '../../ui/views/Common';
import { shine } from '../item/shine';

/** One result of a draw: pages of a martial art, or what they were exchanged for. */
export class ComKungFuBookChip extends BaseComponent<UI_ComKungFuBookChip> {
  srcItemData?: ItemDTO;
  exchangeItem?: ItemDTO | null;

  protected override onShow() {
    this.panel?.addStageClick(this.ui, () => this.onTap());
  }

  private onTap() {
    const { tplId } = this.srcItemData ?? {};
    // Only pages that were really received lead to their art: an exchanged draw, YueLi, or a tile
    // without data ignores the tap.
    if (tplId && !this.exchangeItem && tplId !== Const.ItemId.YueLi) calls.kungfu?.showByChip(this.ui, tplId);
  }

  setData(chip: ItemDTO, exchange?: ItemDTO | null) {
    const { ui } = this;
    this.srcItemData = chip;
    this.exchangeItem = exchange;
    const isInsight = !exchange && chip.tplId === Const.ItemId.YueLi;
    const shown = exchange ?? (isInsight ? chip : undefined);
    // For an exchanged draw the number of pages stands in `count2`, while `count` of the exchange
    // goes to the item tile.
    const isMany = LongTools.toNumber(exchange ? chip.count2 : chip.count) > 1;
    ui.g_skill.visible = true;
    ui.g_exchange.visible = !!exchange;
    ui.comItem.visible = !!shown;
    if (shown) ui.comItem.component.setData(shown.tplId ?? -1, shown.count);
    // Tested before `isMany`, or 200 YueLi would pass for a whole book and get the light.
    if (isInsight) ui.c_num_to_icon();
    else if (isMany) ui.c_num_to_total();
    else ui.c_num_to_one();
    const item = Config.getItem(chip.tplId ?? 0);
    if (item) this.showAnimation(item);
    else log.warn('缺少道具配置：', chip.tplId);
  }

  /** Name, quality, and the light around a whole book. */
  showAnimation({ name, quality }: ItemRow) {
    const { ui } = this;
    const { comAni } = ui;
    const { Fx_ui_canzhangfaguang: light } = SpineData.instance;
    const clips = [light.ani_lv1, light.ani_lv2, light.ani_lv3, light.ani_lv4, light.ani_lv5];
    // This only logs; the index is still set below.
    if (quality > ui.c_quality.pageCount) log.error('残章品质超出范围', name, quality);
    ui.tfName.text = downwards(name);
    ui.c_quality.selectedIndex = quality - 1;
    comAni.visible = ui.c_num_is_total;
    // The clip is looked up when the effect is ready, by the quality the tile has then, as
    // `setData` may have run again meanwhile.
    if (comAni.visible) shine(comAni, light, () => clips[ui.c_quality.selectedIndex].name);
  }
}
