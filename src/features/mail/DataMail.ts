import { type Int64, LongTools, StrExt } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime } from '../../data';
import { encodeMailType, type MailDTO } from '../../proto';

/** The player's letters, in the order in which the server told them. */
export class DataMail {
  /** Those that have not expired: the server does not tell when one does. */
  static get mails() {
    const now = ServerTime.getServerTime();
    return Datas.mailList.filter(({ expiredTime }) => !expiredTime || LongTools.toNumber(expiredTime) > now);
  }

  /** Something is left to read or to take. */
  static get hasUnReadOrUnDropedMail() {
    return DataMail.mails.some(isWaiting);
  }

  static setMailList(mails: MailDTO[] = []) {
    Datas.mailList = mails;
  }

  /** Takes the place of the letter with the same id, or comes last. */
  static updateMailData(mail: MailDTO) {
    const place = Datas.mailList.findIndex(({ id }) => LongTools.equals(id, mail.id));
    if (place < 0) Datas.mailList.push(mail);
    else Datas.mailList[place] = mail;
  }

  static updateMailReadState(ids?: Int64[]) {
    for (const mail of Datas.mailList) if (names(ids, mail)) mail.readed = true;
  }

  static updateMailGetState(ids?: Int64[]) {
    for (const mail of Datas.mailList) if (names(ids, mail)) mail.droped = true;
  }

  static deleteMail(ids?: Int64[]) {
    Datas.mailList = Datas.mailList.filter((mail) => !names(ids, mail));
  }
}

const names = (ids: Int64[] = [], mail: MailDTO) => ids.some((id) => LongTools.equals(id, mail.id));

/** The page of `c_state` that shows a letter. */
export function stateOf({ items, droped, readed }: MailDTO) {
  if (items?.length) return droped ? 'rewardGeted' : 'reward';
  return readed ? 'txtReaded' : 'txt';
}

/** Something in it is left to read or to take. */
export const isWaiting = (mail: MailDTO) => ['reward', 'txt'].includes(stateOf(mail));

/** Something is attached that the player has not taken. */
export const hasGift = (mail: MailDTO) => stateOf(mail) === 'reward';

/** What a letter says; what it leaves out comes from the row of its kind. Zero, the first kind, is not sent. */
export function wordsOf({ type = 'MT_System', subject, context, params = [] }: MailDTO) {
  const { title = '', content = '', sender = '' } = Config.getMail(encodeMailType[type]) ?? {};
  return { title: subject || title, text: context || StrExt.replacePlaceholder(content, params), sender };
}
