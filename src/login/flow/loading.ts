import { App, all, type BaseFlowHandler, type Load } from '../../app';
import { Config } from '../../config';
import { type Bundle, bundles, type Done, frame, host, reload, storage, want } from '../../engine';
import { packages, Root, setTheme, type ThemeData } from '../../kit';
import { NewLoginRunnerData, setPictureFolders } from '../../net';
import { openPanel, type PackageName, PanelManager, UIPackages } from '../../ui';
import { LoginStep } from './LoginStep';

/** Screens come with the client; on WeChat they come from the resource host. */
function loadScreens(name: string, done: Done<Bundle>) {
  if (host.kind !== 'wechat' || storage.get('UseLocalUIPackage') === '1') return bundles.load(name, done);
  const address = App.getFguiResBundlePath(name);
  bundles.loadRemote(address, storage.get('fguiVersion') ?? '', (error, bundle) => {
    // The next attempt asks the other host.
    if (error) App.onLoadRemoteError({ name: 'loadBundle', message: address });
    done(error, bundle);
  });
}

const loadPackage =
  (bundleName: string, name: PackageName): Load =>
  (done) =>
    loadScreens(bundleName, (error, bundle) => {
      if (!bundle) return done(error);
      wantPictures(bundle);
      UIPackages[name].loadFromBundle(bundle, done);
    });

/** Decoding takes longest: it goes on while everything else is read. What the first screens do not show has "rest" in its name. */
function wantPictures(bundle: Bundle) {
  for (const path of bundle.paths) if (bundle.has(path, 'image') && !path.endsWith('-rest')) want(bundle.picture(path));
}

/** Frames, controls, colours and fonts of all screens. */
const loadLook: Load = (done) =>
  bundles.load('main', (error, bundle) => {
    if (!bundle) return done(error);
    wantPictures(bundle);
    const loadStyles: Load = (done) =>
      bundle.load('Theme/theme', 'json', (error, data?: ThemeData) => {
        if (data) setTheme(data);
        done(error);
      });
    all([loadStyles, (done) => packages.load('Theme', bundle, done)], done);
  });

/** Makes the letters known; they come when a text needs them. Mini-games write with those of the device. */
const loadFonts: Load = (done) =>
  host.kind === 'wechat'
    ? done()
    : bundles.load('font', (error, bundle) => (bundle ? bundle.load('', 'font', (error) => done(error)) : done(error)));

/** The code that is needed after the login; `main.ts` sets `load`. */
export const game = { load: async () => {} };
const loadCode: Load = (done) => {
  game.load().then(() => done(), done);
};

/** The first picture that a player sees. */
export class Hd_LoadShowLoginPanel extends LoginStep {
  static override readonly HName = '加载显示登录界面';
  outComplete?: BaseFlowHandler;

  protected override work() {
    Root.ImgExt = App.getImgExt;
    Root.OnLoadRemoteError = App.onLoadRemoteError;
    setPictureFolders();
    const go = () => {
      openPanel('PanelLogin', () => {
        const stop = frame.on('draw', () => {
          stop();
          // Loads ahead, once the screen is seen; the step that needs it loads again.
          if (host.kind !== 'wechat') loadLocalResources(() => {});
          loadCode(() => {});
        });
        this.passTo(this.outComplete);
      });
    };
    let fontsMissing: Error | undefined;
    // Who comes out of the game has nothing else to look at.
    const end = PanelManager.showWait();
    const loaded = this.hear((error?: Error) => {
      end();
      if (error) this.missing('游戏资源加载失败，请检查网络');
      else if (fontsMissing) this.missing('字体加载失败，文字可能显示不全', { title: '先进游戏', go });
      else go();
    });
    const tryFonts: Load = (done) =>
      loadFonts((error) => {
        fontsMissing = error;
        done();
      });
    all([loadLook, loadPackage('fguiFirstLogin', 'Login'), tryFonts], loaded);
  }
}

export class Hd_LoadConfig extends LoginStep {
  static override readonly HName = '加载配置文件';
  outComplete?: BaseFlowHandler;

  protected override work() {
    if (Config.Data) return this.passTo(this.outComplete);
    const loaded = this.hear(() => {
      if (App.isCnRMB) priceInYuan();
      // Home loads ahead, while the player names himself.
      if (host.kind !== 'wechat') loadGame(() => {});
      this.passTo(this.outComplete);
    });
    // It is tried again by itself: this tells only the first time.
    let told = false;
    const failed = this.hear(() => {
      if (!told) this.askPlayer(['提示', '配置表加载失败，正在重试', '重新载入'], reload);
      told = true;
    });
    Config.loadFromResource(loaded, 'config/config', failed);
  }
}

function priceInYuan() {
  const { payment, MoLiLeiPayAward, PayLeiji } = Config.Data;
  for (const row of payment) Object.assign(row, { cost: row.cost_cn, unlockpay: row.unlockpay_cn });
  for (const row of MoLiLeiPayAward) Object.assign(row, { recharge: row.recharge_cn, title: row.title_cn });
  for (const row of PayLeiji) Object.assign(row, { cost: row.cost_cn, title: row.title_cn });
}

export class Hd_LoadChooseRolePackage extends LoginStep {
  static override readonly HName = '加载选角色分包';
  outComplete?: BaseFlowHandler;

  protected override work() {
    const loaded = this.hear((error?: Error) => {
      if (error) this.missing('选角画面加载失败，请检查网络');
      else this.passTo(this.outComplete);
    });
    loadPackage('fguiFirstChooseRole', 'FirstChooseRole')(loaded);
  }
}

/** Loads the home screen while the login screen is open. */
export class Hd_LoadCommonMainPackage extends LoginStep {
  static override readonly HName = '加载通用和主分包';
  outComplete?: BaseFlowHandler;

  protected override work() {
    const loaded = this.hear((error?: Error) => {
      if (error) return this.missing('游戏资源加载失败，请检查网络');
      NewLoginRunnerData.instance.resLoaded = true;
      this.passTo(this.outComplete);
    });
    all([loadGame, loadLocalResources], loaded);
  }
}

/** Who has no role yet sees a story and a fight first: home's pictures would hold those up. */
function goesHome() {
  const { session, roleNum } = NewLoginRunnerData.instance;
  return session ? roleNum > 0 : !!storage.get('cacheLoginCode');
}

const loadGameScreens: Load = (done) =>
  loadScreens('fgui', (error, bundle) => {
    if (!bundle) return done(error);
    PanelManager.fguiBundle = bundle;
    const icons: Load = (done) => (bundle.has('ZIcon', 'package') ? packages.load('ZIcon', bundle, done) : done());
    all([icons, (done) => PanelManager.load('PanelMain', done, goesHome())], done);
  });

const loadGame: Load = (done) => loadCode((error) => (error ? done(error) : loadGameScreens(done)));

/** Pictures, figures and sounds: they come with the client, on WeChat from the resource host. */
export const loadLocalResources: Load = (done) => {
  const take: Done<Bundle> = (error, bundle) => {
    // Tables and layouts name it in its addresses, wherever it lies.
    if (bundle) bundles.register('localRemoteRes', bundle);
    done(error);
  };
  if (host.kind === 'wechat') bundles.loadRemote(App.resBasePath, App._resVer, take);
  else bundles.load('localRemoteRes', take);
};
