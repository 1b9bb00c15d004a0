import { GameServerSenderNew, type Handlers, ServerMsgListener, showRewards } from '../../net';
import { refreshPanel } from '../../ui';
import { DataMail } from './DataMail';

/** Brings what the server says about letters into the player state, and the screens up to date. */
export class Hd_ServerMsgListenerMail extends ServerMsgListener {
  protected readonly handlers = {
    MailList({ mails }) {
      DataMail.setMailList(mails);
      refreshPanel('PanelMail');
    },
    MailRead({ list }) {
      DataMail.updateMailReadState(list);
      refreshScreens();
      GameServerSenderNew.mailList();
    },
    MailDraw({ list, rewards }) {
      DataMail.updateMailGetState(list);
      showRewards(rewards);
      refreshScreens();
      GameServerSenderNew.mailList();
    },
    MailDel({ list }) {
      DataMail.deleteMail(list);
      refreshScreens();
    },
    NotifyMail({ mail }) {
      if (!mail) return;
      DataMail.updateMailData(mail);
      refreshPanel('PanelMail');
    },
  } satisfies Handlers;
}

function refreshScreens() {
  refreshPanel('PanelMailContent');
  refreshPanel('PanelMail');
}
