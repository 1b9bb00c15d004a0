import { Config } from '../../config';
import type { ChatData } from '../../proto';

const emoji = /^<emoji>(.*)<\/emoji>$/s;

/** Who says what, in one line; nothing for messages that only show a card. */
export function wordsOf({ msgType, msg = '', gamerInfo }: ChatData): [sender: string, words: string] | undefined {
  const { chatIconToTxt, chatTongJiLingHelp } = Config.Data.Lang;
  const sender = gamerInfo?.name ?? '';
  if (msgType === 'BountyType') return [sender, chatTongJiLingHelp];
  if (msgType !== 'CommonType') return undefined;
  const face = emoji.exec(msg)?.[1];
  return [sender, face === undefined ? msg : (chatIconToTxt.find(([name]) => name === face)?.[1] ?? face)];
}
