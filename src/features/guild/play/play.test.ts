/*
 * Plays the guild's shop, secret shop and task screens with simulated taps and server messages,
 * and checks what their rows and pages show. Before each test play() hands out the clock and the
 * lists of requests, sent messages and toasts, and login() fills the data with a default player. A
 * test that needs other guild or task data logs in again before it shows its panel. Taps end up in
 * requests and sent, answers arrive through say(), and time is advanced by hand before rows are
 * read or tapped.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { LongTools } from '../../../app';
import { Config, type ShopItemsRow } from '../../../config';
import { Datas, setLoginData } from '../../../data';
import type { HandClock } from '../../../engine/testing';
import { finger } from '../../../kit/testing';
import type { GangData, TaskDTO } from '../../../proto';
import { play, say } from '../../../widgets/testing';
import { PanelGangNotJoin } from './PanelGangNotJoin';
import { PanelGangSecretShop } from './PanelGangSecretShop';
import { PanelGangShop } from './PanelGangShop';
import { PanelGangTask } from './PanelGangTask';
import { ShopListRender } from './ShopListRender';

const long = LongTools.numberToLong;
/**
 * In seconds, like the ages that are later subtracted from it.
 */
const now = 1_800_000_000;
const me = 7;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

/**
 * What is passed is spread last, so a given field replaces the default one whole, while the
 * others, such as guild level 2, stay. Tasks are keyed by group; the keys come back as strings and
 * are made numbers again.
 */
const login = (gangdata: GangData = {}, tasks: Record<number, TaskDTO[]> = {}) =>
  setLoginData({
    time: { timestamp: long(now) },
    role: { base: { id: me, name: '我', level: 20, realmId: 1040 } },
    allinfo: {
      gangdata: { gang: { id: long(1), level: 2 }, role: { id: me }, ...gangdata },
      taskLists: Object.entries(tasks).map(([group, tasks]) => ({ group: Number(group), tasks })),
    },
  });

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('guild', 'shop', 'item'));
  login();
});

describe('the shop', () => {
  test('says what is missing: of all conditions, or of any', () => {
    const { getUnlockLimitStr } = ShopListRender;
    // The player has level 20 and realm 1040, so the first condition is met and the second is not.
    // With 'or', one met condition is enough for an empty text.
    const [low, high] = [
      [1, 20],
      [2, 1070],
    ];
    expect(getUnlockLimitStr([low, high], 'and')).toBe('需易筋境');
    expect(getUnlockLimitStr([low, high], 'or')).toBe('');
    expect(getUnlockLimitStr([[8, 3], high], 'or')).toBe('需帮会3级\n或需易筋境');
    expect(getUnlockLimitStr([[8, 3], high], 'and')).toBe('需帮会3级\n且需易筋境');
    // These three conditions add no text even under 'and', and an empty list asks for nothing even
    // under 'or'.
    expect(
      getUnlockLimitStr(
        [
          [7, 999],
          [55, 1],
          [6, 3],
        ],
        'and',
      ) + getUnlockLimitStr([], 'or'),
    ).toBe('');
    // The current main task counts as reached for a condition on itself; from 1003 to 1005 two are
    // still to be done.
    Datas.role.mainTask = { taskId: 1003 };
    expect([1003, 1005].map((task) => getUnlockLimitStr([[3, task]], 'and'))).toEqual(['', '还需完成2件主线']);
  });

  test('gives what is free at once, asks how many of the rest, and is sold out at its limit', async () => {
    // The rest is spread last, so a test can override the defaults: limit 3 and no unlock rule.
    const goods = (id: number, rest: Partial<ShopItemsRow>) =>
      ({ ...Config.getShopItems(100030020)!, id, type: 3, limitNum: 3, unlockRule: [], ...rest }) as ShopItemsRow;
    // Other rows of type 3 are dropped, so the three rows read below are exactly these goods.
    Config.Data.ShopItems = [
      goods(1, { payType: 0, price: [] }),
      goods(2, {}),
      goods(3, { unlockRule: [[8, 3]] }),
      ...Config.Data.ShopItems.filter(({ type }) => type !== 3),
    ];
    // Three of item 2 are bought already, which is its whole limit.
    Datas.setShopInfo([{ key: 2, val: 3 }]);
    const { body } = PanelGangShop.show().panel;
    time.advance(400);
    const [free, soldOut, locked] = body.list.rows();
    expect([free.btnBuy.c_free.page, soldOut.c_empty.page, locked.c_lock.page]).toEqual(['yes', 'yes', 'yes']);
    // The two taps together give one toast and no request.
    for (const row of [locked, soldOut]) finger.tapOn(row);
    expect([requests, toasts.length]).toEqual([[], 1]);
    finger.tapOn(free.btnBuy);
    expect(sent).toMatchObject([{ tplId: 1, count: 1 }]);
    await say({ shopBuy: { logs: [{ key: 1, val: 1 }], tplId: 1, count: 1 } });
    // The text counts what is left: a limit of 3 less 1 bought.
    expect(free.tfLimitNum.text).toBe('限购 2/3');
  });
});

describe('the secret shop', () => {
  const open = (gangdata: GangData) => {
    login(gangdata);
    const { body } = PanelGangSecretShop.show().panel;
    time.advance(400);
    return body;
  };
  const record = (id: number, bamount: number) => ({ id, name: `${id}`, bamount });

  test('a member haggles once, and buys once at the price that all have made', async () => {
    const body = open({ day: { shopPrice: 900 }, records: [] });
    expect([body.c_state.page, body.c_priceState.page]).toEqual(['no', 'no']);
    finger.tapOn(body.btnDisPrice);
    // The notice carries the new price and the member's own record; the answer carries the amount
    // he haggled off.
    await say({
      notifyGangShopBargain: { shopPrice: 850, record: record(me, 50) },
      gangShopBargain: { bargainAmount: 50 },
    });
    expect([body.c_state.page, body.c_priceState.page, body.comSrcPrice.title.text]).toEqual(['yes', 'yes', '九零零']);
    // Another member takes off 1750, so 850 becomes -900. The digits show the size of the price,
    // and the sign is a page of its own.
    await say({ notifyGangShopBargain: { shopPrice: -900, record: record(8, 1750) } });
    expect([body.comNowPrice.title.text, body.comNowPrice.c_minus.page, body.btnBuy.c_hint.page]).toEqual([
      '九零零',
      'yes',
      'yes',
    ]);
    expect(body.c_priceState.page).toBe('yes');
    await say({ gangShopBuy: { items: [{ tplId: 4020010, count: long(5) }] } });
    // The member's own record is in the second row, because 50 sorts below 1750.
    expect([body.c_state.page, body.listDisRecord.rows()[1].c_buyed.page]).toEqual(['buyed', 'yes']);
  });

  test('the best talkers come first, and the keeper grumbles more and more', async () => {
    const [fair, low] = Config.Data.ConstClient.gangShopPriceState;
    // Records 2 and 3 tie at 30 and keep the order in which they came.
    const body = open({ day: { shopPrice: fair }, records: [record(1, 10), record(2, 30), record(3, 30)] });
    const names = () => body.listDisRecord.rows().map(({ tfName }) => tfName.text);
    expect(names()).toEqual(['2', '3', '1']);
    const mood = async (shopPrice: number) => {
      await say({ gangDayReset: { day: { shopPrice } } });
      return body.comDialogue.c_hint.page;
    };
    // Both limits are inclusive: the mood changes one below fair and again one below low, not at
    // the limits themselves.
    expect([await mood(fair), await mood(fair - 1), await mood(low), await mood(low - 1)]).toEqual([
      '1',
      '2',
      '2',
      '3',
    ]);
  });

  test('who has not come yet was last seen some time ago', async () => {
    // One age for each page, close to its limits: under a minute, under an hour, under a day,
    // under two days, and two days exactly.
    const ages = [59, 60 * 59, 3600 * 23, 3600 * 47, 3600 * 48];
    PanelGangSecretShop.show();
    // This message opens the list of absent members. The name looks like markup and has to appear
    // letter by letter.
    await say({ gangUnBargainRoles: { roles: ages.map((age) => ({ name: '[b]', lastQuitTime: long(now - age) })) } });
    time.advance(400);
    const { list } = PanelGangNotJoin.instance()!.panel.body;
    const rows = list.rows();
    expect(rows.map(({ c_state }) => c_state.page)).toEqual(['OnLine', 'min', '1day', '3day', '4day']);
    expect([rows[1].tfTame0.text, rows[2].tfTame1.text, rows[0].tfName.text]).toEqual(['59', '23', '[b]']);
  });
});

describe('the work of the day', () => {
  const task = (taskId: number, progress: number, drawed = false) => ({ taskId, progress: long(progress), drawed });

  test('what can be claimed comes first, and stays where it is until it is claimed', async () => {
    // Tasks 3001 and 3003 can be claimed and 3002 has been. The server sends nothing for 3004 to
    // 3006, yet they have rows.
    login({}, { 3: [task(3001, 50), task(3002, 3, true), task(3003, 20)] });
    const { listDayTask } = PanelGangTask.show().panel.body;
    time.advance(400);
    const order = () => listDayTask.rows().map(({ data }) => data);
    expect(order()).toEqual([3001, 3003, 3004, 3005, 3006, 3002]);
    await say({ notifyTask: { tasks: [{ type: 'T_Gang', task: task(3006, 1) }] } });
    // Task 3006 is complete now but keeps its place, so rows do not jump while the panel is open.
    expect(order().indexOf(3006)).toBe(4);
    finger.tapOn(listDayTask.rows()[0].btnGet);
    // A tap on one row claims every complete task of the group, 3006 included.
    expect(sent).toMatchObject([{ group: 3, taskIds: [3001, 3003, 3006] }]);
    await say({ groupTaskCommit: { group: 3, taskIds: [3001, 3003, 3006] } });
    // The claim sorts the list anew: unfinished tasks first, then the claimed ones by id.
    expect(order()).toEqual([3004, 3005, 3001, 3002, 3003, 3006]);
    const last = () => listDayTask.rows().at(-1)!.c_state.page;
    expect(last()).toBe('turnAfter');
    // A new day begins.
    await say({ notifyResetGroupTask: { groupTask: { group: 3 } } });
    expect(last()).toBe('no');
  });

  test('one tap takes all boxes that are full; the others tell what they hold', () => {
    login({ day: { activeCoin: 330 } }, { 4: [task(4001, 330, true), task(4002, 330), task(4003, 330)] });
    const { listActivityTask, barActivity, tfDayActivity } = PanelGangTask.show().panel.body;
    time.advance(400);
    expect([barActivity.value, barActivity.max, tfDayActivity.text]).toEqual([3, 5, '330']);
    // The fifth box is not full, so a tap on it asks the server for nothing.
    finger.tapOn(listActivityTask.rows()[4]);
    expect(requests).toEqual([]);
    time.advance(400);
    finger.tapOn(listActivityTask.rows()[2]);
    // The second tap comes before any answer and must not send the claim again; the match below
    // also checks the length of the list.
    finger.tapOn(listActivityTask.rows()[2]);
    expect(sent).toMatchObject([{ group: 4, taskIds: [4002, 4003] }]);
  });
});
