/*
 * Checks the lookups of `ConfigTools`, which join table rows with the player state, and then the
 * server clock and the order of an account change. The small tables of the setup serve nearly all
 * tests; a test changes `Datas` directly or by an update and asks again, so the answers have to
 * follow the state at each call. Table rows hold conditions such as a realm, a level or a
 * purchase, and the tests go to both sides of them. Time stands still unless a test moves it.
 */
import { beforeEach, expect, test } from 'vitest';
import { App } from '../app';
import { useTables } from '../config/testing';
import { seedRandom } from '../engine';
import { type HandClock, headless } from '../engine/testing';
import { ConfigTools, Datas, onAccountChange, registerData, runAccountChange, ServerTime, setLoginData } from '.';

/**
 * Splits a number into two halves of 32 bits. `| 0` makes the lower one signed, as in a long
 * integer: 3000000000 gives low -1294967296 and high 0.
 */
const long = (value: number) => ({ low: value | 0, high: Math.floor(value / 2 ** 32), unsigned: false });
let time: HandClock;

beforeEach(() => {
  time = headless();
  useTables({
    RealmTable: [
      { id: 101, levelLimit: 10 },
      { id: 102, levelLimit: 20 },
      { id: 103, levelLimit: 30 },
    ],
    CharacterImage: [
      { id: 1, type: 1, limit: 102, resId: 11 },
      { id: 2, type: 1, limit: 103, resId: 12 },
      { id: 3, group: 2, type: 5, limit: 77 },
    ],
    CharacterRes: [{ id: 11 }, { id: 12 }],
    CharacterHead: [
      { id: 501, headName: 'apprentice', limit: [1, 2] },
      { id: 502, limit: [2, 0] },
    ],
    CharacterAvatarFrame: [
      { id: 5, limit: [1, 102] },
      { id: 6, limit: [2, 0] },
    ],
    Monster: [{ id: 9, head: 'monk', resId: 12 }],
    IdStrPropertyName: [
      { id: 1, name: '攻击' },
      { id: 14, name: '抗毒' },
      { id: 15, name: '增伤' },
    ],
    Level: [
      { id: 1, bg: 1, nextId: 2 },
      { id: 2, bg: 2 },
    ],
    NanYG: [
      { id: 1, scene: 1, nextId: 2 },
      { id: 2, scene: 2 },
    ],
    FightBg: [{ id: 1 }, { id: 2 }, { id: 49 }],
    GangFlag: [
      { id: 1, unlockRule: [1, 1] },
      { id: 2, unlockRule: [1, 5] },
      { id: 3, unlockRule: [2, 40] },
    ],
    Task: [
      { id: 1, type: 52, needNum: [5] },
      { id: 2, needNum: [5] },
    ],
  });
  // Comes after the tables, as the login derives the realm of the empty role from them.
  setLoginData({});
});

test('a role without a realm has the highest that its level reaches', () => {
  // The highest realm whose `levelLimit` is reached holds: 19 still gives 101, 20 gives 102. Below
  // the first limit, as at 0 and 9, it is the lowest realm all the same.
  const realms = [0, 9, 19, 20, 29, 99].map((level) => ConfigTools.getRealmIdByRole({ level }));
  expect(realms).toEqual([101, 101, 101, 102, 102, 103]);
  // A realm that the role brings along is taken as it is, even without a row and whatever the
  // level.
  expect(ConfigTools.getRealmIdByRole({ realmId: 7, level: 99 })).toBe(7);
});

test('looks, heads and frames come with realm, kungfu and purchase', () => {
  const now = ServerTime.getServerTime();
  // Realm 101 meets neither limit and still gets look 1, the base; realm 103 reaches look 2.
  expect([101, 102, 103].map((realm) => ConfigTools.getUseRoleId({ base: 1 }, realm))).toEqual([1, 1, 2]);
  expect(ConfigTools.getCharacterResByBaseRoleDTO({ base: 1 }, 103).id).toBe(12);
  // Without a role the look comes from the monster, here through the `resId` of monster 9.
  expect(ConfigTools.getCharacterResByBaseRoleDTO(null, 0, 9).id).toBe(12);

  // Look 3 depends on a kungfu, not on a realm: its limit 77 is the `tplId` of a learned skill.
  Datas.allData.skill.skills.push({ tplId: 77 });
  const list = [0, now - 1, now, now + 1].map((expireTime, i) => ({ tplId: 10 + i, expireTime: long(expireTime) }));
  const looks = ConfigTools.getUnlockSkinId({ base: 1, list }, 102);
  // An expiry of 0 means none, so 10 stays. 11 and 12 are over, as the second of expiry itself no
  // longer counts, and 13 has one second left. Look 1 follows from realm 102 and look 3 from the
  // kungfu; look 2 would need realm 103.
  expect(looks.map(({ tplId }) => tplId)).toEqual([10, 13, 1, 3]);

  const gone = { tplId: 6, expireTime: long(now - 1) };
  Datas.updateAllData({ skin: { base: 1, headList: [{ tplId: 502 }], avatarFrameList: [gone] } });
  const usable = () => [
    ConfigTools.checkHeadLockStatus(501),
    ConfigTools.checkHeadLockStatus(502),
    ConfigTools.checkRectLockStatus(5),
    ConfigTools.checkRectLockStatus(6),
  ];
  // In realm 101 only the bought head 502 can be used. Frame 6 is owned, but its time has run out.
  expect(usable()).toEqual([false, true, false, false]);
  Datas.role.base.realmId = 103;
  // The new realm opens head 501 and frame 5, but does not bring back the expired frame.
  expect(usable()).toEqual([true, true, true, false]);
});

test('a role that never chose a head has the usual one', () => {
  registerData();
  const skin = { head: 0 };
  expect(ConfigTools.getHeadUrl(skin)).toBe(App.getResRoleHeadImage('apprentice'));
  // The call also writes the usual head into the object it was given, so a caller sees its
  // argument changed.
  expect(skin.head).toBe(501);
  // Without a skin the monster's head is used; the last argument asks for the picture with the
  // ending `_body`.
  expect(ConfigTools.getHeadUrl(null, 0, 9, true)).toBe(App.getResMonsterHead('monk_body'));
});

test('stages follow each other, with their landscapes', () => {
  // `stageId` is the last stage passed, and the current one follows it by `nextId`. With true the
  // landscape of the passed stage is asked for, with false that of the next.
  const look = () => [
    ConfigTools.getCurLevelConf()?.id,
    ConfigTools.getBgConf_Level(true).id,
    ConfigTools.getBgConf_Level(false).id,
  ];
  // Nothing has been passed yet, so even the landscape of the passed stage is that of the first.
  expect(look()).toEqual([1, 1, 1]);
  Datas.allData.stage.stageId = 1;
  expect(look()).toEqual([2, 1, 2]);
  Datas.allData.stage.stageId = 2;
  // After the last stage there is no current one, yet the landscape stays with the last.
  expect(look()).toEqual([undefined, 2, 2]);

  const trials = [undefined, 1, 2].map((tplId) => {
    Datas.updateAllData({ taoist: { tplId } });
    return ConfigTools.getBgConf_Nyg().id;
  });
  // The trials go the same way: the first at the beginning, then the one after the passed trial,
  // and at the end the last.
  expect(trials).toEqual([1, 2, 2]);
});

test('guild flags come with its level or are bought', () => {
  const flags = () => ConfigTools.getFactionUnlockFlag().map(({ id }) => id);
  // Without a guild the flag for level 1 is there already.
  expect(flags()).toEqual([1]);
  Datas.allData.gangdata.gang = { level: 5, flags: [{ tplId: 3 }] };
  // Level 5 reaches flag 2 exactly. Flag 3 does not depend on the level; it is there because the
  // guild's own list has it.
  expect(flags()).toEqual([1, 2, 3]);
});

test('some tasks are only done or not', () => {
  const record = (taskId: number, progress: number) => [
    ConfigTools.getTaskFinishNum({ taskId, progress: long(progress) }),
    ConfigTools.getTaskNeedNum(taskId),
  ];
  // A task of type 52 shows 0 of 1 until its whole need of 5 is reached, then 1 of 1. The other
  // one shows its real numbers, 4 of 5.
  expect([record(1, 4), record(1, 5), record(2, 4)]).toEqual([
    [0, 1],
    [1, 1],
    [4, 5],
  ]);
  // A task without a row gets a need so high that it does not pass for finished.
  expect(ConfigTools.getTaskNeedNum(9)).toBe(999999);
});

test('properties and skills as players read them', () => {
  expect(ConfigTools.getPropertyAddStr(1, 1500000)).toBe('攻击+150万');
  expect(ConfigTools.getPropertyAddStr(14, 5)).toBe('抗毒+5');
  // This property is kept in hundredths of a percent: 5 is 0.05%, and 1250 below is 12.50%. The
  // two before it are plain numbers, and large ones are shortened: 1500000 is 150万.
  expect(ConfigTools.getPropertyAddStr(15, 5)).toBe('增伤+0.05%');
  expect([14, 15].map((id) => ConfigTools.getPropertyAddStrJustNum(id, 1250))).toEqual(['+1250', '+12.50%']);

  const describe = (text: string) => ConfigTools.countKungfuDescFormula(text, { gfLv: 3, gfRk: undefined });
  // Each pair of braces is worked out by itself, also when the same formula comes twice: 3 * 10 +
  // 5 is 35. A value that is undefined counts as 0 instead of spoiling the text.
  expect(describe('伤害{gfLv*10+5}%，{gfLv*10+5}次，{gfRk}')).toBe('伤害35.00%，35.00次，0.00');
  // 2.125 is exact in binary and so a true half; it is rounded up, not to the even 2.12.
  expect(describe('{2.125}')).toBe('2.13');
  expect(describe('无')).toBe('无');
});

test('chance follows the weights, and the rest goes to an end of the list', () => {
  const list = [
    ['a', 30],
    ['b', '30'],
  ] as const;
  // With a fixed seed each run draws the same, so the comparison of shares cannot fail by chance.
  seedRandom(5);
  const drawn = { a: 0, b: 0 };
  const items = { a: 0, b: 0 };
  for (let i = 0; i < 5000; i++) {
    drawn[ConfigTools.getRandomAni(list)]++;
    items[ConfigTools.getRandomItem(list)[0]]++;
  }
  // The weights are parts of 100, also when written as text, so 40 are left over. `getRandomAni`
  // gives them to the first entry, 30 + 40 = 70; `getRandomItem` gives them to the last, which
  // leaves the first its 30. `closeTo` with one digit allows a difference of 0.05.
  expect([drawn.a / 5000, items.a / 5000]).toEqual([expect.closeTo(0.7, 1), expect.closeTo(0.3, 1)]);
  const dice = new Set(Array.from({ length: 200 }, () => ConfigTools.getRandomInt(0.5, 3.5)));
  // Only whole numbers within the bounds come out, and both ends, 1 and 3, are reached.
  expect([...dice].sort()).toEqual([1, 2, 3]);
});

test('the server clock takes seconds and milliseconds, and never runs back', () => {
  ServerTime.updateServerTime(new Date(2023, 5, 1).getTime() / 1000);
  expect(ServerTime.getServerTime()).toBe(new Date(2023, 5, 1).getTime() / 1000);
  // Too large for seconds, so it is read as milliseconds; the 600 over are rounded up to a full
  // second.
  ServerTime.updateServerTime(new Date(2025, 5, 1).getTime() + 600);
  expect(ServerTime.getServerTime()).toBe(new Date(2025, 5, 1).getTime() / 1000 + 1);

  ServerTime.updateServerTime(1000);
  time.advance(2500);
  // The server may set the time back to 1000. From there the hand clock adds 2.5 seconds, and
  // 1002.5 is rounded to 1003.
  expect(ServerTime.getServerTime()).toBe(1003);
  headless(new Date(2020, 0, 1).getTime());
  // The clock of the device now stands at 2020, before the last word of the server. The time falls
  // back to what the server said, 1000, and not below it.
  expect(ServerTime.getServerTime()).toBe(1000);
});

test('the server day begins with its reset', () => {
  const day = 86400;
  const reset = new Date(2024, 2, 31).getTime() / 1000;
  ServerTime.updatePointDate([{ id: 72001, lastrefresh: long(reset), nextrefresh: long(reset + day) }]);
  expect([ServerTime.getDayPassSec(), ServerTime.getDayRemainTime()]).toEqual([0, day]);
  // 31 March 2024 is a Sunday, which counts as 7 and not as the 0 of `Date.getDay`.
  expect([ServerTime.getDayOfWeek(), ServerTime.getDayOfMonth()]).toEqual([7, 31]);
  time.advance((day - 3725) * 1000);
  // 3725 seconds are left: one hour, two minutes and five seconds.
  expect(ServerTime.getDayRemainTimeHHmmss()).toBe('01:02:05');
  ServerTime.updatePointDate([{ id: 72002, lastrefresh: long(1), nextrefresh: long(reset + 9 * day) }]);
  // Point 72002 has times of its own; the server's day follows 72001 alone, so nothing moves.
  expect(ServerTime.getDayRemainTime()).toBe(3725);
});

test('an account change runs in its order, whatever fails', () => {
  const ran: string[] = [];
  onAccountChange('login', (userClose) => ran.push(`login ${userClose}`));
  onAccountChange('toasts', () => {
    ran.push('toasts');
    throw new Error('no toast');
  });
  onAccountChange('connection', () => ran.push('connection'));
  runAccountChange(true);
  // The order belongs to the names, not to the registration, where `login` came first. The error
  // in `toasts` stops neither of the others, and `userClose` is passed on.
  expect(ran).toEqual(['toasts', 'connection', 'login true']);
});
