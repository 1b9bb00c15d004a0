/*
 * Shop and activity rules are tested at one fixed moment: noon on the second day of the server,
 * with a player of level 30. Each test sets its tables, logs in with the purchases and records it
 * needs, and then asks `PayTools`, `ConfigPay` or `DatasActivity`. Answers depend on the login
 * state and the clock together, so a changed `noon` or `login` shifts the expected values of
 * several tests.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../app';
import type { PaymentRow } from '../config';
import { useTables } from '../config/testing';
import { headless } from '../engine/testing';
import { ConfigPay, Datas, DatasActivity, PayTools, setLoginData } from '.';

const long = LongTools.numberToLong;
const day = 86400;
/** Noon of the server's day, which begins at midnight. */
const noon = new Date(2026, 5, 3, 12).getTime() / 1000;

/**
 * The server opened at noon yesterday, which makes today its second day. `rest` is spread last and
 * can replace any part of this state.
 */
const login = (paymentInfo = {}, rest = {}) =>
  setLoginData({
    time: { timestamp: long(noon) },
    points: [{ id: 72001, lastrefresh: long(noon - day / 2), nextrefresh: long(noon + day / 2) }],
    startServer: long(noon - day),
    role: { base: { level: 30 }, mainTask: { taskId: 5 } },
    paymentInfo,
    ...rest,
  });

// The clock takes milliseconds. `void` keeps the hook from returning a value, as vitest runs a
// returned function as clean-up.
beforeEach(() => void headless(noon * 1000));

// With `unlockLogic` 1 any rule is enough, otherwise all must hold. The player meets one of [1,
// 30] and [4, 3], so the same pair is closed without it and open with it. A sum spent of exactly
// 599 meets 599, a rule of unknown kind keeps the product closed, and `unlockLogic` 1 without a
// list is open although 600 is not reached.
test('a product is on sale when its rules say so, all of them or any', () => {
  const products: [Partial<PaymentRow>, boolean][] = [
    [{ unlockLogic: 1, unlockpay: 600 }, true],
    [{ unlockpay: 600 }, false],
    [{ unlockpay: 599 }, true],
    [
      {
        unlock: [
          [1, 30],
          [4, 3],
        ],
      },
      false,
    ],
    [
      {
        unlock: [
          [1, 30],
          [4, 3],
        ],
        unlockLogic: 1,
      },
      true,
    ],
    [{ unlock: [[5, 2]], unlockLogic: 1, unlockpay: 9999 }, false],
    [{ unlock: [[99, 0]] }, false],
  ];
  useTables({ payment: products.map(([row], id) => ({ id: id + 1, ...row })) });
  login({ AllCost: 599 });
  expect(products.map((_, i) => PayTools.getIsPaymnetOpen(i + 1))).toEqual(products.map(([, isOpen]) => isOpen));
  // A product without a row is not on sale.
  expect(PayTools.getIsPaymnetOpen(77)).toBe(false);
});

test('purchases count within their period; without a limit nothing is sold out', () => {
  useTables({
    payment: [
      { id: 1, limit: 2, reset: 7 },
      { id: 2, reset: 1 },
      { id: 3, limit: 1, reset: 8 },
    ],
  });
  const three = [1, 2, 3].map((ProductId) => ({ ProductId, BuyCount: 2 }));
  login({ AllBuy: three, WeekReset: three });
  // Product 1 is counted in `WeekReset`, where 2 of 2 are bought. Product 3 has a limit of 1, but
  // the purchases listed here are not of its period. The method is handed to `map` bare, so it
  // must work without `this`.
  expect([1, 2, 3].map(PayTools.getIsPaymentLimitBuyNum)).toEqual([true, false, false]);
  // `AllBuy` still says 2, but does not count for a weekly limit.
  Datas.paymentInfo.WeekReset = [];
  expect(PayTools.getIsPaymentLimitBuyNum(1)).toBe(false);
});

// The pack has two places for awards of type 7. Choice 81 is of type 8 and is dropped, so 71 moves
// up to the first place.
test('what the player has chosen fills the places of a pack; what no longer fits leaves one open', () => {
  useTables({
    payment: [{ id: 1, diyAwards: [7, 2] }],
    DiyAwardsPool: [
      { id: 71, typeId: 7, award: [100, 5] },
      { id: 81, typeId: 8, award: [200, 5] },
    ],
  });
  login({ OptionalSelect: [{ ProductId: 1, select: [{ key: 81 }, { key: 71 }] }] });
  expect(PayTools.getPaymentSelectedItems(1)).toEqual([[100, 5]]);
  // With the flag an open place is filled with [-1, 1]; without it the list is just shorter. The
  // ids below mark it with -1 in any case.
  expect(PayTools.getPaymentSelectedItems(1, true)).toEqual([
    [100, 5],
    [-1, 1],
  ]);
  expect(PayTools.getPaymentSelectedIds(1)).toEqual([71, -1]);
});

// Costs are in hundredths: 650 is 6.5, without a trailing zero.
test('prices are written as short as they can be', () => {
  expect([600, 650, 99, 1].map((cost) => PayTools.getPayNumStr(cost))).toEqual(['¥6', '¥6.5', '¥0.99', '¥0.01']);
});

test('the gifts of the first recharge come day by day, or sooner to the strong', () => {
  useTables({
    payment: [
      { id: 1, type: 3, limit: 1 },
      { id: 2, type: 3, limit: 1 },
    ],
    FirstPay: [
      { id: 11, paymentId: 1, cond: [[1, 1]] },
      { id: 12, paymentId: 1, cond: [[1, 2]] },
      {
        id: 13,
        paymentId: 1,
        cond: [
          [1, 3],
          [2, 30],
        ],
      },
      { id: 21, paymentId: 2, cond: [[1, 1]] },
    ],
  });
  // 2 is received, 1 is ready to take, 0 is not yet to be had.
  const states = () => [11, 12, 13, 21].map(DatasActivity.getFirstPaySubAwardItemGetState);
  const AllBuy = [{ ProductId: 1, BuyCount: 1 }];
  login({ AllBuy }, { numberRecord: { firstPayTimes: [{ key: 1, val: noon }], firstPayRecIds: [11] } });
  // Gift 12 waits for the second day. Gift 13 would wait for the third, but its other condition is
  // met, and one is enough. Payment 1 is used up, so the next one on offer is 2.
  expect([states(), ConfigPay.getNowShouChongPayConf()?.id]).toEqual([[2, 0, 1, 0], 2]);
  // One minute before midnight is the day before.
  Datas.numRecord.firstPayTimes[0].val = noon - day / 2 - 60;
  // Little more than twelve hours have passed, yet it is the second day: calendar days count, not
  // spans of 24 hours.
  expect(states()).toEqual([2, 1, 1, 0]);
});

test('a fund pays what is reached, its deed the rest, and the next one opens behind it', () => {
  useTables({
    ActivityList: [{ id: 1 }, { id: 2 }],
    payment: [{ id: 9, limit: 1 }],
    BankList: [
      { id: 1, activityId: 1, paymentId: 9 },
      { id: 2, activityId: 2, paymentId: 9, preId: 1 },
    ],
    BankReward: [
      { id: 11, bankId: 1, valueType: 2, needValue: 20 },
      { id: 12, bankId: 1, valueType: 2, needValue: 30 },
    ],
  });
  // Gives [offered, something to take] for both funds. The arguments are the last rewards taken of
  // the free and of the paid row; level 30 reaches both 11 and 12.
  const stand = (isBought: boolean, lastBaseAwardId: number, lastSuperAwardId: number) => {
    const GetAwardInfo = [{ bankId: 1, lastBaseAwardId, lastSuperAwardId }];
    const AllBuy = isBought ? [{ ProductId: 9, BuyCount: 1 }] : [];
    login({ AllBuy }, { BankRecord: { GetAwardInfo } });
    return [1, 2].map((id) => {
      const bank = { id, activityId: id, paymentId: 9, preId: id - 1, desc: [], nameTitle: '' };
      return [DatasActivity.isBankOffered(bank), DatasActivity.getBankHasCanGet(bank)];
    });
  };
  expect(stand(false, 11, 0)).toEqual([
    [true, true],
    [false, false],
  ]);
  // The free row is finished and the paid one is not bought: the fund stays on offer with nothing
  // to take.
  expect(stand(false, 12, 0)).toEqual([
    [true, false],
    [false, false],
  ]);
  expect(stand(true, 12, 11)[0]).toEqual([true, true]);
  // Both rows are finished, so fund 1 goes and fund 2, which names it in `preId`, takes its place.
  expect(stand(true, 12, 12)).toEqual([
    [false, false],
    [true, false],
  ]);
});

// A stop day without a start day closes nothing. Hours include their start and exclude their end:
// at noon the row from noon is open, the row until noon is not. The date is a Wednesday and also
// the third of the month, so `dayParams` [3] fits either way. A `resetId` without a row keeps the
// activity closed.
test('activities open by day, level and hour, and only on their hosts', () => {
  const rows = [
    { startServerOpenDay: 3 },
    { stopServerOpenDay: 1 },
    { startServerOpenDay: 1, stopServerOpenDay: 7, showLevel: 30, limitLevel: -1 },
    { showLevel: 31 },
    { platform: 1 },
    { platform: 2 },
    { resetId: 1 },
    { resetId: 2 },
    { resetId: 3 },
    { resetId: 99 },
  ];
  useTables({
    ActivityList: rows.map((row, id) => ({ id: id + 1, ...row })),
    EventTime: [
      { id: 1, startTime: day / 2, stopTime: day },
      { id: 2, startTime: 60, stopTime: day / 2 },
      { id: 3, resetType: 2, dayParams: [3] },
    ],
  });
  login();
  const open = rows.map((_, i) => DatasActivity.isActivityBaseOpen(i + 1));
  expect(open).toEqual([false, true, true, false, false, false, true, false, true, false]);
  // Seven full days from the server's opening at noon yesterday: -1 + 7 = 6 days from now.
  expect(DatasActivity.getActivityEndTime(3)).toBe(noon + 6 * day);
});
