/*
 * Looks up, by clip and event, how many seconds a fighter's travel takes.
 * `FightRunnerRoleAction.step` divides the result by the play speed to time its tween.
 */
import { log } from '../../../engine';

const usual = 0.3;

/** How long a fighter travels in a clip, in seconds from its event on. */
export class SpineConf {
  static readonly config: Readonly<Record<string, Readonly<Record<string, number>> | undefined>> = {
    move_mF: { Move: 0.3 },
    move_mB: { Move: 0.3 },
    move_chandouA: { Move: 0.5 },
    move_chandouD: { Move: 0.52 },
    move_chandouAl: { Move: 0.8 },
    move_chandouDl: { Move: 0.82 },
    move_dodgeBounce: { Move: 0.6 },
    move_dodgeSkill: { Move: 0.6 },
    move_dodgeAtk01: { Move: 0.62 },
    move_dodgeAtk02: { Move: 0.62 },
    move_dodgeAtk03: { Move: 0.62 },
    move_dodgeAtk04: { Move: 0.62 },
    move_dodgeAtk05: { Move: 0.62 },
  };

  static getAniEventDuration(clip: string, event = 'Move') {
    const events = SpineConf.config[clip];
    if (!events) log.warn('动作持续时间没有找到：', clip);
    // An unlisted clip is logged and gets 0.3 seconds; a listed clip without this event gets the
    // same, but silently.
    return events?.[event] ?? usual;
  }
}
