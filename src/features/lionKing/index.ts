/*
 * Hooks the contest into the rest of the game when register is called. It adds the activity entry,
 * then ties a restored connection, a lost guild, new items and a change of account to what the
 * contest must do about each.
 */
import { Config } from '../../config';
import { Datas, onAccountChange } from '../../data';
import { netEvents } from '../../net';
import { openPanel, refreshPanel } from '../../ui';
import { afterCut } from '../../widgets/contest/afterCut';
import { activityEntry, isAny } from '../../widgets/event/activityEntry';
import { dots } from './rules';
import { followStage, leaveLion } from './stage';
import { stageNow } from './windows/rules';

/** Guilds fight for each other's lions. */
export function register() {
  activityEntry(Config.Data.ConstActivityId.ShiWang, {
    icon: 'icon_lion',
    open: () => openPanel('PanelShiWangMain'),
    isShown: () => !!Datas.allData.lionKingServerInfo?.isOpen,
    isWaiting: () => isAny(dots),
  });
  // Passes on whether the stage is still the one seen before the cut.
  afterCut(stageNow, (seen) => followStage(seen === stageNow()));
  netEvents.on('guildLost', leaveLion);
  // Threads and silk may come while one looks at the buttons that want them.
  netEvents.on('items', () => {
    for (const key of ['PanelShiWangMain', 'PanelShiWangFightReady'] as const) refreshPanel(key);
  });
  // Leaves no rank, member or guild of the previous account behind; the zeros make the home page
  // show its texts for no rank.
  onAccountChange('messages', () => {
    const nothing = { lionKingGangInfo: undefined, members: undefined, gangs: undefined };
    Object.assign(Datas, { ...nothing, myGangRank_sw: 0, maxNum_sw: 0 });
  });
}
