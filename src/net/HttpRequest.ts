import { type HttpFailure, httpGet, timer } from '../engine';

/** A slow answer is an answer. */
const patience = 20_000;

/** Asks the login server, again and again until it answers. What the answer means is the caller's business. */
export class HttpRequest {
  /** One of `onReply` and `onFailed` runs, unless the request is aborted; `onAttemptFailed` runs for each failure. */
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
