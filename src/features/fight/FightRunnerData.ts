import type { BattleResultDTO } from '../../proto';

/** The battle that is on screen. */
export class FightRunnerData {
  static instance: FightRunnerData;
  /** The server's report; it stays until the battle screen has closed. */
  fightData?: BattleResultDTO | null;
  /** Chooses the colours that the fighters wear. */
  roleSlotColorIdx = 0;
  /** One of them runs when the battle is over. */
  onWin?: () => void;
  onLose?: () => void;
  /** The result is shown: callbacks of the replay that still come do nothing. */
  isPlayComplete = true;

  constructor() {
    FightRunnerData.instance = this;
  }
}
