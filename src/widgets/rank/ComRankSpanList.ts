/*
 * Draws player rankings in which podium and rows name the server of the entry and can mark a rise
 * or fall. The method of a mode passes its ranking to the inherited `show`, which sets `showType`
 * and then calls the drawing methods here. `kind` and `showStatus` both depend on that mode, so
 * they are right only once `show` has begun.
 */
import {
  type GamerChessWarRankS2C,
  type GamerCricketSouthGateRankInfoS2C,
  ProtoData,
  type RankDataDTO,
} from '../../proto';
import type { UI_ComRankSpanList, UI_ComRankSpanListItem, UI_ComRankSpanListItemTop3 } from '../../ui/views/Common';
import { RoleRankList } from './RoleRankList';
import { rankingOf, withPlace } from './rankings';
import { showRoleFigure, showTitle, withRealm } from './roles';

/** A ranking of players across servers; in the tournament at the South Gate it tells who has risen. */
export class ComRankSpanList extends RoleRankList<UI_ComRankSpanList, RankDataDTO, UI_ComRankSpanListItem> {
  protected override readonly zeroModes = ['tongjiGR', 'QiXi'];

  /**
   * Takes the place of the table in `RoleRankList`: yxl is 'power' there but 'nothave' here.
   */
  protected override get kind() {
    return this.showType === 'tongjiGR' ? 'number' : 'nothave';
  }

  /** Who does not take part in the fights of his area is told why he has no place. */
  showTongJiGR(inArea: boolean, fightOn: boolean) {
    this.show('tongjiGR', rankingOf('tongjiGR'));
    // Comes after `show`, whose `drawSelf` would otherwise reset `c_empty`.
    if (!inArea) this.tellAbsence(fightOn);
  }

  /** @contract */
  showYxl() {
    this.show('yxl', rankingOf('yxl'));
  }

  /** @contract */
  showChess({ myRank }: GamerChessWarRankS2C) {
    this.show('Chess', withPlace(ProtoData.instance.chessWarRank?.members, myRank));
  }

  showNanMenQiXi({ groupMembers, myRank, myScore }: GamerCricketSouthGateRankInfoS2C) {
    // This reply has the own rank and score as separate fields, so they go straight into the
    // ranking without `withPlace`.
    this.show('QiXi', { entries: groupMembers, rank: myRank, score: myScore });
    this.ui.comSelf.c_type_to_nanmen();
  }

  protected drawTop(slot: UI_ComRankSpanListItemTop3, entry?: RankDataDTO) {
    slot.c_type.page = this.kind;
    // Stands before the check for an entry, so that a place that has become free loses the mark of
    // the ranking before.
    this.showStatus(slot, entry);
    if (!entry) return;
    const role = withRealm(entry.info);
    slot.data = role;
    slot.tfName.setVars(role.name ?? '');
    if (showTitle(slot.ldTitle, role)) slot.c_title_to_yes();
    else slot.c_title_to_no();
    slot.tfValue.text = this.valueOf(entry.score);
    slot.tfServerName.setVars(entry.serverName ?? '');
    showRoleFigure(slot.comTop1, role);
  }

  protected drawRow(row: UI_ComRankSpanListItem, entry: RankDataDTO) {
    this.drawRole(row, entry.info, entry);
    this.showStatus(row, entry);
    row.tfServerName.setVars(entry.serverName ?? '');
  }

  private showStatus(view: UI_ComRankSpanListItem | UI_ComRankSpanListItemTop3, entry?: RankDataDTO) {
    // Outside QiXi a status in the entry is ignored: 0 leads to 'ordinary', as does a missing
    // entry or status.
    const status = this.showType === 'QiXi' ? entry?.status : 0;
    if (status === 1) view.c_up_to_yes();
    else if (status === -1) view.c_up_to_no();
    else view.c_up_to_ordinary();
  }
}
