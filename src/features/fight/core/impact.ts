import { SoundPlayer } from '../../../app';
import { timer, tween } from '../../../engine';
import { skeletonOf } from '../../../kit';
import { FightRunnerData } from '../FightRunnerData';

/** A heavy blow holds the picture for so many ms, and shakes the stage by so many units. */
const [longest, widest] = [130, 14];

/**
 * Gives a blow that lands its weight: it is heard, everything stands still for a moment, and the stage shakes. 1 is as
 * heavy as blows get.
 */
export function strikeHome(weight: number) {
  const { leftRole, rightRole, speed, panel, battle } = FightRunnerData.instance;
  battle.strike();
  SoundPlayer.playEffect('blow');
  // With the picture of an art, which tells when its next blow falls.
  const figures = [leftRole!, rightRole!].flatMap(({ ani, art }) => [ani.skeleton, ...(art ? [skeletonOf(art)] : [])]);
  for (const figure of figures) figure.paused = true;
  const release = () => {
    for (const figure of figures) figure.paused = false;
  };
  timer.once((longest * (0.3 + 0.7 * weight)) / speed, release);

  const { comBg01, comBg03, comRoleFight } = panel.comFightScene;
  const layers = [comBg01, comBg03, comRoleFight];
  const shake = { strength: widest * weight };
  let frames = 0;
  let before = 0;
  tween(shake)
    .to(0.28 / speed, { strength: 0 })
    .start(() => {
      const now = shake.strength * Math.cos(frames++ * 2.2);
      for (const layer of layers) layer.y += now - before;
      before = now;
    });
}
