/*
 * Plays the hunt's screens with a clock moved by hand and server messages fed in by say(). login()
 * sets the time, the boss and what the player has done today; open() lets a second pass before a
 * panel's body is read. The tests then compare texts and controller pages, or the requests and
 * toasts collected since beforeEach. Opening hours of 20 to 21 and a full courage of 10 are fixed
 * there, and the expected numbers follow from them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { setLoginData } from '../../../data';
import type { HandClock } from '../../../engine/testing';
import { finger } from '../../../kit/testing';
import type { GamerGangBossInfo, GangBossDTO } from '../../../proto';
import { PanelManager, shownPanel } from '../../../ui';
import { PanelAlert } from '../../../widgets/dialogs';
import { play, say } from '../../../widgets/testing';
import { PanelGangAward } from './PanelGangAward';
import { PanelGangFight } from './PanelGangFight';
import { PanelGangFightInspire } from './PanelGangFightInspire';

const long = LongTools.numberToLong;
const hour = 3600;
/**
 * Local midnight of a fixed day, in seconds, as Date counts milliseconds.
 */
const midnight = new Date(2026, 5, 3).getTime() / 1000;

let time: HandClock;
let requests: string[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, toasts } = await play('guild'));
  Object.assign(Config.Data.ConstServer, {
    gangChallengeOpenDayTime: [20 * hour, 21 * hour],
    gangChallengeOverlay: 10,
  });
});
afterEach(() => {
  PanelManager.disposeAllPanel();
  // This map belongs to the class and outlives the disposed panels, so it is emptied to keep one
  // test from affecting the next.
  PanelAlert.noAlertMap = {};
  vi.restoreAllMocks();
  time.restore();
});

/** At so many hours after midnight. */
function login(at: number, boss: GangBossDTO = {}, bossInfo: GamerGangBossInfo = {}) {
  const now = midnight + at * hour;
  setLoginData({
    time: { timestamp: long(now) },
    points: [{ id: 72001, lastrefresh: long(midnight), nextrefresh: long(midnight + 24 * hour) }],
    role: { base: { id: 7, name: '我', level: 20, realmId: 1010 } },
    allinfo: { gangdata: { gang: { id: long(1), level: 1 }, role: { id: 7 }, info: { bossInfo }, boss } },
  });
  // Lets a test set expiry times relative to the moment of login.
  return now;
}

const open = <Body>({ panel }: { panel: { body: Body } }) => {
  time.advance(1000);
  return panel.body;
};

test('courage fades; a fight without all of it is asked about', async () => {
  const now = login(20.5);
  // 12 drums are more than the limit, so the screen shows 10; the short expiry lets them fade
  // within the test.
  await say({ notifyGangBossInspire: { inspire: 12, inspireExpiredTime: long(now + 3) } });
  const { btnFight, tfProperty, tfOverlay, tfTimeRemaining, tfTime2 } = open(PanelGangFight.show());
  expect([tfProperty.text, tfTimeRemaining.text, tfTime2.text]).toEqual(['10', '00:00:03', '00:30:00']);
  time.advance(4000);
  expect([tfOverlay.text, tfTimeRemaining.text]).toEqual(['0/10', '00:00:00']);
  finger.tapOn(btnFight);
  time.advance(1000);
  // With courage at 0 of 10 the tap has only opened the question; the request follows the yes.
  expect(requests).not.toContain('GangBossChallenge');
  finger.tapOn(shownPanel('PanelAlert')!.panel.body.btnYes);
  expect(requests.at(-1)).toBe('GangBossChallenge');
});

test('with all courage the fight begins at once; who has used up his day is told so', () => {
  const now = login(20.5);
  // The first login only yields the time that this expiry is counted from.
  login(20.5, { inspire: 10, inspireExpiredTime: long(now + hour) }, { cgBossCount: 1, inspireBoss: 3 });
  const { btnFight, btnInspire, tfNumber } = open(PanelGangFight.show());
  // One blow of two is left, while three drums use up the day's three.
  expect([tfNumber.text, btnFight.c_hint.page, btnInspire.c_hint.page]).toEqual(['1', 'yes', 'no']);
  finger.tapOn(btnInspire);
  finger.tapOn(btnFight);
  // The drum ends in a toast and sends nothing; the fight, at 10 of 10, is sent without a
  // question.
  expect([requests, toasts]).toEqual([['GangBossChallenge'], [Config.Data.Lang.gangInspireCountLess]]);
});

test('after its hours the hunt counts down to those of the next day', () => {
  login(22);
  const { c_inActivityTm, tfTime2 } = open(PanelGangFight.show());
  // Two hours to midnight and twenty more to the opening make 22 hours.
  expect([c_inActivityTm.page, tfTime2.text]).toEqual(['no', '22:00:00']);
});

test('at midnight all may drum and strike again, also in front of the open screen', async () => {
  login(20.5, {}, { cgBossCount: 2, inspireBoss: 3 });
  const { tfNumber, tfGuwuCount, btnFight } = open(PanelGangFight.show());
  expect([tfNumber.text, tfGuwuCount.text, btnFight.c_hint.page]).toEqual(['0', '0', 'no']);
  // The list of drummers is opened over the fight screen, so both are there when the day changes.
  await say({ gangBossInspireList: { records: [{ name: '甲', inspireTime: long(midnight + 20 * hour) }] } });
  const { list } = open(PanelGangFightInspire.show());
  expect(list.numItems).toBe(1);
  const tomorrow = { id: 72001, lastrefresh: long(midnight + 24 * hour), nextrefresh: long(midnight + 48 * hour) };
  // The new refresh times of this point stand for the change of day; the clock itself is not moved
  // to midnight. The fight screen gets its 2 blows and 3 drums back without being reopened, and
  // the open list asks for its records again.
  await say({ notifyPointUpdate: { points: [tomorrow] } });
  expect([tfNumber.text, tfGuwuCount.text, btnFight.c_hint.page]).toEqual(['2', '3', 'yes']);
  expect(requests).toContain('GangBossInspireList');
  await say({ gangBossInspireList: {} });
  expect(list.numItems).toBe(0);
});

test('awards that are taken come last; those of the guild count what it has taken from the beast', async () => {
  // Awards at 100, 200 and 300 damage. The boss has lost 250 and the first award is taken, so 200
  // can be fetched and comes first, 300 is still short, and 100 goes to the end.
  Config.Data.GuildChallengeAccuRewards = [1, 2, 3].map((id) => ({ id, level: 1, damage: id * 100, awards: [] }));
  const hp = Config.getMonster(Config.Data.GuildChallengeBoss[0].bossID)!.hp;
  login(20.5, { gangLevel: 1, bossHp: long(hp - 250) }, { gangReward: 1, selfReward: 3, selfDamage: long(1e7) });
  const { list, btnTotalAward, btnPersonAward, c_tab } = open(PanelGangAward.show());
  const rows = () => list.rows().map(({ c_State, tfHarm }) => [c_State.page, tfHarm.text]);
  expect(rows()).toEqual([
    ['yes', '200/200'],
    ['no', '250/300'],
    ['get', '100/100'],
  ]);
  expect([btnTotalAward.c_hint.page, btnPersonAward.c_hint.page]).toEqual(['yes', 'yes']);
  finger.tapOn(list.rows()[0].btnGet);
  expect(requests.at(-1)).toBe('GangBossChallengeReward');
  await say({ gangBossChallengeReward: { GangReward: 2 } });
  // With the second award taken too, the unreached third moves to the top and the hint on the
  // guild's tab goes out.
  expect([rows()[0], btnTotalAward.c_hint.page]).toEqual([['no', '250/300'], 'no']);
  // Zero is not sent.
  await say({ notifyGangBossHp: {} });
  // Missing health reads as 0, so the whole of it counts as damage, and the progress stops at
  // 300/300.
  expect(rows()[0]).toEqual(['yes', '300/300']);
  c_tab.page = '2';
  expect(list.numItems).toBe(Config.Data.GuildChallengeTarget.length);
  finger.tapOn(list.rows()[0].btnGet);
  expect(requests.at(-1)).toBe('GangBossSelfDamageReward');
});
