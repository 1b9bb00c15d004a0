import { EventBus } from './events';
import { secretFields } from './log';
import { timer } from './time';

/** Why a request brought nothing. `readyState` is 4 once the request is over. */
export class HttpFailure extends Error {
  constructor(
    readonly readyState: number,
    readonly status: number,
    readonly statusText: string,
  ) {
    super(`The request failed: ${status} ${statusText}`);
  }
}

type HttpDone<T> = (failure?: HttpFailure, body?: T) => void;

interface Request {
  /** No callback runs after it. */
  abort(): void;
}

interface EndedRequest {
  method: string;
  /** Without its parameters. */
  address: string;
  status: number;
  ms: number;
  /** What the server said it would send, in bytes. */
  size: number;
  /** Why it failed, in the server's words; these are left out where the request held a secret. */
  reason?: string;
}

/** Tells of every request that ended. */
export const httpEvents = new EventBus<{ ended: [EndedRequest] }>();

const holdsSecret = (address: string) => [...secretFields].some((name) => address.includes(`${name}=`));

/** Ends once: with the body, read as JSON, or with a failure. The address is sent as it is given. */
export function httpGet<T>(address: string, timeoutMs: number, done: HttpDone<T>): Request {
  return send(address, { method: 'GET' }, timeoutMs, done);
}

export function httpPost<T>(
  address: string,
  body: string,
  headers: Record<string, string>,
  timeoutMs: number,
  done: HttpDone<T>,
): Request {
  return send(address, { method: 'POST', body, headers }, timeoutMs, done);
}

function send<T>(
  address: string,
  options: RequestInit & { method: string },
  timeoutMs: number,
  done: HttpDone<T>,
): Request {
  const control = new AbortController();
  const started = performance.now();
  let over = false;

  const finish = (status: number, size: number, failure?: HttpFailure, body?: T, reason = failure?.statusText) => {
    if (over) return;
    stop();
    const ms = Math.round(performance.now() - started);
    const plain = address.replace(/[?#].*/, '');
    httpEvents.emit('ended', { method: options.method, address: plain, status, ms, size, reason });
    done(failure, body);
  };
  const fail = (status: number, statusText: string, size = 0, reason = statusText) =>
    finish(status, size, new HttpFailure(4, status, statusText), undefined, reason);
  const stop = () => {
    over = true;
    timer.cancel(limit);
    control.abort();
  };
  const limit = timer.once(timeoutMs, () => fail(0, 'timeout'));

  const answer = fetch(address, { ...options, signal: control.signal }).then(async (response) => {
    const { status, statusText, headers } = response;
    return { status, statusText, size: Number(headers.get('Content-Length')), text: await response.text() };
  });
  answer.then(
    ({ status, statusText, size, text }) => {
      if (status !== 200) return fail(status, statusText, size, holdsSecret(address) ? statusText : text);
      let body: T;
      try {
        body = JSON.parse(text);
      } catch {
        return fail(status, 'the body is not JSON', size);
      }
      finish(status, size, undefined, body);
    },
    (error) => fail(0, String(error)),
  );
  return { abort: stop };
}
