/*
 * Shows the fight that a CricketFightTest message brings; a message without fightInfo is passed
 * over.
 */
import { type Handlers, ServerMsgListener } from '../../net';
import { show } from './calls';

/** Fights that developers ask for. */
export class Hd_ServerMsgListenerCuZhi extends ServerMsgListener {
  protected readonly handlers = {
    CricketFightTest: ({ fightInfo }) => fightInfo && show(fightInfo),
  } satisfies Handlers;
}
