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

/** The same for a guild: its head, its members, and in some contests all of it once more. */
export function drawGuildRewards(
  row: UI_ComActRankList,
  first: number,
  last: number,
  [head, members = [], all]: readonly Items[],
) {
  const [ofHead, ofMembers] = [titleIn(head), titleIn(members)];
  Object.assign(row.ldTitle2, { url: ofHead });
  Object.assign(row.ldTitle3, { url: ofMembers });
  if (all) row.c_tab.page = ofHead && ofMembers ? 'three' : 'threeNone';
  else row.c_tab.page = ofHead ? (ofMembers ? 'titleall' : 'leadertitle') : ofMembers ? 'factiontitle' : 'faction';
  row.tfRank.setVars(placesText(first, last));
  ListRender.render_UI_ComItemIcon(row.listFaction, head);
  ListRender.render_UI_ComItemIcon(row.listMember, members);
  ListRender.render_UI_ComItemIcon(row.listThreeAward, all ?? []);
}
