import type { CountData } from './Count';

/** Types of properties from here on are rates in hundredths of a percent. */
export const firstRate = 15;

/** Combat power without the arts. */
export function bodyPower(c: CountData) {
  const base =
    c.Attack * (1 + c.AttackPercent + c.AntiAttackPercent) +
    c.Defend * (1 + c.DefendPercent + c.AntiDefendPercent) * 2 +
    c.Hp * (1 + c.HpPercent + c.AntiHpPercent) * 0.2 +
    c.Speed * (1 + c.SpeedPercent + c.AntiSpeedPercent) * 3.3 +
    (c.Hit + c.Confuse + c.JingZhun + c.Huixin + c.AntiHit + c.AntiConfuse + c.AntiJingzhun + c.AntiHuixin);
  const factor =
    (1 + c.CommonBuff + c.CommonDebuff) *
    (1 + c.Ruili) *
    (1 + c.Tiebi) *
    (1 + 0.3 * (c.HuiBuff + c.HuiDebuff)) *
    (1 + 0.1 * (c.SwordBuff + c.SwordDebuff + c.JueBuff + c.JueDebuff));
  return base * factor;
}
