import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { DataLocalGlobal, Datas, GameSeting, setLoginData } from '../../data';
import { type HostKind, host } from '../../engine';
import type { HandClock } from '../../engine/testing';
import { root } from '../../kit';
import { finger } from '../../kit/testing';
import { NewLoginRunnerData } from '../../net';
import { platform } from '../../platform';
import type { AllInfoDTO } from '../../proto';
import { PanelManager } from '../../ui';
import { ComTipsCtrl, PanelAlert, PanelItemFrom } from '../../widgets/dialogs';
import { play, say, useScreens } from '../../widgets/testing';
import { PanelYinSiXieYi, PanelYongHuXieYi } from './agreements';
import { PanelChangeName } from './PanelChangeName';
import { PanelSetting } from './PanelSetting';
import { PanelWeixin } from './PanelWeixin';

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('settings'));
  vi.spyOn(ComTipsCtrl, 'show').mockImplementation((text) => void toasts.push(text));
});
afterEach(() => {
  PanelManager.disposeAllPanel();
  host.pretend();
  vi.restoreAllMocks();
  time.restore();
});

const player = (allinfo: AllInfoDTO = {}, level = 30) =>
  setLoginData({ role: { base: { id: 7, name: '沈砚秋', level, realmId: 1010 } }, allinfo });
const bag = (...items: number[]) => ({ items: items.map((tplId) => ({ tplId, count: LongTools.numberToLong(1) })) });

function open() {
  const settings = PanelSetting.show();
  time.advance(1000);
  return settings.panel.body;
}

test('each host has its entries; gift codes wait for a level', async () => {
  const entriesOn = async (kind: HostKind, level = 30) => {
    host.pretend({ kind });
    player({}, level);
    const names = open()
      .btns.rows()
      .map(({ name }) => name.slice(3));
    // The package goes with its last screen.
    PanelSetting.dispose();
    await useScreens('Setting');
    return names.join(' ');
  };
  const always = 'YongHuXieYi YinSiXieYi';
  expect(await entriesOn('browser')).toBe(`Notice Convertibility Official ${always}`);
  expect(await entriesOn('browser', 1)).toBe(`Notice Official ${always}`);
  expect(await entriesOn('android')).toBe(`Notice Convertibility ${always} WriteOff`);
  expect(await entriesOn('ios')).toBe(`Notice ${always} WriteOff`);
});

test('tells who the player is, and from where', () => {
  player({ gangdata: { gang: { name: '{a}[b]' } } });
  Object.assign(NewLoginRunnerData.instance, { selectedArea: null, loginApiRoot: 'https://10.0.0.2:8080' });
  const { tfName, tfGangName, tfArea, tfServer } = open();
  const texts = [tfName, tfGangName, tfArea, tfServer].map(({ plainText }) => plainText);
  expect(texts).toEqual(['沈砚秋', '帮会　{a}[b]', '区服　', '100028080']);
  NewLoginRunnerData.instance.loginApiRoot = 'https://forge.example';
  PanelSetting.instance()!.update();
  expect(tfServer.text).toBe('');
});

test('the switches reach music, clicks and the server', () => {
  player();
  const { checkMusic, checkSoundEffect } = open();
  const save = vi.spyOn(GameSeting, 'save').mockReturnValue();
  finger.tapOn(checkMusic);
  finger.tapOn(checkSoundEffect);
  expect([DataLocalGlobal.bgm, DataLocalGlobal.sound, root.soundAble]).toEqual([false, false, false]);
  expect(GameSeting.data).toMatchObject({ bgm: false, sound: false });
  expect(save).toHaveBeenCalledTimes(2);
});

test('on a slow line the last word on a setting is the last that the server hears', async () => {
  player();
  for (const bgm of [true, false, true]) {
    GameSeting.data.bgm = bgm;
    GameSeting.save();
    time.advance(1000);
  }
  expect(sent).toMatchObject([true, false, true].map((bgm) => ({ settings: { bgm } })));
  for (const settings of [{}, {}, {}]) await say({ setSettings: { settings } });
});

test.each([
  ['a title in the bag', 4090001, true],
  ['nothing new', undefined, false],
])('the head has its dot: %s', (_, item, dot) => {
  player(bag(...(item ? [item] : [])));
  expect(open().comHead.c_hint_is_yes).toBe(dot);
});

test('a new name costs a card, and 200 taps cost no more', async () => {
  Datas.setRoleBase({ id: 7 });
  player();
  const { body } = PanelChangeName.show().panel;
  time.advance(1000);
  const rename = (name: string, taps = 1) => {
    body.iptName.text = name;
    for (let tap = 0; tap < taps; tap++) finger.tapOn(body.btnSave);
  };
  rename('柳三更');
  expect([requests, toasts.splice(0).length]).toEqual([[], 1]);
  PanelItemFrom.dispose();
  time.advance(1000);
  player(bag(4020050));
  for (const name of ['', '沈砚秋']) rename(name);
  expect([requests, toasts]).toEqual([[], []]);
  rename('玩家123456789', 100);
  body.iptName._tell('submit');
  say({ notifyExp: { exp: 1 } });
  rename('另一个名字', 100);
  expect(sent).toEqual([{ name: '玩家123456789' }]);

  await say({ error: 19004 });
  expect(toasts).toEqual(['这个名字已经有人用了，换一个']);
  rename('柳三更');
  say({ rename: { name: '柳三更' } });
  expect([requests.length, Datas.role.base.name, !!PanelChangeName.instance()]).toEqual([2, '柳三更', false]);
});

test('an account is deleted only after two questions, and the player hears when it was not', async () => {
  host.pretend({ kind: 'android' });
  player();
  const remove = vi.spyOn(platform.apple, 'deleteAccount').mockRejectedValue(null);
  const answer = (button: 'btnYes' | 'btnNo') => {
    time.advance(1000);
    finger.tapOn(PanelAlert.instance()!.panel.body[button]);
  };
  const { btns } = open();
  finger.tapOn(btns.child('btnWriteOff')!);
  answer('btnYes');
  answer('btnNo');
  expect(remove).not.toHaveBeenCalled();
  finger.tapOn(btns.child('btnWriteOff')!);
  answer('btnYes');
  answer('btnYes');
  await vi.waitFor(() => expect(toasts).toEqual(['删除账号失败']));
});

test('agreements show their pages', () => {
  const pages = ({ panel }: PanelYinSiXieYi | PanelYongHuXieYi) => {
    const { ldList, tfFailed } = panel.body.comContent;
    time.advance(1000);
    return [ldList.getIncludeList().filter(({ visible }) => visible).length, tfFailed.visible];
  };
  expect(pages(PanelYinSiXieYi.show())).toEqual([4, false]);
  expect(pages(PanelYongHuXieYi.show())).toEqual([2, false]);
});

test('gifts for followers can be claimed once; tasks of WeChat stay open elsewhere', async () => {
  player({ wechatInfo: { status: true } });
  const { body } = PanelWeixin.show().panel;
  time.advance(1000);
  await vi.waitFor(() => expect(body.c_get.page).toBe('unfinished'));
  body.c_tab_to_wx();
  expect([body.c_get.page, body.list.numItems]).toEqual(['yes', 3]);
  finger.tapOn(body.btnGet);
  expect(requests).toEqual(['WechatInfo', 'WechatAward']);
  Datas.updateAllData({ wechatInfo: { status: true, isAward: true } });
  PanelWeixin.instance()!.update();
  expect(body.c_get.page).toBe('gat');
});
