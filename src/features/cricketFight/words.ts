/*
 * Turns an event of the fight into a Chinese sentence, looked up by its battle type. The table is
 * partial, so a caller must expect types without an entry. Missing fighters, buffs and numbers
 * fall back to empty values.
 */
import { Config } from '../../config';
import type { GamerCricketBattleBuffDTO, GamerCricketBattleRoundDTO } from '../../proto';
import { isCurse, nameOf } from './Side';

/**
 * Only endurance counts as harm: a change of -40 gives 40, another attribute or no change gives 0.
 */
const harmOf = (change: GamerCricketBattleRoundDTO['atkAttrList']) =>
  change?.attributeType === 'ATTR_ENDURANCE' ? Math.abs(change.changeValue ?? 0) : 0;

/** Tells what happens in the ring, and why. */
export const words: Partial<Record<string, (event: GamerCricketBattleRoundDTO) => string>> = {
  BT_ROUND_START: ({ atk = {}, def = {} }) => `${nameOf(atk)}迎战${nameOf(def)}`,

  BT_TRIGGER_SKILL({ atk = {}, def = {}, atkTriggerSkill, defTriggerSkill }) {
    // A curse is told under the name of the cricket it falls on, not of the one that cast it.
    const tell = (buffs: readonly GamerCricketBattleBuffDTO[] = [], own: string, other: string) =>
      buffs.map((buff) => (isCurse(buff) ? other : own) + (Config.getCricketBuff(buff.buffId ?? 0)?.name ?? ''));
    const [mine, his] = [nameOf(atk), nameOf(def)];
    return [...tell(atkTriggerSkill?.buffList, mine, his), ...tell(defTriggerSkill?.buffList, his, mine)].join('，');
  },

  BT_ATTACK({ atk = {}, def = {}, atkAttrList, defAttrList, AtkIsFlee, DefIsFlee }) {
    const [mine, his] = [nameOf(atk), nameOf(def)];
    const [suffered, done] = [harmOf(atkAttrList), harmOf(defAttrList)];
    if (suffered && done) return `两虫对咬，${mine}伤血${suffered}，${his}伤血${done}`;
    if (!suffered && !done) return '两虫对峙，互不相让';
    // Exactly one figure is above 0 here, so `done || suffered` is that harm. With `suffered` 40
    // and `done` 0, `his` bites `mine`, and `AtkIsFlee` picks the wording.
    const [biter, bitten] = done ? [mine, his] : [his, mine];
    const flees = done ? DefIsFlee : AtkIsFlee;
    return flees
      ? `${bitten}转身就逃，被追咬伤血${done || suffered}`
      : `${biter}咬中${bitten}，伤血${done || suffered}`;
  },

  BT_ROUND_END({ atk = {}, def = {} }) {
    if (atk.isDead && def.isDead) return '两虫俱伤，此局平手';
    if (!atk.isDead && !def.isDead) return '相持不下，此局平手';
    const [winner, loser] = def.isDead ? [atk, def] : [def, atk];
    return `${nameOf(loser)}血尽，${nameOf(winner)}胜此局`;
  },
};
