/*
 * Ranks players for many features on top of `RoleRankList`. The method of a mode gathers a
 * ranking, from stored replies or from its arguments, and most pass it through `showOne` or
 * `showMany`, which set `_showServer` before the inherited `show` draws. `drawTop` and `drawRow`
 * look at that flag and at `showType`, also later, when scrolling brings up further rows. What a
 * mode changes on the player's own place comes after `show`.
 */
import { LongTools } from '../../app';
import {
  type GamerChessWarRankS2C,
  type GamerCricketGamblingRankS2C,
  type GamerCricketSouthGateRankInfoS2C,
  type GamerTongRenXiangRankS2C,
  ProtoData,
  type RankDataDTO,
} from '../../proto';
import type {
  UI_ComRankListIItem,
  UI_ComRankListIItemYyq,
  UI_ComRankListItemTop3New,
  UI_ComRankListNew,
} from '../../ui/views/Common';
import { RoleRankList } from './RoleRankList';
import { type Ranking, rankingOf, withOwnPlace, withPlace } from './rankings';
import { showChange, showRolePicture, showServer, withRealm } from './roles';

type Row = UI_ComRankListIItem | UI_ComRankListIItemYyq;

/** The ranking of players in most features: their screens call the method of their mode once the reply is there. */
export class ComRankListNew extends RoleRankList<UI_ComRankListNew, RankDataDTO, Row> {
  _showServer = true;
  /**
   * An own place with a rank but no score says '0' in these modes; in others, such as yxl, the
   * score stays blank.
   */
  protected override readonly zeroModes = ['tongjiTJ', 'tongjiGR', 'Chess', 'BoXi', 'TongRen', 'ShiWang'];

  // Of one server

  showCjg() {
    this.showOne('cjg', rankingOf('cjg'));
  }

  showYwt() {
    this.showOne('ywt', rankingOf('ywt'));
  }

  showZxl() {
    this.showOne('zxl', rankingOf('zxl'));
  }

  showGangFight() {
    // Only the records are handed over, so the player's own place has to be found among them.
    this.showOne('gangFight', withOwnPlace(ProtoData.instance.gangBossAttackList?.records));
  }

  /** @contract */
  showOpenStage() {
    this.showOne('openStage', withOwnPlace(rankingOf('openStage').entries));
  }

  /** @contract */
  showTongJiTJ() {
    this.showOne('tongjiTJ', rankingOf('tongjiTJ'));
  }

  /** Keeps `_showServer` as the previous ranking has set it. */
  showYxl() {
    this.show('yxl', rankingOf('yxl'));
  }

  // Across servers

  /** @contract */
  showShouYe() {
    this.showMany('shouYe', rankingOf('shouYe'));
  }

  /** @contract */
  showMoLi() {
    this.showMany('moLi', rankingOf('moLi'));
  }

  showYyq() {
    this.showMany('Yyq', rankingOf('Yyq'));
  }

  showChess({ myRank }: GamerChessWarRankS2C) {
    this.showMany('Chess', withPlace(ProtoData.instance.chessWarRank?.members, myRank));
    // `show` leaves `c_type` of the own place alone, so the mode sets it here.
    this.ui.comSelf.c_type_to_nanmen();
  }

  /** @contract */
  showNanMenQiXi({ groupMembers, myRank, myScore }: GamerCricketSouthGateRankInfoS2C) {
    this.showMany('QiXi', { entries: groupMembers, rank: myRank, score: myScore });
    this.ui.comSelf.c_type_to_nanmen();
  }

  showBoXi({ members, myRank }: GamerCricketGamblingRankS2C) {
    this.showMany('BoXi', withPlace(members, myRank));
    this.ui.comSelf.c_type_to_nanmen();
  }

  showTongRen({ members, myRank }: GamerTongRenXiangRankS2C) {
    this.showMany('TongRen', withPlace(members, myRank));
    this.ui.comSelf.c_type_to_cjg();
  }

  showShiWang(entries?: RankDataDTO[], myRank?: RankDataDTO) {
    this.showMany('ShiWang', withPlace(entries, myRank));
    this.ui.comSelf.c_type_to_hit();
  }

  /** Who does not take part in the fights of his area is told why he has no place. @contract */
  showTongJiGR(inArea: boolean, fightOn: boolean) {
    this.showMany('tongjiGR', rankingOf('tongjiGR'));
    // Has to follow the drawing: `drawSelf` sets `c_empty` to yes or no and would wipe out the
    // explanation.
    if (!inArea) this.tellAbsence(fightOn);
  }

  private showOne(mode: string, ranking: Ranking<RankDataDTO>) {
    // Set before `show`, which already draws the podium by it.
    this._showServer = false;
    this.show(mode, ranking);
  }

  private showMany(mode: string, ranking: Ranking<RankDataDTO>) {
    this._showServer = true;
    this.show(mode, ranking);
  }

  // Drawing

  protected drawTop(slot: UI_ComRankListItemTop3New, entry: RankDataDTO | undefined, place: number) {
    const { comName } = slot;
    // Stands before the check for an entry, so a free place gets the sign of the mode too. Scores
    // of zxl and openStage have the page 'nothave' in rows but 'zxlnumber' here.
    comName.c_type.page = ['zxl', 'openStage'].includes(this.showType) ? 'zxlnumber' : this.kind;
    if (!entry) return;
    const role = withRealm(entry.info);
    slot.data = role;
    showRolePicture(slot, role, role.name, place);
    showServer(comName, this._showServer ? entry.serverName : '');
    comName.tfPow.tfPow.setVars(LongTools.toFormatString(role.power));
    comName.tfValue.text = this.valueOf(entry.score);
  }

  protected drawRow(row: Row, entry: RankDataDTO) {
    this.drawRole(row, entry.info, entry);
    showServer(row, this._showServer ? entry.serverName : '');
    showChange(row, entry.status);
    // Replaces the score that `drawRole` has just written, so it has to come after it: rows of yxl
    // show power, while `tfValue` on the podium keeps the score.
    if (this.showType === 'yxl') row.tfValue.setVars(LongTools.toFormatString(entry.info?.power));
  }
}
