import { StrExt, toast } from '../../app';
import { Config, type KungFuRow } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import { Dialog } from '../../ui';
import type { UI_ComGetInfo, UI_PanelKungfuGetInfo } from '../../ui/views/Main';
import { PanelAlert } from '../../widgets/dialogs';
import { ComKungfuDetailsCtrl } from './ComKungfuDetails';
import { showBook } from './showBook';

/** Whoever has drawn often enough from a group chooses one of its arts. @contract */
export class PanelKungfuGetInfo extends Dialog<UI_PanelKungfuGetInfo> {
  private _groupId = 0;
  private _curNum = 0;
  private _canGet = false;
  /** Each with its page, and whether it is marked. */
  private arts: { art: KungFuRow; page: number; isMarked: boolean }[] = [];

  protected override onInit() {
    super.onInit();
    this.panel.body.list.itemRenderer = (i, row) => this.drawRow(row, i);
  }

  setGroupId(groupId: number) {
    this._groupId = groupId;
  }

  override update() {
    const { target = 0, rewardShow = [] } = Config.getKungfuGachaTarget(this._groupId) ?? {};
    const open = Datas.allData.skillDrawAchievement.find(({ id, isAward }) => id === this._groupId && !isAward);
    this._curNum = open?.drawNum ?? 0;
    this._canGet = !!open && this._curNum >= target;
    this.arts = rewardShow.flatMap(([page, mark]) => {
      const art = Config.Data.KungFu.find(({ multiLevelUpNeedPropId }) => multiLevelUpNeedPropId === page);
      return art ? { art, page, isMarked: !!mark } : [];
    });
    const { tfNumber, list } = this.panel.body;
    tfNumber.setVars(Math.min(this._curNum, target), target);
    list.numItems = this.arts.length;
  }

  private drawRow(row: UI_ComGetInfo, index: number) {
    const { art, page, isMarked } = this.arts[index];
    const { comShow, comBtnGetInfo } = row;
    row.c_get.page = isMarked ? 'yes' : 'no';
    comBtnGetInfo.c_state.page = this._canGet ? 'jadeSmall' : 'offSmall';
    showBook(comShow, art);
    comShow.c_geted_to_yes();
    this.addStageClick(comShow, () => ComKungfuDetailsCtrl.instance.showByChip(comShow, page));
    this.addStageClick(comBtnGetInfo, () => {
      const { kungfuExtractTargetCompletedTips: question, kungfuExtractTargetNotCompleted: notYet } = Config.Data.Lang;
      if (!this._canGet) return toast(StrExt.replacePlaceholder(notYet, [this._curNum]));
      const choose = async () => {
        if (await ask(comBtnGetInfo, 'skillDrawAchievementAward', this._groupId, page)) this.close();
      };
      PanelAlert.showWithContentsArgs(question, [art.name], choose, () => {});
    });
  }
}
