/**
 * Every operation of the platform, with the hosts whose SDK has it: A and I for the Android and iOS shells, W for
 * WeChat, P and M for WeChat on Windows and on a Mac. `AI:name` is what the SDK calls it there, when that differs.
 * "†": developers' builds answer at once, with nothing.
 */
// biome-ignore format: a table
export const routes = {
  user: {
    yybLogin: 'A', tryLogin: '† AI', login: '† AI:dialogLogin W', onLogin: 'AIW', multiPlatformLogin: '† AI:dialogLogin',
    logout: '† AIW', weakLogin: 'AI:dialogLogin W', createInfoBtn: 'W:createUserInfoButton',
    setPlayerInfo: 'AIW:setGameUserInfo', updateInfo: '† W:updateUserInfo', getIsFromChannel: 'W',
    getFacebookUserInfo: 'AI', facebookLogin: '† AI', googleLogin: '† A', bindPlatform: '† AI', douyinLogin: '† AI',
    visitorLogin: '† AI', showProtocol: '† W', onNeedPrivacyAuth: '† W', openPrivacyContract: '† W',
    requirePrivacyAuth: '† W', showUserCenter: 'AI', registerLogout: 'AI', checkCanGetOneTimeReward: 'W',
  },
  share: {
    shareMsg: '† AIW:share', onShare: 'W', onTimeline: 'W:onShareTimeline', getShareData: '† AIW',
    wxShareMicroApp: '† AI', decodeShareTicket: '† W', overseaMultiPlatformShare: '† AI',
  },
  loading: { show: 'AIW:showLoading', hide: 'AIW:hideLoading' },
  ui: {
    showModal: 'AIW', showAlert: 'AI', exitApp: 'AI', onShow: 'AIW', offShow: '', onHide: 'AIW', offHide: '',
    showUserProtocol: 'AI:openWebview W', showPrivacyPolicy: 'AI:openWebview W',
    closePayModal: '† P:closeWindowsPayModal M:closeMacPayModal',
  },
  ad: {
    video: { preload: '† AIW:preloadAd', show: 'AIW:showAd' },
    banner: { preload: 'AIW:preloadAd', show: 'AIW:showAd', hide: '† AIW:hideAd' },
    interstitial: { preload: '† AIW:preloadAd', show: 'AIW:showAd' },
    custom: { preload: '† W:preloadAd', show: 'W:showAd', hide: '† W:hideAd' },
  },
  track: {
    gameLog: 'AIW:gameTrack', apmLog: 'W:postAPMLog', gsLog: 'W:trackGS', postGameInfo: 'A',
    setTGAAccountId: 'AI:setTGAUserAccountId', business: 'W',
  },
  gm: { getSwitchData: '† AIW:checkSwitches', getNotice: '† AI:getNoticeInfo W', getProtocolText: '† W' },
  subscribe: {
    requestMsg: '† W:requestSubscribeMessage', getCount: '† W:getSubscribeMessageCount',
    getHasSubscribedGameUpdate: '† W', requestSubscribeGameUpdate: '† W', getSecondFloorStatus: '†',
    updateSecondFloorChannel: '†',
  },
  realName: { getInfo: '† AI:getRealNameInfo' },
  questionnaire: { getQuestionnaireConfig: 'AIW', getQuestionnaire: 'AIW', submitQuestionnaire: 'AIW' },
  antiAddiction: { listen: 'AI:onAddictionQuit' },
  apple: { showComment: 'I:showAppComment', onPaySupplement: 'I:onApplePaySupplement', deleteAccount: '† I:deleteAppleAccount' },
  unionGroup: { getUnionGroupInfo: '', bindUnionGroup: '', unbindUnionGroup: '', joinUnionGroup: '' },
  wall: { getTaskList: '† W:getTask', logOpenTaskPanel: 'W', goTask: '† W', getAward: '† W' },
  customer: {
    openMiniApp: '† W:openCustomerMiniApp', openConversation: '† W:openCustomerServiceConversation',
    createContactButton: '†', getGSInfo: '† W', jumpGSCustomer: '† W', getGsSetting: '† AIW', jumpGsMiniProgram: '† AIW',
    openOverseasCustomer: 'AI', onCustomerUnreadMsg: 'AI',
  },
  app: {
    showExitGameDialog: 'A', afReport: 'AI', getTranslateResult: 'AI', open: 'AI:openApp', checkNotifyAuth: 'AI',
    getNotifyData: '† AI', pushLocalNotify: 'AI', removeLocalNotify: 'AI', openNotifyAction: 'AI',
    stopLocalNotifyAction: 'AI', stopNotifyAction: 'I', getNotifyWithLaunch: 'AI', syncWxUserInfo: '† AI',
    showComment: 'AIW:showAppComment', openWebview: 'AI', checkRunningProcess: '† A',
    deleteAccount: '† I:deleteAppleAccount', createDesktopIcon: '†', getDesktopIcon: '†', bindEventCallbacks: 'AI',
    openTapTapDetails: 'A', shareToTapTap: 'A', tapTapMoments: 'A', onTapTapCallback: 'A',
  },
  web: { createShortcut: '†' },
  file: { chooseImage: '† AIW', saveImage: '† AIW', getPath: '† A:getFilePath', download: 'A:downloadFile' },
  device: {
    getBrightness: '† AIW', setBrightness: '† AIW', getBattery: '† AIW', getNetworkType: '† AIW', setClipboard: 'AIW',
    getClipboard: 'AIW', setKeepScreenOn: '† AIW', setVibrate: '† AIW', onBackBtnTap: 'A', selectLocalImage: '† AI',
  },
  tool: {
    getGameRecorderManager: '†', openWebview: 'AIW', getSecretKey: '† AIW:getKeyByKeyType', getPayCurrency: '† AI',
    debugInfo: 'W:debug', jumpMiniProgram: 'AI',
  },
  miniProgram: {
    getHasOpenedFromDesktopIcon: 'W', checkIsAddedToMyMiniProgram: 'W', checkGift: 'W', showGift: 'W', payGift: 'W',
    getWechatGroupQrCode: 'W', joinWechatGroup: 'W', getGameClubData: 'W', getEncodedGameClubData: 'W',
    checkNeedFeed: '', requestFeed: '', reportFeedScene: '',
  },
  brandWall: { getGameList: '† W:getBrandWallList', jumpGame: '† W:jumpBrandWallGame', trackShow: '† W:brandWallShowTrack' },
  middleChannel: {
    reportRoleInfo: '† W:middleReport', checkSensitive: '† W', createGameClubBtn: '† W:createGameClubButton',
    getGameClubParams: '† W', bindPhone: '† W', getBindPhoneStatus: '† W', sendSMSCode: '† W',
    getTransferPlatformConfig: '† W',
  },
  init: '† AIW', getBVLauchOptions: 'W', pay: '† A:dialogPay I:applePay W', canUseDiamondPay: '', resetSDK: '',
  doRevisitTask: '', getCurrentOptions: '', getIsShowRevisitTask: '', joinGMEChat: 'W', exitGMEChat: 'W',
  updateGMEChatLocalConfig: 'W', updateGMEChatRemoteConfig: 'W', onGMEChatMembersChanged: 'W',
  offGMEChatMembersChanged: 'W', setGMEChatAutoReconnect: 'W', getDeviceInfo: 'AIW', checkShortcut: '', addShortcut: '',
  getAppInfo: '', closeWindowsPayModal: '† P',
} as const;

/**
 * The reason with which the three questionnaire operations reject where no letter of their route
 * fits the host. Their routes say AIW, so this happens in the browser, for example: it has no
 * letter, `run` finds no target and passes the reason of the entry to `failure`. An SDK that has
 * the letter but lacks the function rejects with 'fn not support' instead, so callers can meet
 * both. All three entries share this one object, and callers receive it itself, so it must not be
 * changed.
 */
const unsupported = { errCode: -1, errMsg: '平台不支持' };
/**
 * A whole entry of the table and not only its value: `run` looks for the key `value` and resolves
 * when it is there, even if it holds undefined. Callers get an empty object, from which fields can
 * be taken without an error, as they could not from null. An operation with an empty route, such
 * as checkShortcut, fits no letter and is answered this way on every host, while joinGMEChat is
 * answered so only outside WeChat. The same object goes to every caller, so writing to it would
 * show in later answers.
 */
const nothingHere = { value: {} };

/** What the SDK is told in place of the caller's options. */
export const given: Record<string, object | undefined> = {
  'user.showUserCenter': {},
  'ui.showUserProtocol': { isShowUserProtocol: true },
  'ui.showPrivacyPolicy': { isShowUserPrivacy: true },
};

/** What the other hosts answer instead of failing with null. */
export const elsewhere: Record<string, { value: unknown } | { reason: unknown } | undefined> = {
  'user.weakLogin': { reason: '登录失败, 暂不支持该平台' },
  'user.getIsFromChannel': { reason: { isFromChannel: false } },
  'ui.showModal': nothingHere,
  'ui.showUserProtocol': { value: undefined },
  'ui.showPrivacyPolicy': { value: undefined },
  'questionnaire.getQuestionnaireConfig': { reason: unsupported },
  'questionnaire.getQuestionnaire': { reason: unsupported },
  'questionnaire.submitQuestionnaire': { reason: unsupported },
  'device.getClipboard': { value: undefined },
  'device.onBackBtnTap': { value: false },
  'miniProgram.checkGift': { value: false },
  'miniProgram.checkNeedFeed': { reason: true },
  canUseDiamondPay: { value: false },
  getBVLauchOptions: { value: null },
  getIsShowRevisitTask: nothingHere,
  joinGMEChat: nothingHere,
  exitGMEChat: nothingHere,
  getDeviceInfo: nothingHere,
  checkShortcut: nothingHere,
  addShortcut: nothingHere,
  getAppInfo: nothingHere,
};
