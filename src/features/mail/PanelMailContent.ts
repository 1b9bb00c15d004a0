import { DateTimeTools, LongTools, StrExt } from '../../app';
import { Config } from '../../config';
import { Datas } from '../../data';
import { ask } from '../../net';
import type { MailDTO } from '../../proto';
import { Dialog, ListRender } from '../../ui';
import type { UI_PanelMailContent } from '../../ui/views/Mail';
import { stateOf, wordsOf } from './DataMail';

/** One letter: `PanelMailContent.show().setData(mail)`. */
export class PanelMailContent extends Dialog<UI_PanelMailContent> {
  private mail?: MailDTO;

  protected override onInit() {
    const { btnGet, btnDelete } = this.panel.body;
    this.addStageClick(btnGet, () => ask(btnGet, 'mailDraw', [this.mail!.id!]));
    this.addStageClick(btnDelete, () => ask(btnDelete, 'mailDel', [this.mail!.id!]));
  }

  /** The server hears once that the letter is read. */
  setData(mail: MailDTO) {
    this.mail = mail;
    if (!mail.readed) ask('mailRead', [mail.id!]);
  }

  /** A letter that is gone closes its screen. */
  override update() {
    const mail = Datas.mailList.find(({ id }) => LongTools.equals(id, this.mail?.id));
    if (!mail) return this.close();
    const { tfTitle, tfSender, tfSendDate, comContent, listItems, c_state } = this.panel.body;
    const { title, text, sender } = wordsOf(mail);
    const { year, month, day } = DateTimeTools.getDateTimeStr(LongTools.toNumber(mail.sendTime));
    const { comTf } = comContent;
    tfTitle.plainText = title;
    comTf.tf.plainText = text;
    comTf.height = comTf.tf.height;
    tfSender.text = sender;
    tfSendDate.text = StrExt.replacePlaceholder(Config.Data.Lang.mailSendDate, [year, month, day]);
    ListRender.render_UI_ComItemIcon(listItems, mail.items?.map(({ tplId = 0, count }) => [tplId, count]) ?? []);
    c_state.page = stateOf(mail);
  }
}
