import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { netEvents } from '../../net';
import type { MailDTO } from '../../proto';
import { updateDots } from '../../widgets/homeDot';
import { play, say } from '../../widgets/testing';
import { PanelItemGet } from '../item/PanelItemGet';
import { PanelMain } from '../main/home/PanelMain';
import { PanelMail } from './PanelMail';
import { PanelMailContent } from './PanelMailContent';

const long = LongTools.numberToLong;
const now = 1_800_000_000;
const items = [{ tplId: 4010010, count: long(5) }];

let time: HandClock;
let requests: string[];
let sent: object[];

beforeEach(async () => {
  ({ time, requests, sent } = await play('mail', 'main', 'item'));
  setLoginData({ time: { timestamp: long(now) }, role: { base: { id: 7, level: 30, realmId: 1010 } } });
});

/** A letter that was sent so many seconds ago and stays for so many more. */
const letter = (id: number, age: number, rest: MailDTO = {}, left = 90_000): MailDTO => ({
  id: long(id),
  type: 'MT_GM',
  subject: `${id}`,
  sendTime: long(now - age),
  expiredTime: long(now + left),
  ...rest,
});

function open(...mails: MailDTO[]) {
  say({ mailList: { mails } });
  const { body } = PanelMail.show().panel;
  time.advance(400);
  return body;
}
const rows = () => PanelMail.instance()!.panel.body.list.rows();

test('what is new comes first, then gifts that wait, then the rest, each with its newest on top', () => {
  const body = open(
    letter(1, 10, { readed: true }),
    letter(2, 50, { readed: true, items }),
    letter(3, 90, { items }),
    letter(4, 20),
    letter(5, 5, { readed: true, droped: true, items }),
  );
  expect(rows().map(({ tfTitle, c_state }) => [tfTitle.text, c_state.page])).toEqual([
    ['4', 'txt'],
    ['3', 'reward'],
    ['2', 'reward'],
    ['5', 'rewardGeted'],
    ['1', 'txtReaded'],
  ]);
  finger.tapOn(body.btnDelReaded);
  finger.tapOn(body.btnGetAll);
  expect(sent.slice(-2)).toMatchObject([{ list: [long(1), long(5)] }, { list: [long(2), long(3)] }]);
});

test('letters that come late, or while the line was down, are there', () => {
  const { btnMailEnter } = PanelMain.show().panel;
  time.advance(400);
  btnMailEnter.c_sysOpen.selectedIndex = 1;
  PanelMail.show();
  time.advance(400);
  say({ mailList: { mails: [letter(1, 1)] } });
  expect(rows()).toHaveLength(1);
  netEvents.emit('loginData');
  expect(requests.at(-1)).toBe('MailList');
});

test('the time left runs down to nothing', () => {
  open(letter(1, 1, {}, 86_401), letter(2, 2, {}, 3727), letter(3, 3, {}, 2));
  const left = () => rows().map(({ tfLessTm }) => tfLessTm.text);
  expect(left()).toEqual(['余1天', '余1时2分7秒', '余0时0分2秒']);
  time.advance(2000);
  expect(left()).toEqual(['余23时59分59秒', '余1时2分5秒', '']);
});

test('a letter that expires calls nobody any more, and is gone from the mailbox', () => {
  const { btnMailEnter } = PanelMain.show().panel;
  btnMailEnter.c_sysOpen.selectedIndex = 1;
  say({ mailList: { mails: [letter(1, 1, { items }, 60)] } });
  time.advance(1000);
  expect(btnMailEnter.c_hint.page).toBe('yes');
  time.advance(60_000);
  // The server has something to say every few seconds.
  say({});
  time.advance(1000);
  expect(btnMailEnter.c_hint.page).toBe('no');
  expect(PanelMail.show().panel.body.list.numItems).toBe(0);
});

test('a letter is read, emptied and thrown away; the dot at home follows', () => {
  const home = PanelMain.show().panel;
  open(letter(1, 1, { type: 'MT_JJC_DAILY', subject: '', params: ['{b}'], items }));
  const dot = () => home.btnMailEnter.c_hint.page;
  home.btnMailEnter.c_sysOpen.selectedIndex = 0;
  updateDots();
  // Nobody is called to a locked door.
  expect(dot()).toBe('no');
  home.btnMailEnter.c_sysOpen.selectedIndex = 1;
  updateDots();
  expect(dot()).toBe('yes');
  finger.tapOn(rows()[0]);
  time.advance(400);
  const { body } = PanelMailContent.instance()!.panel;
  const texts = [body.tfTitle, body.comContent.comTf.tf, body.tfSender].map(({ text }) => text);
  expect(texts).toEqual(['演武台今日之赏', '今日收台，你位列第{b}名，赏物在此。', '演武台']);

  // A server that forgets to say which one was read is not asked again.
  say({ mailRead: {} });
  expect(requests.filter((name) => name === 'MailRead')).toHaveLength(1);
  finger.tapOn(body.btnGet);
  say({ mailDraw: { list: [long(1)], rewards: [{ items }] } });
  expect([body.c_state.page, PanelItemGet.instance()?.itemList.length]).toEqual(['rewardGeted', 1]);
  expect(PanelMail.instance()!.panel.body.btnGetAll.c_state.page).toBe('iron');
  PanelItemGet.hide();
  finger.tapOn(body.btnDelete);
  say({ mailDel: { list: [long(1)] } });
  expect([PanelMailContent.instance(), rows().length, dot()]).toEqual([null, 0, 'no']);
  say({ notifyMail: { mail: letter(2, 0) } });
  expect([dot(), rows().length]).toEqual(['yes', 1]);
});
