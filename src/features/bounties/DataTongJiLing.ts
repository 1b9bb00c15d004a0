import { Config } from '../../config';
import { Datas } from '../../data';
import type { BountyBaseDTO } from '../../proto';
import { PanelManager } from '../../ui';

/** The two states of the server: bounties are hunted, or the servers fight. */
const [hunt, challenge] = [1, 2];

/** The player's bounties. */
export class DataTongJiLing {
  /** 0: people hunt for bounties; 1: the servers fight for their places. */
  static get moment() {
    return Datas.TongJiLingInfo?.bountyState === challenge ? 1 : 0;
  }

  /** The last fights of the servers have a reward that was not taken. */
  static get hasWeekendAward() {
    const { weekendAwarded, bountyState, openFight } = Datas.TongJiLingInfo;
    return !weekendAwarded && bountyState === hunt && openFight > 0;
  }

  /** The player can help others today, and has not looked yet who calls. */
  static get isHelpWanted() {
    const canHelp = Datas.TongJiLingInfo.HelpCount < Config.Data.ConstServer.bountyTaskHelpLimit;
    return canHelp && !PanelManager.getPanelShowCountToday('PanelTongJiLingAssist');
  }

  static find(taskId?: number) {
    return Datas.TongJiLingInfo.bountyList.find(({ TaskId }) => TaskId === taskId);
  }

  /** Takes over what the server says about a bounty. */
  static change(taskId: number | undefined, now: BountyBaseDTO) {
    Object.assign(DataTongJiLing.find(taskId) ?? {}, now);
  }
}
