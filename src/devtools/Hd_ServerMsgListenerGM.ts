import { type Handlers, ServerMsgListener } from '../net';
import { PanelGm } from './PanelGm';

/** What comes of the commands of developers. */
export class Hd_ServerMsgListenerGM extends ServerMsgListener {
  protected readonly handlers = {
    ExecGm: ({ result }) => PanelGm.instance()?.hear(result ?? ''),
  } satisfies Handlers;
}
