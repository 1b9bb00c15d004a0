/*
 * Ranks teams in the single mode TongRen. The inherited `show` calls `drawTop` and `drawRow`; both
 * turn the entry's `info` into the role that a tap asks about, but the podium is labelled with
 * `teamName` and the rows with the name of that role.
 */
import type { GamerTongRenXiangRankS2C, TongRenXiangTeamRankDTO } from '../../proto';
import type { UI_ComRankListIItem, UI_ComRankListItemTop3New, UI_ComRankListTeam } from '../../ui/views/Common';
import { RoleRankList } from './RoleRankList';
import { withPlace } from './rankings';
import { showRolePicture, showServer, withRealm } from './roles';

/** The teams of the bronze-men alley, each with the role that stands for it. */
export class ComRankListTeam extends RoleRankList<UI_ComRankListTeam, TongRenXiangTeamRankDTO, UI_ComRankListIItem> {
  protected override readonly zeroModes = ['TongRen'];

  showTongRen({ team, myTeamRank }: GamerTongRenXiangRankS2C) {
    this.show('TongRen', withPlace(team, myTeamRank));
    this.ui.comSelf.c_type_to_team();
  }

  protected drawTop(slot: UI_ComRankListItemTop3New, entry: TongRenXiangTeamRankDTO | undefined, place: number) {
    const { comName } = slot;
    // A free place gets the page 'number' and nothing else; a taken one ends on 'zxlnumber' below.
    if (!entry) return comName.c_type_to_number();
    const role = withRealm(entry.info);
    slot.data = role;
    showRolePicture(slot, role, entry.teamName, place);
    showServer(comName, role.serverName);
    comName.c_type_to_zxlnumber();
    comName.tfValue.text = this.valueOf(entry.score);
  }

  protected drawRow(row: UI_ComRankListIItem, entry: TongRenXiangTeamRankDTO) {
    this.drawRole(row, entry.info, entry);
    // The server is that of the role, not a field of the entry.
    showServer(row, entry.info?.serverName);
  }
}
