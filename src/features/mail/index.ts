import { registerListener } from '../../net';
import { PanelEvents, PanelNames, registerPanels } from '../../ui';
import { Hd_ServerMsgListenerMail, updateHint } from './Hd_ServerMsgListenerMail';
import { PanelMail } from './PanelMail';
import { PanelMailContent } from './PanelMailContent';

/** Letters, and the gifts in them. */
export function registerMail() {
  registerPanels({ PanelMail, PanelMailContent });
  registerListener('Mail', Hd_ServerMsgListenerMail);
  PanelEvents.onPanelClose(PanelNames.PanelMail, updateHint);
}
