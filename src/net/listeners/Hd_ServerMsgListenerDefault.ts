import { ServerMsgListener } from '../ServerMsgListener';
import { looks } from './looks';
import { progress } from './progress';
import { resets } from './resets';
import { session } from './session';

/** Takes in what belongs to no feature alone. */
export class Hd_ServerMsgListenerDefault extends ServerMsgListener {
  protected readonly handlers = { ...session, ...progress, ...resets, ...looks };
}
