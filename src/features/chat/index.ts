import { onAccountChange } from '../../data';
import { madePanel } from '../../ui';
import { DataChat } from '../../widgets/chat/DataChat';

/** What people say is forgotten with the account. */
export function register() {
  onAccountChange('chat', () => {
    DataChat.clear();
    madePanel('PanelMain')?.panel.comChatEnter.component.showChat();
  });
}
