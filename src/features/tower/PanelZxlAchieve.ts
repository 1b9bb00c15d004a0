import { Config } from '../../config';
import { Datas } from '../../data';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelZxlAchieve } from '../../ui/views/FightZxl';

/** What those get who pass lower floors at once, and which realm they need. */
export class PanelZxlAchieve extends Dialog<UI_PanelZxlAchieve> {
  override update() {
    const { list } = this.panel.body;
    const tiers = tiersOfTower();
    list.itemRenderer = (i, row) => {
      const { id, Realm, quickPassReward } = tiers[i];
      row.tfRealmName.setVars(Config.getRealmTable(Config.getRealmTable(Realm)?.nextId ?? 0)?.name ?? '');
      row.c_finish.page = Datas.allData.pickStarInfo.maxStageId >= id ? 'yes' : 'no';
      ListRender.render_UI_ComItemIcon(row.list, quickPassReward as [number, number][]);
    };
    list.numItems = tiers.length;
  }
}

/** The last level of each floor that gives something else than the floor before. */
export function tiersOfTower() {
  const rows = Config.Data.ZxlLevels;
  const lastOnes = rows.filter(
    ({ floor, quickPassReward }, i) => quickPassReward.length && rows[i + 1]?.floor !== floor,
  );
  const rewardOf = (i: number) => JSON.stringify(lastOnes[i]?.quickPassReward);
  return lastOnes.filter((_, i) => rewardOf(i) !== rewardOf(i - 1));
}
