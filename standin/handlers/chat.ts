/** What players say to each other. */
import type { ChatData } from '../../src/proto/server';
import { type Command, fail, type Handlers, known, numberIn, type Player } from '../game';
import { answer, callsForHelp, said, say, somebody } from '../gossip';

/**
 * Lets players talk in channels through the gossip store, which keeps what was said and has others
 * answer. A plain message is checked, said and then answered; a call for help on a bounty is
 * looked up and said without an answer. The command makes neighbours speak, singly or in a rush.
 */
const longestText = 36;
/** In ms: so often somebody speaks in a rush. */
const rush = 50;

/** One of the others says it. */
export const hear = (player: Player, message: ChatData) => say(somebody(player), message);

export const commands: Record<string, Command> = {
  GmChat: {
    page: '江湖',
    rows: () => [
      {
        name: '闲话',
        tips: '旁人说几句',
        param: '1',
        choices: [
          ['一句', '1'],
          ['一百句', '100'],
          ['每秒二十句', 'rush'],
          ['月卡', 'MonthCardType'],
          ['终身卡', 'PermanentCardType'],
        ],
      },
    ],
    run(player, what) {
      if (what === 'MonthCardType' || what === 'PermanentCardType') return hear(player, { msgType: what });
      if (what !== 'rush') {
        for (let i = 1; i <= numberIn(what); i++) hear(player, { msg: `第${i}句` });
        return;
      }
      let count = 0;
      const talking = setInterval(() => {
        hear(player, { msg: `第${++count}句，人声鼎沸` });
        // At 50 ms each, the rush ends after 1200 messages, which is one minute.
        if (count * rush >= 60_000) clearInterval(talking);
      }, rush);
      // The timer alone does not keep the process running.
      talking.unref();
    },
  },
};

export const handlers = {
  chatList: (player, { channel }) => ({
    chats: channel === 'UnionChat' && !player.allinfo.gangdata.gang ? [] : said(player, channel),
  }),

  chat(player, { msg = '', channel, msgType, helpId }) {
    if (msgType === 'BountyType') {
      const isMeant = (help: (typeof calls)[number]) => help.pId === player.id && help.base?.TaskId === helpId;
      const calls = callsForHelp(player.world);
      // A task may have been called out more than once; the newest call by this player counts.
      say(player, { channel, msgType, helpInfo: known(calls.findLast(isMeant)) });
      return {};
    }
    // The length is in UTF-16 units, so many emoji count as two.
    if (msgType !== 'CommonType' || !msg || msg.length > longestText) fail('ErrParam');
    say(player, { channel, msg });
    answer(player, channel);
    return {};
  },
} satisfies Handlers;
