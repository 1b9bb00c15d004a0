/** The screens of each UI package, by the names of their classes. */
// biome-ignore format: a table
export const panelsOfPackages = {
  Activity: [
    'PanelActPayJuBaoPen', 'PanelActDiyItemChoose', 'PanelActPayCardMonth', 'PanelActPayCardLife',
    'PanelActShareFriend', 'PanelActDay', 'PanelActWeekAward', 'PanelActOpenServerFest', 'PanelActPayChoose',
    'PanelActSysOpenAward', 'PanelActPayQianZhuang', 'PanelGaoEFanLi', 'PanelActStageRank', 'PanelActFuYuan',
    'PanelActPayMain', 'PanelActPayNormal', 'PanelActPayChaoZhi', 'PanelActLinMo', 'PanelActFirstPayNew', 'PanelMedia',
    'PanelActShouYeSelectKungfu', 'PanelActShouYe', 'PanelActShouYeAwardShow', 'PanelActMoLi', 'PanelActMoLiWin',
    'PanelActMoLiAni', 'PanelActZhanBu', 'PanelActQIYao', 'PanelZhanBuProBablilty', 'PanelQiYaoTaskTip',
    'PanelTestTouch', 'PanelActZhongQiu', 'PanelAcCuZhiWuDe', 'PanelActRoleAward', 'PanelActQIYaoNew',
    'PanelAcCuZhiQiuMing', 'PanelActChunJie', 'PanelActWuXueJiYuan', 'PanelActNeiGongMiDian', 'PanelActLeiChong',
  ],
  Bag: [
    'PanelItemPerpertyUse', 'PanelItemPerpertyChoose', 'PanelItemPerpertyCombine', 'PanelItemGet', 'PanelBag',
    'PanelItemGetAutoClose', 'PanelItemPerpertyUseSmall', 'PanelRoleShow',
  ],
  Chat: ['PanelChat', 'PanelTongJiLingHelp'],
  ChessWar: [
    'PanelChessWarAward', 'PanelChessWarMain', 'PanelChessWarRank', 'PanelChessWarGift', 'PanelChessWarPrepare',
    'PanelChessWarFight', 'PanelChessWarInfo', 'PanelChessWartfServerInfo', 'PanelChessWarShow', 'PanelChessWarResult',
  ],
  Common: [
    'PanelGuideDialog', 'PanelGuideText', 'PanelLoading', 'PanelContents', 'PanelGuideClick', 'PanelPowUpAni',
    'PanelAni', 'PanelGuideTip', 'PanelGuideAni', 'PanelGuideNewSys', 'PanelAlert', 'PanelBuyItem', 'PanelExchangeShop',
    'PanelFightRstFail', 'PanelFightWinItemGet', 'PanelWeekDayAward', 'PanelRoot', 'PanelInfo', 'PanelFontSizeGen',
    'PanelItemFrom', 'PanelItemDrawShow', 'PanelFightResFailGet', 'PanelActivityGet', 'PanelItemAndEquipGet',
    'PanelAniNormal', 'PanelRolePropertyInfo', 'PanelGuideAniSkip', 'PanelTipJiaoZI',
  ],
  CuZhi: [
    'PanelCuZhiMain', 'PanelInfoWindows', 'PanelCuZhiProbability', 'PanelCuZhiItemGat', 'PanelPropertyReset',
    'PanelLevelReset', 'PanelFightCuZhi', 'PanelCuzhiNanMain', 'PanelCuzhiNanRuanke', 'PanelCuzhiNanTask',
    'PanelNanAward', 'PanelNanLogs', 'PanelNanFight', 'PanelInfoWindowsSmall', 'PanelReady', 'PanelCuzhiNanRuankePro',
    'PanelSchoolInfo', 'PanelBoXiComplete', 'PanelBoXiRank', 'PanelBoXiFight', 'PanelBoXiAnnouncement', 'PanelBoXiMain',
    'PanelBoXiLogs', 'PanelBoXiAward', 'PaneloXiWarGift', 'PanelBoxIMoreRank',
  ],
  Faction: [
    'PanelGangRank', 'PanelGangRequest', 'PanelGangTask', 'PanelGangHelp', 'PanelGangFight', 'PanelGangShop',
    'PanelGangNotJoin', 'PanelGangSecretShop', 'PanelGangCreate', 'PanelGang', 'PanelGangEdit', 'PanelGangAward',
    'PanelGangApplyFor', 'PanelGangHall', 'PanelGangManage', 'PanelGangFlag', 'PanelGangCompileDocument',
    'PanelGangCompileName', 'PanelGangMessage', 'PanelGangNews', 'PanelGangApplyForJoin', 'PanelGangFightInspire',
    'PanelGangFightRank',
  ],
  Fight: ['PanelFightMain'],
  FightCjg: ['PanelFightCjg', 'PanelFightCjgRankReward', 'PanelFightCjgRank', 'PanelFightWinCjg'],
  FightLjf: ['PanelFightLjf', 'PanelLjfMonsterInfo'],
  FightNyg: ['PanelFightNyg'],
  FightYwt: ['PanelYwtChallenge', 'PanelYwt', 'PanelYwtLogs', 'PanelYwtRst'],
  FightYxl: [
    'PanelYxlWeekDayAwardAchieve', 'PanelYxl', 'PanelYxlFightWin', 'PanelYxlLogs', 'PanelYxlRankList',
    'PanelYxlAchieve',
  ],
  FightYyq: ['PanelYyq', 'PanelYyqReward', 'PanelYyqRankList', 'PanelYyqComplete'],
  FightZxl: ['PanelZxlAchieve', 'PanelZxlDetails', 'PanelZxlNew', 'PanelZxlRankListNew'],
  FirstChooseRole: ['PanelFirstChooseRole'],
  Friends: ['PanelFriendsInfo', 'PanelFriendsChance', 'PanelFriends'],
  GM: ['PanelGm'],
  JingLian: ['PanelJingLianHeMing', 'PanelJingLianMain'],
  Login: ['PanelLogin', 'PanelLoginAlert', 'PanelLoginCode'],
  Mail: ['PanelMail', 'PanelMailContent'],
  Main: [
    'PanelNeijia', 'PanelNeijiaUpgrade', 'PanelEquipCtrl', 'PanelAutoForge', 'PanelKungfu', 'PanelForgeDesk',
    'PanelTupo', 'PanelLevel', 'PanelForgeEquip', 'PanelChapterReward', 'PanelOfflineEquipAlert', 'PanelEquipPosBuy',
    'PanelMain', 'PanelKungfuTaskInfo', 'PanelKungfuProbability', 'PanelAttribute', 'PanelForgeDeskAchieve',
    'PanelMeridiansProperty', 'PanelRoleKungfu', 'PanelRoleNeiJia', 'PanelJiangHu', 'PanelShiJing',
    'PanelTaskEquipProbability', 'PanelAttributeStone', 'PanelFightSkillDemo', 'PanelMeridiansNew',
    'PanelMeridiansZhenQi', 'PanelMeridiansQiHai', 'PanelMeridiansProbability', 'PanelMeridansAcquire', 'PanelRoleInfo',
    'PanelNewKungfu', 'PanelKungFuWindows', 'PanelKungfuGetInfo', 'PanelOfflineForgeSet', 'PanelRoleInfoNew',
  ],
  Miyao: ['PanelMiyaoChongZhi', 'PanelKungfuMiyaoMain', 'PanelKungfuMiyaoAdd', 'PanelKungfuMIyaoDetails'],
  QiYu: ['PanelQiYu'],
  Setting: [
    'PanelChangeName', 'PanelSetting', 'PanelNotice', 'PanelYinSiXieYi', 'PanelYongHuXieYi', 'PanelWriteOff',
    'PanelLangSetting', 'PanelConvertibility', 'PanelWeixin',
  ],
  ShiWang: [
    'PanelShiWangMain', 'PanelShiWangServerInfo', 'PanelShiWangWarInfo', 'PanelShiWangJingCaiAward',
    'PanelShiWangZhanBaoWindows', 'PanelShiWangJuanXian', 'PanelShiWangXiuQiuAward', 'PanelShiWangXiuQiu',
    'PanelShiWangAward', 'PanelShiWangRank', 'PanelShiWangGift', 'PanelShiWangGangPower', 'PanelShiWangFightReady',
    'PanelShiWangFightReadyInfo', 'PanelShiWangSchedule', 'PanelShiWangFight', 'PanelShiWangFenZu',
    'PanelShiWangZhanBao', 'PanelShiWangBaoZhu', 'PanelShiWangJingCai', 'PanelShiWangZhengBa',
    'PanelShiWangGangWindows', 'PanelShiWangReadyWindows',
  ],
  Skin: ['PanelSkin'],
  TongJiLing: [
    'PanelTongJiLing', 'PanelTongJiLingAssist', 'PanelTongJiLingAward', 'PanelTongJiLingRank', 'PanelTongJiLingFight',
  ],
  TongRen: [
    'PanelTongRenAnnouncement', 'PanelTongRenAttribute', 'PanelTongRenSearchTeamWindows', 'PanelTongRenTeamInfo',
    'PanelTongRenApplyOr', 'PanelTongRenAward', 'PanelTongRenRank', 'PanelTongRenMap', 'PanelTongRenFight',
    'PanelTongRenMain', 'PanelTongRenTeamHint', 'PanelTongRenEstablishTeam', 'PanelTongRenTeam', 'PanelTongRenGift',
    'PanelTongRenHead', 'PanelTongRenHint', 'PanelTongRenTeamWindows',
  ],
  ZIcon: ['PanelZIcons'],
} as const;

/**
 * The row names of the table as a union, such as 'Mail' or 'Fight'. It is derived and not written
 * out, so a new row extends it by itself, and code that indexes by package name stops compiling
 * when a row it uses is renamed. It exists for the compiler alone; at runtime the table is the
 * only source.
 */
export type PackageName = keyof typeof panelsOfPackages;
/**
 * Indexing the table by all package names at once gives the union of its lists, and `[number]`
 * turns that into the union of their elements: the row Mail contributes 'PanelMail' |
 * 'PanelMailContent'. This depends on the `as const` of the table; without it the lists would
 * widen to `string[]`, and any string would pass as a key. Spellings matter beyond the compiler:
 * `getPanelTargetInfo` gets keys inside plain strings, which no type checks, and the stored day
 * record counts by key, so a renamed screen starts again at 0 for that day.
 */
export type PanelKey = (typeof panelsOfPackages)[PackageName][number];

/** The keys of all screens, for code that does not import them. */
export const PanelNames = Object.fromEntries(
  Object.values(panelsOfPackages).flatMap((keys) => keys.map((key) => [key, key])),
) as { readonly [K in PanelKey]: K };
