import { Config } from '../../../config';
import { ConfigTools, Datas } from '../../../data';

/** Nothing stands before the next realm: trials, level and experience are enough. */
export function canBreakThrough() {
  const { base, realmTasks } = Datas.role;
  const { levelLimit = 0, nextId = 0 } = Config.getRealmTable(base.realmId) ?? {};
  return (
    !!nextId &&
    realmTasks.every(ConfigTools.isTaskFinished) &&
    base.level >= levelLimit &&
    base.exp >= (Config.getRoleExp(levelLimit)?.toNextNeed ?? 0)
  );
}
