import type { BattleResultDTO } from '../../proto';

/** The battle that is on screen. */
export class FightRunnerData {
  static instance: FightRunnerData;
  /** The server's report; it stays until the battle screen has closed. */
  fightData?: BattleResultDTO | null;
  /** Chooses the colours that the fighters wear. */
  roleSlotColorIdx = 0;
  /** One of them runs at the end, and no later than that. */
  onWin?: () => void;
  onLose?: () => void;
  /** The result is out: whatever still moves has nothing more to say. */
  isPlayComplete = true;

  constructor() {
    FightRunnerData.instance = this;
  }
}
