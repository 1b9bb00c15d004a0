/*
 * Fills the row of the logged-in player from `Datas`; the caller supplies just the rank and the
 * score.
 */
import { type Int64Like, LongTools } from '../../app';
import { Datas } from '../../data';
import type { UI_ComRankListItemSelf } from '../../ui/views/Common';

/** The player's own place, beside what places are worth. */
export function drawOwnRank(row: UI_ComRankListItemSelf, rank: number, score?: Int64Like | null) {
  const { base } = Datas.role;
  // Rank 0 stands for no place and selects 'yes'.
  row.c_empty.page = rank ? 'no' : 'yes';
  row.tfRank.text = `${rank}`;
  row.tfName.plainText = base.name;
  row.tfValue.text = LongTools.toFormatString(score);
  row.comHead.component.setData(Datas.allData.skin, base.realmId);
}
