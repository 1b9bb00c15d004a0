/** Operations that do nothing but send the action of their name. "+": with the caller's options. */

/** The shell answers by itself, so at once. */
// biome-ignore format: a table
export const questions = {
  tryLogin: 'user-tokenlogin', getIsSupportAppleLogin: 'apple_is_support_login', getUserInfo: 'user-getuserinfo',
  logout: 'user-logout', getRealNameInfo: 'get_real_name_info', createAppleOrder: '+iap-get-order-id',
  _createTestOrder: '+create-order-test-only', getShareDataList: 'wx-share-get-data',
  getFilePath: '+cp_share_img_sdcard', getIsInstalledWX: 'wx-isinstalled', getIsInstalledQQ: 'qq-isinstalled',
  getGsSetting: 'wx-get-jump-info', checkRunningProcess: '+sdk-check-running-process', getRTCToken: '+get_rtc_token',
  pushMsgSetUserTags: '+push-set-tags', pushMsgSetAlias: '+push-setalias', pushMsgResetAlias: '+push-unsetalias',
  pushMsgSetBadge: '+push-setbadge', pushMsgResetBadge: 'push-reset-badge', pushMsgClear: 'push-clearallnotice',
  getBrightness: 'sdk-get-brightness', getBattery: 'sdk-get-battery', setVibrate: '+sdk-vibrate',
  getDeviceInfo: 'sdk-get-device-info',
} as const;

/** Something stands before the player, who takes his time. */
// biome-ignore format: a table
export const dialogs = {
  oneKeyLogin: 'start_onekey_auth', qqLogin: 'qq_login', wechatLogin: 'wx-getcode', login: 'wx-getcode',
  douyinLogin: 'douyin-getcode', visitorLogin: 'user-visitorlogin', weakLogin: 'user-visitorlogin',
  appleLogin: 'apple_get_login_code', facebookLogin: 'user-facebook-login', googleLogin: 'user-google-login',
  yybLogin: 'yyb-getcode', syncWxUserInfo: 'sdk-sync-wx-userinfo', getFacebookUserInfo: 'sdk-sync-fb-userinfo',
  deleteAppleAccount: 'apple-user-delete', applePay: '+iap-purchase', qqShareImage: '+qq-image-share-by-path',
  qqShareImageAndText: '+qq-share-url-by-path', qqShareMicroApp: '+qq-share-miniprogram',
  wxShareImage: '+wx-share-imgpath', wxShareImageAndText: '+wx-share-url-by-path',
  facebookShare: '+user-share-to-platform', overseaMultiPlatformShare: '+user-share-to-platform',
  saveImage: '+save-image', chooseImage: '+sdk-read-image', selectLocalImage: 'sdk-read-image',
  jumpGsMiniProgram: '+wx-jump-miniprogram', checkNotifyAuth: '+push-check-permission',
  openOverseasCustomer: '+sdk-custom-service',
} as const;

/** Nothing comes back. */
// biome-ignore format: a table
export const notices = {
  showUserCenter: '+sdk-show-user-center', openTapTapDetails: 'skip-taptap', openApp: '+weibo-user-profile-page',
  showAppComment: '+show-inapp-comment', pushLocalNotify: '+push-add-localnotifi',
  removeLocalNotify: '+push-remove-localnotifi', openNotifyAction: '+push-start-notifi',
  stopNotifyAction: '+push-stop-notifi', stopLocalNotifyAction: '+push-remove-all-localnotifi',
  hideLoading: 'hide_loading', showExitGameDialog: 'exit-dialog', exitApp: 'sdk-exitApplication',
  setBrightness: '+sdk-set-brightness', setClipboard: '+sdk-sync-passbord', afReport: '+report_af_log_post',
  reportChannelGameInfo: '+sdk-report-game-info',
} as const;

/** The `listener` of the options hears what the shell has to say, again and again. */
export const news = {
  onTapTapCallback: 'taptap-callback-action',
  getNotifyWithLaunch: 'push-handle-message',
  bindEventCallbacks: 'bind-from-out',
} as const;

/** The same, after the shell has been asked for it. */
export const orderedNews = {
  onPushMsg: 'push-onmessage',
  onPushMsgOnlineStateChange: 'on-receive-online-tate',
  onPushMsgCommandChange: 'on-receive-command-result',
  onPushMsgArrivedChange: 'on-notification-message-arrived',
  onPushMsgClick: 'on-notification-message-clicked',
  onPushMsgPID: 'on-receive-service-pid',
  onPushMsgClientId: 'on-receive-client-id',
} as const;
