import { App } from '../../app';
import { Config, type KungFuSchoolRow } from '../../config';
import { DatasExtKungfu } from '../../data';
import { type BasePanel, openPanel } from '../../ui';
import type { UI_ComKungfuSchool, UI_PanelKungfu } from '../../ui/views/Main';

/** The schools, and how many of their arts the player knows. */
export class PanelKungfuSchoolUpdate {
  static instance: PanelKungfuSchoolUpdate;

  readonly panel: UI_ComKungfuSchool;
  private schools: KungFuSchoolRow[] = [];

  constructor(readonly srcPanel: BasePanel<UI_PanelKungfu>) {
    PanelKungfuSchoolUpdate.instance = this;
    this.panel = srcPanel.panel.comSchool;
    const { listSchool } = this.panel;
    listSchool.itemRenderer = (i, card) => {
      const { id, bg, name } = this.schools[i];
      const arts = Config.Data.KungFu.filter(({ schoolId }) => schoolId === id);
      card.data = id;
      card.ldBg.url = App.getResKungfuSchoolBg(bg);
      card.tfName.text = name;
      card.tf.setVars(arts.filter((art) => DatasExtKungfu.isKungfuLearned(art.id)).length, arts.length);
    };
    srcPanel.addStageListItemClick(listSchool, ({ data }) =>
      openPanel('PanelKungfuTaskInfo', (school) => school.setSchool(data)),
    );
  }

  initPanel() {
    this.schools = Config.Data.KungFuSchool.filter(({ show_kongfu }) => show_kongfu > 0).sort(
      (a, b) => a.show_kongfu - b.show_kongfu || a.id - b.id,
    );
    this.panel.listSchool.numItems = this.schools.length;
  }
}
