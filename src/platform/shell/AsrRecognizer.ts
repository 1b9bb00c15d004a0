/*
 * Speech recognition run by the shell: start and stop only send orders over the bridge, and
 * whatever comes back reaches the callbacks set beforehand. The constructor takes both recorder
 * actions, so a later recognizer on the same bridge replaces this one as their listener.
 */
import type { Bridge, Fields } from './Bridge';

/** Turns speech into text, as long as it is told to listen. @contract */
export class AsrRecognizer {
  private onStopListener = () => {};
  private onMsgListener = (_text: unknown) => {};
  private onErrListener = (_error: { errCode: number; errMsg: unknown }) => {};
  private isStoped = false;

  constructor(
    private readonly bridge: Bridge,
    private readonly options: Fields = {},
  ) {
    bridge.listenNative({ action: 'start_recorder', listener: ({ extra }) => this.take(extra ?? {}) });
    bridge.listenNative({ action: 'stop_recorder', listener: () => this.onStopListener() });
  }

  /** No shell tells when it begins. */
  onStart(_callback: () => void) {}

  onStop(callback: () => void) {
    this.onStopListener = callback;
  }

  onMessage(callback: (text: unknown) => void) {
    this.onMsgListener = callback;
  }

  onError(callback: (error: { errCode: number; errMsg: unknown }) => void) {
    this.onErrListener = callback;
  }

  start() {
    const { duration } = this.options;
    // The shell gets a thousandth of the number: a duration of 60000 goes out as recTime 60.
    const payload = typeof duration === 'number' ? { recTime: duration / 1000 } : {};
    this.bridge.notifyNative({ action: 'start_recorder', payload });
    this.isStoped = false;
  }

  stop() {
    this.bridge.notifyNative({ action: 'stop_recorder' });
  }

  setOption(more: Fields) {
    Object.assign(this.options, more);
  }

  private take({ resultText, end, code }: Fields) {
    // The flag is set before the text is looked at, so text in the closing message is dropped, as
    // is later text until start() clears the flag; code 1000 is still reported.
    if (end === 1) {
      this.isStoped = true;
      this.onStopListener();
    }
    if (code === 1000) this.onErrListener({ errCode: code, errMsg: resultText });
    else if (!this.isStoped) this.onMsgListener(resultText);
  }
}
