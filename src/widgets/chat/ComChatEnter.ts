import { TextFiledSize } from '../../app';
import { Config } from '../../config';
import type { ChatData } from '../../proto';
import type { UI_ComChatEnter } from '../../ui/views/Chat';
import { newsOf, wordsOf } from './wordsOf';

/** What was said last to the world and in the guild, on the home screen; a tap belongs to the screen. */
export class ComChatEnter {
  constructor(readonly ui: UI_ComChatEnter) {}

  /** Up to two messages, the older one first. */
  showChat(messages: readonly ChatData[] = []) {
    const { ui } = this;
    const lines = [ui.ComChatInfo1, ui.ComChatInfo2];
    ui.c_line.selectedIndex = Math.min(messages.length, 2);
    lines.forEach(({ tfContent }, i) => {
      // Words of an event leave their line as it was.
      const line = messages[i] && lineOf(messages[i]);
      if (line) {
        const [color, channel, sender, words] = line;
        const start = channel + sender;
        const { lines } = TextFiledSize.count(tfContent, tfContent.width, start + words);
        tfContent.setVars(color, channel, sender, lines[0].slice(start.length));
      } else if (!messages.length) tfContent.setVars('text', '', '', '');
    });
  }
}

/** Colour and name of the channel, who speaks, and the rest of the line, which may be longer than the strip. */
function lineOf(message: ChatData) {
  const { channel } = message;
  const { ChatChannelNameJH, ChatChannelNameBH } = Config.Data.Lang;
  const [sender, words] = wordsOf(message) ?? ['', ''];
  const said = [sender, sender && `:${words}`];
  if (channel === 'UnionChat') return ['good', ChatChannelNameBH, ...said];
  if (channel !== 'WorldChat') return undefined;
  const news = newsOf(message);
  return ['dim', ChatChannelNameJH, ...(news ? ['', news] : said)];
}
