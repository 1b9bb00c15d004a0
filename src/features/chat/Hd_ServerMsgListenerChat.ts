/*
 * Hands what the server tells of the chat to DataChat first, and then brings it to the strip at
 * home, the strips of event screens and the chat panel. History redraws that panel as a whole, new
 * words are added to it, and a call for help is changed in its place.
 */
import { type Handlers, ServerMsgListener } from '../../net';
import type { ChatChannel, ChatData } from '../../proto';
import { madePanel, type PanelKey, PanelManager, refreshPanel, shownPanel } from '../../ui';
import type { UI_ComChatEnterLeft } from '../../ui/views/Common';
import { DataChat } from '../../widgets/chat/DataChat';

/** Screens of events that show the last words of their players. */
const eventScreens: Partial<Record<ChatChannel, readonly PanelKey[]>> = {
  ChessWarChat: ['PanelChessWarMain'],
  CricketGamblingChat: ['PanelBoXiMain'],
  TongRenXiangChat: ['PanelTongRenMain', 'PanelTongRenFight'],
  LionKingChat: ['PanelShiWangMain', 'PanelShiWangXiuQiu'],
};

/** Brings what people say into the chat, and the last of it onto other screens. */
export class Hd_ServerMsgListenerChat extends ServerMsgListener {
  protected readonly handlers = {
    ChatList({ chats }) {
      const isNews = DataChat.addHistory(chats).length > 0;
      showAtHome();
      for (const channel of Object.keys(eventScreens) as ChatChannel[]) {
        const last = DataChat.getLastChatIn(channel);
        if (last) showAtEvent(channel, last);
      }
      // A redraw begins the column anew at its newest words, so an answer that brought nothing
      // must not move somebody who reads.
      if (isNews) refreshPanel('PanelChat');
    },

    NotifyNewChat({ chats }) {
      const heard = DataChat.addChat(chats);
      // Nothing new ends here, so heard[0] below is sure to exist.
      if (!heard.length) return;
      showAtHome();
      for (const channel of Object.keys(eventScreens) as ChatChannel[]) showAtEvent(channel, heard[0]);
      shownPanel('PanelChat')?.addChat(heard);
    },

    ChatBountyHelpUpdate({ chats }) {
      if (!chats) return;
      DataChat.updateChat(chats);
      shownPanel('PanelChat')?.updateOnDataChange(chats);
    },
  } satisfies Handlers;
}

function showAtHome() {
  madePanel('PanelMain')?.panel.comChatEnter.component.showChat(DataChat.getLastChat());
}

function showAtEvent(channel: ChatChannel, message: ChatData) {
  for (const key of eventScreens[channel] ?? []) {
    // A screen that is not made, or has no such strip, is passed over.
    const view = PanelManager.getPanel(key)?.panel as { comChatEnterLeft?: UI_ComChatEnterLeft } | undefined;
    view?.comChatEnterLeft?.component.showChat(message);
  }
}
