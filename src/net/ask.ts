import { atWork, type KitObject } from '../kit';
import type { Requests, S2C } from '../proto';
import { PanelManager } from '../ui';
import { GameServerSenderNew } from './GameServerSenderNew';
import { isLook, type Question, questions } from './questions';
import type { RequestName } from './requests';

type Arguments<Name extends RequestName> = Parameters<(typeof Requests)[Name]>;
type Answer<Name extends RequestName> = Promise<NonNullable<S2C[Name]> | undefined>;

/** What is under way, by request and arguments. */
const underWay = new Map<string, { question: Question; answer: Answer<RequestName> }>();

/**
 * Asks the server for what a tap wants: `ask(btnSave, 'rename', name)`. What was tapped shows at once that it is at work,
 * and takes no tap until the answer is there. The same request is never on its way twice.
 *
 * Gives the reply when the listeners have taken it in; nothing when it was refused, which the player has read by then, or
 * got lost: then the role is in the game again, and its data say what became of it.
 */
export function ask<Name extends RequestName>(tapped: KitObject, request: Name, ...args: Arguments<Name>): Answer<Name>;
/** For what nobody has tapped. */
export function ask<Name extends RequestName>(request: Name, ...args: Arguments<Name>): Answer<Name>;
export function ask(first: KitObject | RequestName, ...rest: unknown[]) {
  if (typeof first === 'string') return begin(first, rest);
  // Enter in a field comes here past the button.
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
  const question = questions.beganBy(() => (GameServerSenderNew[request] as (...args: unknown[]) => void)(...args))!;
  Object.assign(question, wish);
  const rest = tapped && atWork(tapped);
  const answer: Answer<RequestName> = new Promise((resolve) => {
    question.end = (reply?: { error?: number }) => {
      underWay.delete(key);
      rest?.();
      // A reply that carries an error is a refusal.
      resolve(reply?.error ? undefined : reply);
    };
  });
  underWay.set(key, { question, answer });
  return answer;
}
