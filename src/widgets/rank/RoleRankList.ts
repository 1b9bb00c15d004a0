/*
 * Adds to `RankList` what rankings of players have in common: filling a row from a role, choosing
 * the sign beside its score, and asking for a player's card. `drawRole` stores the role in
 * `row.data`, where `onRowClicked` finds it; on the podium it is the slot's own `data` that
 * counts. Both ways end in `pick`.
 */
import { CnTools } from '../../app';
import type { KitEvent, KitObject } from '../../kit';
import { ask } from '../../net';
import type { BaseRoleDTO } from '../../proto';
import type {
  UI_ComRankList,
  UI_ComRankListIItem,
  UI_ComRankListIItemYyq,
  UI_ComRankListNew,
  UI_ComRankListTeam,
  UI_ComRankSpanList,
  UI_ComRankSpanListItem,
} from '../../ui/views/Common';
import { RankList } from './RankList';
import type { Place } from './rankings';
import { showTitle, withRealm } from './roles';

/** What scores are, where they are more than a number: it chooses the sign beside them. */
const kinds: Record<string, 'power' | 'harm' | 'nothave'> = {
  yxl: 'power',
  cjg: 'harm',
  gangFight: 'harm',
  ShiWang: 'harm',
  openStage: 'nothave',
  zxl: 'nothave',
  Yyq: 'nothave',
};

/** Rankings of players. A tap on one asks for his card, which robots lack. */
export abstract class RoleRankList<
  V extends UI_ComRankListNew | UI_ComRankList | UI_ComRankListTeam | UI_ComRankSpanList,
  Entry extends Place,
  Row extends UI_ComRankListIItem | UI_ComRankListIItemYyq | UI_ComRankSpanListItem,
> extends RankList<V, Entry, Row> {
  /**
   * Depends on `showType`, which `show` sets before it draws. Modes missing from the table, such
   * as Chess, get 'number'.
   */
  protected get kind(): 'power' | 'harm' | 'nothave' | 'number' {
    return kinds[this.showType] ?? 'number';
  }

  protected pick(role: BaseRoleDTO | undefined, head: KitObject) {
    if (role?.skin) ask(head, 'getUserInfo', role.id!);
  }

  protected onRowClicked(row: Row, { initiator }: KitEvent) {
    // Taps elsewhere on the row, such as on the name, do nothing.
    if (initiator === row.comHead) this.pick(row.data, initiator);
  }

  protected drawRole(row: Row, info: BaseRoleDTO | undefined, { rank = 0, score }: Place) {
    const role = withRealm(info);
    // Rows are reused while the list scrolls, so `data` and all that follows are written anew for
    // each entry.
    row.data = role;
    row.c_rank_to_else();
    row.c_type.page = this.kind;
    row.tfRank.text = CnTools.getNumStr(rank);
    row.tfName.plainText = role.name ?? '';
    if (showTitle(row.ldTitle, role)) row.c_title_to_yes();
    else row.c_title_to_no();
    row.tfValue.text = this.valueOf(score);
    row.comHead.component.setData(role.skin, role.realmId, role.id);
  }
}
