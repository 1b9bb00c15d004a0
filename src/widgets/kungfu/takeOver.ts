import { toast } from '../../app';
import { Config } from '../../config';
import { DatasExtKungfu, kungfuSlots } from '../../data';
import type { KitObject } from '../../kit';
import { ask } from '../../net';

/** Arms the player with a fighter's arts, each [place, art, level]. Places whose art he does not know become empty. */
export function takeOver(button: KitObject, arts: readonly (readonly number[])[]) {
  const group = kungfuSlots.map((slot, i) => {
    const [, art = 0] = arts.find(([place]) => place === i + 1) ?? [];
    return [slot, DatasExtKungfu.isKungfuLearned(art) ? art : 0] as const;
  });
  // The player knows none of them: his own arts stay.
  if (!group.some(([, art]) => art)) return toast(Config.Data.Lang.stageDefeatShowFail);
  ask(button, 'skillBatchUse', Object.fromEntries(group));
}
