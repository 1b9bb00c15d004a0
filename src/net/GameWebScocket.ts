import { type GameSocket, hostEvents, log, openSocket, timer } from '../engine';
import { decodeS2C } from '../proto';
import { PanelManager, PanelNames } from '../ui';
import { NewLoginRunnerCtrl, NewLoginRunnerTrigNames } from './NewLoginRunnerCtrl';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import { netEvents } from './netEvents';
import { questions } from './questions';

/** Delay before each reconnect attempt, in ms. */
const pause = 1000;
/** Connect timeout in ms. */
const longestAttempt = 20_000;
/** While a reply is pending, the server is probed each time nothing has arrived for this long, in ms. */
const patience = 8000;
/** After so many such silences in a row the connection counts as dead. The login data are large and may take longer. */
const mostSilences = 3;
const mostSilencesForData = 8;

/**
 * The WebSocket connection to the game server, with one envelope per frame and no queue of its own. It detects lost and
 * dead connections and reports them to the login flow, which decides whether to reconnect.
 */
export class GameWebScocket {
  /** Successful connects since the start or the last change of account. */
  static connectedCount = 0;
  /** Connecting or open. */
  private socket?: GameSocket;
  private limit = 0;
  private delayReconnectId = 0;
  /** Timer that runs while a reply is pending; restarted by each message. */
  private silence = 0;
  private silences = 0;

  /** `probe` sends a request that the server answers at once. */
  constructor(private readonly probe: () => void) {
    hostEvents.on('resume', () => this.doubt());
  }

  get isConnected() {
    return this.socket?.state === 'open';
  }

  /** Does nothing while connecting or connected. */
  connect() {
    if (questions.isInGame) PanelManager.disposePanelByKey(PanelNames.PanelLoading);
    if (this.socket) return;
    this.endPause();
    const { loginApiRoot, loginServer } = NewLoginRunnerData.instance;
    if (!loginApiRoot || !loginServer) return log.error('登录没有给出游戏服务器');
    loginServer.url = `${loginApiRoot.replace('http', 'ws')}/proxy`;
    this.socket = openSocket(loginServer.url);
    this.socket.on('open', this.opened, this);
    this.socket.on('message', this.readDataNew, this);
    this.socket.on('error', (error) => this.lose(error));
    this.socket.on('close', (code) => this.lose(code));
    this.limit = timer.once(longestAttempt, () => this.lose('timeout'));
  }

  /** Closes the connection and cancels connect attempts, without telling the login flow. */
  disconnect() {
    this.endPause();
    timer.cancel(this.limit);
    this.hear();
    this.socket?.detach();
    this.socket?.close();
    this.socket = undefined;
  }

  send(bytes: Uint8Array) {
    if (this.isConnected) {
      this.socket!.send(bytes);
      this.silence ||= timer.once(patience, () => this.listen());
      return;
    }
    log.warn('WebSocket is not connected');
    if (!this.socket && !this.delayReconnectId) this.tellLoss();
  }

  /** Closes the connection and tells the login flow after a delay, which reconnects as long as a role is in use. */
  lose(reason: unknown) {
    log.warn('WebSocket disconnected', reason);
    this.disconnect();
    this.delayReconnectId = timer.once(pause, () => this.tellLoss());
    questions.lose();
  }

  private opened() {
    log.info('WebSocket connected');
    timer.cancel(this.limit);
    const isFirst = ++GameWebScocket.connectedCount === 1;
    NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames[isFirst ? 'ServerConnected' : 'ServerReConnected']);
  }

  private readDataNew(frame: Uint8Array) {
    this.hear();
    if (questions.isDoubtful) questions.trust();
    decodeS2C(frame);
    netEvents.emit('heard');
    if (questions.isWaiting) this.silence ||= timer.once(patience, () => this.listen());
  }

  /** The game returns to the foreground: the connection may have died in the background without a close event. */
  private doubt() {
    if (!questions.isInGame) return;
    this.hear();
    questions.isDoubtful = true;
    this.probe();
  }

  /** Resets the detection of a dead connection. */
  private hear() {
    timer.cancel(this.silence);
    this.silence = this.silences = 0;
  }

  /** A reply is overdue: probes the server, or gives the connection up. */
  private listen() {
    const most = questions.isAsked('loginGetData') ? mostSilencesForData : questions.isDoubtful ? 1 : mostSilences;
    if (++this.silences >= most) return this.lose('silence');
    this.silence = timer.once(patience, () => this.listen());
    if (questions.isInGame) this.probe();
  }

  private endPause() {
    timer.cancel(this.delayReconnectId);
    this.delayReconnectId = 0;
  }

  private tellLoss() {
    this.endPause();
    if (NewLoginRunnerData.instance.loginServer) NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames.ServerClosed);
  }
}
