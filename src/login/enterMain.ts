import { calls } from '../app';
import { afterPictures, fonts, log, reload, stopTweens, timer, tween } from '../engine';
import type { PanelMain } from '../features/main/home/PanelMain';
import { NewLoginRunnerData, netEvents } from '../net';
import { openPanel, PanelManager, PanelNames, SpineData, SpineResLoad, shownPanel, UIPackages } from '../ui';
import { askPlayer } from './askPlayer';
import { isCodeAsked, loginScreen } from './flow/screens';

/** The home screen is shown after so long, whether or not its figures have come. */
const patience = 5000;
const pause = 100;
/** The scene and the smith. */
const homeAnis = 2;

/** Shows the home screen when the first login data have come; a reconnection changes nothing. */
export function registerEnterMain() {
  netEvents.on('loginData', () => {
    const data = NewLoginRunnerData.instance;
    if (data.isMainEntered) return;
    data.isMainEntered = true;
    if (data.isNewRole) beginPrologue();
    else showHome(leaveLogin);
  });
}

/** The home screen, below all others. Its pictures may have left memory while the player was at the login screen. */
function showHome(then = (_home: PanelMain) => {}) {
  PanelManager.load(PanelNames.PanelMain, () => {
    if (!NewLoginRunnerData.instance.isMainEntered) return;
    try {
      openPanel('PanelMain', (panel) => {
        panel.setToBottom();
        then(panel);
      });
    } catch (error) {
      log.error('主界面打开失败:', error);
      askPlayer(['提示', '游戏画面加载失败', '重新载入'], reload);
    }
  });
}

/** A new role begins with a fight; the home screen opens behind it. */
function beginPrologue() {
  PanelManager.disposePanelByKey(PanelNames.PanelLogin);
  const isGuided = calls.guide?.at(PanelNames.PanelMain);
  let hasBegun = false;
  const look = () => {
    if (!NewLoginRunnerData.instance.isMainEntered) return;
    // The line belongs to the fight until its first blow has fallen, or the player has passed it over.
    const fight = shownPanel('PanelFightMain');
    const isFree = hasBegun && (fight?.hasStruck ?? true);
    hasBegun ||= !!fight;
    if (isFree || !calls.guide?.isStrict()) afterPictures(() => showHome(enter));
    else timer.once(pause, look);
  };
  const enter = (home: PanelMain) => {
    loadLetters();
    // Nobody is coming back from a fight that could not be shown.
    timer.once(pause, () => home.onTop && calls.guide?.on('pageOpenElseWay'));
  };
  if (isGuided) look();
  else showHome(loadLetters);
  // The account may have changed meanwhile.
  timer.once(1000, () => NewLoginRunnerData.instance.isMainEntered && forgetLogin());
}

/** The login screen fills its bar while the home screen gets ready behind it, then fades. */
function leaveLogin(home: PanelMain) {
  const login = loginScreen();
  if (!login) return;
  const { barPreEnterMain: bar } = login.panel;
  const fill = (seconds: number, value: number) => {
    stopTweens(bar);
    return tween(bar).to(seconds, { value });
  };
  login.panel.c_turnAni_to_start();
  Object.assign(bar, { value: 0, max: 1 });
  fill(3, 0.7).start();
  const leave = () => {
    const fade = tween(login.panel)
      .to(0.5, { alpha: 0 })
      .call(() => {
        forgetLogin();
        loadLetters();
        calls.guide?.at(PanelNames.PanelMain);
      });
    fill(0.3, 1)
      .call(() => fade.start())
      .start();
  };
  let seen = 0;
  let waited = 0;
  const look = () => {
    if (!NewLoginRunnerData.instance.isMainEntered) return;
    const loaded = home.loadedAnis;
    // Who is just naming another account does so on the login screen.
    if ((loaded === homeAnis || waited >= patience) && !isCodeAsked()) return leave();
    if (loaded !== seen) fill(0.5, 0.9).start();
    seen = loaded;
    waited += pause;
    timer.once(pause, look);
  };
  look();
}

/** The letters of the game's other screens; what the player taps for goes first. */
const loadLetters = () => fonts.loadAhead('-common', () => new Promise(afterPictures));

/** Releases what only the login needs. */
function forgetLogin() {
  PanelManager.disposePanelByKey(PanelNames.PanelLogin);
  PanelManager.disposePanelByKey(PanelNames.PanelFirstChooseRole);
  UIPackages.Login.remove();
  UIPackages.FirstChooseRole.remove();
  for (const name of ['Fx_ui_zhujiemzhuanchangLogo', 'Fx_logoAni01'] as const) {
    SpineResLoad.releaseBySpineData(SpineData.instance[name]);
  }
}
