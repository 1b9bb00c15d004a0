import { BaseFlowHandler, newVersion } from '../../app';
import { type HttpFailure, isOutdated, log, reload, timer } from '../../engine';
import { HttpRequest } from '../../net/HttpRequest';
import { askPlayer } from '../askPlayer';

/** The player hears of a login server that gives no answer for so long. */
const patience = 8000;
const unreadable = '登录服务器的回答无法识别';

/** Why there is none, by the status of the last attempt; 0: nobody was reached. */
function whyNoAnswer(status: number) {
  if (!status) return '登录服务器没有回应，请检查网络';
  return status === 200 ? unreadable : `登录服务器暂时不能登录(${status})，请稍后再试`;
}

/** Where the player can go instead of trying again. */
interface OtherWay {
  title: string;
  go: () => void;
}

/**
 * A step of the login. What it waits for belongs to one run and ends when the step passes on, runs again or is broken:
 * a late answer never moves a flow that has gone elsewhere.
 */
export abstract class LoginStep extends BaseFlowHandler {
  private waits: (() => void)[] = [];
  /** Calls that brought no answer, but may have reached the login server. */
  protected unanswered = 0;

  override run() {
    this.unanswered = 0;
    this.begin();
  }

  /** Also when the player wants it tried again. */
  private begin() {
    this.forget();
    this.work();
  }

  protected abstract work(): void;

  override passTo(next?: BaseFlowHandler | null) {
    this.forget();
    super.passTo(next);
  }

  protected override onBreak() {
    this.forget();
  }

  /** The step has not passed on yet. */
  protected get isWaiting() {
    return this.waits.length > 0;
  }

  private forget() {
    for (const end of this.waits.splice(0)) end();
  }

  /** Takes an answer that is heard only as long as this run lasts. */
  protected hear<Args extends unknown[]>(answer: (...args: Args) => void) {
    let lasts = true;
    this.waits.push(() => {
      lasts = false;
    });
    return (...args: Args) => {
      if (lasts) answer(...args);
    };
  }

  /** Goes on as soon as something is ready. */
  protected when(isReady: () => boolean, then: () => void) {
    if (isReady()) return then();
    const look = timer.every(20, () => {
      if (!isReady()) return;
      timer.cancel(look);
      then();
    });
    this.waits.push(() => timer.cancel(look));
  }

  protected askPlayer(texts: readonly string[], onYes: () => void, onNo?: () => void) {
    this.waits.push(askPlayer(texts, onYes, onNo));
  }

  /** Tells what went wrong; the step can be tried again, or left by another way. */
  protected fail(text: string, { title, go }: Partial<OtherWay> = {}) {
    this.askPlayer(['提示', text, '重试', ...(title ? [title] : [])], () => this.begin(), go);
  }

  /** Files have not come: another attempt may bring them, but what an update has taken away comes with the new page only. */
  protected missing(text: string, otherWay?: OtherWay) {
    const tell = this.hear((isGone: boolean) => {
      if (isGone) this.askPlayer(newVersion, reload);
      else this.fail(text, otherWay);
    });
    isOutdated().then(tell);
  }

  /** Asks the login server, whose answers all say whether something went wrong. */
  protected call<Reply extends { error: number }>(
    address: string,
    onReply: (reply: Reply) => void,
    options: { otherWay?: OtherWay; retries?: number } = {},
  ) {
    const read = (reply: Reply) => {
      log.info(`${this.hName}返回`, reply);
      if (typeof reply?.error === 'number') onReply(reply);
      else this.fail(unreadable, options.otherWay);
    };
    this.request(address, read, options);
  }

  /**
   * Asks until there is an answer. After a while the player hears of it and may hurry it or go another way, while it is
   * asked on.
   */
  protected request<Answer>(
    address: string,
    onAnswer: (answer: Answer) => void,
    { otherWay, retries }: { otherWay?: OtherWay; retries?: number } = {},
  ) {
    const answered = (answer: Answer) => {
      this.forget();
      onAnswer(answer);
    };
    let status = 0;
    const failed = (failure: HttpFailure) => {
      status = failure.status;
      this.unanswered++;
    };
    const silence = timer.once(patience, () => this.fail(whyNoAnswer(status), otherWay));
    const request = HttpRequest.get<Answer>(address, answered, undefined, failed, retries);
    this.waits.push(() => timer.cancel(silence), request.abort);
  }
}
