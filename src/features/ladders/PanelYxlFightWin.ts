import type { BattleResultDTO, ItemDTO } from '../../proto';
import type { UI_PanelYxlFightWin } from '../../ui/views/FightYxl';
import { DuelResult } from './DuelResult';

/** The player has won in the Hero Ring: his new place, and what it brought. */
export class PanelYxlFightWin extends DuelResult<UI_PanelYxlFightWin> {
  setData({ attacker = {}, defender = {} }: BattleResultDTO, newRank: number, rewards?: readonly ItemDTO[]) {
    const { comBaseInfo, tfRank } = this.panel.body;
    comBaseInfo.component.setData(attacker, defender, rewards);
    tfRank.text = `${newRank}`;
  }
}
