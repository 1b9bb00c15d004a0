/*
 * Shows the chapter rewards of one road, story or hard paths, and asks for the one that is tapped.
 * The caller picks the road with setData, which only stores it; update collects and sorts the
 * rows, and drawRow fills each.
 */
import { chapterRewards } from '../../data';
import { ask } from '../../net';
import { Dialog, ListRender } from '../../ui';
import type { UI_ComChapterRewardItem, UI_PanelChapterReward } from '../../ui/views/Main';
import { fitWindowToList } from '../../widgets/fit';

/** The rewards of the chapters; what has been fetched stands last. */
export class PanelChapterReward extends Dialog<UI_PanelChapterReward> {
  private isJingYing = false;
  private rewards: ReturnType<typeof chapterRewards> = [];

  protected override onInit() {
    super.onInit();
    const { body } = this.panel;
    body.list.itemRenderer = (i, row) => this.drawRow(row, this.rewards[i]);
  }

  setData(isJingYing: boolean) {
    this.isJingYing = isJingYing;
  }

  override update() {
    // With 2005 and 2015 unfetched and 2010 fetched, the order is 2005, 2015, 2010.
    this.rewards = chapterRewards(this.isJingYing).sort((a, b) => Number(a.geted) - Number(b.geted) || a.id - b.id);
    const { body } = this.panel;
    body.list.numItems = this.rewards.length;
    fitWindowToList(body, body.list);
  }

  private drawRow(
    row: UI_ComChapterRewardItem,
    { id, name, rewards, completed, geted }: (typeof this.rewards)[number],
  ) {
    row.tfTitle.text = name;
    ListRender.render_UI_ComItemIcon(row.listRewards, rewards as [number, number][]);
    row.c_state.page = geted ? 'geted' : completed ? 'waitGet' : 'notComplete';
    row.data = id;
    // A row is drawn again at later updates, so the old listener goes first; otherwise one tap
    // would also ask for earlier ids.
    row.btnGet.offAll('click');
    row.btnGet.on('click', () =>
      ask(row.btnGet, this.isJingYing ? 'hardStageChapterReward' : 'stageChepterReward', id),
    );
  }
}
