import { toast } from '../../app';
import { Datas } from '../../data';
import type { KitObject } from '../../kit';
import { ask } from '../../net';
import { openPanel } from '../../ui';
import { openAfter } from '../../widgets/present';
import { hasFinishedTask } from './rules';
import { screenOfStage } from './stage';

/** Into the tournament, as soon as the server has told how it stands. */
export async function enter(door: KitObject): Promise<void> {
  if (!Datas.allData.cricketServerSouthGateInfo?.isOpen) toast('暂未开启');
  else await openAfter(ask(door, 'cricketSouthGateInfo'), () => door.onStage && openPanel(screenOfStage()));
}

/** A fight is left, or a reward. */
export function isWaiting(): boolean {
  const { cricketServerSouthGateInfo: tournament, cricketUserSouthGateInfo: own } = Datas.allData;
  return (!!tournament?.isOpen && !!own?.isJoin && !!own.fightTime) || hasFinishedTask();
}
