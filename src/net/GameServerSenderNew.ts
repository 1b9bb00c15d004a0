import { type ClientEnvelope, encodeClient, logRequest, Requests } from '../proto';
import { GameWebScocket } from './GameWebScocket';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import { netEvents } from './netEvents';

/**
 * Everything that can be asked of the game server: `GameServerSenderNew.mailRead(ids)`. The answer comes to the
 * feature's listener; who has to wait for it says so with `awaitReply`.
 */
export class GameServerSenderNew extends Requests {
  static gameWs?: GameWebScocket;

  static connectGameServer() {
    this.gameWs ??= new GameWebScocket();
    this.gameWs.connect();
  }

  /** Nobody gets an answer any more, but nothing brings the connection back. */
  static disconnectGameServer() {
    this.gameWs?.disconnect();
    netEvents.emit('lost');
  }

  protected static override get roleId() {
    return NewLoginRunnerData.instance.useRole?.id;
  }

  protected static override send(envelope: ClientEnvelope) {
    this.gameWs?.send(encodeClient(envelope));
    logRequest(envelope);
  }
}
