import type { Requests } from '../proto';

/** `rename` is sent by `GameServerSenderNew.rename(name)`, and its reply is the message `rename`. */
export type RequestName = Exclude<keyof typeof Requests, 'prototype'>;

interface Kind {
  /** Part of the login; all other requests are queued until the role is in the game. */
  enters?: true;
  /** Read-only: sent again after a reconnect. */
  reads?: true;
  /** Orders paid goods, which a separate message delivers later. */
  orders?: true;
  /** Brings things that the login data show when its reply was lost: if not, it is sent again for a watched video. */
  gives?: true;
  /** Means the same on every day: not refused for what the player saw before midnight. */
  timeless?: true;
  /** Error codes that belong to this request if it is pending, since errors do not name their request. */
  refusals?: readonly number[];
  /** Requests whose replies change what this one costs or refers to: it is not sent while one of them is pending. */
  after?: readonly RequestName[];
  /** The same, but only where both are about the same thing, which their first arguments name. */
  afterSame?: readonly RequestName[];
}

const enters = { enters: true } as const;
const reads = { reads: true } as const;
const gives = { gives: true } as const;
const refusedWith = (...refusals: number[]): Kind => ({ refusals });

/** What fights go out with. */
const arts = ['skillUse', 'skillBatchUse1'] as const;

/** Properties of the requests. One that is not listed changes data on the server and is never sent twice. */
export const requests: { readonly [Name in RequestName]?: Kind } = {
  login: enters,
  loginGetData: enters,

  requestPayment: { orders: true, afterSame: ['optionalSelect'] },
  payToken: { orders: true, afterSame: ['optionalSelect'] },

  serverTime: reads,
  chatList: reads,
  rankList: reads,
  cjgInfo: reads,
  cjgRank: reads,
  shopInfo: reads,
  mailList: reads,
  arenaLog: reads,
  arenaRank: reads,
  arenaTargets: reads,
  pickStarRank: reads,
  pickStarMonsterRank: reads,
  pickStarInfo: reads,
  propInfo: reads,
  heroLog: reads,
  heroRank: reads,
  heroTargets: reads,
  gangList: reads,
  gangAskList: reads,
  gangNews: reads,
  gangRoles: reads,
  gangQuery: reads,
  gangPowerData: reads,
  gangUnBargainRoles: reads,
  gangHelpList: reads,
  gangBossInspireList: reads,
  gangBossAttackList: reads,
  tempProp: reads,
  getUserInfo: reads,
  stageRank: reads,
  bountyPublishList: reads,
  bountyRank: reads,
  bountyAreaRank: reads,
  bountyPersonFightRank: reads,
  bountyAreaFightRank: reads,
  zhaoShiInfo: reads,
  moLiInfo: reads,
  qiYaoEventInfo: reads,
  bountyFightRecord: reads,
  divineInfo: reads,
  midAutumnInfo: reads,
  chessWarRank: reads,
  chessWarMyRankInfo: reads,
  chessWarInfo: reads,
  chessWarArrayingInfo: reads,
  chessWarFightInfo: reads,
  chessWarGangList: reads,
  chessWarStageScoreInfo: reads,
  chessWarStageTimeInfo: reads,
  cricketSouthGateInfo: reads,
  cricketSouthGateRankInfo: reads,
  cricketSouthGateTopRankInfo: reads,
  cricketSouthGateFightRecord: reads,
  meridiansZhenQi: reads,
  wechatInfo: reads,
  newQiYaoEventInfo: reads,
  cricketGamblingInfo: reads,
  cricketGamblingFightReport: reads,
  cricketGamblingFightRecord: reads,
  cricketGamblingRank: reads,
  cricketGamblingJoinGang: reads,
  swordInfo: reads,
  tongRenXiangInfo: reads,
  tongRenXiangApplyJoinTeamList: reads,
  tongRenXiangTeamList: reads,
  tongRenXiangTeamInfo: reads,
  tongRenXiangRank: reads,
  tongRenXiangMyTeamInfo: reads,
  tongRenXiangMarkList: reads,
  yueYaSpringStageRank: reads,
  yueYaSpringRank: reads,
  lionKingInfo: reads,
  lionKingEnterFight: reads,
  lionKingGangRank: reads,
  lionKingGroupRank: reads,
  lionKingMemberInfo: reads,
  lionKingGangDamage: reads,
  lionKingGuessInfo: reads,
  lionKingPersonRank: reads,
  lionKingGangRankInfo: reads,
  lionKingAssistIsGetInfo: reads,

  execGm: { timeless: true },

  advAward: gives,
  skillDraw: gives,
  specifyTaskCompletion: gives,

  chat: refusedWith(3013, 3014, 3015, 3016, 3017, 3019, 3020, 3025),
  forging: refusedWith(515, 521),
  exercise: refusedWith(811, 812, 825, 885),
  forgingUp: refusedWith(520, 522),
  equipSelect: refusedWith(513, 514),
  sellEquips: refusedWith(513, 514),
  changeSkin: refusedWith(580),
  changeHead: refusedWith(821),
  changeAvatarFrame: refusedWith(822),
  skillUp: { refusals: [825], afterSame: ['skillUp', 'skillDecompose'] },
  skillDecompose: { afterSame: ['skillUp'] },
  skillConfidentialUp: { afterSame: ['skillConfidentialReset'] },
  skillConfidentialReset: { afterSame: ['skillConfidentialUp'] },
  mailRead: refusedWith(12001, 12002),
  mailDraw: refusedWith(12001, 12002, 12003, 12004),
  mailDel: refusedWith(12001, 12005),
  arenaAttack: { refusals: [700], after: arts },
  pickStarAttack: { refusals: [893], after: arts },
  cjgAttack: { after: arts },
  taoistAttack: { after: arts },
  bountyAttack: { after: arts },
  gangBossChallenge: { after: arts },
  pickStarSweep: refusedWith(893),
  heroAttack: { refusals: [711, 713], after: ['heroRefresh', 'heroAttack', ...arts] },
  heroRefresh: refusedWith(712),
  bookBuy: refusedWith(7001, 7003),
  bookUp: refusedWith(7001, 7002),
  bookReward: refusedWith(7001, 7002, 7005),
  gangJoin: refusedWith(6013, 6014, 6015, 6016),
  gangAppoint: refusedWith(6022, 6023, 6027),
  gangQuit: refusedWith(6024),
  gangShopBargain: refusedWith(6028, 6030, 6031, 6032),
  gangShopBuy: refusedWith(6029),
  rename: { refusals: [19001, 19002, 19003, 19004, 19005], after: ['rename'] },
  levelUp: refusedWith(814, 825),
  receiveExerciseAward: refusedWith(813),
  giftPackRedeemCode: refusedWith(829, 830, 831, 832, 833, 834),
  appellationAdorn: refusedWith(819, 820),
  cricketDraw: { refusals: [850], after: ['cricketDraw'], gives: true },
  refreshBounty: { after: ['refreshBounty'] },
  cricketWashGrowthAttr: { afterSame: ['cricketWashGrowthAttr', 'cricketReplaceGrowthAttr'] },
  cricketWashRandomFeatures: { afterSame: ['cricketWashRandomFeatures', 'cricketReplaceRandomFeatures'] },
  cricketGamblingMatchRaise: { after: ['cricketGamblingMatchRaise'] },
  cricketUpgrade: { afterSame: ['cricketUpgrade'] },
  appellationUseItem: { refusals: [819], afterSame: ['appellationUseItem'] },
  exerciseUseItem: { afterSame: ['exerciseUseItem'] },
  lionKingDonate: { afterSame: ['lionKingDonate'] },
  bookDraw: { refusals: [7001, 7004], gives: true, after: ['bookDraw'] },
  shopBuy: { gives: true, afterSame: ['shopBuy'] },
  optionalSelect: { afterSame: ['optionalSelect'] },
  gangRename: { after: ['gangRename'] },
  gangFlag: { after: ['gangFlag'] },
  gangCreate: { after: ['gangCreate'] },
  stageSweep: { after: ['stageSweep'] },
  heroFastAttack: { after: ['heroFastAttack', ...arts] },
  tongRenXiangCreateTeam: { after: ['tongRenXiangCreateTeam'] },
  itemUse: { afterSame: ['itemUse', 'itemUse2'] },
  itemUse2: { afterSame: ['itemUse', 'itemUse2'] },
  armorUp: { after: ['armorUp'] },
  divineDraw: { after: ['divineDraw'] },
  lionKingDraw: { after: ['lionKingDraw'] },
  meridiansZhenQiDecompose: { after: ['meridiansZhenQiLock', 'meridiansPutZhenQi', 'meridiansOneKeyPutZhenQi'] },
  // The login data do not hold what these events show: after a lost connection it is asked for again.
  chessWarArraying: { after: ['chessWarArrayingInfo'] },
  zhaoShiUnlockSchoolPosition: { after: ['zhaoShiInfo'] },
  zhaoShiPray: { after: ['zhaoShiInfo'] },
  zhaoShiFastBuyScore: { after: ['zhaoShiInfo'] },
  moLiRefresh: { after: ['moLiInfo'] },
  moLiAttack: { after: ['moLiInfo', 'moLiRefresh'] },
  cricketSouthGateRefreshMatch: refusedWith(849),
  cricketSouthGateFight: { refusals: [849], after: ['cricketSouthGateArraying'] },
  cricketGamblingMatch: { after: ['cricketGamblingArraying'] },
  cricketGamblingChallenge: { after: ['cricketGamblingArraying'] },
  meridiansCondensateGas: { refusals: [851, 853], after: ['meridiansSettingSave', 'meridiansCondensateGas'] },
  kungFuChanceAward: refusedWith(912),
  skinUpgrade: refusedWith(580),
};

/** Whether a request is not sent while the other one is pending. `isSame`: both are about the same thing. */
export function waitsFor(request: RequestName, pending: RequestName, isSame = true) {
  const { after, afterSame } = requests[request] ?? {};
  return !!after?.includes(pending) || (isSame && !!afterSame?.includes(pending));
}
