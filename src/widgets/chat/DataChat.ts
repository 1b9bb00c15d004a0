import { LongTools } from '../../app';
import { Datas } from '../../data';
import type { ChatChannel, ChatData } from '../../proto';

/** Messages that are kept of each channel. */
const most = 100;

/** What was said lately in all channels, the newest last. */
export class DataChat {
  static chatList: ChatData[] = [];

  static clear() {
    DataChat.chatList = [];
  }

  /** The player has left those who talk there. */
  static leave(left: ChatChannel) {
    DataChat.chatList = DataChat.chatList.filter(({ channel }) => channel !== left);
  }

  /** Takes in what has just been said, and gives those messages that can be shown. */
  static addChat(chats: readonly ChatData[] = []) {
    const heard = chats.filter(isWhole);
    if (!heard.length) return heard;
    const counts: Partial<Record<ChatChannel, number>> = {};
    const isRecent = ({ channel = 'GamerChat' }: ChatData) => {
      counts[channel] = (counts[channel] ?? 0) + 1;
      return counts[channel] <= most;
    };
    const all = [...DataChat.chatList, ...heard].sort((a, b) => timeOf(a) - timeOf(b));
    DataChat.chatList = all.reverse().filter(isRecent).reverse();
    return heard;
  }

  /** The same for the history of a channel from the server; messages that are known already are left out. */
  static addHistory(chats: readonly ChatData[] = []) {
    const known = DataChat.chatList.map(keyOf);
    const isNew = (message: ChatData) => {
      const place = known.indexOf(keyOf(message));
      // Who says the same twice in a second has said it twice.
      if (place >= 0) known.splice(place, 1);
      return place < 0;
    };
    return DataChat.addChat(chats.filter(isNew));
  }

  /** The last two messages for the home screen, the older one first: those of events are told on their screens. */
  static getLastChat() {
    return DataChat.chatList.filter(({ channel }) => channel === 'WorldChat' || channel === 'UnionChat').slice(-2);
  }

  static getLastChatIn(channel: ChatChannel) {
    return DataChat.chatList.findLast((message) => message.channel === channel);
  }

  /** A call for help has moved on. */
  static updateChat(message: ChatData) {
    const place = DataChat.chatList.findIndex((other) => isSameHelp(other, message));
    if (place >= 0) DataChat.chatList[place] = message;
  }
}

const timeOf = ({ time }: ChatData) => LongTools.toNumber(time);

const keyOf = ({ channel, from, time, msgType, msg, helpInfo }: ChatData) =>
  [channel, from, time, msgType, helpInfo?.BountyId, msg].join();

/** Both are the same call for help, at different times. */
export const isSameHelp = ({ helpInfo: a }: ChatData, { helpInfo: b }: ChatData) =>
  !!a && !!b && LongTools.equals(a.BountyId, b.BountyId);

/** Whether there is something to show. The player's own cards are for the others. */
function isWhole({ gamerInfo, msgType, time, msg, helpInfo, from }: ChatData) {
  if (!gamerInfo || !msgType || !time) return false;
  if (msgType === 'BountyType') return !!helpInfo?.base;
  return msgType === 'CommonType' ? !!msg : from !== Datas.role.base.id;
}
