import { type C2S, encodeC2S, logRequest, Requests } from '../proto';
import { GameWebScocket } from './GameWebScocket';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import { questions } from './questions';
import type { RequestName } from './requests';

/**
 * Everything that can be asked of the game server: `GameServerSenderNew.mailRead(ids)`. The answer comes to the
 * feature's listener; who has to wait for it, or pays for it, says `ask`.
 */
export class GameServerSenderNew extends Requests {
  static gameWs?: GameWebScocket;

  /** Whether the role is in the game, on this line, now. Who sends by himself looks here first. */
  static get isInGame() {
    return questions.isInGame;
  }

  static connectGameServer() {
    this.gameWs ??= new GameWebScocket(() => this.serverTime());
    this.gameWs.connect();
  }

  /** Nobody gets an answer any more, but nothing brings the connection back. */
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

/** An envelope carries one request: `gamerMailReadC2S` is `mailRead`. */
function requestIn(envelope: C2S) {
  const [member] = Object.keys(envelope);
  const name = member.replace(/^gamer|C2S$/g, '');
  return (name[0].toLowerCase() + name.slice(1)) as RequestName;
}
