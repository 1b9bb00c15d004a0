import { type HttpFailure, httpGet, timer } from '../engine';

/** Timeout of an attempt in ms; long, for slow phone networks. */
const patience = 20_000;

/** GET requests with retries, for the login server. Any reply ends them, also one that reports an error. */
export class HttpRequest {
  /** Calls `onReply` or `onFailed` once, unless aborted, and `onAttemptFailed` for each failed attempt. */
  static get<Reply>(
    address: string,
    onReply: (reply: Reply) => void,
    onFailed?: () => void,
    onAttemptFailed?: (failure: HttpFailure) => void,
    retries = 60,
    delayMs = 1000,
  ) {
    let stop = () => {};
    const attempt = (left: number) => {
      const request = httpGet<Reply>(address, patience, (failure, reply) => {
        if (!failure) return onReply(reply!);
        const pause = left > 0 && timer.once(delayMs, () => attempt(left - 1));
        stop = () => timer.cancel(pause || 0);
        onAttemptFailed?.(failure);
        if (!pause) onFailed?.();
      });
      stop = request.abort;
    };
    attempt(retries);
    return { abort: () => stop() };
  }
}
