import { LongTools } from '../../../app';
import type { SkillEffectDTO } from '../../../proto';
import type { FightRunnerData } from '../FightRunnerData';

const { numberToLong, toNumber } = LongTools;

/**
 * What an art does, with an effect for each of so many strokes: the picture may strike more often than the report counts
 * blows, so the first loss is shared out.
 */
export function shareOut(effects: readonly SkillEffectDTO[], strokes: number, data: FightRunnerData) {
  const loss = effects.find(({ hpVal }) => toNumber(hpVal?.val) < 0);
  const { hpVal, actorId, confuse } = loss ?? {};
  const [cost, end] = [toNumber(hpVal?.val), toNumber(hpVal?.finalVal)];
  const count = Math.min(1 + strokes - effects.length, -cost);
  if (!loss || count < 2) return effects;
  const { leftHuDun, leftHpNow, rightHuDun, rightHpNow } = data;
  const [shield, hp] = data.isLeft(actorId) ? [leftHuDun, leftHpNow] : [rightHuDun, rightHpNow];
  const start = hpVal!.type === 'p_Shield' ? shield : hp;
  const part = (whole: number, stroke: number) => Math.ceil((whole * stroke) / count);
  const shares = Array.from({ length: count }, (_, i): SkillEffectDTO => {
    // Nobody falls, and nobody is stunned, before the last one.
    const isLast = i + 1 === count;
    const val = numberToLong(part(cost, i + 1) - part(cost, i));
    const finalVal = numberToLong(isLast ? end : end + part(start - end, count - 1 - i));
    return { ...loss, confuse: isLast && confuse, hpVal: { ...hpVal, val, finalVal } };
  });
  return effects.flatMap((effect) => (effect === loss ? shares : effect));
}
