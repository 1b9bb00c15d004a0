import { Config, type KungFuRow } from '../../config';
import { Dialog } from '../../ui';
import type { UI_PanelKungfuTaskInfo } from '../../ui/views/Main';
import { ComKungfuDetailsCtrl } from './ComKungfuDetails';
import { showBook } from './showBook';

/** The arts of a school, the best first. */
export class PanelKungfuTaskInfo extends Dialog<UI_PanelKungfuTaskInfo> {
  private schoolId = 0;
  private arts: KungFuRow[] = [];

  protected override onInit() {
    super.onInit();
    const { list1 } = this.panel.body;
    list1.itemRenderer = (i, card) => {
      card.data = this.arts[i].id;
      showBook(card, this.arts[i]);
      card.c_demo_to_no();
      card.c_Max_to_Maxmax();
    };
    this.addStageListItemClick(list1, (card) => ComKungfuDetailsCtrl.instance.showByKungfuId(card, card.data));
  }

  setSchool(id: number) {
    this.schoolId = id;
  }

  override update() {
    const { list1, tfName } = this.panel.body;
    this.arts = Config.Data.KungFu.filter(({ schoolId }) => schoolId === this.schoolId).sort(
      (a, b) => b.quality - a.quality,
    );
    tfName.setVars(Config.getKungFuSchool(this.schoolId)?.name ?? '');
    list1.numItems = this.arts.length;
  }
}
