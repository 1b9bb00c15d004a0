/*
 * Plays the meridians screens from end to end without a server: a made-up player state goes in, a
 * finger taps, and the tests look at the request sent, the answer fed back through say, and then
 * the state and the widgets. The usual order is login, open a screen, advance the clock by hand,
 * tap, answer. beforeEach replaces the clock and both request logs, so the last entry of a log
 * belongs to the running test. Scores are plain numbers in the helpers and become Long values on
 * the way in.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataLocalDay, Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import type { ZhenQiDTO } from '../../proto';
import { openPanel, shownPanel } from '../../ui';
import { play, say } from '../../widgets/testing';
import { PanelMeridiansNew } from './PanelMeridiansNew';
import { PanelMeridiansProperty } from './PanelMeridiansProperty';
import { PanelMeridiansQiHai } from './PanelMeridiansQiHai';
import { duMai, pointAt, pointsToImprove, renMai } from './trueQi';

const long = LongTools.numberToLong;
/**
 * stateWith gives the player 20 of this item.
 */
const pill = 4020230;

let time: HandClock;
let requests: string[];
let sent: object[];

beforeEach(async () => {
  ({ time, requests, sent } = await play('meridians', 'main', 'item'));
});

/** True qi for a position of the first channel. */
const qi = (index: number, at: number, score: number, rest: ZhenQiDTO = {}): ZhenQiDTO => ({
  index,
  configId: pointAt(renMai, at)!.itemId,
  quality: 1,
  reamId: 1010,
  score: long(score),
  mainAttrList: { propType: 'P_Attack', addValue: long(score) },
  ...rest,
});
/**
 * Spread into qi as its rest argument. The position is what makes true qi count as inlaid; without
 * it the position is undefined and the piece is merely stored.
 */
const inPlace = (at: number) => ({ position: at, pulseId: renMai });

/**
 * Serves both as the state at login and as the body of a loginGetData answer, so a test can swap
 * the whole state in the middle. Realm 1070 is too low for the second channel, which the test of
 * marked points relies on.
 */
const stateWith = (zhenQiList: ZhenQiDTO[], level = 2) => ({
  role: { base: { id: 7, level: 30, realmId: 1070 } },
  allinfo: { items: [{ tplId: pill, count: long(20) }], zhenQiList, meridiansInfo: { level, exp: 5 } },
});
const login = (zhenQiList: ZhenQiDTO[]) => setLoginData(stateWith(zhenQiList));
/**
 * Call login first, since the screen draws from the state that login sets. Time stands still
 * unless a test moves it, hence the advance before the body is handed out.
 */
function open() {
  PanelMeridiansNew.show();
  time.advance(1200);
  return PanelMeridiansNew.instance()!.panel.body;
}

// Point 1 holds 50, so 60 is offered as +10 and 40 as -10. Number 3 belongs to point 2 and is left
// out, as is number 1, which already lies there.
test('for one point all that could lie there is offered, the best first, until one is put there', async () => {
  login([qi(1, 1, 50, inPlace(1)), qi(2, 1, 40), qi(3, 2, 10), qi(4, 1, 60)]);
  openPanel('PanelMeridiansZhenQi', (picker) => picker.setParameter(renMai, 1));
  time.advance(400);
  const { list } = shownPanel('PanelMeridiansZhenQi')!.panel.body;
  expect(list.rows().map(({ tfPowChangeValue }) => tfPowChangeValue.text)).toEqual(['+10', '-10']);
  finger.tapOn(list.rows()[0].btnSelect);
  expect(sent.at(-1)).toEqual({ indexId: 4 });
  // The answer alone closes the picker; the tap has only sent the request.
  await say({ meridiansPutZhenQi: { zhenQiList: [qi(4, 1, 60, inPlace(1))] } });
  expect(shownPanel('PanelMeridiansZhenQi')).toBeUndefined();
});

// Point 1 holds 50 against a stored 40 and stays unmarked, point 2 is empty so that 10 beats
// nothing, and point 3 holds 50 against 51. That gives [2, 3].
test('a point is marked when something better could lie there; a closed channel never is', () => {
  login([qi(1, 1, 50, inPlace(1)), qi(2, 1, 40), qi(3, 2, 10), qi(4, 3, 50, inPlace(3)), qi(5, 3, 51)]);
  expect(pointsToImprove(renMai)).toEqual([2, 3]);
  // Pushed by hand because qi looks up its configId in the first channel only. The same piece
  // yields nothing while the channel is closed and [4] once it is open.
  Datas.allData.zhenQiList.push({ index: 6, configId: pointAt(duMai, 4)!.itemId, score: long(9) });
  expect(pointsToImprove(duMai)).toEqual([]);
  // Exactly the unlock level is enough, as isOpen compares with >=.
  Datas.role.base.realmId = Config.getMeridiansPulse(duMai)!.unlockLevel;
  expect(pointsToImprove(duMai)).toEqual([4]);
});

// Point 1 is taken, so point 2 is chosen. Nothing lies there, which makes the gains the full
// scores, +30 and +10.
test('the first empty point is chosen; a tap puts true qi there, and the better it was the higher it stood', async () => {
  login([qi(1, 1, 50, inPlace(1)), qi(2, 2, 10), qi(3, 2, 30)]);
  const body = open();
  expect(body.tfName.text).toBe('曲骨真气');
  expect(body.list.rows().map(({ tfPowChangeValue }) => tfPowChangeValue.text)).toEqual(['+30', '+10']);
  finger.tapOn(body.list.rows()[0].btnSelect);
  expect([requests.at(-1), sent.at(-1)]).toEqual(['MeridiansPutZhenQi', expect.objectContaining({ indexId: 3 })]);
  await say({ meridiansPutZhenQi: { zhenQiList: [qi(3, 2, 30, inPlace(2))] } });
  // The answer names only number 3. It takes the place of the old record with that index, so the
  // order of the list and the other two records stay as they were.
  expect(Datas.allData.zhenQiList.map(({ position = 0 }) => position)).toEqual([1, 0, 2]);
  expect(body.ComTab.comIcon2.c_empty.page).toBe('no');
  // The piece now in the point heads the list without a difference, and the other is measured
  // against it: 10 - 30 = -20.
  expect(body.list.rows().map(({ tfPowChangeValue }) => tfPowChangeValue.text)).toEqual(['', '-20']);

  // The line was down, and comes back with another state.
  await say({ loginGetData: stateWith([qi(1, 1, 50), qi(3, 2, 30, inPlace(2))], 4) });
  // Point 1 is empty in the new state, yet the choice stays on point 2, where only number 3 is
  // left to list.
  expect([body.tfJieJi.text, body.tfName.text, body.list.numItems]).toEqual(['丹田四重', '曲骨真气', 1]);
  expect(body.ComTab.comIcon1.c_empty.page).toBe('yes');
});

// A second draw tapped before the first is answered sends nothing, so the last request still asks
// for ten.
test('ten draws count ten and keep what the rules have kept; leaving in their middle leaves no dead button', async () => {
  login([]);
  const body = open();
  body.c_tab_to_get();
  const before = DataLocalDay.data.countLianQi;
  finger.tapOn(body.btnGetTen);
  finger.tapOn(body.btnGetOne);
  expect([requests.at(-1), sent.at(-1)]).toEqual(['MeridiansCondensateGas', expect.objectContaining({ num: 10 })]);
  // Seven pieces carry the indices 1 to 7 and the last three carry 0. Those with 0 do not enter
  // the player's list, so ten are counted but seven kept. The positions run from 1 to 9 and begin
  // again at 1.
  const drawn = Array.from({ length: 10 }, (_, i) => qi(i < 7 ? i + 1 : 0, 1 + (i % 9), 10));
  await say({ meridiansCondensateGas: { zhenQiList: drawn, exp: 9 } });
  expect([DataLocalDay.data.countLianQi - before, Datas.allData.zhenQiList.length]).toEqual([10, 7]);
  expect(Datas.allData.meridiansInfo).toMatchObject({ level: 2, exp: 9 });
  // Turning to another tab and back interrupts the showing of the ten; the next tap must still
  // reach the server.
  body.c_tab_to_renMai();
  body.c_tab_to_get();
  finger.tapOn(body.btnGetOne);
  await say({ meridiansCondensateGas: { zhenQiList: [qi(8, 1, 10)], level: 2 } });
  // An answer may leave out exp. With the level unchanged the old 9 stays; the answer with level 3
  // further down sets it to 0, because a new level starts empty.
  expect(Datas.allData.meridiansInfo).toMatchObject({ level: 2, exp: 9 });
  time.advance(10_000);
  expect([body.c_draw.page, body.c_ten.page]).toEqual(['yes', 'no']);
  await say({ meridiansCondensateGas: { level: 3 } });
  expect(Datas.allData.meridiansInfo).toMatchObject({ level: 3, exp: 0 });
});

// Number 2 is locked from the start and heads the list. Number 3 gets its lock in the middle of
// the choosing, so neither may turn up in the request.
test('refining takes what boxes and fingers choose, never what is locked, and ends also without its effect', async () => {
  const locked = qi(2, 1, 8, { quality: 2, isLock: true });
  const stored = [qi(1, 1, 9), locked, qi(3, 1, 7, { quality: 3 }), qi(4, 2, 5), qi(5, 3, 5)];
  login(stored);
  PanelMeridiansQiHai.show();
  time.advance(400);
  const { body } = PanelMeridiansQiHai.instance()!.panel;
  await say({ meridiansZhenQi: { zhenQiList: stored } });
  expect(body.list.rows()[0].btnLock.selected).toBe(true);
  finger.tapOn(body.btnNumberInfo);
  finger.tapOn(body.list.rows()[4].btnSelect);
  // An answer that comes late.
  await say({ meridiansZhenQi: { zhenQiList: stored } });
  // Here zhenQiList is a single record and not an array, unlike in the other answers.
  await say({ meridiansZhenQiLock: { zhenQiList: { ...stored[2], isLock: true } } });
  finger.tapOn(body.btnGat);
  expect([requests.at(-1), sent.at(-1)]).toEqual([
    'MeridiansZhenQiDecompose',
    expect.objectContaining({ indexId: [1, 4] }),
  ]);
  // The player owns no number 99; an unknown index must do no harm to the rest. Level 3 comes
  // without exp, so exp falls to 0.
  await say({ meridiansZhenQiDecompose: { indexId: [1, 4, 99], level: 3 } });
  const asked = requests.length;
  // Until the refining has run its course a tap on the list sends nothing. The list answers to
  // fingers again after the clock has moved on, even if no animation ever reports its end.
  finger.tapOn(body.list.rows()[4].btnLock);
  expect(requests.length).toBe(asked);
  time.advance(10_000);
  expect(Datas.allData.zhenQiList.map(({ index }) => index)).toEqual([2, 3, 5]);
  expect(Datas.allData.meridiansInfo).toMatchObject({ level: 3, exp: 0 });
  expect(body.list.touchable).toBe(true);
  finger.tapOn(body.btnCancel);
  expect([body.c_exp.page, body.list.numItems]).toEqual(['no', 3]);
  // A draw whose answer comes late.
  await say({ meridiansCondensateGas: { zhenQiList: [qi(6, 1, 5)] } });
  expect(body.list.numItems).toBe(4);
});

// 120 + 80 = 200, while the 500 of the third piece lies in no point and is left out. The 150 reads
// as 1.50%, so percentages come in hundredths, and a property that nothing adds to still has its
// line.
test('totals count only what lies in points', () => {
  const extra = { attrList: [{ propType: 'P_AttackPercent' as const, addValue: long(150), quality: 1 }] };
  login([qi(1, 1, 120, inPlace(1)), qi(2, 2, 80, { ...inPlace(2), ...extra }), qi(3, 3, 500)]);
  openPanel('PanelMeridiansProperty', (totals) => totals.updateView_mine());
  time.advance(400);
  const { listPropertyBase } = PanelMeridiansProperty.instance()!.panel.body;
  const texts = Object.fromEntries(listPropertyBase.rows().map(({ tfName, tfValue }) => [tfName.text, tfValue.text]));
  expect(texts).toMatchObject({ 攻击: '200', 攻击加成: '1.50%', 防御: '0.00' });
  expect(shownPanel('PanelMeridiansProperty')).toBeTruthy();
});
