/*
 * Draws one place of the board: its team, whether it can be attacked, and either the flag of a
 * home or the head, realm level and shortened name of whoever holds it. `setData` does all the
 * drawing and keeps the given cell in `cell`.
 */
import { CnTools } from '../../app';
import { Config } from '../../config';
import { ConfigTools } from '../../data';
import type { ChessWarChessboardInfo } from '../../proto';
import type { UI_ComChessmen } from '../../ui/views/ChessWar';
import { showFlag } from '../../widgets/head/showFlag';

const teams = ['t1', 't2', 't3', 't4'] as const;

/** Between two lines of the board there is room for four letters. */
const shorten = (name: string) => ([...name].length > 4 ? `${[...name].slice(0, 3).join('')}…` : name);

/** A place on the board, and who holds it. */
export class ComChessmen {
  cell: ChessWarChessboardInfo = {};

  constructor(readonly ui: UI_ComChessmen) {}

  setData(cell: ChessWarChessboardInfo, canFight = false) {
    const { ui } = this;
    const { teamId = 1, clearEd, isHome, roleInfo, flag } = cell;
    this.cell = cell;
    // `teamId` counts from 1, so 2 picks `teams[1]`, 't2'; a missing one, or one outside 1 to 4,
    // ends at 't1'.
    ui.c_team.page = teams[teamId - 1] ?? 't1';
    ui.c_canFight.page = canFight ? 'yes' : 'no';
    if (!canFight) ui.t0.stop();
    // A home counts neither as empty nor as hidden, even when it is cleared or has no `roleInfo`.
    ui.c_empty.page = clearEd && !isHome ? 'yes' : 'no';
    ui.c_hide.page = roleInfo || isHome ? 'no' : 'yes';
    ui.c_fiag.page = isHome ? 'yes' : 'no';
    if (isHome) showFlag(ui.ldFiag, flag);
    else if (roleInfo) {
      const { skin, realmId = 0, id, name = '' } = roleInfo;
      ui.ldHead.url = ConfigTools.getHeadUrl(skin, realmId, id);
      ui.tfRealm.text = CnTools.getNumStr(Config.getRealmTable(realmId)?.level ?? 0);
      ui.tfName.plainText = shorten(name);
    }
  }
}
