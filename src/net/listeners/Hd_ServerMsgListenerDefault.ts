/*
 * Merges four handler tables into one listener; an event named in two tables keeps only the later
 * table's handler.
 */
import { ServerMsgListener } from '../ServerMsgListener';
import { looks } from './looks';
import { progress } from './progress';
import { resets } from './resets';
import { session } from './session';

/** Handles the messages that concern several features. */
export class Hd_ServerMsgListenerDefault extends ServerMsgListener {
  protected readonly handlers = { ...session, ...progress, ...resets, ...looks };
}
