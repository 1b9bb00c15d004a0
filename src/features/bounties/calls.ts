import { Config } from '../../config';
import { Datas } from '../../data';
import { PanelManager } from '../../ui';
import { DataTongJiLing } from './DataTongJiLing';

/** Who is among the best of his server can attack so many places of others. */
const [best, attacks] = [10, 30];

/** The board has something for the player. */
export function isWaiting(): boolean {
  const { bountyList, rank, atkCount } = Datas.TongJiLingInfo;
  if (DataTongJiLing.moment)
    return !PanelManager.getPanelShowCountToday('PanelTongJiLing') || (rank >= 1 && rank <= best && atkCount < attacks);
  const begun = bountyList.filter(({ Status }) => Status && Status !== 'New').length;
  const canTakeOn = begun < Config.Data.ConstServer.bountyRefreshTaskFreeLimit;
  return canTakeOn || DataTongJiLing.isHelpWanted || DataTongJiLing.hasWeekendAward;
}
