/*
 * Turns calls of the SDK into named actions for the shell and brings the replies into the shape
 * that callers expect. Simple operations are generated from the tables of `actions`; those that
 * rename fields, fill in defaults or match answers to questions are written out. Everything passes
 * through the bridge, as a message without a reply, a question with a promise, or a standing
 * listener. What the shell says about login, back button and unread messages becomes an event on
 * the bridge, to which other operations subscribe. `init` comes first, as its `Init` event
 * supplies the game data that later calls read from `apm.game`.
 */
import { host, log, random, timer } from '../../engine';
import type { ApmClient } from './ApmClient';
import { AsrRecognizer } from './AsrRecognizer';
import { dialogs, news, notices, orderedNews, questions } from './actions';
import { type Bridge, type Fields, LIB, type Message, type Meta, patience } from './Bridge';
import { constants } from './constants';
import { add, decode } from './texts';

const version = '1.8.4';
const builtAt = '6/9/2025, 3:38:42 PM';
/** In seconds: the player may have to agree to the terms first. */
const startPatience = 60;
/** How often parameters from outside are handed on, in ms. */
const parameterPause = 500;
/**
 * The place is the number that the shell sends as `env`: 0 gives `Prod`, 1 gives `Test`, and any
 * other number gives undefined.
 */
const environments = [constants.ENV.Production, constants.ENV.Test];

type Hears = { listener?: (news?: unknown) => void };
type Table = Readonly<Record<string, string>>;
/**
 * Keeps the names of a table as literal keys, so that callers see each generated operation by
 * name.
 */
type Operations<Names, Operation> = { [name in keyof Names]: Operation };

/**
 * Makes one operation for each entry of a table: the name becomes the key, and `make` gets the
 * action that stands beside it.
 */
function each<Names extends Table, Operation>(table: Names, make: (action: string) => Operation) {
  // The cast restores the names, which `Object.fromEntries` widens to plain strings.
  return Object.fromEntries(Object.entries(table).map(([name, action]) => [name, make(action)])) as Operations<
    Names,
    Operation
  >;
}

/** Everything that the SDK can do in a shell, but for advertisements and questionnaires. @contract */
export function operationsOf(bridge: Bridge, apm: ApmClient) {
  const { BackBtnTap, CustomerUnreadMsg, Init, Login } = LIB.EventType;
  const tell = (action: string, payload?: object) => bridge.notifyNative({ action, payload });
  const ask = <Reply = Fields>(action: string, payload?: object) => bridge.requestNative<Reply>({ action, payload });
  // Like `ask`, but with the patience meant for players, because the answer comes only after
  // somebody has dealt with a dialog.
  const askPlayer = <Reply = Fields>(action: string, payload?: object) =>
    bridge.requestNative<Reply>({ action, payload, patience: patience.player });
  const hear = (action: string, listener: (message: Message) => void, canAddListener = false) =>
    bridge.listenNative({ action, listener, canAddListener });

  /** An operation of the tables. */
  const plain =
    <Result>(send: (action: string, payload?: object) => Result) =>
    (action: string) =>
    (options?: object) =>
      action.startsWith('+') ? send(action.slice(1), options) : send(action);

  let recognizer: AsrRecognizer | undefined;
  // Read anew at each call, so it tells the user and game known at that moment, not those at the
  // start.
  const knownUser = () => ({ uniqueId: apm.userId, gameId: apm.game.gameId, env: apm.game.env });

  // A message without `extra` still counts as a login, with an empty user; `startSdk` then sets
  // `apm.userId` to an empty string.
  hear('sdk-get-userId', ({ extra = {} }) => bridge.events.emit(Login, extra));
  hear('sdk-app-back', () => bridge.events.emit(BackBtnTap));
  hear('ai-get-message-count', ({ extra, meta }) => {
    if (extra && meta?.errCode === 0) bridge.events.emit(CustomerUnreadMsg, extra);
    else bridge.debug('ai-get-message-count err', meta, extra);
  });

  // The tables are spread first, so an operation written out below replaces a generated one of the
  // same name. In the tables a leading `+` means that the caller's options are sent along, and it
  // is cut off before sending; without it the action goes out bare and the options are dropped.
  const operations = {
    ...each(questions, plain(ask)),
    ...each(dialogs, plain(askPlayer)),
    ...each(notices, plain(tell)),
    ...each(
      news,
      (action) =>
        ({ listener }: Hears) =>
          hear(action, ({ extra }) => listener?.(extra)),
    ),
    ...each(orderedNews, (action) => ({ listener }: Hears) => {
      // These both ask the shell to begin and listen to it. Unlike the operations of `news`, they
      // return nothing.
      bridge.notifyAndListen({ action, listener: ({ extra }) => listener?.(extra) });
    }),

    async init(options: Fields & { isHideIOSProtocol?: boolean; apmPostArea?: number } = {}) {
      // The bridge gets the options before the first question goes out.
      Object.assign(bridge.options, options);
      const payload = { bsdkVersion: version, hideProtocolView: options.isHideIOSProtocol === true };
      const rawInfo = await bridge.requestNative<{
        gameID: string;
        env: number;
        gameVersion: string;
        channel: string;
        distinctId: string;
        deviceInfo: Fields;
      }>({ action: 'game-init', payload, patience: startPatience });
      // Nobody waits for this here; `getShareData` asks the same action again and uses that reply.
      tell('wx-share-get-data');
      const { gameID: gameId, gameVersion, channel, distinctId, deviceInfo: sysInfo } = rawInfo;
      const { apmPostArea } = options;
      const env = environments[rawInfo.env];
      // `startSdk` has tied `apm.start` to this event. It fires before `init` resolves, so the
      // data is on its way to `apm` before the caller goes on.
      bridge.events.emit(Init, { config: { gameId, env, gameVersion, channel, apmPostArea }, sysInfo });
      const { runtime } = host;
      bridge.debug('started', { gameVersion, gameId, env, channel, apmPostArea, version, builtAt, runtime });
      return { distinctId, gameId, env, gameVersion, channel, rawInfo };
    },

    // Accounts

    dialogLogin(options: Fields = {}) {
      // Defaults are written into the caller's own object, here and in the operations below. They
      // replace null and undefined, but keep a given `false`.
      options.isHiddenClose ??= false;
      options.agreeProtocol ??= false;
      return askPlayer('user_login_show_dialog', options);
    },
    smsLogin: (options: Fields) => ask('user-mobile-login', add(options, { mobile: options.phoneNumber })),
    sendSMSCode(options: Fields) {
      const { phoneNumber, smsCodeType = constants.SMSCodeType.Login } = options;
      return ask('send_verify_code', add(options, { accountNum: phoneNumber, verifyCodeTp: smsCodeType }));
    },
    async bindPlatform(options: Fields) {
      const reply = await askPlayer('user-bind-platform', options);
      // An answer without `extra` means that nothing was bound, and the whole answer becomes the
      // reason of the rejection. Otherwise the value stands in the result twice: `extra: 'we'`
      // also gives `newLoginTpInfo: 'we'`.
      if (!reply?.extra) throw reply;
      return add(reply, { newLoginTpInfo: reply.extra });
    },
    setRealNameAuth(options: Fields = {}) {
      options.isHiddenClose ??= false;
      return askPlayer('real_name_show_auth', options);
    },
    registerLogout: ({ listener }: Hears) => hear('user-logout-from-sdk', () => listener?.()),
    onAddictionQuit({ listener }: Hears) {
      bridge.notifyAndListen({ action: 'game_addiction_quit', listener: () => listener?.(), canAddListener: true });
    },
    onLogin({ listener }: Hears) {
      // The spread comes last, so a `uniqueId` sent by the shell wins over the one made from
      // `userId`.
      bridge.events.on(Login, (user) => listener?.({ userSdk: { uniqueId: user.userId, ...user } }));
    },
    receiveMsgFromMainModule({ listener }: Hears) {
      bridge.events.on(Login, (user) => {
        const { gameId, env } = apm.game;
        // Here `gameId` and `env` follow the spread and win over fields of the same name in the
        // user. They are read when the login happens, not when the listener is added.
        listener?.({ uniqueId: user.userId, ...user, gameId, env });
      });
    },
    receiveMsgWhileRunning: knownUser,

    // Payment

    onApplePaySupplement({ listener }: Hears) {
      bridge.notifyAndListen({ action: 'iap-register-supplement', listener: (message) => listener?.(message) });
    },
    // Only these two fields reach the shell; whatever else the caller put into the options is left
    // out.
    dialogPay: ({ orderId, money }: Fields) => askPlayer('show-pay-dialog', { orderId, money }),
    getPayCurrency(options: Fields = {}) {
      options.isUseCache ??= false;
      return ask('sdk-get-pay-currency', options);
    },

    // Sharing

    async share(options: Fields) {
      const { id, title, imageUrl, desc, link, wechatRawId, imagePath } = options;
      // `add` writes into `options`, which is then sent with the old and the new names side by
      // side. Without an `id` no type is made up, so `undefined-appshare` cannot occur.
      add(options, {
        shareTypeNameEn: id && `${id}-appshare`,
        shareTitle: title,
        shareImgUrl: imageUrl,
        shareDescription: desc,
        shareLinkUrl: link,
        wechatId: wechatRawId,
      });
      if (imagePath && !bridge.isIos) {
        // The copy must be finished before the dialog opens, because the shell is given the path
        // of the copy and not the one the caller named.
        options.imagePath = (await ask('cp_share_img_sdcard', { filePath: imagePath })).filePath;
      }
      await askPlayer('user-share-by-view', options);
      return { errMsg: '' };
    },
    async getShareData({ id }: Fields = {}) {
      const lists = await ask<Record<string, Fields[] | undefined> | undefined>('wx-share-get-data');
      if (!id) throw { errMsg: "id can't be empty" };
      const list = lists?.[`${id}-appshare`];
      // Covers an empty list as well as a missing one; the draw below needs at least one entry.
      // With three entries and a `random()` of 0.7, floor(2.1) takes place 2, the third.
      if (!list?.length) throw { errMsg: "can't find share data" };
      const { shareTitle, shareImgUrl, shareDescription, shareSuccessDiff } = list[Math.floor(random() * list.length)];
      return { title: shareTitle, imageUrl: shareImgUrl, desc: shareDescription, shareSuccessDiff };
    },
    /** Hands on what the application was opened with: of several parameters at once the last ones. */
    onQueryChange({ listener }: Hears = {}) {
      // Undefined means that no hand-over is pending, so this is both the store and the sign that
      // a timer runs.
      let latest: Fields | undefined;
      const take = ({ extra, meta }: Message) => {
        if (!extra || meta?.errCode !== 0) return;
        // Must stand before the assignment below. Only the first message of a batch starts the
        // timer and later ones don't prolong it: of messages at 0, 100 and 400 ms, the last is
        // handed on at 500 ms.
        if (!latest) timer.once(parameterPause, handOn);
        latest = Object.fromEntries(Object.entries(extra).map(([name, value]) => [name, withoutEscapes(value)]));
      };
      const handOn = () => {
        const parameters = latest;
        // Cleared before the listener runs, so a message that arrives meanwhile, or a listener
        // that throws, cannot keep the next batch from starting its timer.
        latest = undefined;
        listener?.(parameters);
      };
      hear('send-url-param', take, true);
    },
    wxShareMicroApp(options: Fields) {
      const { isDisableForward, isWithShareTicket } = options;
      // The shell is sent numbers, and only a real `true` counts as 1; a missing option or a
      // string gives 0.
      options.disableForward = isDisableForward === true ? 1 : 0;
      options.withShareTicket = isWithShareTicket === true ? 1 : 0;
      return askPlayer('wx-share-miniprogram', options);
    },
    async shareToTapTap(options: object) {
      await askPlayer('share-to-taptap', options).catch((reason) => {
        // Callers get an object with `errMsg` whatever the reason was, and a fixed text if it was
        // empty.
        throw { errMsg: reason || 'share taptap failed' };
      });
    },
    tapTapMoments: ({ type, sceneId }: Fields) => tell('taptap-dynamic-action', { dynamic: type, scene_id: sceneId }),
    sharePointShow() {},

    // Notices, files, applications

    getNoticeInfo,
    getNotice: async (options?: object) => ({ list: await getNoticeInfo(options) }),
    downloadFile(options: Fields & Partial<Record<'onStart' | 'onComplete', () => void>> & Downloading = {}) {
      const { url, isAutoInstall = true, md5 = '', fileName } = options;
      add(options, { downloadUrl: url, isInstallApk: isAutoInstall, md5, saveFile: fileName });
      bridge.notifyAndListen({
        action: 'download_file',
        payload: options,
        // The code is looked at before the status: a message with another code, or without any
        // `meta`, goes to `onError` even if it carries a status.
        listener({ extra, meta }) {
          if (meta?.errCode !== 0) options.onError?.(meta);
          else if (extra?.status === 'onStart') options.onStart?.();
          else if (extra?.status === 'onProgress') options.onProgress?.(extra.progress);
          else if (extra?.status === 'onComplete') options.onComplete?.();
        },
      });
    },
    openWebview(options: Fields = {}) {
      const { isShowUserProtocol, isShowUserPrivacy } = options;
      // Both flags are either `true` or undefined, never `false`.
      add(options, {
        userProtocol: isShowUserProtocol === true || undefined,
        userPrivacy: isShowUserPrivacy === true || undefined,
      });
      tell('sdk_open_webview', options);
    },
    /** The one recognizer of speech; the first call sets it up. */
    getAsrInstance(options?: Fields) {
      // Options count only at the first call; later calls get the same recognizer and theirs are
      // ignored.
      recognizer ??= new AsrRecognizer(bridge, options);
      return recognizer;
    },

    // Notifications

    getNotifyData(options: Fields) {
      const { templateId } = options;
      // Several questions may be open under one action. Asked for 7, this refuses an answer for 8
      // and accepts one for 7, or one that names no template. The comparison is strict, so the
      // string `7` does not match the number.
      const isMine = (extra: Fields) => (extra.templateId ?? templateId) === templateId;
      return bridge.requestNative({ action: 'push-get-data', payload: options, isMine });
    },
    pushLocalNotice: (options: Fields) => ask('push-addlocal-notce', add(options, { repeats: options.isRepeat })),

    // Screens and the device

    showLoading(options: Fields = {}) {
      options.title ??= '';
      tell('show_loading', options);
    },
    showAlert(options: Fields & { onClick?: (reply: Fields) => void }) {
      // Nothing is returned to the caller: a click arrives through `onClick`, and a failure shows
      // up only in the debug output.
      askPlayer('sdk-alert', options).then(
        (reply) => options.onClick?.(reply),
        (reason) => bridge.debug('[!!!error!!!]', 'showAlert err', reason),
      );
    },
    async showModal(options: Fields) {
      const { showCancel, confirmText, cancelText, content, title } = options;
      // The cancel button is there unless `showCancel` is exactly `false`. Empty texts are
      // replaced as well as missing ones, titles and messages by a single space.
      Object.assign(options, {
        cancel: showCancel !== false,
        actionText: confirmText || '确定',
        cancelText: cancelText || '取消',
        message: content || ' ',
        title: title || ' ',
      });
      const { action } = await askPlayer('sdk-alert', options);
      // Only the reply `action` confirms; any other counts as a cancel, so exactly one of the two
      // results is true.
      const confirm = action === 'action';
      return { confirm, cancel: !confirm };
    },
    onShow: ({ listener }: Hears) => hear('app-activity-resume', () => listener?.(), true),
    onHide: ({ listener }: Hears) => hear('app-activity-pause', () => listener?.(), true),
    onBackBtnTap(callback: () => void) {
      bridge.events.on(BackBtnTap, () => {
        log.info('backBtnTapCallback');
        callback();
      });
    },
    async getBuildKey() {
      const key: Fields = {};
      const actions = ['get_app_channel', 'get_placement_id', 'get_is_mobile_login'];
      // All three are asked at once and merged as they arrive, so for a field with the same name
      // the latest reply wins. One failure rejects the whole.
      await Promise.all(actions.map(async (action) => Object.assign(key, await ask(action))));
      return key;
    },
    async getNetworkType() {
      const unknown = (errMsg: unknown) => ({ networkType: constants.NetworkType.Unknown, errMsg });
      const reply = await ask('sdk-get-network').catch((reason) => {
        throw unknown(reason);
      });
      // Thrown outside the `catch` above, so the reason is wrapped just once. A good reply such as
      // `WIFI` is lowered to fit the values of `NetworkType`.
      if (typeof reply?.networkType !== 'string') throw unknown('native not support!');
      return { networkType: reply.networkType.toLowerCase() };
    },
    getClipboard: async () => ({ text: decode((await ask('sdk-get-passbord'))?.text) }),
    setKeepScreenOn: (options: Fields) => ask('set-keep-screen-on', add(options, { keepScreenOn: options.isOn })),
    async getKeyByKeyType(options?: object) {
      // Serves both a refused question and a reply without `data`. It always throws, so the last
      // line can return its result without ever giving one to the caller.
      const fail = (reason: unknown) => {
        throw { errMsg: `公钥获取失败${JSON.stringify(reason)}` };
      };
      const reply = await ask('sdk-get-secret', options).catch(fail);
      return reply?.data ? { secretKey: decode(reply.data) } : fail({});
    },

    // The rest

    onCustomerUnreadMsg: ({ listener }: Hears) =>
      bridge.events.on(CustomerUnreadMsg, ({ count }) => listener?.({ count })),
    async getTranslateResult(options: object) {
      const reply = await ask('sdk-translation', options);
      // Only a missing text is an error; an empty one is passed on to `decode`.
      if (reply?.text === undefined) throw { errMsg: 'native trans error', res: reply };
      return { text: decode(reply.text) };
    },
    gameTrack,
    setGameUserInfo({ tgaInfo }: Fields) {
      if (tgaInfo) gameTrack({ eventType: constants.EventType.UserSet, customData: tgaInfo, eventName: '' });
    },
    setTGAUserAccountId(options: object) {
      ask('user_account_id', options).catch((reason) => bridge.debug('err', reason));
    },
    postGameInfo({ roleName, roleLevel, zoneId, zoneName, chapter }: Fields = {}) {
      tell('sdk-get-game-info', { roleName, roleLevel, realmId: zoneId, realmName: zoneName, chapter });
    },
    /** Which of the asked switches are on: by their ids, with the values of `SwitchStatus`. */
    async checkSwitches(options: Fields & { params?: { nickName?: string }; switchIdList?: (string | number)[] }) {
      const { params, switchIdList = [] } = options;
      // Taken before anything is awaited, so calls made in one go get different numbers.
      const sequence = nextSwitches++;
      add(options, { defCustomParams: params, nickName: params?.nickName, sequence });
      // An answer without a number is accepted by the question that is offered it; one with a
      // number fits only its own.
      const isMine = (extra: Fields) => (extra.sequence ?? sequence) === sequence;
      const { data = [] } = await bridge.requestNative<{ data?: number[] }>({
        action: 'get-check-switchs',
        payload: options,
        isMine,
      });
      // The values come without ids and are matched by place: `['a', 'b']` with `[1, 0]` gives `{
      // a: 1, b: 0 }`. An id beyond the end of the data gets undefined.
      return Object.fromEntries(switchIdList.map((id, place) => [id, data[place]]));
    },
    postAPMLog: (message: string) => apm.notify(message),
  };

  // May stand below `operations` because it is read only when `checkSwitches` is called; calling
  // that while the object is still being built would throw.
  let nextSwitches = 1;

  async function getNoticeInfo(options: object = {}) {
    // An empty reply or one without a list gives an empty array. Each notice is copied, with only
    // its `content` decoded.
    const { list = [] } = (await ask<{ list?: Fields[] }>('get-notice-info', options)) ?? {};
    return list.map((notice) => ({ ...notice, content: decode(notice.content) }));
  }

  function gameTrack(event: Fields) {
    event.eventType ??= constants.EventType.Track;
    event.logType ??= constants.LogType.TGA;
    // `customData` replaces an `extra` that the caller set. Like the defaults above, this changes
    // the caller's event.
    if (event.customData) event.extra = event.customData;
    // Only a warning, in any spelling of upper and lower case; the event is sent all the same.
    if (/sdk/i.test(`${event.eventName}`)) bridge.debug('[!!!warn!!!]', '请不要在eventName中包含"sdk"');
    tell('report_log_post', event);
  }

  return operations;
}

interface Downloading {
  onProgress?: (progress: unknown) => void;
  onError?: (meta?: Meta) => void;
}

/**
 * Decodes one parameter to a string. A value with a broken escape, such as `%E6%9`, makes
 * `decodeURIComponent` throw and is returned untouched, so it cannot spoil the other parameters.
 */
function withoutEscapes(value: unknown) {
  try {
    return decodeURIComponent(`${value}`);
  } catch {
    return value;
  }
}
