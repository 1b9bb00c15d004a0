import { calls, DateTimeTools, LongTools, StrExt, toast } from '../../app';
import { Config } from '../../config';
import { ServerTime } from '../../data';
import { ask } from '../../net';
import type { MailDTO } from '../../proto';
import { Dialog, PanelNames } from '../../ui';
import type { UI_ComMailIListItem, UI_PanelMail } from '../../ui/views/Mail';
import { emptyHeight, fitWindowToList } from '../../widgets/fit';
import { DataMail, hasGift, isWaiting, stateOf, wordsOf } from './DataMail';
import { PanelMailContent } from './PanelMailContent';

const day = 86400;

/** The mailbox: what is new first, then what still holds a gift. */
export class PanelMail extends Dialog<UI_PanelMail> {
  private mails: MailDTO[] = [];

  protected override onInit() {
    const { list, btnDelReaded, btnGetAll } = this.panel.body;
    list.itemRenderer = (i, row) => drawRow(row, this.mails[i]);
    this.addStageListItemClick(list, ({ data }) => PanelMailContent.show().setData(data));
    this.addStageClick(btnDelReaded, () => {
      const read = idsOf((mail) => !!mail.readed && !hasGift(mail));
      if (!read.length) toast('没有读过的信可删');
      ask(btnDelReaded, 'mailDel', read);
    });
    this.addStageClick(btnGetAll, () => {
      const full = idsOf(hasGift);
      if (!full.length) toast('信中没有未领之物');
      ask(btnGetAll, 'mailDraw', full);
    });
  }

  protected override onShown() {
    super.onShown();
    this.tick('timeLeft', () => this.panel.body.list.rows().forEach(drawTimeLeft));
  }

  protected override onHide() {
    super.onHide();
    calls.guide?.on('pageOpenElseWay', PanelNames.PanelMain);
  }

  override update() {
    const { body } = this.panel;
    this.mails = DataMail.mails.sort(byUrgency);
    body.tfCount.setVars(this.mails.length);
    body.c_vacant.page = this.mails.length ? 'no' : 'yes';
    // Gold calls only to what is there.
    body.btnGetAll.c_state.page = this.mails.some(hasGift) ? 'gold' : 'iron';
    body.list.numItems = this.mails.length;
    fitWindowToList(body, body.list, emptyHeight);
  }
}

const idsOf = (wanted: (mail: MailDTO) => boolean) => DataMail.mails.filter(wanted).map(({ id }) => id!);

const isHandled = ({ readed, droped }: MailDTO) => !!(readed || droped);

const byUrgency = (a: MailDTO, b: MailDTO) =>
  Number(isHandled(a)) - Number(isHandled(b)) ||
  (isHandled(a) && Number(hasGift(b)) - Number(hasGift(a))) ||
  LongTools.toNumber(b.sendTime) - LongTools.toNumber(a.sendTime);

function drawRow(row: UI_ComMailIListItem, mail: MailDTO) {
  const date = DateTimeTools.getDateTimeStr(LongTools.toNumber(mail.sendTime));
  row.data = mail;
  row.tfTitle.plainText = wordsOf(mail).title;
  row.tfDate.text = `${date.year}/${date.month}/${date.day}`;
  row.c_state.page = stateOf(mail);
  row.c_hint.page = isWaiting(mail) ? 'yes' : 'no';
  drawTimeLeft(row);
}

function drawTimeLeft({ tfLessTm, data }: UI_ComMailIListItem) {
  const left = LongTools.toNumber((data as MailDTO).expiredTime) - ServerTime.getServerTime();
  tfLessTm.text = left > 0 ? timeLeft(left) : '';
}

function timeLeft(seconds: number) {
  const { mailLessDay, mailLessHMS } = Config.Data.Lang;
  if (seconds >= day) return StrExt.replacePlaceholder(mailLessDay, [Math.floor(seconds / day)]);
  const parts = [seconds / 3600, (seconds / 60) % 60, seconds % 60].map(Math.floor);
  return StrExt.replacePlaceholder(mailLessHMS, parts);
}
