import { Config } from '../config';
import { onAccountChange } from '../data';
import { host, reload, stopAllTweens, timer } from '../engine';
import { NewLoginRunnerCtrl, NewLoginRunnerData } from '../net';
import { BasePanel, PanelManager } from '../ui';
import { askPlayer } from './askPlayer';

const patience = 60_000;

const logInAgain = () => NewLoginRunnerCtrl.runInstance();
/** iOS applications cannot start anew. */
const restart = {
  browser: reload,
  android: reload,
  wechat: reload,
  ios: logInAgain,
  else: logInAgain,
};

/** Offers a fresh start to a player whose change of account does not come to the list of servers. */
export const accountChangeWatch = {
  /** Takes the offer back, if it has been made. */
  end: () => {},
  begin() {
    accountChangeWatch.end();
    const wait = timer.once(patience, () => {
      const goOn = () => {};
      accountChangeWatch.end = askPlayer(Config.Data.Lang.changeAccountTimeout, () => restart[host.kind](), goOn);
    });
    accountChangeWatch.end = () => timer.cancel(wait);
  },
};

/** The way out of the game: all screens leave, and the login begins anew. */
export function registerAccountChange() {
  onAccountChange('panelCounts', PanelManager.forgetAccount);
  onAccountChange('tweens', () => {
    stopAllTweens();
    BasePanel.endDusk();
  });
  onAccountChange('screens', PanelManager.disposeAllPanel);
  onAccountChange('login', logInAgain);
  onAccountChange('watchdog', () => {
    if (NewLoginRunnerData.instance.resLoaded) accountChangeWatch.begin();
  });
}
