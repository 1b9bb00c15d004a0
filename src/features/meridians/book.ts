import { Datas } from '../../data';
import { ask } from '../../net';
import { openPanel } from '../../ui';
import { isStored, pointOf } from './trueQi';

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  PanelMeridiansProperty: () => openPanel('PanelMeridiansProperty', (totals) => totals.updateView_mine()),
  async PanelMeridiansZhenQi() {
    await ask('meridiansCondensateGas', 10);
    const { meridianId, position } = pointOf(Datas.allData.zhenQiList.find(isStored)!)!;
    openPanel('PanelMeridiansZhenQi', (picker) => picker.setParameter(meridianId, position));
  },
};
