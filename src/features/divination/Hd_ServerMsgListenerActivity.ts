/*
 * Asks for the oracle and writes what the server says about it into Datas.allData.divine. A full
 * answer replaces that object, while the other messages go through change, which merges a few
 * fields and refreshes the panel. The panel itself keeps no copy and reads from there.
 */
import { Datas, DatasTask } from '../../data';
import { ask, type Handlers, ServerMsgListener, showRewards } from '../../net';
import type { DivineEventDTO } from '../../proto';
import { openPanel, PanelManager, refreshPanel, shownPanel } from '../../ui';

/** Shows the oracle as it is now. */
export async function askToOpen() {
  const endWait = PanelManager.showWait();
  const answer = await ask('divineInfo');
  endWait();
  if (answer && Datas.allData?.divine) openPanel('PanelActZhanBu');
}

function change(news: Partial<DivineEventDTO>) {
  // The oracle may have gone while the answer was on its way.
  if (!Datas.allData.divine) return;
  // The old fields are spread first, so whatever the news doesn't mention keeps its value.
  Datas.updateAllData({ divine: { ...Datas.allData.divine, ...news } });
  refreshPanel('PanelActZhanBu');
}

/** Questions and answers of the oracle. */
export class Hd_ServerMsgListenerActivity extends ServerMsgListener {
  protected readonly handlers = {
    DivineInfo({ divine, divineTask }) {
      if (!divine) return;
      if (divineTask) DatasTask.updateTaskGroup(divineTask.group ?? 0, divineTask.tasks);
      Datas.updateAllData({ divine });
      refreshPanel('PanelActZhanBu');
    },

    DivineDraw({ rewards = [], drawLimit = [], drawProgress = 0 }) {
      const oracle = shownPanel('PanelActZhanBu');
      // The panel must start cracking before change refreshes it. Otherwise the list of chances
      // would be redrawn at once and give away the result.
      if (oracle) oracle.answer(rewards);
      else openPanel('PanelItemGet', (panel) => panel.setDataByRewardDTOList(rewards, 0, false));
      change({ drawLimit, drawProgress });
    },

    DivineAward({ awardIds = [], rewards }) {
      change({ awardIds });
      showRewards(rewards);
    },

    DivineEventScoreNotify: ({ drawCount = 0 }) => change({ drawCount }),
  } satisfies Handlers;
}
