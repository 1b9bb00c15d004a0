import { DateTimeTools, type Int64Like, LongTools } from '../app';
import { Config } from '../config';
import { Datas, ServerTime } from '../data';
import type { BountyHelpDTO, BountyPublishDTO } from '../proto';

const dayOf = (seconds: number) => DateTimeTools.getSecFormatYYYYMMDD(seconds);

/** What the player can do for somebody who asks for help with a bounty; `saidAt` is when he heard of it, in seconds. */
export function helpFor({ base = {}, time, helps = [] }: BountyHelpDTO | BountyPublishDTO, saidAt = 0) {
  const { id, realmId } = Datas.role.base;
  const task = Config.getTongJiLingTask(base.TaskId ?? 0);
  const realm = Config.Data.RealmTable.find(({ level }) => level === task?.realm);
  if (dayOf(saidAt || LongTools.toNumber(time as Int64Like) / 1000) !== dayOf(ServerTime.getServerTime()))
    return 'timeLimit';
  if (LongTools.toNumber(base.BossHp) < 1) return 'finished';
  if (helps.includes(id)) return 'helped';
  return realm && realm.id > realmId ? 'realmLess' : 'help';
}
