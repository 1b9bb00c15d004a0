/*
 * Shows one keeper from the ranking with his realm and arts, and the stars of the chosen weekday.
 * `setData` stores the place and the day, and `update` follows the place through the ranking to a
 * level and from there to the monster.
 */
import { calls } from '../../app';
import { Config, type MonsterRow } from '../../config';
import { ConfigTools } from '../../data';
import { ProtoData } from '../../proto';
import { Dialog } from '../../ui';
import type { UI_PanelZxlDetails } from '../../ui/views/FightZxl';
import { fitWindowToList } from '../../widgets/fit';
import { takeOver } from '../../widgets/kungfu/takeOver';
import { starsOf } from './stars';

/** A keeper of the tower on one day of the week. The player can arm himself with the same arts. */
export class PanelZxlDetails extends Dialog<UI_PanelZxlDetails> {
  /** Place in the ranking of the keepers. */
  showRankIdx = 0;
  /** 1 Monday to 7 Sunday. */
  showWeekDay = 1;
  private enemy?: MonsterRow | null;

  protected override onInit() {
    super.onInit();
    const { kongfuList, btnCopyKungfuSet } = this.panel.body;
    kongfuList.itemRenderer = (i, icon) => {
      const [slot, kungfu] = this.shownKungfu[i];
      icon.component.setData(kungfu);
      // The list is filtered, so the index of an icon need not be its slot. The tap handler passes
      // the whole `kungfuList` and needs the slot to find the art in it.
      icon.data = slot;
    };
    this.addStageListItemClick(kongfuList, (icon) =>
      calls.kungfu?.showSkills(icon, this.enemy?.kungfuList ?? [], icon.data, true),
    );
    this.addStageClick(btnCopyKungfuSet, () => takeOver(btnCopyKungfuSet, this.enemy?.kungfuList ?? []));
  }

  setData(showRankIdx: number, showWeekDay: number) {
    Object.assign(this, { showRankIdx, showWeekDay });
  }

  override update() {
    const { body } = this.panel;
    // A missing ranking or place gives id 0, and the texts below fall back to empty ones.
    const { id = 0 } = ProtoData.instance.pickStarMonsterRank?.rankData?.[this.showRankIdx] ?? {};
    // The ranking behind may change to another day.
    const enemy = Config.getMonster(Config.getZxlLevels(id)?.enemyId ?? 0);
    this.enemy = enemy;
    const realmId = ConfigTools.getRealmIdByRole({ realmId: enemy?.realm, level: enemy?.level });
    body.comHead.component.setData(null, realmId, enemy?.id);
    body.tfName.text = enemy?.name ?? '';
    body.tfRealm.text = Config.getRealmTable(realmId)?.name ?? '';
    // `shownKungfu` is worked out from `this.enemy`, so the enemy must be set first.
    body.kongfuList.numItems = this.shownKungfu.length;

    const { name, stars } = starsOf(this.showWeekDay);
    body.tfBuffName.text = name;
    // The renderer closes over the `stars` of this update, so it is set anew each time and before
    // `numItems`.
    body.listSkills.itemRenderer = (i, row) => {
      row.tfName.text = stars[i].name;
      row.tfValue.text = stars[i].value;
      row.c_quality.selectedIndex = stars[i].quality;
    };
    body.listSkills.numItems = stars.length;
    // The window is fitted to the list, so the rows must be there already.
    fitWindowToList(body, body.listSkills);
  }

  private get shownKungfu() {
    return ConfigTools.filterMonsterShowKungfuId(this.enemy?.kungfuList ?? []);
  }
}
