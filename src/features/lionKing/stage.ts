import { GameServerSenderNew, netEvents } from '../../net';
import { ProtoData } from '../../proto';
import { type PanelKey, PanelManager, refreshPanel, shownPanel } from '../../ui';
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
  if (!stageNow()) PanelManager.disposePanelByKey('PanelShiWangMain');
  // Places change with each round; the last answer tells how it ended.
  if (stageNow() === stages.rewards || shownPanel('PanelShiWangMain')) GameServerSenderNew.lionKingInfo();
  if (!isSame) {
    for (const key of ofStage) PanelManager.disposePanelByKey(key);
    ProtoData.instance.lionKingPersonRank = undefined;
  }
  refreshPanel('PanelShiWangMain');
  netEvents.emit('activities');
}
