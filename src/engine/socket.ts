import { EventBus } from './events';
import { timer } from './time';

interface SocketEvents {
  open: [];
  /** One binary frame. */
  message: [bytes: Uint8Array];
  error: [error: unknown];
  close: [code: number];
}

/** A WebSocket for binary frames. */
export class GameSocket extends EventBus<SocketEvents> {
  private socket?: WebSocket;

  constructor(address: string) {
    super();
    try {
      this.socket = new WebSocket(address);
    } catch (error) {
      // An invalid address fails like an unreachable one.
      timer.once(0, () => {
        this.emit('error', error);
        this.emit('close', 1006);
      });
      return;
    }
    this.socket.binaryType = 'arraybuffer';
    this.socket.onopen = () => this.emit('open');
    this.socket.onmessage = ({ data }) => {
      // Nothing that the game understands comes as a text.
      if (data instanceof ArrayBuffer) this.emit('message', new Uint8Array(data));
    };
    this.socket.onerror = (error) => this.emit('error', error);
    this.socket.onclose = ({ code }) => this.emit('close', code);
  }

  get state() {
    return (['connecting', 'open', 'closing', 'closed'] as const)[this.socket?.readyState ?? 3];
  }

  send(bytes: Uint8Array) {
    this.socket?.send(bytes as Uint8Array<ArrayBuffer>);
  }

  /** Also ends an attempt that is still under way. */
  close() {
    this.socket?.close();
  }

  /** No event comes after it. */
  detach() {
    this.clear();
  }
}

export const openSocket = (address: string) => new GameSocket(address);
