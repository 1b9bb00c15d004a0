/*
 * Records kept on the device are tested with a clock moved by hand: a lasting one and a daily one
 * for each role, and settings shared by all roles. Clearing the stores drops what is in memory, so
 * that the next read comes from storage. Changes to the daily record are written and told after a
 * delay, which is why the tests advance the clock before they look.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { offer } from '../app';
import { useTables } from '../config/testing';
import { storage } from '../engine';
import { type HandClock, headless } from '../engine/testing';
import { DataLocal, DataLocalDay, DataLocalGlobal, setLoginData } from '.';

let time: HandClock;
const login = (id: number) => setLoginData({ role: { base: { id } } });
/** As after a start of the game. */
const forget = () => {
  DataLocal.clear();
  DataLocalDay.clear();
};

// The clock starts ten seconds before midnight; tests that stay within the day must advance it by
// less.
beforeEach(() => {
  forget();
  time = headless(new Date(2024, 5, 3, 23, 59, 50).getTime());
  useTables({});
  login(1);
});

test('counters begin anew at midnight, marks stay', () => {
  DataLocal.data.needRechargeQuery = true;
  DataLocal.save();
  DataLocalDay.data.countDuanZao += 2;
  DataLocalDay.data.shouChongAlerted = true;
  // One millisecond before midnight: late enough for the delayed write, too early for the new day.
  time.advance(9999);
  forget();
  expect(DataLocalDay.data).toMatchObject({ countDuanZao: 2, countLinMo: 0, shouChongAlerted: true });
  time.advance(1);
  expect(DataLocalDay.data).toMatchObject({ countDuanZao: 0, shouChongAlerted: false });
  expect(DataLocal.data.needRechargeQuery).toBe(true);
});

test('each count that is reached is told once they rest, and the record is written once', () => {
  const told = vi.fn();
  offer('shop', { countOfDay: told });
  const written = vi.spyOn(storage, 'set');
  DataLocalDay.data.countDuanZao++;
  DataLocalDay.data.countDuanZao++;
  DataLocalDay.data.shouChongAlerted = true;
  // The counter already stands at 0, so nothing is told of it.
  DataLocalDay.data.countCuZhi = 0;
  DataLocalDay.data.countLinMo++;
  DataLocalDay.data.countLiangGong++;
  expect(told).not.toHaveBeenCalled();
  time.advance(10);
  // Steps in between are told too, 1 and then 2 for the counter raised twice. The calls do not
  // follow the order of the changes: 14 comes before 16, which was raised first.
  expect(told.mock.calls).toEqual([
    [14, 1],
    [16, 1],
    [16, 2],
    [18, 1],
  ]);
  time.advance(1500);
  expect(written).toHaveBeenCalledTimes(1);
});

test('roles keep their own records, also when one leaves in the midst of a change', () => {
  DataLocal.data.newFriendIds.push(5);
  DataLocal.save();
  DataLocalDay.data.countLinMo = 3;
  // The change above is not yet due for writing; it must still land in the record of role 1.
  login(2);
  expect([DataLocal.data.newFriendIds, DataLocalDay.data.countLinMo]).toEqual([[], 0]);
  time.advance(3000);
  login(1);
  expect([DataLocal.data.newFriendIds, DataLocalDay.data.countLinMo]).toEqual([[5], 3]);
});

test('an unreadable record starts anew', () => {
  // Without this the record in memory would answer, and the broken text would not be read.
  forget();
  storage.set('gameSetting_1', '{"newFriendIds":[');
  expect(DataLocal.data.newFriendIds).toEqual([]);
});

test('sound is on until it is switched off', () => {
  expect([DataLocalGlobal.bgm, DataLocalGlobal.fightSpeedUpRedPoint]).toEqual([true, false]);
  DataLocalGlobal.bgm = false;
  expect([DataLocalGlobal.bgm, storage.get('dlg_bgm')]).toEqual([false, '0']);
  // The text 'true' does not count as on.
  storage.set('dlg_sound', 'true');
  expect(DataLocalGlobal.sound).toBe(false);
});
