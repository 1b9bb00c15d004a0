import { LongTools } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import type { BountyBaseDTO } from '../../proto';
import type { UI_ComWantedHelpItem, UI_ComWantedItem } from '../../ui/views/TongJiLing';

/** The notice of somebody who is wanted: how strong he still is, and what that is worth. Gives his row of `TongJiLingTask`. */
export function drawWanted(view: UI_ComWantedHelpItem | UI_ComWantedItem, { TaskId = 0, BossHp }: BountyBaseDTO) {
  const row = Config.getTongJiLingTask(TaskId);
  const monster = row && Config.getMonster(row.monsterId);
  if (!monster) return undefined;
  const hp = LongTools.toNumber(BossHp);
  const thousandths = Math.floor((1000 * hp) / monster.hp);
  const rest = (most = 0) => Math.floor((most * thousandths) / 1000);
  view.c_quality.selectedIndex = row.quality - 1;
  view.ldHead.url = ConfigTools.getHeadUrl(null, monster.realm, row.monsterId);
  view.tfName.setVars(monster.name);
  view.tfRealm.setVars(Config.getRealmTable(monster.realm)?.name ?? '');
  view.bar.max = monster.hp;
  view.bar.value = hp;
  view.tfMoney.setVars(10 * (row.perLifeAwards[0]?.[1] ?? 0), rest(row.lifeAwardsMax[0]?.[1]));
  view.tfScore.setVars(10 * row.perLifeScore, rest(row.lifeScoreMax));
  // Nothing is left to earn by fighting him.
  view.bar.visible = view.tfMoney.visible = view.tfScore.visible = hp > 0;
  return row;
}
