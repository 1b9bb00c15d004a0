import { clock } from '../engine';
import { serverSaid } from '../proto';
import type { BasePanel } from '../ui';
import { type RequestName, requests } from './requests';

/** A request from its call until the server's word on it. */
export interface Question {
  readonly name: RequestName;
  /** Sends it. */
  readonly leave: () => void;
  /** When it left, in ms. */
  askedAt: number;
  /** Somebody waits for its end: with the reply, or with nothing. */
  end?: (reply?: object) => void;
  /** The screen on which the player has tapped for it. */
  screen?: BasePanel | null;
  /** He has tapped to see something, and for nothing else since. */
  isWanted?: () => boolean;
}

/** Who only looks, changes nothing, and can ask twice. */
export const isLook = ({ name }: Pick<Question, 'name'>) => !!requests[name]?.reads;
const isEntry = ({ name }: Question) => !!requests[name]?.enters;

/** What the server passes over for so long, in ms, it will not answer. */
const longestPass = 20_000;

/**
 * What the game server has been asked and has not answered. Its errors name no request: each belongs to the oldest one on
 * the line that can be refused like this, or else to the oldest of all.
 */
class Questions {
  /** The role is in the game, on this line, now. */
  isInGame = false;
  /** The line may be dead without a word: what must not be sent twice waits until the server is heard. */
  isDoubtful = false;
  /** On the line, the oldest first. */
  private asked: Question[] = [];
  /** Have not left: they do when the role is in the game, on a line that lives. */
  private held: Question[] = [];
  /**
   * Gone with a line. What became of them is known when the role is in the game again; who has only asked how things stand
   * asks once more.
   */
  private lost: Question[] = [];
  private latest?: Question;

  /** Every request begins here. */
  begin(name: RequestName, leave: () => void, isLineOpen: boolean) {
    serverSaid.on('message', this.hear, this);
    const question: Question = { name, leave, askedAt: clock.ticks() };
    this.latest = question;
    const isDue = this.isInGame && (isLook(question) || !this.isDoubtful);
    const canLeave = isLineOpen && (isDue || isEntry(question));
    if (canLeave) this.asked.push(question);
    else if (!isEntry(question)) this.held.push(question);
    // On a line that is down it brings that back.
    if (canLeave || !isLineOpen) leave();
  }

  /** The question that a call begins. */
  beganBy(call: () => void) {
    this.latest = undefined;
    call();
    return this.latest as Question | undefined;
  }

  get isWaiting() {
    return this.asked.length > 0;
  }

  /** The player has tapped for something that is not there yet. */
  get isAwaited() {
    return this.asked.some(({ screen }) => screen);
  }

  /** The player has tapped for something that is more than a look, and the answer is gone with the line. */
  get hasLostTap() {
    return this.lost.some((question) => (question.screen || requests[question.name]?.orders) && !isLook(question));
  }

  isAsked(name: RequestName) {
    return this.asked.some((question) => question.name === name);
  }

  /** Its answer is gone with the line, and the role's data have not come yet. */
  isLost(name: RequestName) {
    return this.lost.some((question) => question.name === name);
  }

  /** For the listener of its reply: the player has left the screen on which he tapped for it, or wants to see something else. */
  isLeft(name: RequestName) {
    const { screen, isWanted } = this.asked.find((question) => question.name === name) ?? {};
    // Home stays on stage behind other screens.
    return !!screen && (!(screen.onStage && screen.panel.visible) || isWanted?.() === false);
  }

  /** For a listener: the player has tapped to see something else than what is being answered on this screen. */
  isPassedOver(hall: BasePanel) {
    return this.asked.find(({ screen, isWanted }) => screen === hall && isWanted)?.isWanted?.() === false;
  }

  /** Whom an error of this code refuses. */
  refusedBy(code: number) {
    return this.asked.find(({ name }) => requests[name]?.refusals?.includes(code)) ?? this.asked[0];
  }

  /** The role's data have come. */
  enter() {
    this.isInGame = true;
    const lost = this.lost.splice(0);
    endAll(lost.filter((question) => !isLook(question)));
    this.held.unshift(...lost.filter(isLook));
    this.trust();
  }

  /** The server is heard: the line lives. */
  trust() {
    this.isDoubtful = false;
    if (!this.isInGame) return;
    for (const question of this.held.splice(0)) {
      if (isLook(question) && question.screen?.onStage === false) {
        question.end?.();
        continue;
      }
      question.askedAt = clock.ticks();
      this.asked.push(question);
      question.leave();
    }
  }

  /** The line is gone. */
  lose() {
    this.isInGame = this.isDoubtful = false;
    const gone = this.asked.splice(0);
    // A role that was on its way in has not come in.
    endAll(gone.filter(isEntry));
    this.lost.push(...gone.filter((question) => (question.end || isLook(question)) && !isEntry(question)));
  }

  /** Nobody waits any more: the role is left. */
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
