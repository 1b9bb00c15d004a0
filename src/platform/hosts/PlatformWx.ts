import { settings } from '../../app';
import { log, storage, within } from '../../engine';
import { platform } from '../platform';
import { type PlatformLogin, SdkLogin } from './SdkLogin';

/** After so many ms without a word the SDK is started anew. */
const patience = 20_000;

/** What the SDK of mini-games wants to know when it starts. */
function startOptions() {
  const { enterImage, shareImage, appId, adSource, adKey } = settings.miniGame;
  const { BSDK } = globalThis as { BSDK?: { ENV?: { Production?: string } } };
  return {
    env: BSDK?.ENV?.Production,
    gameId: 'vmra_mix',
    gameVersion: storage.get('ClientVersion'),
    getUserInfoBtn: { type: 'image', image: enterImage, style: { width: 200, height: 70, top: 800, left: 80 } },
    shareData: { title: 'Velmora', query: 'key=val', imageUrl: shareImage },
    wallKey: '',
    appId,
    wxAppId: appId,
    shareSuccessDiff: 2000,
    useShareAdapter: true,
    openGetShareTheme: true,
    openShareTimeline: true,
    stdAutoUpload: true,
    tgaAutoUpload: true,
    logReportFrequency: 3000,
    wxAdSourceId: adSource,
    wxAdSecretKey: adKey,
  };
}

/** The login in a mini-game: the runtime knows the player, and nobody is asked. */
export class PlatformWx extends SdkLogin {
  protected override async start() {
    await within(patience, platform.init(startOptions()));
    // So that the first video need not be waited for.
    platform.ad.video.preload({ id: 'vmra_ad' }).then(
      () => log.info('预加载广告成功'),
      (reason) => log.warn('预加载广告失败', reason),
    );
  }

  protected override logIn() {
    return platform.user.weakLogin<PlatformLogin>();
  }
}
