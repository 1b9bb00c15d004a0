import type { KitObject } from './object';

export type EventType =
  | 'click'
  | 'itemClick'
  | 'changed'
  | 'touchBegin'
  | 'touchMove'
  | 'touchEnd'
  | 'touchCancelled'
  | 'scroll'
  | 'scrollEnded'
  | 'dragEnded'
  | 'input'
  | 'inputEnded'
  | 'submit';

/** What the handlers of each type get. */
export type EventArguments = Record<Exclude<EventType, 'itemClick'>, [event: KitEvent]> & {
  // biome-ignore lint/suspicious/noExplicitAny: a screen knows which view its rows are
  itemClick: [row: any, event: KitEvent];
};

/** Types that make an object answer touches on its whole rectangle. */
export const touchTypes = ['click', 'touchBegin', 'touchMove', 'touchEnd', 'touchCancelled'] as const;

/** An event of an object; touches and clicks bubble from the touched object to the root. */
export class KitEvent {
  /** The object whose handler runs. */
  sender: KitObject;
  stopped = false;

  constructor(
    readonly type: EventType,
    /** The object that was touched, or that the change happened to. */
    readonly initiator: KitObject,
    /** Where the finger is, in units of the root. */
    readonly x = 0,
    readonly y = 0,
  ) {
    this.sender = initiator;
  }

  /** Ends the bubbling. */
  stop() {
    this.stopped = true;
  }
}
