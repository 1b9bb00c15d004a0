import type { BattleBuffDTO } from '../../../proto';

/** What stands over the head of who can do nothing, by the buff that binds him. */
const words: Record<number, string | undefined> = {
  2: 'Fx_buff_232bindong',
  4: 'Fx_buff_237xuanyun',
  9: 'Fx_buff_hunluan',
};

export const bondOf = (buffs: readonly BattleBuffDTO[] = []) =>
  buffs.map(({ buffId = 0 }) => words[buffId]).find((word) => word);
