import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, onAccountChange } from '../../data';
import { openPanel } from '../../ui';
import { activityEntry, isAny } from '../../widgets/event/activityEntry';
import { dots } from './rules';

/** Guilds fight for each other's lions. */
export function register() {
  activityEntry(Config.Data.ConstActivityId.ShiWang, {
    icon: 'icon_lion',
    open: () => openPanel('PanelShiWangMain'),
    isShown: () => !!Datas.allData.lionKingServerInfo?.isOpen,
    isWaiting: () => isAny(dots),
    end: () => LongTools.toNumber(Datas.allData.lionKingServerInfo?.stageEndTime),
  });
  onAccountChange('messages', () => {
    Object.assign(Datas, { lionKingGangInfo: undefined, members: undefined, gangs: undefined });
  });
}
