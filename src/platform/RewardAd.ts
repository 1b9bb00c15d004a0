import { askPlayer, SoundPlayer, toast } from '../app';
import { Datas } from '../data';
import { log, within } from '../engine';
import { questions } from '../net';
import { PanelManager } from '../ui';
import { platform } from './platform';
import { platformEnv } from './platformEnv';

const id = 'vmra_ad';

/** The player sees the game wait while an advertisement loads, so it has only so many ms; a later one is not shown. */
const patience = 10_000;

/** An advertisement that is rewarded when it was watched to its end. */
export class RewardAd {
  /** Of the latest request; an earlier one gets no answer any more. */
  private static callBackOnAdClosed?: (rewarded: boolean) => void;

  /** `callback` hears whether there is a reward. Who has a running card needs no advertisement. */
  static show(callback: (rewarded: boolean) => void) {
    if (Datas.isVip) return callback(true);
    RewardAd.callBackOnAdClosed = callback;
    if (platformEnv.isH5) RewardAd.pretend();
    else RewardAd.play();
  }

  private static pretend() {
    const close = (watched: boolean) => {
      log.info('视频关闭', watched);
      RewardAd.deliver(watched);
      if (!watched) toast('看完视频才能获得奖励哦!');
      SoundPlayer.playAgain();
    };
    const texts = ['模拟广告', '激励视频广告播放中...', '观看完成', '中断观看'];
    askPlayer(
      texts,
      () => close(true),
      () => close(false),
    );
  }

  private static async play() {
    const end = (what: string, rewarded: boolean) => (error?: unknown) => {
      log.info(what, error ?? '');
      RewardAd.deliver(rewarded);
    };
    const endWait = PanelManager.showWait();
    try {
      await within(patience, platform.ad.video.preload({ id }));
    } catch (error) {
      end('广告加载失败', false)(error);
      return toast('视频还没有备好，请稍后再试');
    } finally {
      endWait();
    }
    const close = (...result: Parameters<typeof end>) => {
      const tell = end(...result);
      return (error?: unknown) => {
        tell(error);
        SoundPlayer.playAgain();
      };
    };
    platform.ad.video.show({
      id,
      onFinishClose: close('可以给奖励了', true),
      onQuitClose: close('提示用户没有看完', false),
      onShowFail: close('展示失败', false),
      onPlayFail: close('播放失败', false),
    });
  }

  private static deliver(rewarded: boolean) {
    const callback = RewardAd.callBackOnAdClosed;
    RewardAd.callBackOnAdClosed = undefined;
    questions.earnedBy(() => callback?.(rewarded));
  }
}
