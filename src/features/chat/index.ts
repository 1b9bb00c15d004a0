import { onAccountChange } from '../../data';
import { GameServerSenderNew, netEvents } from '../../net';
import { madePanel } from '../../ui';
import { DataChat } from '../../widgets/chat/DataChat';

/** What people say, from one account to the next. */
export function register() {
  // Others have gone on talking while the line was down.
  netEvents.on('loginData', () => {
    for (const channel of new Set(DataChat.chatList.map(({ channel }) => channel)))
      GameServerSenderNew.chatList(channel);
  });
  onAccountChange('chat', () => {
    DataChat.clear();
    madePanel('PanelMain')?.panel.comChatEnter.component.showChat();
  });
}
