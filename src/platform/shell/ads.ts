/*
 * Turns the shell's messages about advertisements into callbacks and promises. Those of preloadAd
 * and showAd keep a state for each id: a preload starts loading, a show either goes out at once or
 * waits for the load, and timers end what the shell leaves unanswered. The banner, interstitial,
 * video and 233 kinds keep no such state; their preloads are plain requests and their shows listen
 * with the options of the latest call. In all of them the options serve both as payload and as the
 * holder of the callbacks.
 */
import { timer } from '../../engine';
import { afterSeconds, type Bridge, type Fields, type Message } from './Bridge';
import { decode } from './texts';

type Callback =
  | 'onReward'
  | 'onPlayFail'
  | 'onFinishClose'
  | 'onQuitClose'
  | 'onClose'
  | 'onPlayStart'
  | 'onPlayEnd'
  | 'onClick'
  | 'onDeepLinkOrJump'
  | 'onShowSuccess'
  | 'onRefreshSuccess'
  | 'onRefreshFail'
  | 'onSkip'
  | 'onShowFail'
  | 'onLoadFail';

/**
 * The whole object is sent to the shell as JSON, which leaves the functions out.
 */
type AdOptions = { id?: string; style?: object } & Fields & { [name in Callback]?: (about?: unknown) => void };

/** What the shell says while an advertisement is shown, and which callbacks hear it. */
const rewarded = {
  onReward: 'onReward',
  onRewardedVideoAdPlayFailed: 'onPlayFail',
  onRewardedVideoAdClosed: 'onClose',
  onRewardedVideoAdPlayStart: 'onPlayStart',
  onRewardedVideoAdPlayEnd: 'onPlayEnd',
  onRewardedVideoAdPlayClicked: 'onClick',
  onRewardDeepLinkOrJump: 'onDeepLinkOrJump',
} as const;
const banner = {
  onBannerShow: 'onShowSuccess',
  onBannerClose: 'onClose',
  onBannerAutoRefreshed: 'onRefreshSuccess',
  onBannerAutoRefreshFail: 'onRefreshFail',
  onBannerClicked: 'onClick',
  onBannerDeepLinkOrJump: 'onDeepLinkOrJump',
} as const;
const interstitial = {
  onInterstitialAdShow: 'onShowSuccess',
  onInterstitialAdClose: 'onClose',
  onInterstitialAdVideoStart: 'onPlayStart',
  onInterstitialAdVideoEnd: 'onPlayEnd',
  onInterstitialAdVideoError: 'onPlayFail',
  onInterstitialAdClicked: 'onClick',
  onInterstitialDeepLinkOrJump: 'onDeepLinkOrJump',
} as const;
const video233 = {
  onVideoShow: 'onShowSuccess',
  onVideoShowSkip: 'onSkip',
  onVideoShowFail: 'onShowFail',
  onVideoReward: 'onReward',
  onVideoClose: 'onClose',
  onVideoClick: 'onClick',
} as const;
/** Other names of the same things, for the advertisements that go by a place. */
const alias: Record<string, string | undefined> = {
  yh_adReward: 'onReward',
  yh_adPlayError: 'onRewardedVideoAdPlayFailed',
  yh_adClose: 'onRewardedVideoAdClosed',
  yh_adStart: 'onRewardedVideoAdPlayStart',
  yh_adFinish: 'onRewardedVideoAdPlayEnd',
  yh_click: 'onRewardedVideoAdPlayClicked',
};
type Names = Readonly<Record<string, Callback | undefined>>;
/**
 * showAd hears the names of all kinds through this table, since its messages do not tell the kind
 * otherwise.
 */
const all: Names = { ...rewarded, ...banner, ...interstitial, ...video233 };

const loaded = ['onAdLoaded', 'yh_loadSuccess'];
const failed = ['onAdFailed', 'yh_loadFailed'];
/** After these nothing more comes of a rewarded one. */
const ends = ['onRewardedVideoAdClosed', 'onRewardedVideoAdPlayFailed'];

/** How long an advertisement may load, and how long it may be shown without a word, in seconds. */
const loadPatience = 30;
const showPatience = 120;

/** The place of an advertisement in the game, and how far it is. */
interface Placement {
  /**
   * Leaves 'loading' once and never returns to it; preloading again makes a new Placement.
   */
  status: 'loading' | 'loaded' | 'loadFail';
  result: Promise<unknown>;
  end(status: 'loaded' | 'loadFail', about: unknown): void;
  loadFailReason?: unknown;
  /**
   * Set by the shell's onReward and cleared by showAd when the show is sent, so it belongs to one
   * showing.
   */
  hasReward: boolean;
  /** Shown as soon as it is loaded. */
  isImmediateShow: boolean;
  /**
   * Missing until showAd is called; words about a showing are ignored without it.
   */
  showOption?: AdOptions;
  /** The timer that runs out when the shell does not say a word about it. */
  silence: number;
}

/**
 * Writes into the caller's own object. The shell's messages carry the placementId, by which they
 * are matched to their advertisement.
 */
const place = (options: AdOptions) => {
  if (options.id) options.placementId = options.id;
};
/**
 * The style wins over the defaults: { width: 640 } gives left 0, top 0, width 640, height 50.
 */
const measure = (options: AdOptions) => {
  options.extra = { left: 0, top: 0, width: 320, height: 50, ...options.style };
};

/** Advertisements: the shell loads and shows them, the caller hears how it went. */
export function adsOf(bridge: Bridge) {
  const placements = new Map<unknown, Placement>();
  // The placement preloaded last, which takes the blame for a load failure that names none.
  let latest: Placement | undefined;

  /** Calls back what a message stands for; `watched` keeps whether there is a reward. */
  function callBack(options: AdOptions, names: Names, extra: Fields, watched: { hasReward: boolean }) {
    const { callbackName, param, errCode, error } = extra;
    const name = `${callbackName}`;
    // The name comes from the shell, so only own keys count; 'toString' would otherwise find an
    // inherited function.
    const callback = Object.hasOwn(names, name) ? names[name] : undefined;
    if (!callback) return;
    const errMsg = (error as Fields | undefined)?.errMsg;
    if (name === 'onReward') watched.hasReward = true;
    // A close calls two callbacks: onFinishClose or onQuitClose, depending on the reward, and then
    // onClose through the table.
    if (name === 'onRewardedVideoAdClosed') {
      const end = watched.hasReward ? options.onFinishClose : options.onQuitClose;
      end?.(param);
    }
    // These two failures are handed over as an object with code and message, the others get the
    // bare `param`.
    if (name === 'onRewardedVideoAdPlayFailed') options.onPlayFail?.({ errCode, errMsg });
    else if (name === 'onBannerAutoRefreshFail') options.onRefreshFail?.({ errCode, error: errMsg });
    else options[callback]?.(param);
  }

  /** With an error the data come as Base64, but not on iOS. */
  const readable = (extra: Fields) => (extra.error && !bridge.isIos ? { ...extra, param: decode(extra.param) } : extra);

  // The object is incomplete when it is cast, but a promise runs its function at once, so `result`
  // and `end` are there before it is returned. `end` uses `limit`, which is declared below it, and
  // so must not be called before that line.
  function startPlacement() {
    const placement = { status: 'loading', hasReward: false, isImmediateShow: false, silence: 0 } as Placement;
    placement.result = new Promise((resolve, reject) => {
      placement.end = (status, about) => {
        timer.cancel(limit);
        // The first outcome stands. A load that comes after the time limit changes nothing.
        if (placement.status !== 'loading') return;
        placement.status = status;
        if (status === 'loaded') return resolve(about);
        placement.loadFailReason = about;
        reject(about);
        // Only a caller whose show was waiting for this load hears of the failure here; the one
        // who preloaded learns it from the promise.
        if (placement.isImmediateShow) placement.showOption?.onLoadFail?.(about);
      };
    });
    // Keeps a failure that nobody waits for from counting as an unhandled rejection. Those who
    // hold `result` still see it reject.
    placement.result.catch(() => {});
    const limit = afterSeconds(loadPatience, () => placement.end('loadFail', { errMsg: 'no answer' }));
    return placement;
  }

  function hearLoad({ extra = {}, meta }: Message) {
    const placement = placements.get(extra.placementId);
    const name = `${extra.callbackName}`;
    if (meta?.errCode !== 0) (placement ?? latest)?.end('loadFail', meta);
    else if (failed.includes(name)) placement?.end('loadFail', extra);
    else if (loaded.includes(name) && placement?.status === 'loading') {
      // The status has to be 'loaded' before showAd runs, or showAd would only mark the placement
      // as waiting again and send nothing.
      placement.end('loaded', extra);
      if (placement.isImmediateShow) showAd(placement.showOption!);
    }
  }

  function hearShow({ extra = {} }: Message) {
    const placement = placements.get(extra.placementId);
    // Words about an unknown placement, or one that is loading anew or was never shown, are
    // dropped.
    if (placement?.status !== 'loaded' || !placement.showOption) return;
    // Translated first, so the rest knows one set of names: yh_adClose becomes
    // onRewardedVideoAdClosed and then decides about the reward like any close.
    const callbackName = alias[`${extra.callbackName}`] ?? `${extra.callbackName}`;
    timer.cancel(placement.silence);
    // Each word stops the countdown, but only a rewarded one that is not an end starts it again.
    // After onReward another 120 seconds are allowed, after a close none.
    if (Object.hasOwn(rewarded, callbackName) && !ends.includes(callbackName)) awaitEnd(placement);
    callBack(placement.showOption, all, { ...readable(extra), callbackName }, placement);
  }

  /** When the shell says nothing more, the caller learns what is known. */
  function awaitEnd(placement: Placement) {
    timer.cancel(placement.silence);
    const { showOption } = placement;
    // The reward is looked up when the time runs out, so one that came in the meantime counts. The
    // options are those of the moment the countdown began.
    placement.silence = afterSeconds(showPatience, () => {
      if (placement.hasReward) showOption?.onFinishClose?.();
      else showOption?.onShowFail?.({ errMsg: 'no answer' });
    });
  }

  function preloadAd(options: AdOptions) {
    const { id } = options;
    if (!id) return;
    place(options);
    const known = placements.get(id);
    // Whoever asks during a load gets the same promise, and no second message is sent.
    if (known?.status === 'loading') return known.result;
    // The old showing is given up with its placement; its countdown must not call back later.
    if (known) timer.cancel(known.silence);
    const placement = startPlacement();
    latest = placement;
    placements.set(id, placement);
    // The same listener is set each time and replaces itself, so a message is handled once however
    // many advertisements load.
    bridge.notifyAndListen({ action: 'preload_ad', payload: options, listener: hearLoad });
    return placement.result;
  }

  function showAd(options: AdOptions) {
    const { id } = options;
    if (!id) return;
    place(options);
    const placement = placements.get(id);
    if (!placement) return options.onShowFail?.({ errMsg: 'makesure preload before show' });
    if (placement.status === 'loadFail') return options.onShowFail?.(placement.loadFailReason);
    placement.showOption = options;
    // During a load the show is only noted. hearLoad calls showAd again with the same options once
    // the status is 'loaded'.
    placement.isImmediateShow = placement.status === 'loading';
    if (placement.isImmediateShow) return;
    // The reward of the last time is not that of this one.
    placement.hasReward = false;
    // The countdown takes its callbacks from `showOption`, so that must be set before.
    awaitEnd(placement);
    measure(options);
    bridge.notifyAndListen({ action: 'show_ad', payload: options, listener: hearShow });
  }

  /** Loads without a place of its own; an answer for another advertisement is not taken. */
  const preload = (action: string, success: string) => async (options: AdOptions) => {
    place(options);
    const { id } = options;
    // Several loads may wait under one action. An answer naming another id is passed over and left
    // to its own request; one that names none counts as ours.
    const isMine = ({ placementId }: Fields) => (placementId ?? id) === id;
    const reply = await bridge.requestNative({ action, payload: options, patience: loadPatience, isMine });
    // The shell may report a failed load with errCode 0, so the name decides: onBannerLoadFail is
    // thrown to the caller as it came.
    if (reply?.callbackName !== success) throw reply;
    return reply;
  };

  const show = (action: string, names: Names, isForAll?: boolean) => (options: AdOptions) => {
    place(options);
    // Made anew for each show, so a reward from an earlier one cannot count for this.
    const watched = { hasReward: false };
    bridge.notifyAndListen({
      action,
      payload: options,
      // Banners hear every message of their action; the other kinds only those with their own id.
      // A new show replaces the listener, so the earlier caller hears nothing more.
      listener({ extra = {} }) {
        if (isForAll || extra.placementId === options.id) callBack(options, names, readable(extra), watched);
      },
    });
  };

  const hide = (options: AdOptions = {}) => {
    place(options);
    return bridge.requestNative({ action: 'hide_topon_banner', payload: options });
  };
  const preloadBanner = preload('preload_topon_banner_ad', 'onBannerLoaded');

  return {
    preloadAd,
    showAd,
    hideAd(options: AdOptions = {}) {
      const placement = placements.get(options.id);
      // The load goes on and its result can still be shown later; only the automatic show is
      // called off.
      if (placement?.status === 'loading') placement.isImmediateShow = false;
      return hide(options);
    },
    preloadBannerAd(options: AdOptions) {
      // The size must be in the options before they are sent with the preload.
      measure(options);
      return preloadBanner(options);
    },
    showBannerAd: show('show_topon_banner', banner, true),
    closeBannerAd: hide,
    preloadInterstitialAd: preload('preload_topon_interstitial_video_ad', 'onInterstitialAdLoaded'),
    showInterstitialAd: show('show_topon_interstitial_ad', interstitial),
    preloadVideoAd: preload('preload_topon_reward_video_ad', 'onRewardedVideoAdLoaded'),
    showVideoAd: show('show_topon_reward_video_ad', rewarded),
    show233Ad(options: AdOptions) {
      // This kind is known to the shell by `advId`, not `placementId`.
      if (options.id) options.advId = options.id;
      const watched = { hasReward: false };
      bridge.notifyAndListen({
        action: 'show_ad_233',
        payload: options,
        // No id is compared and `param` is passed on undecoded, unlike in the other shows.
        listener: ({ extra = {} }) => callBack(options, video233, extra, watched),
      });
    },
  };
}
