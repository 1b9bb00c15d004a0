import { Config } from '../../config';
import { ConfigTools, DatasExtKungfu } from '../../data';
import { type KitObject, root } from '../../kit';
import { UI_ComSkillInfoPanel } from '../../ui/views/Main';
import { fitView } from '../../widgets/fit';

/** An art of a fighter: [place, art, level]. */
type Art = readonly number[];

/** Swords and finishing moves work together with those in second places. */
const groups = [
  [1, 2, 3],
  [4, 7, 8],
];

/** A slip that tells what the arts of an opponent do, above what was tapped. */
export class ComSkillInfoPanel {
  needShowGeted = false;

  constructor(readonly ui: UI_ComSkillInfoPanel) {}

  /** `place` is that of the tapped art. */
  setSkills(kungfuList: readonly Art[], place: number, needShowGeted = false) {
    this.needShowGeted = needShowGeted;
    const group = groups.find(([main]) => main === place) ?? [place];
    const arts = group.flatMap((at) => kungfuList.filter(([slot]) => slot === at));
    const { skill1, skill2, skill3, c_showNum } = this.ui;
    let end: KitObject = skill1;
    c_showNum.selectedIndex = arts.length - 1;
    [skill1, skill2, skill3].forEach((item, i) => {
      const art = arts[i];
      item.visible = !!art;
      if (!art) return;
      const [at, id, gfLv] = art;
      const row = Config.getKungFu(id);
      const isMain = at === place;
      const effect = Config.getKungFuEffect((isMain ? row?.skillId1 : row?.skillId2) ?? 0);
      item.c_type.page = group.length === 1 ? 'norman' : isMain ? 'swordMain' : 'swordSecond';
      item.c_geted.page = needShowGeted && DatasExtKungfu.isKungfuLearned(id) ? 'yes' : 'no';
      item.tfSkillName.text = row?.name ?? '';
      item.tfSkillDesc.text = ConfigTools.countKungfuDescFormula(effect?.desc ?? '', { gfLv, gfRk: 0 });
      fitView(item, item.tfSkillDesc, 14);
      if (i) item.y = end.y + end.height + 8;
      end = item;
    });
    fitView(this.ui, end, 24);
  }

  show(target: KitObject) {
    if (target.onStage) root.openPopup(this.ui, target, 'above');
  }
}

/** The one slip of the game. */
export class ComSkillInfoPanelCtrl {
  private static made?: ComSkillInfoPanel;

  static get instance() {
    ComSkillInfoPanelCtrl.made ??= UI_ComSkillInfoPanel.createInstance().component;
    return ComSkillInfoPanelCtrl.made;
  }

  static dispose() {
    ComSkillInfoPanelCtrl.made?.ui.dispose();
    ComSkillInfoPanelCtrl.made = undefined;
  }
}
