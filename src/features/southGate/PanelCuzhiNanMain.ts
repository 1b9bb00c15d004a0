/*
 * Shows the stage of the tournament and the time left in it, and leads to the ranking, logs, tasks
 * and rewards. The buttons are wired once in onInit, while update draws the records in
 * Datas.allData anew. Those four buttons answer with a toast unless the record has isJoin.
 */
import { toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { BasePanel, openPanel } from '../../ui';
import type { UI_PanelCuzhiNanMain } from '../../ui/views/CuZhi';
import { PanelInfo } from '../../widgets/dialogs';
import { hasFinishedTask, timeLeft } from './rules';

/** The stages from 1 on, with their notices. */
const stages = [
  ['资格确认阶段', '1'],
  ['分组阶段', '2'],
  ['秋兴阶段', '5'],
  ['结算阶段', '3'],
  ['休赛阶段', '4'],
] as const;
/** From here on rewards are told of. */
const season = 3;

/** The tournament at the South Gate for those who do not fight just now. */
export class PanelCuzhiNanMain extends BasePanel<UI_PanelCuzhiNanMain> {
  protected override onInit() {
    const { panel } = this;
    // A function, so that a tap finds the record of that moment, since messages replace the whole
    // object.
    const tournament = () => Datas.allData.cricketServerSouthGateInfo ?? {};
    const forMembers = (open: () => void) => () => (tournament().isJoin ? open() : toast('未入围'));
    panel.btnTopOrd.visible = false;
    this.addStageClick(panel.btnBack, () => PanelCuzhiNanMain.dispose());
    this.addStageClick(panel.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.intorNanmqx));
    this.addStageClick(
      panel.btnOrd,
      forMembers(() => openPanel('PanelCuzhiNanRuanke')),
    );
    this.addStageClick(
      panel.btnLogs,
      forMembers(() => openPanel('PanelNanLogs')),
    );
    this.addStageClick(
      panel.btnTask,
      forMembers(() => openPanel('PanelCuzhiNanTask')),
    );
    this.addStageClick(
      panel.btnAward,
      forMembers(() => {
        // Stages before 3 get a toast made from the label, so stage 2 gives 分组阶段无法开启.
        if ((tournament().stage ?? 0) >= season) openPanel('PanelNanAward');
        else toast(`${panel.tfStage.text}无法开启`);
      }),
    );
    this.tick('stageEnd', () => (panel.tfTime.text = timeLeft()), 1000, false);
  }

  override update() {
    const { c_open, c_tab, btnTask, tfStage, tfTime } = this.panel;
    const { isOpen, isJoin, stage = 0 } = Datas.allData.cricketServerSouthGateInfo ?? {};
    c_open.page = isOpen && isJoin ? 'yes' : 'no';
    btnTask.c_hint.page = hasFinishedTask() ? 'yes' : 'no';
    tfTime.text = timeLeft();
    // Stages count from 1: stage 4 takes stages[3], which is 结算阶段 with page 3. Stage 0 finds
    // nothing and leaves label and page as they were.
    if (!isOpen) c_tab.page = '5';
    else if (stages[stage - 1]) [tfStage.text, c_tab.page] = stages[stage - 1];
  }
}
