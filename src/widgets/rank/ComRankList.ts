/*
 * Offers one method for each ranking and draws its podium and rows. The methods differ in where
 * the entries come from: a ranking looked up by its kind, a list kept in `ProtoData`, or the reply
 * passed in. Whatever the source, entries have the same type, so `drawTop` and `drawRow` serve
 * them all.
 */
import {
  type GamerChessWarRankS2C,
  type GamerCricketSouthGateRankInfoS2C,
  ProtoData,
  type RankDataDTO,
} from '../../proto';
import type { UI_ComRankList, UI_ComRankListIItem, UI_ComRankListItemTop3 } from '../../ui/views/Common';
import { RoleRankList } from './RoleRankList';
import { rankingOf, withOwnPlace, withPlace } from './rankings';
import { showChange, showRoleFigure, showTitle, withRealm } from './roles';

/** A ranking of players with animated figures on the podium; it names no servers. */
export class ComRankList extends RoleRankList<UI_ComRankList, RankDataDTO, UI_ComRankListIItem> {
  protected override readonly zeroModes = ['tongjiTJ'];

  /** @contract */
  showCjg() {
    this.show('cjg', rankingOf('cjg'));
  }

  /** @contract */
  showYwt() {
    this.show('ywt', rankingOf('ywt'));
  }

  /** @contract */
  showZxl() {
    this.show('zxl', rankingOf('zxl'));
  }

  /** @contract */
  showGangFight() {
    this.show('gangFight', withOwnPlace(ProtoData.instance.gangBossAttackList?.records));
  }

  showOpenStage() {
    // Only the entries are taken from this ranking; the place goes through `withOwnPlace`, as for
    // the gang fight.
    this.show('openStage', withOwnPlace(rankingOf('openStage').entries));
  }

  showTongJiTJ() {
    this.show('tongjiTJ', rankingOf('tongjiTJ'));
  }

  showShouYe() {
    this.show('shouYe', rankingOf('shouYe'));
  }

  showMoLi() {
    this.show('moLi', rankingOf('moLi'));
  }

  /** @contract */
  showChess({ myRank }: GamerChessWarRankS2C) {
    // The reply gives just the player's rank here, while the members come from the stored list.
    this.show('Chess', withPlace(ProtoData.instance.chessWarRank?.members, myRank));
  }

  /** @contract */
  showNanMenQiXi({ groupMembers, myRank, myScore }: GamerCricketSouthGateRankInfoS2C) {
    this.show('QiXi', { entries: groupMembers, rank: myRank, score: myScore });
    this.ui.comSelf.c_type_to_nanmen();
  }

  protected drawTop(slot: UI_ComRankListItemTop3, entry?: RankDataDTO) {
    // Set before the check for an entry, so that an empty podium place also gets the page of this
    // ranking.
    slot.c_type.page = this.kind;
    if (!entry) return;
    const role = withRealm(entry.info);
    slot.data = role;
    slot.tfName.setVars(role.name ?? '');
    // The result of `showTitle` decides whether the loader is seen, so a slot used again does not
    // keep an old title in view.
    slot.ldTitle.visible = showTitle(slot.ldTitle, role);
    slot.tfValue.text = this.valueOf(entry.score);
    showRoleFigure(slot.comTop1, role);
  }

  protected drawRow(row: UI_ComRankListIItem, entry: RankDataDTO) {
    this.drawRole(row, entry.info, entry);
    showChange(row, entry.status);
    row.c_server_to_no();
  }
}
