import { toast } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import type { KitObject } from '../../kit';
import { ask } from '../../net';
import { PanelManager, PanelNames, UIPackages } from '../../ui';
import type { UI_PanelShiJing } from '../../ui/views/Main';
import { askFor, Hub, opens } from './Hub';

/** The town: four places where players measure themselves against others. */
export class PanelShiJing extends Hub<UI_PanelShiJing> {
  protected readonly places = {
    btnYwt: askFor(PanelNames.PanelYwt, (place) => ask(place, 'arenaRank')),
    btnYyl: askFor(PanelNames.PanelYxl, (place) => ask(place, 'heroTargets', true)),
    btnTjl: opens(PanelNames.PanelTongJiLing),
    btnNan: enterSouthGate,
  };

  override update() {
    super.update();
    this.updateRedPoints();
  }

  /** The crickets' tournament waits for a fight, or has a reward. Without its records the dot stays as it is. */
  updateRedPoints() {
    const { cricketServerSouthGateInfo: tournament, cricketUserSouthGateInfo: own } = Datas.allData;
    if (!tournament || !own) return;
    const hasReward = Config.Data.SouthGateTask.some(({ id, needNum, dateType }) => {
      const tasks = dateType ? own.weeklyTask : own.dailyTask;
      const task = tasks?.find(({ taskId }) => taskId === id);
      return !!task && !task.drawed && (task.progress ?? 0) >= needNum;
    });
    const canFight = tournament.isOpen && own.isJoin && own.fightTime;
    this.panel.btnNan.c_hint.page = canFight || hasReward ? 'yes' : 'no';
  }
}

/** The screens of the crickets come in a package of their own. */
function enterSouthGate(place: KitObject) {
  if (!Datas.allData.cricketServerSouthGateInfo?.isOpen) return toast('暂未开启');
  askFor(PanelNames.PanelCuzhiNanMain, () => {
    UIPackages.CuZhi.loadFromBundle(PanelManager.fguiBundle!, (error) => {
      if (error) toast('加载失败，请重试');
      else ask(place, 'cricketSouthGateInfo');
    });
  })(place);
}
