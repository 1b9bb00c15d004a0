import { CnTools } from '../../app';
import type { UI_ComRankRewardsListItem } from '../../ui/views/Common';

type Row = Pick<UI_ComRankRewardsListItem, 'c_rank' | 'tfIndex' | 'tfIndexAbove' | 'tfIndexBelow'>;

/** Writes the places that a reward is for, up to `last`. The first three have pages of their own. */
export function drawSpan(row: Row, first: number, last: number) {
  const [from, to] = [first, last].map(CnTools.getNumStr);
  if (last <= 3) row.c_rank.page = `top${last as 1 | 2 | 3}`;
  else row.c_rank.page = first === last ? 'single' : 'double';
  row.tfIndex.text = from;
  row.tfIndexAbove.setVars(from);
  row.tfIndexBelow.setVars(to);
}
