import { sayChanged } from '../app';
import { ServerTime } from '../data';
import { atWork, type KitObject } from '../kit';
import type { Requests, S2C } from '../proto';
import { PanelManager } from '../ui';
import { GameServerSenderNew } from './GameServerSenderNew';
import { isLook, isOfItsDay, type Question, questions } from './questions';
import { type RequestName, waitsFor } from './requests';

type Arguments<Name extends RequestName> = Parameters<(typeof Requests)[Name]>;
type Answer<Name extends RequestName> = Promise<NonNullable<S2C[Name]> | undefined>;

/** So many ms taps wait for what a new day resets. */
const longestNotice = 10_000;

/** Pending requests by name and arguments. */
const underWay = new Map<string, { question: Question; args: unknown[]; answer: Answer<RequestName> }>();

/**
 * Sends the request of a tap and waits for the reply: `ask(btnSave, 'rename', name)`. Until then the tapped control
 * shows that it is busy and ignores taps. If the same request is already pending, its reply is shared.
 *
 * Resolves with the reply after the listeners have handled it. Resolves with nothing when the server has refused the
 * request, which the player has been told, or when the connection was lost: then the login data have been loaded again
 * and show what became of it.
 */
export function ask<Name extends RequestName>(tapped: KitObject, request: Name, ...args: Arguments<Name>): Answer<Name>;
/** Without a tapped control. */
export function ask<Name extends RequestName>(request: Name, ...args: Arguments<Name>): Answer<Name>;
export function ask(first: KitObject | RequestName, ...rest: unknown[]) {
  if (typeof first === 'string') return begin(first, rest);
  // The Enter key in a text field does not go through the busy button.
  if (first.isAtWork) return Promise.resolve(undefined);
  const [request, ...args] = rest as [RequestName, ...unknown[]];
  return begin(request, args, first);
}

function begin(request: RequestName, args: unknown[], tapped?: KitObject) {
  const key = JSON.stringify([request, args]);
  const wish = {
    screen: tapped && PanelManager.getTargetPanel(tapped),
    isWanted: tapped && isLook({ name: request }) ? PanelManager.choose() : undefined,
  };
  const known = underWay.get(key);
  if (known) {
    Object.assign(known.question, wish);
    if (tapped) known.answer.then(atWork(tapped));
    return known.answer;
  }
  // What the player sees may be from before a lost connection, or of yesterday: prices, tries that are left, people.
  const isOld =
    questions.isReviewed(request) || (isOfItsDay({ name: request }) && ServerTime.isDayChanging(longestNotice));
  if (tapped && isOld) {
    sayChanged();
    return Promise.resolve(undefined);
  }
  // The screen may have been opened anew meanwhile, with controls that are not busy.
  const before = [...underWay.values()].find(({ question, args: [aim] }) =>
    waitsFor(request, question.name, aim === args[0]),
  );
  if (before) return before.answer.then(tapped && atWork(tapped)).then(sayChanged) as Promise<undefined>;
  const question = questions.beganBy(() => (GameServerSenderNew[request] as (...args: unknown[]) => void)(...args))!;
  Object.assign(question, wish);
  const rest = tapped && atWork(tapped);
  const answer: Answer<RequestName> = new Promise((resolve) => {
    question.end = (reply?: { error?: number }) => {
      underWay.delete(key);
      rest?.();
      // Some refusals are replies with an error code.
      resolve(reply?.error ? undefined : reply);
    };
  });
  underWay.set(key, { question, args, answer });
  return answer;
}
