import { EventBus } from './events';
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

/** Tells of every request that ended, without its body and parameters. */
export const httpEvents = new EventBus<{
  ended: [request: { method: string; address: string; status: number; ms: number }];
}>();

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

  const finish = (status: number, failure?: HttpFailure, body?: T) => {
    if (over) return;
    stop();
    const ms = Math.round(performance.now() - started);
    httpEvents.emit('ended', { method: options.method, address: address.replace(/[?#].*/, ''), status, ms });
    done(failure, body);
  };
  const fail = (status: number, reason: string) => finish(status, new HttpFailure(4, status, reason));
  const stop = () => {
    over = true;
    timer.cancel(limit);
    control.abort();
  };
  const limit = timer.once(timeoutMs, () => fail(0, 'timeout'));

  const answer = fetch(address, { ...options, signal: control.signal }).then(async (response) => {
    const { status, statusText } = response;
    return { status, statusText, text: await response.text() };
  });
  answer.then(
    ({ status, statusText, text }) => {
      if (status !== 200) return fail(status, statusText);
      let body: T;
      try {
        body = JSON.parse(text);
      } catch {
        return fail(status, 'the body is not JSON');
      }
      finish(status, undefined, body);
    },
    (error) => fail(0, String(error)),
  );
  return { abort: stop };
}
