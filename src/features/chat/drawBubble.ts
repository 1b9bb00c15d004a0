import { DateTimeTools, LongTools, TextFiledSize } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { packages } from '../../kit';
import { faceOf } from '../../kit/content/fonts';
import type { ChatData } from '../../proto';
import { openPanel } from '../../ui';
import type * as Chat from '../../ui/views/Chat';
import { emojiOf } from '../../widgets/chat/wordsOf';

type TextBubble = Chat.UI_ComDialogTextLeft | Chat.UI_ComDialogTextRight;
export type Bubble =
  | TextBubble
  | Chat.UI_ComDialogEmojiLeft
  | Chat.UI_ComDialogEmojiRight
  | Chat.UI_ComDialogHelpLeft
  | Chat.UI_ComDialogHelpRight
  | Chat.UI_ComDialogVipLeft;

/** Longer texts go on in a second line. */
export const widestLine = 403;
/** The frame is so much larger than its text. */
const frame = { width: 30, height: 15 };
/** Seconds after which somebody speaks anew, and the time is told again. */
const pause = 60;
const day = 86400;

/** The picture of a face, if there is such a face: its name comes from others. */
export function pictureOf(message: ChatData) {
  const name = emojiOf(message) ?? '';
  return Object.hasOwn(packages.get('Chat')?.images ?? {}, name) ? `ui://Chat/${name}` : undefined;
}

/** Fills a bubble of the right kind; `before` is what was said before it. */
export function drawBubble(bubble: Bubble, message: ChatData, before?: ChatData) {
  const { from = 0, gamerInfo, msgType, msg = '', helpInfo } = message;
  const time = LongTools.toNumber(message.time);
  bubble.tfName.plainText = gamerInfo?.name ?? '';
  bubble.comHead.component.setData(gamerInfo?.skin ?? {}, gamerInfo?.realmId);
  bubble.comHead.component.openClickShowUserInfo(from);
  bubble.c_time.page = before && time - LongTools.toNumber(before.time) <= pause ? 'notime' : dayOf(time);
  bubble.tfTime.text = DateTimeTools.getSecHHmmssListBySecStamp(time).slice(0, 2).join(':');

  if ('tfContent' in bubble) drawText(bubble, msg);
  else if ('comEmoji' in bubble) bubble.comEmoji.ldIcon.url = pictureOf(message) ?? '';
  else if ('comTjl' in bubble) {
    bubble.comTjl.component.setData(helpInfo!, time);
    if (from === Datas.role.base.id) bubble.comTjl.c_state.page = 'oneself';
  } else drawCard(bubble.comVip, msgType === 'PermanentCardType');
}

/** Today, yesterday, …: days change with the daily reset. */
function dayOf(time: number) {
  const age = ServerTime.getServerTime() - time - ServerTime.getDayPassSec();
  const days = Math.min(Math.max(Math.ceil(age / day), 0), 3);
  return (['1day', '2day', '3day', '4day'] as const)[days];
}

function drawText(bubble: TextBubble, text: string) {
  const { imgFrame, tfContent, tfContent2 } = bubble;
  const { lines, width, height } = TextFiledSize.count(tfContent, widestLine, text);
  // Nobody can write more than two lines.
  const shown = (height / lines.length) * Math.min(lines.length, 2);
  tfContent.plainText = lines[0] ?? '';
  tfContent2.plainText = lines[1] ?? '';
  const wide = width + frame.width;
  // The player's own words stay at the right.
  const move = bubble.comHead.x > imgFrame.x ? imgFrame.width - wide : 0;
  for (const part of [imgFrame, tfContent, tfContent2]) part.x += move;
  imgFrame.setSize(wide, shown + frame.height);
  bubble.data = text;
  // Letters whose font is on its way may be wider.
  const fontArrived = () => bubble.data === text && drawText(bubble, text);
  faceOf(tfContent.font).watch({ letters: [...text], fontArrived });
}

/** Somebody shows the card that he has bought. */
function drawCard(card: Chat.UI_ComVip, isForever: boolean) {
  const { monthCardChatExhibition, permanentCardChatExhibition } = Config.Data.Lang;
  card.c_pro.page = isForever ? 'yes' : 'no';
  card.tf.text = isForever ? permanentCardChatExhibition : monthCardChatExhibition;
  card.btnMoreRank.offAll('click');
  card.btnMoreRank.on('click', () => openPanel(isForever ? 'PanelActPayCardLife' : 'PanelActPayCardMonth'));
}
