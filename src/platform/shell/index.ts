import { ApmClient } from './ApmClient';
import { adsOf } from './ads';
import { Bridge, LIB } from './Bridge';
import { constants } from './constants';
import { watchDownloads } from './downloads';
import { operationsOf } from './operations';
import { questionnairesOf } from './questionnaires';

/**
 * Puts the platform's SDK for application shells into `globalThis.BSDK`, where the adapter looks for it, and the shell
 * for `onMessage`. It must stand there before the login begins.
 */
export function startSdk() {
  const bridge = new Bridge();
  const apm = new ApmClient();
  const { Init, Login } = LIB.EventType;
  bridge.events.on(Init, (startUp) => apm.start(startUp));
  bridge.events.on(Login, ({ userId }) => {
    apm.userId = `${userId ?? ''}`;
  });
  watchDownloads(apm);

  const BSDK = {
    ...constants,
    ...operationsOf(bridge, apm),
    ...adsOf(bridge),
    ...questionnairesOf(bridge, apm),
  };
  const receive = (text: string) => bridge.receive(text);
  const onMessage = (channel: string, text: string) => channel === 'sdk' && receive(text);
  const entry = bridge.microEnd ? { androidSendMsgToWebview: receive } : {};
  Object.assign(globalThis, { LIB, BSDK: bridge.microEnd ? BSDK : Object.assign(BSDK, { onMessage }) }, entry);
  return BSDK;
}
