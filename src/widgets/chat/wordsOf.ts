import { Config } from '../../config';
import type { ChatData } from '../../proto';

const emoji = /^<emoji>(.*)<\/emoji>$/s;

/** A message in one line, with its sender; nothing for those that only show a card. */
export function wordsOf({ msgType, msg = '', gamerInfo }: ChatData) {
  const { chatIconToTxt, chatTongJiLingHelp } = Config.Data.Lang;
  const sender = gamerInfo?.name ?? '';
  if (msgType === 'BountyType') return `${sender}:${chatTongJiLingHelp}`;
  if (msgType !== 'CommonType') return '';
  const face = emoji.exec(msg)?.[1];
  const words = face === undefined ? msg : (chatIconToTxt.find(([name]) => name === face)?.[1] ?? face);
  return `${sender}:${words}`;
}
