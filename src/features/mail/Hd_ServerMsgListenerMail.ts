import { GameServerSenderNew, type Handlers, ServerMsgListener, showRewards } from '../../net';
import { PanelManager, PanelNames, refreshPanel } from '../../ui';
import type { UI_PanelMain } from '../../ui/views/Main';
import { DataMail } from './DataMail';

/** Brings what the server says about letters into the player state, and the screens up to date. */
export class Hd_ServerMsgListenerMail extends ServerMsgListener {
  protected readonly handlers = {
    MailList({ mails }) {
      DataMail.setMailList(mails);
      if (!PanelManager.getPanel(PanelNames.PanelMail)?.onStage) updateHint();
    },
    MailRead({ list }) {
      DataMail.updateMailReadState(list);
      refreshScreens();
      GameServerSenderNew.mailList();
    },
    MailDraw({ list, rewards }) {
      DataMail.updateMailGetState(list);
      if (rewards?.length) showRewards(rewards);
      refreshScreens();
      GameServerSenderNew.mailList();
    },
    MailDel({ list }) {
      DataMail.deleteMail(list);
      refreshScreens();
    },
    NotifyMail({ mail }) {
      if (mail) DataMail.updateMailData(mail);
      updateHint();
    },
  } satisfies Handlers;
}

function refreshScreens() {
  refreshPanel(PanelNames.PanelMailContent);
  refreshPanel(PanelNames.PanelMail);
}

/** The red dot at home: there are letters to read, or gifts to take. */
export function updateHint() {
  const home = PanelManager.getPanel(PanelNames.PanelMain)?.panel as UI_PanelMain | undefined;
  if (home) home.btnMailEnter.c_hint.page = DataMail.hasUnReadOrUnDropedMail ? 'yes' : 'no';
}
