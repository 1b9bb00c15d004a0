/*
 * Holds the tabs of the teaching event together: ranking, tasks, packs, prayers and lessons.
 * onInit builds a helper for each of the last four, and update sets the hints of the tabs but
 * draws only the one that is open. On showing, the screen picks the tab with something to do;
 * enter then resets the inner tabs and the scroll.
 */
import { Config } from '../../config';
import type { UI_ComTaskOne, UI_PanelActShouYe } from '../../ui/views/Activity';
import { EventScreen } from '../../widgets/event/EventScreen';
import { PackList } from '../../widgets/event/packs';
import { drawOwnRank } from '../../widgets/event/ranks';
import { hasFinishedTask, TaskList } from '../../widgets/event/tasks';
import { Lessons } from './Lessons';
import { Prayers } from './Prayers';
import { dots, end, hasCoins, taskGroups, teachingNow } from './rules';

const packs = 15;

/** Arts of the player teach in the schools, and their insight counts in a ranking. */
export class PanelActShouYe extends EventScreen<UI_PanelActShouYe> {
  protected override readonly eventName = '开坛授业';
  private tasks!: TaskList<UI_ComTaskOne>;
  private packs!: PackList;
  private lessons!: Lessons;
  private prayers!: Prayers;

  protected override onInit() {
    const { body } = this.panel;
    // A task of teaching is done on the tab beside.
    this.tasks = new TaskList(this, body.listTask, taskGroups.shouYe, () => {
      // From the tasks of teaching the player is moved to the lessons, and true says that this is
      // dealt with; for the other group false leaves it to the list.
      if (body.c_taskTab_is_huoYue) return false;
      body.c_tab_to_shouYe();
      return true;
    });
    this.packs = new PackList(this, body.listGiftBag, {
      gifts: Config.Data.ConstShopId.FreeZhaoShiShouYeLBSD,
      type: packs,
    });
    this.lessons = new Lessons(this, body.comShouYe);
    this.prayers = new Prayers(this, body);
    this.addStageClick(body.btnClose, () => this.hide());
    this.addStageChanged(body.c_tab, () => this.enter());
    // The inner tabs only redraw. If they called enter, it would set them back and undo the
    // player's choice.
    for (const pages of [body.c_rankTab, body.c_taskTab]) this.addStageChanged(pages, () => this.update());
  }

  protected override onShown() {
    const { c_tab } = this.panel.body;
    const isForLessons = dots.score() || dots.seat();
    // The first that applies wins: a finished task comes before a gift, then coins, then lessons,
    // and the ranking is left for when nothing waits.
    c_tab.page = dots.task()
      ? 'task'
      : dots.gift()
        ? 'giftBag'
        : hasCoins()
          ? 'qiYuan'
          : isForLessons
            ? 'shouYe'
            : 'rank';
    super.onShown();
    // Called by hand as well, which covers a tab that was already the right one and so did not
    // change.
    this.enter();
  }

  /** A tab begins at its top: with tasks that are done, with what places in the ranking are worth. */
  private enter() {
    const { c_rankTab, c_taskTab, listTask } = this.panel.body;
    c_rankTab.page = 'award';
    // Opens the group that has something to fetch, and the tasks of teaching if huoYue has
    // nothing.
    c_taskTab.page = hasFinishedTask(taskGroups.huoYue) ? 'huoYue' : 'shouYe';
    this.update();
    // Comes after the update, so that the list already holds the tasks of the chosen group.
    listTask.scrollTo(0);
  }

  override update() {
    const { body } = this.panel;
    body.tabTask.c_hint.page = dots.task() ? 'yes' : 'no';
    body.tabGiftBag.c_hint.page = dots.gift() ? 'yes' : 'no';
    body.tabKaoYan.c_hint.page = dots.score() || dots.seat() ? 'yes' : 'no';
    body.tabQiYuan.c_hint.page = hasCoins() ? 'yes' : 'no';
    const draw = {
      rank: () => this.drawRanks(),
      task: () => this.drawTasks(),
      giftBag: () => this.packs.update(),
      qiYuan: () => this.prayers.update(),
      shouYe: () => this.lessons.update(),
    };
    // The names of the pages are the keys above, so a new tab needs an entry there.
    draw[body.c_tab.page]();
  }

  openChest(then: () => void) {
    // The chest stands on the tab of prayers; on another tab there is nothing to open, and the
    // next step runs at once.
    if (this.panel.body.c_tab_is_qiYuan) this.prayers.openChest(then);
    else then();
  }

  private drawRanks() {
    const { c_rankTab_is_rank, comRankList, comRankRewardList, comRankSelfAward } = this.panel.body;
    // The list of players needs nothing more; the player's own place is drawn only beside the
    // rewards.
    if (c_rankTab_is_rank) return comRankList.component.showShouYe();
    const { rank, score } = teachingNow();
    comRankRewardList.component.showShouYe();
    drawOwnRank(comRankSelfAward, rank, score);
  }

  private drawTasks() {
    const { c_taskTab, tabTaskShouYe, tabTaskhuoYue } = this.panel.body;
    tabTaskShouYe.c_hint.page = hasFinishedTask(taskGroups.shouYe) ? 'yes' : 'no';
    tabTaskhuoYue.c_hint.page = hasFinishedTask(taskGroups.huoYue) ? 'yes' : 'no';
    // The page doubles as the key of the group, which has to be set before the list is updated.
    this.tasks.group = taskGroups[c_taskTab.page];
    this.tasks.update();
  }

  protected override end = end;

  protected override onSecond() {
    // The countdown runs only while its tab is open, and so does its request at the end of a
    // lesson.
    if (this.panel.body.c_tab_is_shouYe) this.lessons.tick();
  }
}
