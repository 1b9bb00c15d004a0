/*
 * Draws the end of a duel for points: both fighters, their scores before it and the change to
 * each. Hd_ServerMsgListenerYwt calls showWin or showFail with the numbers from the reply. Both go
 * through showScores and then set the page for the outcome; only a win fills the list of rewards.
 */
import { ConfigTools } from '../../data';
import type { BattleResultDTO, ItemDTO } from '../../proto';
import type { UI_ComtfValue, UI_PanelYwtRst } from '../../ui/views/FightYwt';
import { ResultPanel } from '../../widgets/dialogs/ResultPanel';

/** How a duel for points ended, and what it did to both scores. */
export class PanelYwtRst extends ResultPanel<UI_PanelYwtRst> {
  /**
   * Both changes are signed. The server tells the opponent's loss as a positive number, and the
   * listener negates it, so a loss of 12 arrives here as -12.
   */
  showWin(
    battle: BattleResultDTO,
    gain = 0,
    before = 0,
    targetGain = 0,
    targetBefore = 0,
    rewards: readonly ItemDTO[] = [],
  ) {
    const { body } = this.panel;
    this.showScores(battle, gain, before, targetGain, targetBefore);
    body.c_state_to_yes();
    body.listReward.itemRenderer = (i, icon) => icon.component.setData(rewards[i].tplId!, rewards[i].count ?? 0);
    body.listReward.numItems = rewards.length;
  }

  showFail(battle: BattleResultDTO, gain = 0, before = 0, targetGain = 0, targetBefore = 0) {
    this.showScores(battle, gain, before, targetGain, targetBefore);
    this.panel.body.c_state_to_no();
  }

  private showScores(
    { attacker = {}, defender = {} }: BattleResultDTO,
    gain: number,
    before: number,
    targetGain: number,
    targetBefore: number,
  ) {
    const { body } = this.panel;
    // The attacker is always on the left, whoever of the two is the player.
    const sides = [
      [attacker, body.comHeadLeft, body.tfNameLeft],
      [defender, body.comHeadRight, body.tfNameRight],
    ] as const;
    for (const [fighter, head, name] of sides) {
      head.component.setData(fighter.skin, ConfigTools.getRealmIdByRole(fighter), fighter.monsterId);
      name.plainText = fighter.name ?? '';
    }
    showScore(body.tfValueLeft, before, gain);
    showScore(body.tfValueRight, targetBefore, targetGain);
  }
}

function showScore({ tfValue, tfValueChange, c_state }: UI_ComtfValue, before: number, change: number) {
  tfValue.text = `${before}`;
  // A change of 18 reads "+18" and one of -12 reads "-12", as a negative number brings its own
  // sign. No change reads "0" and shares the page of a loss.
  tfValueChange.setVars(change > 0 ? `+${change}` : `${change}`);
  c_state.page = change > 0 ? 'yes' : 'no';
}
