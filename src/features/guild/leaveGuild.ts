import { LongTools, toast } from '../../app';
import { Datas, ServerTime } from '../../data';
import { netEvents } from '../../net';
import { ProtoData } from '../../proto';
import { madePanel, PanelManager, refreshPanel, shownPanel, UIPackages } from '../../ui';
import { DataChat } from '../../widgets/chat/DataChat';

/** However a player leaves his guild: no screen of it stays behind, and he reads why. Mostly he waits for the next. */
export function leaveGuild(reason: string, hasToWait = true) {
  const { gangdata } = Datas.allData;
  // The record goes first, so that nothing is written to the guild while its screens close.
  Datas.allData.gangdata = { info: gangdata.info, records: gangdata.records, help: gangdata.help };
  closeGuild();
  if (hasToWait) Datas.allData.lastQuitGangTime = LongTools.numberToLong(ServerTime.getServerTime());
  toast(reason);
}

/** For who has no guild any more; among its screens he finds himself at home again. */
export function closeGuild() {
  const isAmongThem = !!shownPanel('PanelGang');
  for (const slot of ['gangRoles', 'gangAskList', 'gangNews'] as const) delete ProtoData.instance[slot];
  for (const key of UIPackages.Faction.panels) PanelManager.disposePanelByKey(key);
  // Nor does he hear what is said there.
  DataChat.leave('UnionChat');
  refreshPanel('PanelChat');
  madePanel('PanelMain')?.panel.comChatEnter.component.showChat(DataChat.getLastChat());
  netEvents.emit('guildLost');
  if (isAmongThem) madePanel('PanelMain')?.panel.comTabs.component.goHome();
}
