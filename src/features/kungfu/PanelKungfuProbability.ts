import { Config } from '../../config';
import { Dialog } from '../../ui';
import type { UI_PanelKungfuProbability } from '../../ui/views/Main';

const inPercent = (rate: number) => `${(rate / 100).toFixed(1)}%`;

/** What the draws of a group can bring, and how often. */
export class PanelKungfuProbability extends Dialog<UI_PanelKungfuProbability> {
  private showGoupId = 0;

  setData(groupId: number) {
    this.showGoupId = groupId;
  }

  override update() {
    const group = Config.getKungFuBannerGoupName(this.showGoupId);
    if (!group) return;
    const { listFight, listNow, listNext, tfNum } = this.panel.body;
    const cells = [...listNow.rows(), ...listNext.rows(), tfNum];
    listFight.tfKongfuName.text = `${Config.getLang(group.rateDescKey) ?? ''}`;
    for (const [i, { tf }] of cells.entries()) tf.text = inPercent(group.showRate[i] ?? 0);
  }
}
