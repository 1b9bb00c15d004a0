import { type C2S, encodeC2S, logRequest, Requests } from '../proto';
import { GameWebScocket } from './GameWebScocket';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import { questions } from './questions';
import type { RequestName } from './requests';

/**
 * Sends requests to the game server: `GameServerSenderNew.mailRead(ids)`. The reply goes to the feature's listener.
 * Code that needs the reply itself, or must prevent a double request, uses `ask`.
 */
export class GameServerSenderNew extends Requests {
  static gameWs?: GameWebScocket;

  /** Whether the role has entered the game on the current connection. Timers check it before they send. */
  static get isInGame() {
    return questions.isInGame;
  }

  static connectGameServer() {
    this.gameWs ??= new GameWebScocket(() => this.serverTime());
    this.gameWs.connect();
  }

  /** Closes the connection, ends all pending requests and does not reconnect. */
  static disconnectGameServer() {
    this.gameWs?.disconnect();
    questions.forget();
  }

  protected static override get roleId() {
    return NewLoginRunnerData.instance.useRole?.id;
  }

  protected static override send(envelope: C2S) {
    const frame = encodeC2S(envelope);
    const leave = () => {
      this.gameWs?.send(frame);
      logRequest(envelope);
    };
    questions.begin(requestIn(envelope), leave, !!this.gameWs?.isConnected);
  }
}

/** The name of the request in an envelope: `mailRead` for `gamerMailReadC2S`. */
function requestIn(envelope: C2S) {
  const [member] = Object.keys(envelope);
  const name = member.replace(/^gamer|C2S$/g, '');
  return (name[0].toLowerCase() + name.slice(1)) as RequestName;
}
