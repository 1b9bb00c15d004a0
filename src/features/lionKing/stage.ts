import { GameServerSenderNew, netEvents } from '../../net';
import { ProtoData } from '../../proto';
import { endScreens, farewell, type PanelKey, PanelManager, refreshPanel, shownPanel } from '../../ui';
import { isFighting, isGathering } from './rules';
import { stageNow, stages } from './windows/rules';

/** They belong to the stage in which they were opened. */
const ofStage: readonly PanelKey[] = [
  'PanelShiWangAward',
  'PanelShiWangBaoZhu',
  'PanelShiWangFenZu',
  'PanelShiWangFight',
  'PanelShiWangFightReady',
  'PanelShiWangFightReadyInfo',
  'PanelShiWangGangPower',
  'PanelShiWangGift',
  'PanelShiWangJingCai',
  'PanelShiWangJingCaiAward',
  'PanelShiWangRank',
  'PanelShiWangSchedule',
  'PanelShiWangWarInfo',
  'PanelShiWangXiuQiu',
  'PanelShiWangXiuQiuAward',
  'PanelShiWangZhanBao',
  'PanelShiWangZhengBa',
  'PanelShiWangGangWindows',
  'PanelShiWangReadyWindows',
];

/** The server has told the stage: what was opened before closes, unless the stage is still the same. */
export function followStage(isSame = false) {
  // Places change with each round; the last answer tells how it ended.
  if (stageNow() === stages.rewards || shownPanel('PanelShiWangMain')) GameServerSenderNew.lionKingInfo();
  const main = ['PanelShiWangMain'] as const;
  if (!isSame) {
    endScreens([...ofStage, ...(stageNow() ? [] : main)], callTo(stageNow()), main);
    ProtoData.instance.lionKingPersonRank = undefined;
  }
  refreshPanel('PanelShiWangMain');
  netEvents.emit('activities');
}

/** Only guilds have a lion: what a member had open closes. */
export function leaveLion() {
  for (const key of ofStage) PanelManager.disposePanelByKey(key);
  followStage(true);
}

/** What a new stage is for. */
function callTo(stage: number) {
  if (!stage) return farewell('狮王争霸');
  if (stage === stages.rewards) return '狮王已定，论功行赏';
  if (isGathering()) return '狮王争霸点将，静候分组';
  return isFighting() ? '鼓声已响，入场争狮' : '鼓声暂歇，此时备战';
}
