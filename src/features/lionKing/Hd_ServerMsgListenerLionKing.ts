/*
 * Takes in the messages of the lion-king contest, stores their records in Datas and redraws the
 * screens that depend on them. Records of the player and his guild go through take, which stores
 * before it refreshes and then tells the activities; win shows rewards first and then does the
 * same. News of the stage goes to followStage instead. Replies to blows and firecrackers also
 * reach the battle board if it is open.
 */
import { LongTools, toast } from '../../app';
import { Datas } from '../../data';
import { GameServerSenderNew, type Handlers, netEvents, ServerMsgListener, showRewards } from '../../net';
import type { LionKingGangBaseInfoToClient, LionKingUserInfoToClient, RewardDTO } from '../../proto';
import { type PanelKey, PanelManager, refreshPanel, shownPanel } from '../../ui';
import { followStage } from './stage';

/** What they show changes with the records. */
const live: readonly PanelKey[] = [
  'PanelShiWangMain',
  'PanelShiWangFight',
  'PanelShiWangFightReady',
  'PanelShiWangGangPower',
  'PanelShiWangAward',
  'PanelShiWangJingCai',
  'PanelShiWangJingCaiAward',
  'PanelShiWangXiuQiu',
];

/** They are closed when their firecracker goes off. */
const crackers = ['PanelShiWangBaoZhu', 'PanelShiWangReadyWindows'] as const;

/** The lion-king contest: its stages, the record of the player, that of his guild. */
export class Hd_ServerMsgListenerLionKing extends ServerMsgListener {
  protected readonly handlers = {
    LionKingInfo(reply) {
      const { lionKingServerInfo, lionKingGangInfo, members, gangs, myGangRank = 0, maxNum = 0 } = reply;
      if (lionKingServerInfo) Datas.allData.lionKingServerInfo = lionKingServerInfo;
      // Unlike in take, what this reply leaves out is overwritten: lists become undefined, rank
      // and number 0. It is the full state, not a change.
      Object.assign(Datas, { lionKingGangInfo, members, gangs, myGangRank_sw: myGangRank, maxNum_sw: maxNum });
      take(reply);
    },

    LionKingServerInfoNotify({ serverInfo }) {
      if (!serverInfo) return;
      Datas.allData.lionKingServerInfo = serverInfo;
      followStage();
    },
    LionKingPlayerInfoNotify({ userInfo }) {
      // Read before take puts the new record in its place; afterwards the old guild is gone.
      const before = guildIn();
      take({ lionKingUserInfo: userInfo });
      // Another guild, another place.
      if (guildIn() !== before && shownPanel('PanelShiWangMain')) GameServerSenderNew.lionKingInfo();
    },
    LionKingGangBaseInfoNotify: ({ gangInfo }) => take({ lionKingGangInfo: gangInfo }),

    LionKingEnterFight(reply) {
      take({ lionKingUserInfo: reply.lionKingUserInfo });
      shownPanel('PanelShiWangZhengBa')?.updateView(reply);
    },
    LionKingSelectGang: take,
    LionKingFight(reply) {
      take({ lionKingUserInfo: reply.lionKingUserInfo });
      // The toast says that the player aimed at has already fallen. It is left out when the same
      // one was struck or when the lion is the official one.
      if (!reply.isSame && !reply.isSystem) toast('该玩家已被击败');
    },

    LionKingTwoFight(reply) {
      // The dialogs go first, so that nothing covers the board while it shows the strike. Without
      // the board only the rewards remain to be shown.
      for (const key of crackers) PanelManager.disposePanelByKey(key);
      const board = shownPanel('PanelShiWangZhengBa');
      if (board) board.baoZhuAtkShow_ertijiao(reply);
      else showRewards(reply.rewards);
    },
    LionKingTenFight(reply) {
      for (const key of crackers) PanelManager.disposePanelByKey(key);
      const board = shownPanel('PanelShiWangZhengBa');
      if (board) board.baoZhuAtkShow_shixiang(reply);
      else showRewards(reply.rewards);
    },

    LionKingDonate: win,
    LionKingAssistAward: win,
    LionKingGuessAward: win,
    LionKingRankAward: win,
    LionKingGuess: take,
    // Nothing is stored here; the empty record just redraws the screens.
    LionKingPersonRank: () => take({}),
    LionKingDraw: ({ lionKingUserInfo }) => take({ lionKingUserInfo }),
  } satisfies Handlers;
}

/**
 * As a number, because two Long objects with the same value are not equal under !==. No guild
 * counts as 0.
 */
const guildIn = () => LongTools.toNumber(Datas.allData.lionKingUserInfo?.gangId);

interface Records {
  lionKingUserInfo?: LionKingUserInfoToClient;
  lionKingGangInfo?: LionKingGangBaseInfoToClient;
}

/** The newest records; what a message leaves out stays as it was. */
function take({ lionKingUserInfo, lionKingGangInfo }: Records) {
  if (lionKingUserInfo) Datas.allData.lionKingUserInfo = lionKingUserInfo;
  if (lionKingGangInfo) Datas.lionKingGangInfo = lionKingGangInfo;
  for (const key of live) refreshPanel(key);
  netEvents.emit('activities');
}

/**
 * The rest of the reply goes on to take, which picks out the records and ignores other fields.
 */
function win({ rewards, ...records }: Records & { rewards?: RewardDTO[] }) {
  showRewards(rewards);
  take(records);
}
