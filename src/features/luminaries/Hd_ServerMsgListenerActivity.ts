/*
 * Takes the server's messages about the turns, stores what they carry and redraws the panel
 * concerned. News of the single turn is merged into its stored event by changeSingle(); news of
 * the joint turns replaces the whole list through setEvents().
 */
import { GameServerSenderNew, type Handlers, ServerMsgListener, showRewards } from '../../net';
import { ProtoData, type QiYaoEventDTO } from '../../proto';
import { refreshPanel } from '../../ui';

const setEvents = (qiYaoEvents: QiYaoEventDTO[] = []) => {
  ProtoData.instance.newQiYaoEventInfo = { qiYaoEvents };
  refreshPanel('PanelActQIYaoNew');
};

function changeSingle(news: Partial<QiYaoEventDTO>) {
  const event = ProtoData.instance.qiYaoEventInfo?.eventData;
  // Fields that the news does not name keep their values. Without a stored event there is nothing
  // to merge into, and just the refresh remains.
  if (event) Object.assign(event, news);
  refreshPanel('PanelActQIYao');
}

/** Turns of the luminaries: all of them together, and one that is held alone. */
export class Hd_ServerMsgListenerActivity extends ServerMsgListener {
  protected readonly handlers = {
    QiYaoEventInfo: () => refreshPanel('PanelActQIYao'),
    QiYaoEventAward({ awardIds = [], rewards }) {
      changeSingle({ awardIds });
      showRewards(rewards);
    },
    QiYaoEventScoreNotify: ({ taskScore = 0, gift = [] }) => changeSingle({ taskScore, gift }),

    NewQiYaoEventInfo: () => refreshPanel('PanelActQIYaoNew'),
    NewQiYaoEventAward({ qiYaoEvents, rewards }) {
      setEvents(qiYaoEvents);
      showRewards(rewards);
    },
    NewQiYaoEventScoreNotify: ({ qiYaoEvents }) => setEvents(qiYaoEvents),
    // The notice itself is not read; the list is asked for again.
    NewQiYaoEventUpdateNotify: () => GameServerSenderNew.newQiYaoEventInfo(),
  } satisfies Handlers;
}
