import { offer } from '../app';
import { onAccountChange } from '../data';
import * as netCalls from './calls';
import { GameServerSenderNew } from './GameServerSenderNew';
import { GameWebScocket } from './GameWebScocket';
import { Hd_ServerMsgListenerDefault } from './listeners/Hd_ServerMsgListenerDefault';
import { Hd_ServerMsgListenerError } from './listeners/Hd_ServerMsgListenerError';
import { followAnswers, forgetAnswers } from './missed';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import { registerListener } from './NewServerMsgRunner';

/** Sets `calls.net`, and closes the connection when the account changes. */
export function registerNet() {
  registerListener('Default', Hd_ServerMsgListenerDefault);
  registerListener('Error', Hd_ServerMsgListenerError);
  offer('net', netCalls);
  followAnswers();

  // Must come first: without a server, requests that are still sent do not reconnect the old role.
  onAccountChange('localData', () => {
    NewLoginRunnerData.instance.loginServer = undefined;
  });
  onAccountChange('chosenServer', () => {
    NewLoginRunnerData.instance.selectedArea = null;
  });
  onAccountChange('connection', () => {
    GameWebScocket.connectedCount = 0;
    GameServerSenderNew.disconnectGameServer();
    forgetAnswers();
  });
  onAccountChange('loginState', () => NewLoginRunnerData.instance.leaveAccount());
}
