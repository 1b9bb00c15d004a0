import { BaseFlowHandler } from '../app';
import { type ProtoEventArgs, ProtoEventTarget, takeUnheard } from '../proto';

/** Message handlers by event name. */
export type Handlers = { [Event in keyof ProtoEventArgs]?: (message: ProtoEventArgs[Event][0]) => void };

/**
 * Handles the server's messages about one feature: updates the player state and refreshes the screens. Subclasses are
 * tables of handlers, added to the chain by `registerListener`. The default listener comes first, so general messages,
 * such as `NotifyExp`, are in the state before other listeners handle them. `ProtoData` keeps the latest message of
 * each kind.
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
