import type { BattleResultDTO } from '../../proto';
import { openPanel, PanelManager } from '../../ui';
import type { RewardEntry } from '../../widgets/item/rewards';
import { FightRunnerCtrl } from './FightRunnerCtrl';

/** How a battle ends for the player. */
export interface Ending {
  /** Tells the colours of one kind of battle from those of others. */
  colours: number;
  /** What a victory brings. */
  won?: readonly RewardEntry[];
  /** A line below it, and its values. */
  text?: readonly [template: string, ...values: unknown[]];
  /** The result comes. */
  onResult?(): void;
  /** The player is back where he was. */
  onLeave?(): void;
  /** Opens a result screen of its own, and calls `leave` when that closes. */
  showVictory?(leave: () => void): void;
  showDefeat?(leave: () => void): void;
}

/**
 * Shows a fight that the server has judged, then its result, and leads back from the battle. Whoever has asked for two
 * sees one after the other, each to its result.
 */
export function show(battle: BattleResultDTO, ending: Ending): void {
  FightRunnerCtrl.inTurn(() => replay(battle, ending));
}

function replay(battle: BattleResultDTO, ending: Ending) {
  const { colours, won = [], text, onResult, onLeave, showVictory, showDefeat } = ending;
  const leave = () => {
    // Another battle may have begun under this result.
    if (FightRunnerCtrl.instance.data.fightData === battle) PanelManager.hidePanelByKey('PanelFightMain');
    onLeave?.();
  };
  FightRunnerCtrl.replay(battle, colours, {
    onWin() {
      onResult?.();
      if (showVictory) return showVictory(leave);
      openPanel('PanelFightWinItemGet', (result) => {
        result.setData(won);
        if (text) result.setTxt(...text);
        result.onClose = leave;
      });
    },
    onLose() {
      onResult?.();
      if (showDefeat) return showDefeat(leave);
      openPanel('PanelFightRstFail', (result) => {
        result.onClose = leave;
      });
    },
  });
}
