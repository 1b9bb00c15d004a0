import { FightRunnerData } from '../FightRunnerData';
import type { ComFightRole } from '../stage/ComFightRole';
import { FightRunnerRoleAction } from './FightRunnerRoleAction';

/** Below this a fighter is beaten. */
export const least = 2;

/** Whatever beats a fighter, he falls once; `done` follows when he lies on the ground. */
export function fall(role: ComFightRole, done?: () => void) {
  const { skeleton, resConf } = role.ani;
  const { f_lose } = resConf!;
  if (skeleton.animation !== f_lose) FightRunnerRoleAction.play(role, f_lose, done);
  else if (done) FightRunnerData.instance.battle.after(skeleton.timeLeft * 1000, done);
}

/**
 * Nobody strikes on before the beaten one lies on the ground; when nothing more comes, the other one enjoys his victory
 * meanwhile. Returns whether somebody is beaten: only then `done` follows.
 */
export function awaitFall(done: () => void) {
  const { leftHpNow, rightHpNow, leftRole, rightRole, isLastBlow } = FightRunnerData.instance;
  if (Math.min(leftHpNow, rightHpNow) >= least) return false;
  const [beaten, other] = leftHpNow < least ? [leftRole!, rightRole!] : [rightRole!, leftRole!];
  if (isLastBlow && Math.max(leftHpNow, rightHpNow) >= least)
    FightRunnerRoleAction.play(other, other.ani.resConf!.f_win);
  fall(beaten, done);
  return true;
}
