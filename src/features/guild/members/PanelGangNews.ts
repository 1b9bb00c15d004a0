import { DateTimeTools, LongTools } from '../../../app';
import { Config } from '../../../config';
import { type GangNewsDTO, ProtoData } from '../../../proto';
import { Dialog } from '../../../ui';
import type { UI_PanelGangNews } from '../../../ui/views/Faction';
import { emptyHeight, fitView, fitWindowToList } from '../../../widgets/fit';

const lineGap = 10;

/** What has happened in the guild, as the server told it last. */
export class PanelGangNews extends Dialog<UI_PanelGangNews> {
  override update() {
    const { list, c_vacant } = this.panel.body;
    const { news = [] } = ProtoData.instance.gangNews ?? {};
    c_vacant.page = news.length ? 'no' : 'yes';
    list.itemRenderer = (i, row) => {
      const [day, time] = whenOf(news[i]);
      row.c_dayShow.page = i && whenOf(news[i - 1])[0] === day ? 'no' : 'yes';
      row.tfDate.text = day;
      row.tfTame.text = time;
      row.tfEvent.plainText = textOf(news[i]);
      fitView(row, row.tfEvent, lineGap);
    };
    list.numItems = news.length;
    fitWindowToList(this.panel.body, list, emptyHeight);
  }
}

/** The day and the hour. */
function whenOf({ upTime }: GangNewsDTO) {
  const stamp = LongTools.toNumber(upTime) / 1000;
  const { year, month, day } = DateTimeTools.getDateTimeStr(stamp);
  return [[year, month, day].join('-'), DateTimeTools.getSecHHmmssListBySecStamp(stamp).slice(0, 2).join(':')];
}

/** Each "%s" takes the next name; what a name says is never a place for another one. */
export function textOf({ id, params = [] }: GangNewsDTO) {
  const [first, ...rest] = (Config.getGangDynamics(id!)?.format ?? '').split('%s');
  return first + rest.map((part, i) => (params[i] ?? '%s') + part).join('');
}
