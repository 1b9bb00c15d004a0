/*
 * Shows the player's main-line task with its progress and rewards. Each update reads the task from
 * Datas, keeps its result in completed and awards, and then sizes the list, whose renderer draws
 * each row from awards. PanelMain reads completed when the widget is tapped, to hand the task in
 * or lead the player to it.
 */
import { App, CnTools } from '../../../app';
import { Config } from '../../../config';
import { ConfigTools, Datas } from '../../../data';
import { openPanel, SpineData } from '../../../ui';
import type { UI_ComTask, UI_ComTaskIcon } from '../../../ui/views/Main';
import { ComItemTips } from '../../../widgets/item/ComItemTips';
import { showPicture } from '../../../widgets/item/picture';
import { playEffect } from '../../../widgets/spine/playEffect';

/** The task of the main line with its rewards. */
export class ComTask {
  /** The task can be handed in. */
  completed = false;
  awards: readonly (readonly number[])[] = [];

  constructor(readonly ui: UI_ComTask) {
    ui.list.itemRenderer = (index, row) => this.drawAward(row, this.awards[index]);
  }

  update() {
    const { ui } = this;
    const task = Datas.role.mainTask;
    const row = Config.getTask(task?.taskId ?? 0);
    ui.visible = !!row;
    if (!task || !row) return;
    const need = ConfigTools.getTaskNeedNum(row.id);
    // Progress is capped at the need: 7 done of 5 gives 5, so the text reads 5 of 5 and the task
    // counts as completed.
    const finished = Math.min(ConfigTools.getTaskFinishNum(task), need);
    this.completed = finished >= need;
    this.awards = row.award as number[][];
    // Comes after awards is set, since the renderer looks its rows up there.
    ui.list.numItems = this.awards.length;
    ui.tfTaskDesc.text = row.desc;
    ui.tfScheduleNum.setVars(finished, need);
    Object.assign(ui.barSchedule, { max: need, value: finished });
    if (!this.completed) return ui.c_state_to_unfinished();
    ui.c_state_to_finish();
    playEffect(ui.comAni, SpineData.instance.Fx_ui_renwuwancheng, 'start');
  }

  private drawAward(row: UI_ComTaskIcon, [id, count]: readonly number[]) {
    const item = Config.getItem(id);
    row.data = id;
    showPicture(row.ldIcon, App.getItemIconPath(item?.icon ?? ''), item?.name ?? '');
    row.tfNumer.text = CnTools.formatNum(count);
    // Rows are drawn again on every update; without this, old click handlers would pile up and one
    // tap would answer several times.
    row.offAll('click');
    row.on('click', () => {
      // The tap takes it.
      if (this.completed) return;
      if (id === Config.Data.ConstItemId.BiDeSuiJiTaoZhuang) openPanel('PanelTaskEquipProbability');
      else ComItemTips.show(id, row);
    });
  }
}
