import { timer } from '../engine';
import { type ProtoEventArgs, ProtoEventTarget } from '../proto';
import { netEvents } from './netEvents';

/**
 * Waits for the answer to a request that leaves next. `done` runs once, after the listeners have taken the message in:
 * with it, or with nothing when the server refused, the connection was lost or the time is up. The result ends the wait.
 */
export function awaitReply<Event extends keyof ProtoEventArgs>(
  event: Event,
  done: (message?: ProtoEventArgs[Event][0]) => void,
  longest = 10_000,
) {
  const stop = () => {
    timer.cancel(limit);
    ProtoEventTarget.off(event, answered);
    ProtoEventTarget.off('Error', failed);
    netEvents.off('lost', failed);
  };
  const answered = (...[message]: ProtoEventArgs[Event]) => {
    stop();
    done(message);
  };
  const failed = () => {
    stop();
    done();
  };
  ProtoEventTarget.on(event, answered);
  ProtoEventTarget.on('Error', failed);
  netEvents.on('lost', failed);
  const limit = timer.once(longest, failed);
  return stop;
}
