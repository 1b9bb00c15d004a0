import { askPlayer, calls, LongTools, newVersion, toast } from '../../app';
import { Config } from '../../config';
import { Datas, runAccountChange, ServerTime, setLoginData } from '../../data';
import { isOutdated, reload } from '../../engine';
import { ProtoData } from '../../proto';
import { PanelManager, PanelNames } from '../../ui';
import { errorText } from '../ErrorMsg';
import { GameServerSenderNew } from '../GameServerSenderNew';
import { findMissed } from '../missed';
import { NewLoginRunnerData } from '../NewLoginRunnerData';
import { netEvents } from '../netEvents';
import { questions } from '../questions';
import type { Handlers } from '../ServerMsgListener';
import { closeChanged } from './resets';

export const leave = () => runAccountChange(true);

/** The role is in use on another device, or banned: tells the player, who can only return to the login. */
export function putOut(texts: readonly string[]) {
  NewLoginRunnerData.instance.isLoginByOther = true;
  PanelManager.disposePanelByKey(PanelNames.PanelLoading);
  askPlayer(texts, leave);
}

/** The page has been in the game before: meanwhile there may have been a release. */
let hasEntered = false;

/** Prices and goods may be others now, though all files that the game has loaded go on working. */
async function offerRelease() {
  if (await isOutdated()) askPlayer(newVersion, reload);
}

/** Login and logout. */
export const session = {
  Login({ main, error = 0 }) {
    if (!main) {
      leave();
      // The message is shown on the login screen.
      return toast(errorText(error));
    }
    Datas.setRoleBase(main);
    const info = calls.platform?.clientInfo();
    if (info) info.then((device) => GameServerSenderNew.loginGetData(device));
    else GameServerSenderNew.loginGetData({});
  },

  LoginGetData(data) {
    const isBack = Datas.loginDataGeted;
    const missed = findMissed(data);
    closeChanged(() => setLoginData(data));
    // The player state owns these records from now on.
    ProtoData.instance.loginGetData = null;
    // The outage ends only here, since a failing server may still accept connections and logins.
    NewLoginRunnerData.instance.reconnected();
    PanelManager.disposePanelByKey(PanelNames.PanelLoading);
    questions.enter(missed.hasFound);
    netEvents.emit('loginData');
    if (isBack) PanelManager.lookAgain();
    missed.tell();
    if (hasEntered) offerRelease();
    hasEntered = true;
  },

  ServerTime: ({ time }) => ServerTime.updateServerTime(LongTools.toNumber(time?.timestamp)),

  NotifyLoginOther: () => putOut(Config.Data.Lang.LoginMore),
  NotifyGamerKickOut: () => putOut(Config.Data.Lang.gmtDisconnect),
} satisfies Handlers;
