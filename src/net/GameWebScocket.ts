import { type GameSocket, hostEvents, log, openSocket, timer } from '../engine';
import { decodeS2C } from '../proto';
import { PanelManager, PanelNames } from '../ui';
import { NewLoginRunnerCtrl, NewLoginRunnerTrigNames } from './NewLoginRunnerCtrl';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import { netEvents } from './netEvents';
import { questions } from './questions';

/** The login flow hears of a loss after this time, whatever is sent meanwhile: it is the pace of its attempts. */
const pause = 1000;
/** An attempt that nobody answers has failed after this time. */
const longestAttempt = 20_000;
/** An answer is overdue when nothing at all has been heard for so long. */
const patience = 8000;
/** So many times in a row: then the line is dead. What a role has is much, and may take longer. */
const mostSilences = 3;
const mostSilencesForData = 8;

/**
 * The line to the game server. It carries one envelope a frame, both ways, and keeps nothing for later. The login flow
 * hears when it opens and when it is lost, and decides what to do.
 */
export class GameWebScocket {
  /** Opens since the start or the last change of account. */
  static connectedCount = 0;
  /** Connecting or open. */
  private socket?: GameSocket;
  private limit = 0;
  private delayReconnectId = 0;
  /** Runs while an answer is awaited and nothing is heard. */
  private silence = 0;
  private silences = 0;

  /** `probe` asks the server whether it is still there. */
  constructor(private readonly probe: () => void) {
    hostEvents.on('resume', () => this.doubt());
  }

  get isConnected() {
    return this.socket?.state === 'open';
  }

  /** One attempt at a time: while it runs, or has succeeded, there is nothing to do. */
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

  /** Ends the connection, or the attempt, or the wait for the next one. Nobody hears of it. */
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

  /** What is lost comes back by itself, as long as a role is in use. */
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

  /** Whoever comes back, such as from a video, may find a line that has died unseen. */
  private doubt() {
    if (!questions.isInGame) return;
    this.hear();
    questions.isDoubtful = true;
    this.probe();
  }

  /** The line lives. */
  private hear() {
    timer.cancel(this.silence);
    this.silence = this.silences = 0;
  }

  /** Nothing has come for a while, though an answer is due. */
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
