import { App, settings } from '../../app';
import { host, log, openAddress, reload, storage, timer } from '../../engine';
import { NewLoginRunnerData } from '../../net';
import { leaveApp } from '../../platform';
import { PanelManager } from '../../ui';
import { askPlayer } from '../askPlayer';
import { loginScreen } from '../flow/screens';
import { HotUpdate } from './HotUpdate';
import { isOlderThan } from './versionFile';

export { takeVersionFile, versionFileAddress } from './versionFile';

/** The last screen may still be closing, in ms. */
const beforeRestart = 300;
/** A failed download is tried again by itself after so long, in ms; after so many times the player is asked. */
const pause = 2000;
const mostSilentRetries = 2;

/** An application that is too old is led to its store, and the login ends there. */
export function mustGoToStore() {
  const { androidMinVersion, minVersion } = NewLoginRunnerData.instance;
  if (!isOlderThan(androidMinVersion) && !isOlderThan(minVersion)) return false;
  log.warn('强更');
  const login = loginScreen();
  if (!login) return false;
  const { comUpdateApk } = login.panel;
  login.panel.c_updateState_to_needUpdateApk();
  login.addStageClick(comUpdateApk.btnUpdate, () =>
    openAddress(host.kind === 'ios' ? settings.iosShopUrl : settings.googleShopUrl),
  );
  login.addStageClick(comUpdateApk.btnNoUpdate, leaveApp);
  return true;
}

/** Newer files are loaded when the player agrees, and the game starts anew with them. Otherwise `onComplete` runs. */
export function updateApp(onComplete: () => void) {
  attempt(() => {
    const version = HotUpdate.getClientVersion();
    if (!isLeftAlone(version)) return follow(onComplete).startCheck();
    log.info('跳过热更:', version);
    storage.set('ClientVersion', version);
    showVersion();
    onComplete();
  }, onComplete);
}

/** Accounts on the white list also get what is still under test. */
export function updateTester() {
  const { isWhite, uid } = NewLoginRunnerData.instance;
  if (!isWhite && (!uid || uid !== settings.testAccount)) return;
  attempt(() => {
    if (!isLeftAlone(HotUpdate.getClientVersion())) follow().startWhiteCheck();
  });
}

/** The version file names versions that are not to be updated. */
const isLeftAlone = (version: string) => NewLoginRunnerData.instance.androidSkipHotUpdateVersion.includes(version);

/** A shell whose updates do not work still has a game to play. */
function attempt(work: () => void, otherwise = () => {}) {
  try {
    work();
  } catch (error) {
    log.error('error：', error);
    otherwise();
  }
}

function follow(onComplete = () => {}) {
  let failures = 0;
  const update = new HotUpdate({
    onNeedHotUpdate(size) {
      const start = () => update.startHotUpdate();
      if (size) askForUpdate(size, start);
      else start();
    },

    onHotUpdateFailed() {
      const retry = () => update.retry();
      if (++failures <= mostSilentRetries) timer.once(pause, retry);
      else askPlayer(['提示', 'Update failed, please try again.', '确认', '取消'], retry, leaveApp);
    },

    onComplete() {
      loginScreen()?.panel.c_updateState_to_noNeed();
      onComplete();
    },

    onUpdateProgress(files, filesDone, share) {
      const login = loginScreen();
      if (!login) return;
      const { tfUpdateProgress, bar } = login.panel.comUpdate;
      tfUpdateProgress.setVars(filesDone, files, Math.round(share * 100));
      bar.value = share;
    },

    onGetLocalVersion() {
      NewLoginRunnerData.instance.updateVerSerOnGetVersion();
      showVersion();
    },

    onRestart() {
      PanelManager.disposeAllPanel();
      timer.once(beforeRestart, reload);
    },
  });
  return update;
}

/** Tells how much there is to load; the download begins when the player wants it. */
function askForUpdate(size: number, start: () => void) {
  const login = loginScreen();
  // A tester who is in the game already gets it next time.
  if (!login?.onStage) return;
  const { comUpdate } = login.panel;
  login.panel.c_updateState_to_needUpdate();
  comUpdate.c_state_to_alert();
  comUpdate.tfCheckInfo.setVars(size);
  login.addStageClick(comUpdate.btnNoUpdate, leaveApp);
  login.addStageClick(comUpdate.btnUpdate, () => {
    comUpdate.c_state_to_update();
    comUpdate.tfUpdateProgress.setVars(0, 0, 0);
    Object.assign(comUpdate.bar, { max: 1, value: 0 });
    start();
  });
}

function showVersion() {
  const login = loginScreen();
  if (login) login.panel.tfVersion.text = App.getClientVersion();
}
