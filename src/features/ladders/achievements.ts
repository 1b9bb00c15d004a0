/*
 * Fills a list with the one-time rewards for places in the Hero Ring and scrolls to the last one
 * that can be claimed. Two dialogs share it and call it on each update. A claim goes to the
 * server, whose answer adds to heroAchieves and refreshes both.
 */
import { Config } from '../../config';
import { Datas } from '../../data';
import type { List } from '../../kit';
import { ask } from '../../net';
import { ListRender } from '../../ui';
import type { UI_ComAchieveListltem } from '../../ui/views/Common';
import { drawSpan } from '../../widgets/rank/drawSpan';
import { ownRank } from './ladder';

/** Lists what each place of the Hero Ring brings once, down to the last one that can be claimed. */
export function showAchievements(list: List<UI_ComAchieveListltem>) {
  const rows = Config.Data.YxlAchieve;
  const { heroAchieves } = Datas.allData.hero;
  const own = ownRank();
  let claimable = -1;
  list.itemRenderer = (i, row) => {
    const { id, rank, rewards } = rows[i];
    // Each row starts one place after the previous one ends: after a row up to 10, a row with rank
    // 20 covers 11 to 20. The first starts at 1.
    drawSpan(row, (rows[i - 1]?.rank ?? 0) + 1, rank);
    ListRender.render_UI_ComItemIcon(row.list, rewards as [number, number][]);
    const isReached = !!own && own <= rank;
    row.c_finish.page = heroAchieves.includes(id) ? 'geted' : isReached ? 'yes' : 'no';
    // Later rows overwrite earlier ones, so the last claimable row remains. It has to be known
    // before the scrolling below, which relies on the rows being drawn as numItems is set.
    if (row.c_finish_is_yes) claimable = i;
    row.btnGet.offAll('click');
    row.btnGet.on('click', () => ask(row.btnGet, 'heroAchieve', id));
  };
  list.numItems = rows.length;
  if (claimable >= 0) list.scrollTo(claimable);
}
