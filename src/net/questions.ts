import { sayChanged, toast } from '../app';
import { ServerTime } from '../data';
import { clock } from '../engine';
import { serverSaid } from '../proto';
import { type BasePanel, PanelEvents } from '../ui';
import { NewLoginRunnerData } from './NewLoginRunnerData';
import { type RequestName, requests, waitsFor } from './requests';

/** A pending request: from its call until its reply or error. */
export interface Question {
  readonly name: RequestName;
  /** Sends it. */
  readonly leave: () => void;
  /** Time of sending, in ms. */
  askedAt: number;
  /** The server's day of the call. */
  readonly day: string;
  /** It was sent on an earlier connection, too. */
  isRepeated?: true;
  /** The player has watched a video for it. */
  readonly isEarned: boolean;
  /** Callback of `ask`: gets the reply, or nothing when the request was refused or lost. */
  end?: (reply?: object) => void;
  /** The screen with the tapped control. */
  screen?: BasePanel | null;
  /** For requests that open something: false once the player has chosen to see something else. */
  isWanted?: () => boolean;
}

/** Read-only requests: sent again after a reconnect. */
export const isLook = ({ name }: Pick<Question, 'name'>) => !!requests[name]?.reads;
/** A tap that changes something. */
const isDeed = (question: Question) => !!question.screen && !isLook(question);
/** What a tap of yesterday must not do: prices, tries that are left or people have changed with the day. */
export const isOfItsDay = ({ name }: Pick<Question, 'name'>) => !isLook({ name }) && !requests[name]?.timeless;
const isEntry = ({ name }: Question) => !!requests[name]?.enters;

/** Requests older than this, in ms, count as never answered when the reply to a later one arrives. */
const longestPass = 20_000;

/**
 * The queue of pending requests to the game server. Requests wait in it while the connection is down, and read-only
 * ones are sent again after a reconnect. It also matches errors to requests, since the server's errors do not name one:
 * the oldest request that can be refused with this code, or else the oldest of all.
 */
class Questions {
  /** The role has entered the game on the current connection. */
  isInGame = false;
  private enteredAt = 0;
  /** The connection may be dead: requests that must not be sent twice wait until the server is heard again. */
  isDoubtful = false;
  /** Sent and not answered, oldest first. */
  private asked: Question[] = [];
  /** Not sent yet: they wait until the role is in the game and the connection works. */
  private held: Question[] = [];
  /**
   * Not answered when the connection was lost. On the next entry into the game read-only requests are sent again, once,
   * and so are those for the gift of a video that has not arrived; the others end without a reply, since the login data
   * show what became of them.
   */
  private lost: Question[] = [];
  private latest?: Question;
  private isEarning = false;

  /** Sends a request or puts it into the queue. */
  begin(name: RequestName, leave: () => void, isLineOpen: boolean) {
    serverSaid.on('message', this.hear, this);
    PanelEvents.eventTarget.on(PanelEvents.END, this.leaveOut, this);
    const question: Question = { name, leave, askedAt: clock.ticks(), day: ServerTime.today, isEarned: this.isEarning };
    this.latest = question;
    const isDue = this.isInGame && (isLook(question) || !this.isDoubtful);
    const canLeave = isLineOpen && (isDue || isEntry(question));
    // Without a role in use it must not wait: it would be sent for the next role.
    if (!canLeave && !NewLoginRunnerData.instance.loginServer) return queueMicrotask(() => question.end?.());
    if (canLeave) this.asked.push(question);
    else if (!isEntry(question)) this.held.push(question);
    // Sending while the connection is down triggers the reconnect.
    if (canLeave || !isLineOpen) leave();
  }

  /** Runs a call that sends a request, and returns its entry in the queue. */
  beganBy(call: () => void) {
    this.latest = undefined;
    call();
    return this.latest as Question | undefined;
  }

  /** Runs a call that asks for what the player has watched a video for. */
  earnedBy(call: () => void) {
    this.isEarning = true;
    try {
      call();
    } finally {
      this.isEarning = false;
    }
  }

  /** Time since the role entered the game on the current connection, in ms. */
  get stay() {
    return this.isInGame ? clock.ticks() - this.enteredAt : 0;
  }

  get isWaiting() {
    return this.asked.length > 0;
  }

  /** The player is waiting for the reply to a tap. */
  get isAwaited() {
    return [...this.asked, ...this.held].some(({ screen }) => screen);
  }

  /** The reply to a tap or an order that changes something was lost with the connection. */
  get hasLostTap() {
    return this.lost.some((question) => isDeed(question) || requests[question.name]?.orders);
  }

  /** What the screen shows, on which this request relies, is being asked for. */
  isReviewed(request: RequestName) {
    return this.asked.some((question) => isLook(question) && waitsFor(request, question.name));
  }

  isAsked(name: RequestName) {
    return this.asked.some((question) => question.name === name);
  }

  /** Its reply was lost with the connection, and the login data have not arrived yet. */
  isLost(name: RequestName) {
    return this.lost.some((question) => question.name === name);
  }

  /** For the listener of its reply: the player has left the screen he tapped on, or chosen to see something else. */
  isLeft(name: RequestName) {
    const { screen, isWanted } = this.asked.find((question) => question.name === name) ?? {};
    // The home screen stays on stage while others hide it.
    return !!screen && (!(screen.onStage && screen.panel.visible) || isWanted?.() === false);
  }

  /** For a listener: the player tapped on this screen to see the reply, but has chosen to see something else since. */
  isPassedOver(hall: BasePanel) {
    return this.asked.find(({ screen, isWanted }) => screen === hall && isWanted)?.isWanted?.() === false;
  }

  /** The request that an error of this code belongs to. */
  refusedBy(code: number) {
    return this.asked.find(({ name }) => requests[name]?.refusals?.includes(code)) ?? this.asked[0];
  }

  /** The login data have arrived: the role is in the game. `hasFound`: they hold what a lost reply has brought. */
  enter(hasFound = false) {
    if (!this.isInGame) this.enteredAt = clock.ticks();
    this.isInGame = true;
    const lost = this.lost.splice(0);
    // Who has tapped again, or built on a tap, did not know whether that had arrived; now he can see it.
    const isBlind = ({ name }: Question) =>
      lost.some((question) => question.name === name || waitsFor(name, question.name));
    if (this.drop((question) => isDeed(question) && isBlind(question))) toast('方才断了线，请看一眼，再点一次');
    // Nobody watches a video twice because its gift was never asked for.
    const isOwed = ({ name, isEarned }: Question) => isEarned && !hasFound && !!requests[name]?.gives;
    const repeated = lost.filter((question) => isLook(question) || isOwed(question));
    endAll(lost.filter((question) => !repeated.includes(question)));
    for (const question of repeated) question.isRepeated = true;
    // Behind the taps, which mean what the player saw: a look may make the server choose other rivals.
    this.held.push(...repeated);
    this.trust();
  }

  /** The connection works: sends what is queued. */
  trust() {
    this.isDoubtful = false;
    if (!this.isInGame) return;
    this.drop((question) => isLook(question) && question.screen?.onStage === false);
    // After midnight a tap may mean other goods, prices or people than the player saw.
    const isPast = ({ day }: Question) => day !== ServerTime.today || ServerTime.isDayChanging();
    if (this.drop((question) => isDeed(question) && isOfItsDay(question) && isPast(question))) sayChanged();
    for (const question of this.held.splice(0)) {
      question.askedAt = clock.ticks();
      this.asked.push(question);
      question.leave();
    }
  }

  /** Ends the request that an error with this code refuses. */
  refuse(code: number) {
    this.hear('error', code);
  }

  /** The connection is lost. */
  lose() {
    this.isInGame = this.isDoubtful = false;
    const gone = this.asked.splice(0);
    // The login starts anew with the next connection. What two connections were lost with may be what the server fails on.
    const isOver = (question: Question) => isEntry(question) || !!question.isRepeated;
    endAll(gone.filter(isOver));
    this.lost.push(...gone.filter((question) => (question.end || isLook(question)) && !isOver(question)));
  }

  /** The player has been told that nothing will come of this request: it is not sent any more. */
  withdraw(name: RequestName) {
    this.drop((question) => question.name === name);
  }

  private leaveOut(gone: readonly BasePanel[]) {
    this.drop(({ screen }) => !!screen && gone.includes(screen));
  }

  /** Ends queued requests without sending them; true if there were any. */
  private drop(isOver: (question: Question) => boolean) {
    const over = this.held.filter(isOver);
    this.held = this.held.filter((question) => !isOver(question));
    endAll(over);
    return over.length > 0;
  }

  /** The player leaves the role: ends all requests without a reply. */
  forget() {
    this.lose();
    endAll([...this.lost.splice(0), ...this.held.splice(0)]);
  }

  private hear(name: string, value: unknown) {
    const question = name === 'error' ? this.refusedBy(value as number) : this.asked.find((each) => each.name === name);
    if (!question) return;
    const now = clock.ticks();
    const passed = this.asked.splice(0, this.asked.indexOf(question) + 1).slice(0, -1);
    const isOpen = ({ end, askedAt }: Question) => end && now - askedAt < longestPass;
    this.asked.unshift(...passed.filter(isOpen));
    endAll(passed.filter((each) => !isOpen(each)));
    question.end?.(name === 'error' ? undefined : (value as object));
  }
}

const endAll = (questions: readonly Question[]) => {
  for (const { end } of questions) end?.();
};

export const questions = new Questions();
