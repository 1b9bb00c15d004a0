import { onAccountChange } from '../../data';
import { GameServerSenderNew, netEvents } from '../../net';
import { madePanel } from '../../ui';
import { DataChat } from '../../widgets/chat/DataChat';

/** What people say, from one account to the next. */
export function register() {
  // Others have gone on talking while the line was down.
  netEvents.on('loginData', () => {
    const known = DataChat.chatList.map(({ channel }) => channel);
    for (const channel of new Set(['WorldChat' as const, 'UnionChat' as const, ...known]))
      GameServerSenderNew.chatList(channel);
  });
  onAccountChange('chat', () => {
    DataChat.clear();
    madePanel('PanelMain')?.panel.comChatEnter.component.showChat();
  });
}
