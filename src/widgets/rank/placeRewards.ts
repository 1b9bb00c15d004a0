import { App, CnTools } from '../../app';
import { Config } from '../../config';
import { ListRender } from '../../ui';
import type { UI_ComActRankList } from '../../ui/views/Common';

type Items = readonly (readonly number[])[];

/** The type of items that are titles. */
const title = 13;

/** The picture of the title among the rewards. */
function titleIn(rewards: Items) {
  const id = rewards.findLast(([id]) => Config.getItem(id)?.type === title)?.[0] ?? 0;
  const worn = Config.getAppellationList(id);
  return worn ? App.getResPath(worn.show) : '';
}

/** A span takes two lines. */
export const placesText = (first: number, last: number) =>
  first === last ? CnTools.getNumStr(first) : `${CnTools.getNumStr(first)}至\n${CnTools.getNumStr(last)}`;

/** What places from `first` to `last` of a contest are worth to a player. */
export function drawPlayerRewards(row: UI_ComActRankList, first: number, last: number, rewards: Items) {
  row.ldTitle1.url = titleIn(rewards);
  row.c_tab.page = row.ldTitle1.url ? 'onetitle' : 'one';
  row.tfRank.setVars(placesText(first, last));
  ListRender.render_UI_ComItemIcon(row.list, rewards);
}

/** The same for a guild: its head and its members; some contests have something else for deputies, between the two. */
export function drawGuildRewards(
  row: UI_ComActRankList,
  first: number,
  last: number,
  [head, second = [], third]: readonly Items[],
) {
  const [ofHead, ofSecond] = [titleIn(head), titleIn(second)];
  Object.assign(row.ldTitle2, { url: ofHead });
  Object.assign(row.ldTitle3, { url: ofSecond });
  if (third) row.c_tab.page = ofHead && ofSecond ? 'three' : 'threeNone';
  else row.c_tab.page = ofHead ? (ofSecond ? 'titleall' : 'leadertitle') : ofSecond ? 'factiontitle' : 'faction';
  row.tfRank.setVars(placesText(first, last));
  ListRender.render_UI_ComItemIcon(row.listFaction, head);
  ListRender.render_UI_ComItemIcon(row.listMember, second);
  ListRender.render_UI_ComItemIcon(row.listThreeAward, third ?? []);
}
