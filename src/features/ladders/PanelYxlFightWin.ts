import type { BattleResultDTO, ItemDTO } from '../../proto';
import type { UI_PanelYxlFightWin } from '../../ui/views/FightYxl';
import { ResultPanel } from '../../widgets/dialogs/ResultPanel';

/** The player has won in the Hero Ring: his new place, and what it brought. */
export class PanelYxlFightWin extends ResultPanel<UI_PanelYxlFightWin> {
  /** Who had no place before has 0. */
  setData(
    { attacker = {}, defender = {} }: BattleResultDTO,
    rankBefore: number,
    newRank: number,
    rewards?: readonly ItemDTO[],
  ) {
    const { comBaseInfo, tfBefore, imgRise, tfRank } = this.panel.body;
    comBaseInfo.component.setData(attacker, defender, rewards);
    tfBefore.text = `${rankBefore}`;
    tfBefore.visible = imgRise.visible = rankBefore > newRank;
    tfRank.text = `${newRank}`;
  }
}
