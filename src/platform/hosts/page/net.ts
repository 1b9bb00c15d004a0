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

/** The runtime reads texts itself, which is much faster. */
const isBinary = (address: string) => /\.bin(\?|$)/.test(address);

interface Answer {
  status: number;
  data: string | ArrayBuffer;
  headers?: Record<string, string>;
}

/** Requests go out through the runtime; addresses without a server lie in the game's own package. */
export const fetchWith = (runtime: Runtime) =>
  async function fetch(address: string, options: Options = {}) {
    if (isPicture(address)) return { ok: true, status: 200, blob: async (): Promise<PictureFile> => ({ address }) };
    const isRemote = /^https?:/.test(address);
    const { status, data, headers = {} } = await (isRemote ? request : read)(runtime, address, options);
    const size = Object.entries(headers).find(([name]) => name.toLowerCase() === 'content-length')?.[1];
    return {
      ok: status < 300,
      status,
      statusText: `${status}`,
      headers: { get: (name: string) => (name === 'Content-Length' ? (size ?? null) : null) },
      text: async () => data,
      arrayBuffer: async () => data,
    };
  };

function request(runtime: Runtime, url: string, { method = 'GET', body, headers, signal }: Options) {
  return new Promise<Answer>((resolve, reject) => {
    const task = runtime.request({
      url,
      method,
      data: body,
      header: headers,
      dataType: 'text',
      responseType: isBinary(url) ? 'arraybuffer' : 'text',
      success: ({ statusCode, data, header }) => resolve({ status: statusCode, data, headers: header }),
      fail: ({ errMsg }) => reject(new Error(errMsg)),
    });
    signal?.addEventListener('abort', () => task.abort());
  });
}

function read(runtime: Runtime, address: string) {
  return new Promise<Answer>((resolve) => {
    runtime.getFileSystemManager().readFile({
      filePath: address.replace(/\?.*/, ''),
      encoding: isBinary(address) ? undefined : 'utf8',
      success: ({ data }) => resolve({ status: 200, data }),
      fail: () => resolve({ status: 404, data: '' }),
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
