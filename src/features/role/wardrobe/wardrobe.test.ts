import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools, offer } from '../../../app';
import { Config } from '../../../config';
import { Datas, ServerTime, setLoginData } from '../../../data';
import * as dataCalls from '../../../data/calls';
import type { HandClock } from '../../../engine/testing';
import { type KitObject, skeletonOf } from '../../../kit';
import { finger } from '../../../kit/testing';
import type { SkinDTO } from '../../../proto';
import { ComTipsCtrl } from '../../../widgets/dialogs';
import { comeBack, lateResources, play, say } from '../../../widgets/testing';
import { PanelSkin } from './PanelSkin';

const long = LongTools.numberToLong;
const now = 1_750_000_000;
const [plate, straw, white] = [601, 602, 603];
const [apprentice, swordsman] = [101, 102];
const [plateItem, title, timedTitle, flameItem] = [4100001, 4090001, 4090011, 4100021];

let time: HandClock;
let resources: ReturnType<typeof lateResources>;
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, sent, toasts } = await play('role'));
  offer('data', dataCalls);
  resources = lateResources(time);
  vi.spyOn(ComTipsCtrl, 'show').mockImplementation((text) => void toasts.push(text));
});

function open(skin: SkinDTO = {}, items: [id: number, count: number][] = []) {
  const bag = items.map(([tplId, count]) => ({ tplId, count: long(count) }));
  Datas.setRoleBase({ id: 7 });
  setLoginData({
    role: { base: { id: 7, level: 6, realmId: 1040 } },
    allinfo: { items: bag, skin: { base: 1, ...skin } },
    time: { timestamp: long(now) },
  });
  ServerTime.updateServerTime(now);
  const { panel } = PanelSkin.show();
  time.advance(400);
  sent.length = 0;
  return panel;
}
const tap = (object: KitObject) => {
  finger.tapOn(object);
  time.advance(50);
};
const looksOn = (panel: ReturnType<typeof open>) => panel.comRole.skinList.rows();

test('a look is put on when it is open; what is worn stays, and what is closed tells how to get it', () => {
  const { comRole } = open();
  const row = (id: number) => comRole.skinList.rows().find(({ data }) => data === id)!;
  // Nothing was chosen yet: the best one of the realm is worn.
  expect([comRole.tfName.text, comRole.c_nowUse.page, sent]).toEqual(['剑客', 'yes', []]);
  tap(row(apprentice));
  tap(comRole.btnUse);
  expect(sent).toEqual([{ skinId: apprentice }]);
  say({ changeSkin: { skinId: apprentice, skin: { base: 1, useId: apprentice }, isChange: true } });
  tap(row(103));
  tap(comRole.btnUse);
  expect([sent.length, toasts, comRole.btnUse.c_lock.page]).toEqual([1, [Config.getCharacterImage(103)!.desc], 'yes']);
});

test('each tab shows its first look, and the one that is worn when it comes back', () => {
  const { comRole } = open({ useId: apprentice });
  tap(comRole.tabKungfu);
  expect([comRole.tfName.text, comRole.c_btnStatus.page]).toEqual(['夜雨', 'normal']);
  tap(comRole.tabBase);
  expect(comRole.tfName.text).toBe('学徒');
});

test('a treasure is opened and raised with items, one for each answer', () => {
  const panel = open({ useId: swordsman }, [[plateItem, 3]]);
  const { comRole } = panel;
  tap(comRole.tabActivity);
  expect([comRole.tfName.text, comRole.tfAdd.text, comRole.c_btnStatus.page]).toEqual(['明光铠', '攻击+180', 'lock']);
  tap(comRole.btnLock);
  tap(comRole.btnLock);
  expect(sent).toEqual([{ skinId: plate }]);

  const list = [{ tplId: straw, level: 9 }];
  say({ changeSkin: { skinId: swordsman, skin: { base: 1, useId: swordsman, list }, isChange: true } });
  tap(looksOn(panel)[1]);
  expect([comRole.tfName.text, comRole.tfAdd.text]).toEqual(['金蓑衣9级', '气血+4200　下一级:气血+4500']);
  // It stays in view, so that the next tap raises no other one.
  say({ skinUpgrade: { skin: { base: 1, useId: swordsman, list: [{ tplId: straw, level: 10 }] } } });
  expect([comRole.tfName.text, comRole.tfAdd.text, comRole.c_btnStatus.page]).toEqual([
    '金蓑衣10级',
    '气血+4500(满)',
    'normal',
  ]);
});

test('what is lent says for how long, and closes when the time is up', () => {
  const { comRole } = open({ useId: white, list: [{ tplId: white, level: 1, expireTime: long(now + 88_000) }] });
  expect([comRole.c_tab.page, comRole.tfTime.text]).toEqual(['activity', '剩余时间:1天0小时']);
  ServerTime.updateServerTime(now + 88_001);
  time.advance(1000);
  expect([comRole.tfTime.text, comRole.c_btnStatus.page, comRole.c_nowUse.page]).toEqual(['', 'lock', 'no']);
  tap(comRole.btnLock);
  expect([sent, toasts[0]]).toEqual([[], '道具不足']);
});

test('the figure wears what was tapped last, whatever comes first', () => {
  const panel = open({ useId: apprentice });
  const { comRoleAni, tabKungfu, tabBase } = panel.comRole;
  resources.arrive();
  tap(tabKungfu);
  tap(tabBase);
  resources.arrive();
  time.advance(500);
  expect(resources.pathOf(skeletonOf(comRoleAni).data)).toBe('spine/role/show_role1');
  expect(comRoleAni.scaleX).toBe(Config.getCharacterRes(apprentice)!.h_s[0]);
});

test('heads are those that a body can have, in groups', () => {
  const panel = open({ useId: swordsman, head: 502 }, [[4100011, 1]]);
  const { comHead } = panel;
  tap(panel.btnHead);
  // One of each kind, and one of the other body.
  const samples = [501, 502, 507, 511];
  const groups = comHead.component._headList.map(({ keyStr, cfgList }) => [
    keyStr,
    cfgList.map(({ id }) => id).filter((id) => samples.includes(id)),
  ]);
  expect(groups).toEqual([
    ['基础', [502]],
    ['武学', [507]],
    ['活动', [511]],
  ]);
  expect(comHead.tfHasNum.text).toMatch(/^已有 2 /);
  expect([comHead.tfName.text, comHead.c_nowUse.page]).toEqual(['剑客', 'yes']);
  expect([comHead.btnUse_h, comHead.btnLock_h, comHead.comNeed_h].map(({ visible }) => visible)).toEqual([
    true,
    false,
    false,
  ]);
  const painting = comHead.component._headList[2].cfgList.findIndex(({ id }) => id === 511);
  comHead.head_list.scrollTo(2);
  tap(comHead.head_list.rows().at(-1)!.list.childAt(painting)!);
  tap(comHead.btnLock_h);
  expect([comHead.tfName.text, comHead.btnLock_h.c_hint.page, sent]).toEqual(['舞姬', 'yes', [{ headId: 511 }]]);
});

test.each([
  ['by the realm', 701, undefined, '永久有效'],
  ['not yet', 702, undefined, '未获得'],
  ['for a day', 703, now + 3662, '剩余时间:01:01:01'],
  ['no longer', 703, now - 1, '未获得'],
])('a frame that is the player’s %s', (_, frame, expireTime, text) => {
  const owned = expireTime ? [{ tplId: frame, expireTime: long(expireTime) }] : [];
  const panel = open({ avatarFrame: frame, avatarFrameList: owned }, [[flameItem, 1]]);
  tap(panel.btnHead);
  expect(panel.comHead.tfTime.text).toBe('');
  tap(panel.comHead.tabRect);
  time.advance(1000);
  expect(panel.comHead.tfTime.text).toBe(text);
});

test('what a tap has opened behind a broken line is open on its tab, and stays chosen', () => {
  const panel = open({}, [[flameItem, 2]]);
  const { comHead } = panel;
  tap(panel.btnHead);
  tap(comHead.tabRect);
  const flame = Config.Data.CharacterAvatarFrame.find(({ limit }) => limit[1] === flameItem)!;
  tap(comHead.rect_list.rows().find(({ data }) => data === flame.id)!);
  tap(comHead.btnLock_r);
  expect([sent, comHead.c_lock.page]).toEqual([[{ avatarFrameId: flame.id }], 'yes']);
  const avatarFrameList = [{ tplId: flame.id, expireTime: long(now + 3600) }];
  Object.assign(Datas.allData.skin, { avatarFrame: flame.id, avatarFrameList });
  comeBack();
  expect([comHead.tfName.text, comHead.c_lock.page, comHead.c_nowUse.page]).toEqual([flame.roleName, 'no', 'yes']);
});

test('a title is gained by its item, worn at once, and lost with its time', () => {
  const panel = open({}, [[timedTitle, 1]]);
  const { comTitle } = panel;
  const rows = () => comTitle.list.rows().map(({ data }) => data);
  tap(panel.btnTitle);
  const have = `已有 0 / ${Config.Data.AppellationList.length}`;
  const newest = Math.max(...Config.Data.AppellationList.map(({ id }) => id));
  expect([rows()[0], comTitle.tfTime.text, comTitle.tfHave.text]).toEqual([newest, '未获得', have]);
  tap(comTitle.btnConsume);
  expect([sent, toasts]).toEqual([[], [Config.getItem(newest)!.desc]]);
  tap(comTitle.list.childAt(rows().indexOf(timedTitle))!);
  tap(comTitle.btnConsume);
  say({ appellationUseItem: { appellationInfo: { id: timedTitle, expireTime: long(now + 60) } } });
  expect(sent).toEqual([{ itemId: timedTitle, count: long(0) }, { appellation: timedTitle }]);
  say({ appellationAdorn: { appellation: timedTitle, expireTime: long(now + 60) } });
  expect([rows()[0], comTitle.c_nowUse.page, comTitle.tfTime.text]).toEqual([timedTitle, 'yes', '剩余时间:00:00:59']);

  say({ appellationNotify: { ids: [timedTitle] } });
  expect([comTitle.component._choosedID, comTitle.c_nowUse.page, Datas.role.base.appellationId]).toEqual([
    newest,
    'no',
    0,
  ]);
});

test('the dots lead to what waits in the bag', () => {
  const panel = open();
  const dots = () => [panel.btnSkin, panel.btnHead, panel.btnTitle].map(({ c_hint }) => c_hint.page);
  expect(dots()).toEqual(['no', 'no', 'no']);
  const items = [plateItem, flameItem, title].map((tplId) => ({ tplId, count: long(1) }));
  say({ notifyItem: { items } });
  expect(dots()).toEqual(['yes', 'yes', 'yes']);
  // A title that never ends takes no second item.
  say({ appellationUseItem: { appellationInfo: { id: title } } });
  tap(panel.btnTitle);
  expect([dots()[2], panel.comTitle.btnConsume.visible]).toEqual(['no', false]);
});
