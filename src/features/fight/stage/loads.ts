import { type Load, SoundPlayer } from '../../../app';
import { Config } from '../../../config';
import type { SkeletonData } from '../../../engine';
import { SpineData, type SpineEntry, SpineResLoad } from '../../../ui';
import { FightRunnerData } from '../FightRunnerData';

type Use = (data: SkeletonData) => void;

/** In ms: a line on which nothing comes for so long is broken. */
export const longestLoad = 60_000;

/**
 * Loads of a battle: they go again with its screen, and what comes too late for it is not used. As long as something
 * comes, however slow the line is, the player is not sent to the result.
 */
export const figure =
  (folder: string, name: string, use: Use): Load =>
  (done) => {
    const entry = SpineData.find(name);
    if (entry) SpineResLoad.addRecordRes3(entry);
    else SpineResLoad.addRecordRes2(folder, name);
    const data = FightRunnerData.instance;
    SpineResLoad.loadSpine(
      folder,
      name,
      data.battle.live((figure: SkeletonData) => {
        data.startTimeOutShowRst(longestLoad);
        use(figure);
        done();
      }),
    );
  };

export const effect = (entry: SpineEntry, use: Use) => figure('', entry.name, use);

/** Brings what is heard of a fighter, and of the blows that he takes. */
export function bringSounds({ clips }: SkeletonData) {
  const events = new Set(['blow']);
  for (const clip of clips.values()) for (const { name } of clip.events) events.add(name);
  const sounds = Config.Data.Sound.roleFight.filter(([event]) => events.has(event));
  SoundPlayer.bringEffects(sounds.map(([, file]) => file));
}
