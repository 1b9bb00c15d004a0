import type { BattleActionResultDTO } from '../../../proto';
import { FightRunnerData } from '../FightRunnerData';

/** A turn in the report: the number of its round, and its own within that. */
export interface Place {
  round: number;
  turn: number;
}

/** What happened just before the turn that is shown, and what comes next: fighters move accordingly. */
export class FightRunnerState {
  private static get here(): Place {
    const { curRoundIdx: round, curTurnIdx: turn } = FightRunnerData.instance;
    return { round, turn };
  }

  private static turnsOf(round: number) {
    return FightRunnerData.instance.fightData?.rounds?.[round]?.turns ?? [];
  }

  /** Who acts has just dodged. */
  static get isPreMiss() {
    const { actorId } = FightRunnerData.instance.getCurTurnData() ?? {};
    const before = FightRunnerState.getPreTurn(FightRunnerState.here);
    return FightRunnerState.getCurTurnEffects(before).some((effect) => effect.dodge && effect.actorId === actorId);
  }

  /** The turn after this one, if whoever is hit now acts in it. */
  private static get answer() {
    const target = FightRunnerData.instance.getCurSkillEffect()?.actorId;
    const next = FightRunnerState.getNextTurn(FightRunnerState.here);
    return next?.actorId === target ? next : null;
  }

  /** Whoever is hit now strikes back or strikes next. */
  static get isNextAtk() {
    const answer = FightRunnerState.answer;
    if (!answer) return false;
    const isBlow = ({ skillId, effects, preBuffs, postBuffs }: NonNullable<typeof answer.skill>[number]) =>
      !skillId && (!!effects?.length || !(preBuffs?.length || postBuffs?.length));
    return !!answer.fightBack || !!answer.skill?.some(isBlow);
  }

  /** Whoever is hit now uses an art next. */
  static get isNextSkill() {
    const answer = FightRunnerState.answer;
    return !!answer && !answer.fightBack && !!answer.skill?.[0]?.skillId;
  }

  /** Goes one turn back, past rounds without any. */
  static getPreTurn(place: Place): BattleActionResultDTO | null {
    place.turn--;
    while (place.turn < 0 && place.round > 0) place.turn = FightRunnerState.turnsOf(--place.round).length - 1;
    return FightRunnerState.turnsOf(place.round)[place.turn] ?? null;
  }

  /** Goes one turn on, at the end of a round to the first one of the next. */
  static getNextTurn(place: Place): BattleActionResultDTO | null {
    place.turn++;
    if (place.turn >= FightRunnerState.turnsOf(place.round).length) {
      place.round++;
      place.turn = 0;
    }
    return FightRunnerState.turnsOf(place.round)[place.turn] ?? null;
  }

  static getCurTurnEffects(turn?: BattleActionResultDTO | null) {
    return (turn?.skill ?? []).flatMap(({ effects }) => effects ?? []);
  }
}
