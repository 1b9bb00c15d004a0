import { Listeners } from './Listeners';
import type { Runtime, RuntimeSocket } from './runtime';

/** Enough of a page's signals to end a request. */
export class PlainAbortController {
  readonly signal = Object.assign(new Listeners(), { aborted: false });

  abort() {
    if (this.signal.aborted) return;
    this.signal.aborted = true;
    this.signal.tell('abort');
  }
}

interface Options {
  method?: string;
  body?: string;
  headers?: Record<string, string>;
  signal?: PlainAbortController['signal'];
}

/** A picture's pixels are read by the runtime itself, from its address. */
export interface PictureFile {
  address: string;
}
const isPicture = (address: string) => /\.(webp|png|jpe?g|astc)(\?|$)/.test(address);

/** Requests go out through the runtime; addresses without a server lie in the game's own package. */
export const fetchWith = (runtime: Runtime) =>
  async function fetch(address: string, { method = 'GET', body, headers = {}, signal }: Options = {}) {
    if (isPicture(address)) return answer(200, { blob: async (): Promise<PictureFile> => ({ address }) });
    const isRemote = /^https?:/.test(address);
    const [status, data, names] = await (isRemote
      ? request(runtime, address, method, body, headers, signal)
      : read(runtime, address));
    const size = Object.entries(names).find(([name]) => name.toLowerCase() === 'content-length')?.[1];
    return answer(status, {
      headers: { get: (name: string) => (name.toLowerCase() === 'content-length' ? (size ?? null) : null) },
      text: async () => new TextDecoder().decode(data),
      arrayBuffer: async () => data,
    });
  };

const answer = (status: number, content: object) => ({ ok: status < 300, status, statusText: `${status}`, ...content });

type Answer = [status: number, data: ArrayBuffer, headers: Record<string, string>];

function request(
  runtime: Runtime,
  url: string,
  method: string,
  data: string | undefined,
  header: Record<string, string>,
  signal?: Options['signal'],
) {
  return new Promise<Answer>((resolve, reject) => {
    const task = runtime.request({
      url,
      method,
      data,
      header,
      dataType: 'text',
      responseType: 'arraybuffer',
      success: (answer) => resolve([answer.statusCode, answer.data, answer.header]),
      fail: ({ errMsg }) => reject(new Error(errMsg)),
    });
    signal?.addEventListener('abort', () => task.abort());
  });
}

function read(runtime: Runtime, filePath: string) {
  return new Promise<Answer>((resolve) => {
    runtime.getFileSystemManager().readFile({
      filePath: filePath.replace(/\?.*/, ''),
      success: ({ data }) => resolve([200, data, {}]),
      fail: () => resolve([404, new ArrayBuffer(0), {}]),
    });
  });
}

/** A line with the methods that pages give to theirs. */
export const socketWith = (runtime: Runtime) =>
  class RuntimeWebSocket {
    binaryType = 'arraybuffer';
    /** As in pages: connecting, open, closing, closed. */
    readyState = 0;
    onopen?: () => void;
    onmessage?: (event: { data: ArrayBuffer | string }) => void;
    onerror?: (error: unknown) => void;
    onclose?: (event: { code: number }) => void;
    private readonly line: RuntimeSocket;

    constructor(url: string) {
      this.line = runtime.connectSocket({ url });
      this.line.onOpen(() => {
        this.readyState = 1;
        this.onopen?.();
      });
      this.line.onMessage((event) => this.onmessage?.(event));
      this.line.onError((error) => {
        this.onerror?.(error);
        this.closed(1006);
      });
      this.line.onClose(({ code }) => this.closed(code));
    }

    /** The runtime takes whole buffers only. */
    send(bytes: Uint8Array<ArrayBuffer>) {
      this.line.send({ data: bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.byteLength) });
    }

    close() {
      if (this.readyState > 1) return;
      this.readyState = 2;
      this.line.close({});
    }

    /** Some runtimes tell an error, some a close, some both. */
    private closed(code: number) {
      if (this.readyState === 3) return;
      this.readyState = 3;
      this.onclose?.({ code });
    }
  };
