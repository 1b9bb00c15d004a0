import { Datas } from '../../data';
import { ask } from '../../net';
import type { ZhenQiDTO } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelMeridiansZhenQi } from '../../ui/views/Main';
import { byScore, isStored, pointAt } from './trueQi';

/**
 * All stored true qi that fits one point: `openPanel('PanelMeridiansZhenQi', (panel) => panel.setParameter(renMai, 3))`.
 * @contract
 */
export class PanelMeridiansZhenQi extends Dialog<UI_PanelMeridiansZhenQi> {
  private kind?: number;
  private shown: ZhenQiDTO[] = [];

  protected override onInit() {
    this.panel.body.list.itemRenderer = (i, card) => card.component.setData(this.shown[i], 'xuewei');
  }

  /** The point, by its channel and its position there. */
  setParameter(channel: number, position: number) {
    this.kind = pointAt(channel, position)?.itemId;
    ask('meridiansZhenQi');
  }

  /** Its choice is made, unless it shows what fits another point by now. */
  isFor = (changed: readonly ZhenQiDTO[]) => changed.some(({ configId }) => configId === this.kind);

  override update() {
    this.updateView();
  }

  updateView() {
    const fitting = Datas.allData.zhenQiList.filter(({ configId }) => configId === this.kind);
    this.shown = fitting.filter(isStored).sort(byScore);
    const { list, tfEmpty } = this.panel.body;
    list.numItems = this.shown.length;
    tfEmpty.visible = !this.shown.length;
  }
}
