import { HostTools } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { log } from '../../engine';
import type { List } from '../../kit';
import { ask, GameServerSenderNew, netEvents } from '../../net';
import { platform, platformEnv } from '../../platform';
import { Dialog } from '../../ui';
import type { UI_ComBtnKungfuTypeTab2, UI_ComItemIcon } from '../../ui/views/Common';
import type { UI_PanelWeixin } from '../../ui/views/Setting';
import { ComTipsCtrl, PanelInfo } from '../../widgets/dialogs';

/** Under this name the official account is found. */
const title = 'Velmora';

const tasks = { desktop: 100008, miniProgram: 100009 };

/** Page of `c_get`. */
type State = 'no' | 'yes' | 'gat' | 'unfinished';

async function stateOf(taskId: number): Promise<State> {
  const task = Datas.allData.circleTaskInfo?.taskList?.find((task) => task.taskId === taskId);
  if (task?.drawed) return 'gat';
  return platformEnv.isWX && (await isMet(taskId)) ? 'yes' : 'unfinished';
}

/** Only the host knows; what it cannot tell is not done. */
async function isMet(taskId: number) {
  const { getHasOpenedFromDesktopIcon, checkIsAddedToMyMiniProgram } = platform.miniProgram;
  try {
    if (taskId === tasks.desktop) return await getHasOpenedFromDesktopIcon<boolean>();
    return (await checkIsAddedToMyMiniProgram<{ isAdded: boolean }>()).isAdded;
  } catch (reason) {
    log.warn('失败:', reason);
    return false;
  }
}

function stateOfGift(): State {
  const { status, isAward } = Datas.allData.wechatInfo ?? {};
  return !status ? 'no' : isAward ? 'gat' : 'yes';
}

function showGift(list: List, items: readonly (readonly number[])[]) {
  list.itemRenderer = (index, row: UI_ComItemIcon) => row.component.setItem(items[index]);
  list.numItems = items.length;
  list.scrollToTop();
}

/** Gifts of the community on WeChat; elsewhere the screen says how to get them. */
export class PanelWeixin extends Dialog<UI_PanelWeixin> {
  protected override onInit() {
    const { body } = this.panel;
    this.addStageChanged(body.c_tab, () => this.update());
    this.addStageChanged(body.c_desktop, () => this.update());
    this.addStageClick(body.btnInfo, () => PanelInfo.show().setData(Config.Data.LangInfo.gameCirclePrompt));
    this.addStageClick(body.btnSave, () => HostTools.copyTxt(title, () => ComTipsCtrl.show('复制成功')));
    this.addStageClick(body.btnGet, () => ask(body.btnGet, 'wechatAward'));
    this.addStageClick(body.btnGet_collect, () => ask(body.btnGet_collect, 'bvWechatCircleTaskReceive', this.task));
    this.onGameResume(() => GameServerSenderNew.wechatInfo());
  }

  protected override onShown() {
    super.onShown();
    GameServerSenderNew.wechatInfo();
  }

  protected override onHide() {
    super.onHide();
    netEvents.emit('activities');
  }

  private get task() {
    return this.panel.body.c_desktop_is_yes ? tasks.desktop : tasks.miniProgram;
  }

  override update() {
    const { body } = this.panel;
    body.c_Pc.page = platformEnv.isWXWindows || platformEnv.isWXMac ? 'yes' : 'no';
    body.comWx.c_hint.page = platformEnv.isWX && stateOfGift() === 'yes' ? 'yes' : 'no';
    this.checkTask(tasks.desktop, body.btnZhuoMian);
    this.checkTask(tasks.miniProgram, body.btnXiaoChengXu);
    if (body.c_tab_is_wx) {
      body.c_get.page = stateOfGift();
      return showGift(body.list, Config.Data.ConstServer.weChatGift);
    }
    const task = Config.getGameCircleTask(this.task);
    body.tfDesc.text = task?.desc ?? '';
    showGift(body.listCollect, task?.award ?? []);
  }

  private async checkTask(taskId: number, button: UI_ComBtnKungfuTypeTab2) {
    const state = await stateOf(taskId);
    const { body } = this.panel;
    if (!this.onStage) return;
    button.c_hint.page = state === 'yes' ? 'yes' : 'no';
    body.comCollect.c_hint.page = [body.btnZhuoMian, body.btnXiaoChengXu].some((each) => each.c_hint_is_yes)
      ? 'yes'
      : 'no';
    if (!body.c_tab_is_collect || taskId !== this.task) return;
    body.c_get.page = state;
    body.btnGet_collect.c_hint.page = button.c_hint.page;
  }
}
