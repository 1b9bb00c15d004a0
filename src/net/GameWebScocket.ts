import { type GameSocket, log, openSocket, timer } from '../engine';
import { decodeServer } from '../proto';
import { PanelManager, PanelNames } from '../ui';
import { NewLoginRunnerCtrl, NewLoginRunnerTrigNames } from './NewLoginRunnerCtrl';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import { netEvents } from './netEvents';

/** The login flow hears of a loss after this time, whatever is sent meanwhile: it is the pace of its attempts. */
const pause = 1000;
/** An attempt that nobody answers has failed after this time. */
const longestAttempt = 10_000;

/**
 * The line to the game server. It carries one envelope a frame, both ways, and keeps nothing for later. The login flow
 * hears when it opens and when it is lost, and decides what to do.
 */
export class GameWebScocket {
  /** Opens since the start or the last change of account. */
  static connectedCount = 0;
  /** Heartbeats since the server was last heard. */
  silentBeats = 0;
  /** Connecting or open. */
  private socket?: GameSocket;
  private limit = 0;
  private delayReconnectId = 0;

  get isConnected() {
    return this.socket?.state === 'open';
  }

  /** One attempt at a time: while it runs, or has succeeded, there is nothing to do. */
  connect() {
    if (this.isConnected) PanelManager.disposePanelByKey(PanelNames.PanelLoading);
    if (this.socket) return;
    this.endPause();
    const { loginApiRoot, loginServer } = NewLoginRunnerData.instance;
    if (!loginApiRoot || !loginServer) return log.error('The login has not named a game server');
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
    this.socket?.detach();
    this.socket?.close();
    this.socket = undefined;
  }

  send(bytes: Uint8Array) {
    if (this.isConnected) return this.socket!.send(bytes);
    log.warn('WebSocket is not connected');
    netEvents.emit('lost');
    if (!this.socket && !this.delayReconnectId) this.tellLoss();
  }

  /** What is lost comes back by itself, as long as a role is in use. */
  lose(reason: unknown) {
    log.warn('WebSocket disconnected', reason);
    this.disconnect();
    this.delayReconnectId = timer.once(pause, () => this.tellLoss());
    netEvents.emit('lost');
  }

  private opened() {
    log.info('WebSocket connected');
    timer.cancel(this.limit);
    this.silentBeats = 0;
    const isFirst = ++GameWebScocket.connectedCount === 1;
    NewLoginRunnerCtrl.trig(NewLoginRunnerTrigNames[isFirst ? 'ServerConnected' : 'ServerReConnected']);
  }

  private readDataNew(frame: Uint8Array) {
    this.silentBeats = 0;
    decodeServer(frame);
    netEvents.emit('heard');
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
