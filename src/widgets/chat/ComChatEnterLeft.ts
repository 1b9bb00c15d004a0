import { TextFiledSize } from '../../app';
import { Config } from '../../config';
import type { ChatData } from '../../proto';
import type { UI_ComChatEnterLeft } from '../../ui/views/Common';
import { newsOf, wordsOf } from './wordsOf';

/** The last words of an event's chat, as far as one line holds them; a tap belongs to the screen. */
export class ComChatEnterLeft {
  constructor(readonly ui: UI_ComChatEnterLeft) {
    ui.tfContent.text = '';
  }

  showChat(message?: ChatData | null) {
    const { tfContent } = this.ui;
    const { ChatChannelNameJH, ChatChannelNameBH, ChatChannelNameHD } = Config.Data.Lang;
    const channels: Record<string, string | undefined> = { WorldChat: ChatChannelNameJH, UnionChat: ChatChannelNameBH };
    const said = message && (wordsOf(message)?.join(':') ?? newsOf(message));
    const text = message ? (channels[message.channel ?? ''] ?? ChatChannelNameHD) + (said ?? '') : '';
    tfContent.plainText = TextFiledSize.count(tfContent, tfContent.width, text).lines[0] ?? '';
  }
}
