/*
 * Shows the current realm beside the next one, with its trials, rewards and experience, and runs
 * the breakthrough. `update` draws the whole panel, while `updateTask` and `updateExpBar` redraw
 * their part and refresh the button with it. The state pages that `drawTask` sets on the trial
 * views are what later taps go by, so drawing has to come first. A breakthrough passes from
 * `breakThrough` to `realmUp`, by way of `claim` when finished trials still await their reward,
 * and `realmUping` keeps a second one from starting meanwhile.
 */
import { CnTools, calls, toast } from '../../../app';
import { Config, type RealmTableRow } from '../../../config';
import { ConfigTools, Datas } from '../../../data';
import { timer } from '../../../engine';
import { root } from '../../../kit';
import { ask } from '../../../net';
import type { TaskDTO } from '../../../proto';
import { BasePanel, PanelEvents, PanelManager, PanelNames } from '../../../ui';
import type { UI_ComLvReward, UI_ComTupoTaskItem, UI_PanelTupo } from '../../../ui/views/Main';
import { canBreakThrough } from './canBreakThrough';
import { anvil, leadTo, leadToPlace } from './leadTo';
import { PanelMainIns } from './PanelMainIns';
import { RoleState } from './PanelMainRole';

/** Stats in the order of the column `props`. */
const stats = ['tfAtk', 'tfDef', 'tfHp', 'tfSpeed', 'tfHpPercent'] as const;
/** Seconds in which nothing else is begun, so that the player sees his new realm. */
const ceremony = 2;
const iconOf = ({ icon }: RealmTableRow) => `ui://Common/${icon}`;

/** The way to the next realm. */
export class PanelTupo extends BasePanel<UI_PanelTupo> {
  /** From a tap on the breakthrough until it is decided. */
  private realmUping = false;

  protected override onInit() {
    super.onInit();
    const { body, comBg } = this.panel;
    this.addStageClick(comBg, () => this.hide());
    this.addStageClick(body.btnClose, () => this.hide());
    this.addStageClick(body.btnTupo, () => this.breakThrough());
    this.taskViews.forEach((view, i) => {
      this.addStageClick(view, () => this.chooseTask(view, i));
    });
    body.listExerciseGetItems.itemRenderer = (index, row) =>
      drawFind(row, Config.Data.ConstClient.propIdUnlockLvList[index]);
  }

  protected override onShown() {
    // The flag may still be set from an earlier showing, and the button would then ignore taps.
    this.realmUping = false;
    super.onShown();
  }

  private get taskViews() {
    const { task1, task2, task3 } = this.panel.body;
    return [task1, task2, task3];
  }

  private get completeViews() {
    return this.taskViews.filter((view) => view.c_state_is_complete);
  }

  override update() {
    const { body } = this.panel;
    const { level, realmId } = Datas.role.base;
    const realm = Config.getRealmTable(realmId) ?? Config.Data.RealmTable[0];
    // The predecessor is the row whose `nextId` points here. Its limit plus one is the first level
    // of this realm: a limit of 5 gives 6, and with no predecessor the range starts at 1.
    const before = Config.Data.RealmTable.find(({ nextId }) => nextId === realmId);
    const next = Config.getRealmTable(realm.nextId);
    body.tfTitle.text = realm.bigRealmName;
    body.tfRealm.text = realm.name;
    body.ldRealmIcon.url = iconOf(realm);
    body.tfLevel.setVars(...[(before?.levelLimit ?? 0) + 1, realm.levelLimit].map(CnTools.getNumStr));
    this.showStats(level, '');
    if (next) {
      body.c_state_to_notFull();
      body.tfRealmNext.text = next.name;
      body.ldRealmIconNext.url = iconOf(next);
      body.tfLevelNext.setVars(...[realm.levelLimit + 1, next.levelLimit].map(CnTools.getNumStr));
      // The right column shows the first level of the next realm, not the player's next level.
      this.showStats(realm.levelLimit + 1, 'Next');
    } else body.c_state_to_full();
    body.listExerciseGetItems.numItems = Config.Data.ConstClient.propIdUnlockLvList.length;
    this.updateTask();
    this.updateExpBar();
  }

  private showStats(level: number, side: '' | 'Next') {
    const { props = [] } = Config.getRoleExp(level) ?? {};
    stats.forEach((name, i) => {
      const value = props[i] ?? 0;
      // The percentage is held in hundredths, so 1250 reads 12.50%. A stat missing from `props`
      // counts as 0.
      this.panel.body[`${name}${side}`].text =
        name === 'tfHpPercent' ? `${(value / 100).toFixed(2)}%` : CnTools.formatNum(value);
    });
  }

  updateTask() {
    this.taskViews.forEach((view, i) => {
      const task = Datas.role.realmTasks[i];
      view.visible = !!task;
      if (task) drawTask(view, task);
      else view.c_state_to_rewarded();
    });
    this.updateButton();
  }

  updateExpBar() {
    const { level, exp } = Datas.role.base;
    // A level without a row takes the experience itself as maximum, which draws the bar full.
    Object.assign(this.panel.body.barExp, { max: Config.getRoleExp(level)?.toNextNeed ?? exp, value: exp });
    this.updateButton();
  }

  /** Gold when it works. */
  private updateButton() {
    this.panel.body.btnTupo.c_state.selectedIndex = Number(canBreakThrough());
  }

  private chooseTask(view: UI_ComTupoTaskItem, index: number) {
    if (view.c_state_is_complete) {
      // The breakthrough takes them all.
      if (!this.realmUping) ask(view, 'realmTaskCommit', [view.data]);
    } else if (view.c_state_is_doing && !calls.guide?.on('realmTask', index + 1)) {
      this.hide();
      leadTo(view.data);
    }
  }

  /** Takes finished rewards first; the realm opens once the player has seen them. */
  private breakThrough() {
    if (this.realmUping) return;
    if (this.completeViews.length) {
      // Set before the delay, so that a second tap within the 300 ms does nothing.
      this.realmUping = true;
      timer.once(300, () => this.claim());
      return;
    }
    if (canBreakThrough()) this.realmUp();
    else if (!calls.guide?.on('realmTask', 0)) {
      // An open trial keeps the panel up; only when none is open is the player led on to gain
      // experience.
      if (this.taskViews.some((view) => view.c_state_is_doing)) return toast('试炼未成，此境难破');
      this.hide();
      // At work the way there says enough.
      if (PanelMainIns.role?.state === RoleState.idle) toast('修为未满，火候还差一些');
      leadToPlace(anvil);
    }
  }

  private async claim() {
    const views = this.completeViews;
    // What is on its way is only waited for: nobody is paid twice.
    const unpaid = views.filter((view) => !view.isAtWork);
    // The views are read anew after the delay. With 2011 on its way and 2012 and 2013 complete,
    // the latter two are sent; if all are on their way, the last one is asked for. An empty list
    // skips the request and goes straight on.
    const tasks = (unpaid.length ? unpaid : views.slice(-1)).map(({ data }) => data as number);
    const reply = !tasks.length || (await ask(this.panel.body.btnTupo, 'realmTaskCommit', tasks));
    const popup = PanelNames.PanelItemGet;
    const isPaid = PanelManager.isBringing(popup) || PanelManager.getPanel(popup)?.isShowing;
    // Where something still stands before the next realm, the server says what.
    if (!reply) this.realmUping = false;
    else if (isPaid) PanelEvents.onPanelClose(popup, () => this.realmUp(), this, true);
    else this.realmUp();
  }

  /**
   * Reached directly or after `claim`, hence the flag is set here again. It is cleared after the
   * answer whatever that was, so a refusal leaves the button usable.
   */
  private async realmUp() {
    this.realmUping = true;
    root.lockClick(ceremony);
    await ask(this.panel.body.btnTupo, 'realmUp');
    this.realmUping = false;
  }
}

function drawTask(view: UI_ComTupoTaskItem, task: TaskDTO) {
  const { taskId = 0, drawed } = task;
  const need = ConfigTools.getTaskNeedNum(taskId);
  // Capped, so that progress beyond the need, such as 9999 of 3, does not overrun the bar.
  const done = Math.min(ConfigTools.getTaskFinishNum(task), need);
  const { desc = '', award = [] } = Config.getTask(taskId) ?? {};
  const [reward] = award as number[][];
  // `chooseTask` and `claim` send this id to the server.
  view.data = taskId;
  view.tf_desc.text = desc;
  view.comReward.visible = !!reward;
  if (reward) view.comReward.component.setItem(reward as [number, number]);
  Object.assign(view.barProgress, { max: need, value: done });
  view.c_state.page = drawed ? 'rewarded' : done >= need ? 'complete' : 'doing';
}

function drawFind(row: UI_ComLvReward, [itemId, level]: readonly number[]) {
  row.comItem.component.setItem_justID(itemId);
  row.c_lock.page = Datas.role.base.level >= level ? 'yes' : 'no';
  row.tfUnlockInfo.setVars(level);
}
