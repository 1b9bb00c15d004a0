import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, setLoginData } from '../../../data';
import { finger } from '../../../kit/testing';
import type { TongRenXiangPlayerInfo } from '../../../proto';
import { madePanel, openPanel, shownPanel } from '../../../ui';
import { PanelAlert } from '../../../widgets/dialogs';
import { play, say } from '../../../widgets/testing';
import { isNextOpen } from '../rules';
import { fullHealth, healthOf } from './foes';

const long = LongTools.numberToLong;
const now = 1_780_000_000;
const eventOf = (kind: number) => Config.Data.BronzeMenEvent.find(({ type }) => type === kind)!;

let time: Awaited<ReturnType<typeof play>>['time'];
let requests: string[];
let toasts: string[];
const view = () => madePanel('PanelTongRenFight')!.panel;

/** The server tells where the player stands, and time passes until nothing moves any more. */
async function explore(tongRenXiangPlayerInfo: TongRenXiangPlayerInfo) {
  Datas.allData.tongRenXiangPlayerInfo = { power: 50, ...tongRenXiangPlayerInfo };
  if (madePanel('PanelTongRenFight')) madePanel('PanelTongRenFight')!.update();
  else openPanel('PanelTongRenFight');
  for (let i = 0; i < 40; i++) {
    time.advance(1000);
    await Promise.resolve();
    await Promise.resolve();
  }
}

beforeEach(async () => {
  ({ time, requests, toasts } = await play('alley'));
  setLoginData({ time: { timestamp: long(now) }, role: { base: { id: 7, level: 40, realmId: 1100 } } });
});

test('bars count wounds, and shares of health only once', () => {
  const share = { type: 'P_HpPercent' as const, val: long(500) };
  const teamBlob = { props: [{ type: 'P_Hp' as const, val: long(1000) }, share, share] };
  expect(healthOf({ teamBlob, hp: long(50) })).toEqual({ max: 1050, value: 1000 });
  expect(healthOf({ teamBlob: {} })).toEqual({ max: 0, value: 0 });
  const { monsterId } = eventOf(1);
  expect(fullHealth({ monsterId })).toBeGreaterThan(0);
});

test('each kind of event ends where the player can act, whatever clips do', async () => {
  await explore({});
  expect(view().c_state.page).toBe('explore');
  await explore({ eventId: eventOf(1).id });
  expect([view().c_state.page, view().tfName.text]).toEqual(['enemy', Config.getMonster(eventOf(1).monsterId)!.name]);
  await explore({ eventId: eventOf(2).id });
  expect(view().c_state.page).toBe('boss');
  const box = Config.Data.BronzeMenEvent.find(({ type, boxKey }) => type === 3 && boxKey.length)!;
  await explore({ eventId: box.id });
  expect([view().c_state.page, view().c_open.page]).toEqual(['award2', 'no']);
  finger.tapOn(view().btnOpen);
  expect(toasts.at(-1)).toBe(`${Config.getItem(box.boxKey[0])!.name}不足`);
  // The key is bought while the box stands there.
  const [[tplId, count]] = [box.boxKey];
  Datas.allData.items = [{ tplId, count: long(count) }];
  madePanel('PanelTongRenFight')!.update();
  expect([view().c_state.page, view().c_open.page]).toEqual(['award2', 'yes']);
  requests.length = 0;
  const shopInfo = { num: long(now + 900), payId: [10290, 10300] };
  await explore({ eventId: eventOf(5).id, shopInfo });
  await explore({ eventId: eventOf(5).id, shopInfo });
  expect([view().c_shopping.page, requests]).toEqual(['yes', ['TongRenXiangForward']]);
});

test('whoever is refused finds his foe where he was', async () => {
  await explore({ eventId: eventOf(1).id });
  requests.length = 0;
  finger.tapOn(view().btnOmit);
  await explore({ eventId: eventOf(1).id });
  expect([requests, view().btnOmit.isAtWork]).toEqual([['TongRenXiangForward'], true]);
  await say({ error: 870 });
  await explore({ eventId: eventOf(1).id });
  expect(view().c_state.page).toBe('enemy');
});

test('one mark for each player: a beaten one is paid first, another one is exchanged', async () => {
  const mark = { baseRole: { id: 7 }, monsterId: eventOf(2).monsterId };
  await explore({ eventId: eventOf(1).id });
  Datas.allData.tongRenXiangTeamInfo = { helpList: [{ ...mark, isKill: true }] };
  finger.tapOn(view().btnHolpen);
  expect(toasts.at(-1)).toBe('标记的奖励未领取');
  Datas.allData.tongRenXiangTeamInfo = { helpList: [mark] };
  requests.length = 0;
  finger.tapOn(view().btnHolpen);
  time.advance(1000);
  finger.tapOn(madePanel('PanelTongRenHead')!.panel.body.btnYes);
  await explore({ eventId: eventOf(1).id });
  expect(requests).toEqual(['TongRenXiangMark']);
});

test('the next level opens by its keeper or by its key', () => {
  const next = Config.getBronzeMenLevel(100002)!;
  const [tag, times] = next.open1;
  const { realmId } = Config.Data.BronzeMenEvent.find((event) => event.tag === tag)!;
  const beaten = (count: number) => ({ maxConfigId: 100001, realmId, bossInfo: [{ id: tag, num: long(count) }] });
  const isOpen = (info: TongRenXiangPlayerInfo) => {
    Datas.allData.tongRenXiangPlayerInfo = info;
    return isNextOpen();
  };
  expect([isOpen(beaten(times - 1)), isOpen(beaten(times)), isOpen({ maxConfigId: 100003 })]).toEqual([
    false,
    true,
    false,
  ]);
  const [key, count] = next.open2;
  Datas.allData.items = [{ tplId: key, count: long(count) }];
  expect(isOpen({ maxConfigId: 100001 })).toBe(true);
});

test('whoever has said that he wants to hear no more of the next level goes on where he is', async () => {
  const [tplId, count] = Config.getBronzeMenLevel(100002)!.open2;
  Datas.allData.items = [{ tplId, count: long(count) }];
  await explore({ maxConfigId: 100001 });
  requests.length = 0;
  finger.tapOn(view().btnExplore);
  time.advance(400);
  const { btnNoAlert, btnNo } = madePanel('PanelAlert')!.panel.body;
  finger.tapOn(btnNoAlert);
  finger.tapOn(btnNo);
  await say({ tongRenXiangForward1: { playerInfo: { power: 50, maxConfigId: 100001 } } });
  time.advance(3000);
  finger.tapOn(view().btnExplore);
  expect([requests, !!shownPanel('PanelTongRenFight')]).toEqual([
    ['TongRenXiangForward1', 'TongRenXiangForward1'],
    true,
  ]);
  PanelAlert.noAlertMap = {};
});
