import { BaseFlowHandler } from '../app';
import { type ProtoEventArgs, ProtoEventTarget, takeUnheard } from '../proto';

/** What to do at each message, by its event. */
export type Handlers = { [Event in keyof ProtoEventArgs]?: (message: ProtoEventArgs[Event][0]) => void };

/**
 * Brings what the server says about one feature into the player state, and the screens up to date. A listener is its
 * table of handlers; `registerListener` puts it into the chain. The default listener comes first, so when others hear
 * of a general message, such as `NotifyExp`, the state knows it already. Messages stay in their slots of `ProtoData`.
 */
export abstract class ServerMsgListener extends BaseFlowHandler {
  outComplete?: BaseFlowHandler;
  protected abstract readonly handlers: Handlers;

  override run() {
    for (const [event, handler] of Object.entries(this.handlers) as [keyof ProtoEventArgs, () => void][]) {
      ProtoEventTarget.on(event, handler);
    }
    for (const { event, message } of takeUnheard(Object.keys(this.handlers))) {
      (this.handlers[event] as (message: unknown) => void)(message);
    }
    this.passTo(this.outComplete);
  }
}
