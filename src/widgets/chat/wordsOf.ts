import { StrExt } from '../../app';
import { Config } from '../../config';
import type { ChatData } from '../../proto';

const emoji = /^<emoji>(.*)<\/emoji>$/s;

/** The name of the face that somebody makes in place of words. */
export const emojiOf = ({ msgType, msg = '' }: ChatData) =>
  msgType === 'CommonType' ? emoji.exec(msg)?.[1] : undefined;

/** Who says what, in one line; nothing for messages that only show a card. */
export function wordsOf(message: ChatData): [sender: string, words: string] | undefined {
  const { msgType, msg = '', gamerInfo } = message;
  const { chatIconToTxt, chatTongJiLingHelp } = Config.Data.Lang;
  const sender = gamerInfo?.name ?? '';
  if (msgType === 'BountyType') return [sender, chatTongJiLingHelp];
  if (msgType !== 'CommonType') return undefined;
  const face = emojiOf(message);
  return [sender, face === undefined ? msg : (chatIconToTxt.find(([name]) => name === face)?.[1] ?? face)];
}

/** What is told of somebody who has bought a card. */
export function newsOf({ msgType, gamerInfo }: ChatData) {
  const { monthCardChatAbbr, permanentCardChatAbbr } = Config.Data.Lang;
  const cards: Record<string, string | undefined> = {
    MonthCardType: monthCardChatAbbr,
    PermanentCardType: permanentCardChatAbbr,
  };
  const card = cards[msgType ?? ''];
  return card && StrExt.replacePlaceholder(card, [gamerInfo?.name ?? '']);
}
