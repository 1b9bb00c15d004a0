import { DateTimeTools } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { ask } from '../../net';
import { openPanel } from '../../ui';

/** The book has a date of its own. */
function dateIn(days: number) {
  const date = DateTimeTools.getDateBySecTemp(ServerTime.getServerTime() + days * 86400);
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()];
}

/** How the picture book opens screens that need more than their name. */
export const scenes = {
  async PanelActStageRank() {
    await ask('stageRank');
    openPanel('PanelActStageRank');
  },
  PanelActZhongQiu() {
    Object.assign(Config.Data.ZhongQiu2024, { startYmd: dateIn(-2), endYmd: dateIn(0) });
    openPanel('PanelActZhongQiu');
  },
  PanelActChunJie() {
    for (const [i, day] of Config.Data.Activity2025ChunJie.entries()) day.signTime = dateIn(i - 2);
    Datas.updateAllData({
      activitySignInfo: { signInfo: [1, 2, 3].map((id) => ({ activitySignId: id, isAward: id < 2 })) },
    });
    openPanel('PanelActChunJie');
  },
};
