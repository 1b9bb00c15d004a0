import { Datas } from './Datas';

/** The eight places of a kungfu group; tables number them from 1. */
export const kungfuSlots = ['mainSword', 'sword1', 'sword2', 'jueji', 'neigong', 'shenfa', 'jueji1', 'jueji2'] as const;
export type KungfuSlot = (typeof kungfuSlots)[number];

/** One kungfu in use: [slot, kungfu id, level, rank]. */
export type KungfuEntry = readonly number[];

/** What the player's kungfu can do. */
export class DatasExtKungfu {
  /** The kungfu in use, as the power formula reads it. */
  static getUserKungfuNumberFormat(): KungfuEntry[] {
    const group = Datas.getUseKungfuGroup();
    return kungfuSlots.flatMap((slot, i) => {
      const id = group?.[slot];
      if (!id) return [];
      const learned = Datas.allData.skill.skills.find(({ tplId }) => tplId === id);
      return [[i + 1, id, learned?.level ?? 0, learned?.rank ?? 0]];
    });
  }
}
