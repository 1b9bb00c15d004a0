/*
 * Plays the dialogs as a player meets them: panels are opened on a headless engine, time is moved
 * on by hand, a simulated finger taps, and the tests read what the views then show. Toasts come
 * first, then questions, the wait mask and the sources of an item, and last the panels and views
 * that list rewards, properties and fighters. The tests share the clock, the tables, the player
 * and the panel manager, so these are set up before every test, and panels, toasts and spies are
 * cleared away after it.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { offer, toast } from '../../app';
import { Config } from '../../config';
import { useRealTables, useTables } from '../../config/testing';
import { DataGuide, Datas, runAccountChange, ServerTime, setLoginData } from '../../data';
import { clock, log } from '../../engine';
import { headless } from '../../engine/testing';
import { markup, type RichText, root } from '../../kit';
import { finger } from '../../kit/testing';
import { PlatformCommon } from '../../platform';
import { type PanelKey, PanelManager, PanelNames } from '../../ui';
import { UI_ComFightRstWinBase } from '../../ui/views/Common';
import { play, say, useScreens } from '../testing';
import {
  ComTipsCtrl,
  PanelAlert,
  PanelInfo,
  PanelItemAndEquipGet,
  PanelItemFrom,
  PanelLoading,
  PanelRolePropertyInfo,
  PanelTipJiaoZI,
  registerDialogs,
} from '.';

/**
 * Replaced before every test; helpers read it when they run, so they get the current one.
 */
let time: ReturnType<typeof headless>;
// Once for the file, as the tests open dialogs through the panel manager, which has to know them.
registerDialogs();

beforeEach(async () => {
  time = headless();
  useRealTables();
  await useScreens();
  setLoginData({ role: { base: { id: 7, level: 30 } } });
  vi.spyOn(log, 'error').mockImplementation(() => {});
});
// The account change also forgets the ticked "don't ask again" boxes. Without the reset of
// `preTipContent`, a toast could be swallowed because the test before had ended with the same
// words.
afterEach(() => {
  runAccountChange(false);
  PanelManager.disposeAllPanel();
  ComTipsCtrl.preTipContent = undefined;
  vi.restoreAllMocks();
  time.restore();
});

/** What a text shows: letters, and the addresses of pictures. */
const shown = (text: RichText) => {
  // `runs` goes by the index of the letter; a letter whose run has an inlay stands for a picture
  // and is given as its address.
  const { letters, runs } = text._setting;
  return letters.map((letter, i) => runs?.[i].inlay?.url ?? letter).join('');
};
const toasts = () => ComTipsCtrl.curUseList.map(({ tf }) => shown(tf));

describe('a toast', () => {
  // The repeat after 600 ms is dropped, the one after 1000 ms is shown. That one comes just 400 ms
  // after the dropped repeat, so a dropped toast does not start the wait again. Other words in
  // between lift the ban at once.
  test('comes once when the same is said again at once', () => {
    ComTipsCtrl.show('炉冷');
    time.advance(600);
    ComTipsCtrl.show('炉冷');
    expect(toasts()).toEqual(['炉冷']);
    time.advance(400);
    ComTipsCtrl.show('炉冷');
    ComTipsCtrl.show('炭尽');
    ComTipsCtrl.show('炉冷');
    expect(toasts()).toEqual(['炉冷', '炉冷', '炭尽', '炉冷']);
  });

  test('covers no title of the dialog on top', () => {
    PanelInfo.show().setData(Config.Data.LangInfo.intorWul);
    time.advance(1000);
    const { body } = PanelInfo.instance()!.panel;
    // Shifts the window until its title lies at 30% of the height, the very place where a toast
    // otherwise appears.
    body.y += root.height * 0.3 - body.tfTitle.toGlobal({ x: 0, y: 0 }).y;
    ComTipsCtrl.show('炉冷');
    const [{ y }] = ComTipsCtrl.curUseList;
    // The toast has to give way downwards, by more than 60.
    expect(y).toBeGreaterThan(root.height * 0.3 + 60);
  });

  test('lies above all screens, lets touches through, and its view serves again', () => {
    const below = PanelInfo.show();
    below.setData(Config.Data.LangInfo.intorWul);
    time.advance(1000);
    for (const text of ['甲', '乙']) ComTipsCtrl.show(text);
    const [first, second] = ComTipsCtrl.curUseList;
    time.advance(500);
    // The later one covers the earlier.
    for (const { parent, x, y } of [first, second])
      expect([parent, x, y]).toEqual([root.tipLayer, root.width / 2, root.height * 0.3]);
    expect(root.tipLayer.children).toEqual([first, second]);
    // The toast lies under the finger, yet the tap reaches the background of the panel and closes
    // it.
    finger.tap(first.x, first.y);
    expect(below.onStage).toBe(false);
    // Long enough for both toasts to end and leave the stage.
    time.advance(5000);
    expect([toasts(), second.parent]).toEqual([[], null]);
    ComTipsCtrl.show('丙');
    // The view of the second toast is taken up again. While it is in use, the next toast needs
    // another one, and that is not the first.
    expect(ComTipsCtrl.curUseList).toEqual([second]);
    ComTipsCtrl.show('丁');
    expect(ComTipsCtrl.curUseList[1]).not.toBe(first);
    ComTipsCtrl.stopAndDestroyAll();
    expect([first.isDisposed, second.isDisposed, root.tipLayer.childCount]).toEqual([true, true, 0]);
  });

  test('shows what players write letter by letter, and pictures of the game as pictures', () => {
    // Names that look like placeholders, picture tags, variables or escapes. They must come out
    // unchanged, also as an argument: the `{b}` put in for `{a}` is not filled in turn.
    const names = ['{b}', '[img]x[/img]', "<img src='x'/>", '{a=1}', '\\[color=red]'];
    for (const name of names) {
      ComTipsCtrl.showFormat('{a}胜{b}', name, '[color=red]铁');
      toast(name);
    }
    // The same kind of tag becomes a picture once it is wrapped in `markup`, which tells the
    // game's own text from that of players.
    ComTipsCtrl.showFormat('得{a}', markup('[img]ui://Common/imgCoin[/img]'));
    expect(toasts()).toEqual([...names.flatMap((name) => [`${name}胜[color=red]铁`, name]), '得ui://Common/imgCoin']);
  });

  test('tells why the server refuses', () => {
    // The first code has a text in the tables; the second has none and is shown as a number.
    for (const code of [501, 77777]) ComTipsCtrl.showErrCode(code);
    expect(toasts()).toEqual(['道具不足', '错误:77777']);
  });
});

describe('a question', () => {
  // In order: title, content with a placeholder, yes and no.
  const texts = ['熔毁', '{a}化作铁水', '熔', '不'];
  const answers = () => ({ yes: vi.fn(), no: vi.fn() });
  const body = () => PanelAlert.instance()!.panel.body;
  const tap = (name: 'btnYes' | 'btnNo' | 'btnClose') => {
    // A question that has just appeared calls for a fresh decision, so a second passes before the
    // tap.
    time.advance(1000);
    finger.tapOn(body()[name]);
  };
  const tapBeside = () => {
    time.advance(1000);
    // A point near the corner, outside the window.
    finger.tap(20, 20);
  };
  // A closed question may still have an instance, so being on stage is what counts.
  const isOpen = () => !!PanelAlert.instance()?.onStage;

  test('runs the answer and closes', () => {
    // Calls expected of yes and no. The close button counts as a no, since these questions were
    // not asked through `choose`.
    for (const [button, counts] of [
      ['btnYes', [1, 0]],
      ['btnNo', [0, 1]],
      ['btnClose', [0, 1]],
    ] as const) {
      const { yes, no } = answers();
      PanelAlert.showWithContentsArgs(texts, ['{b}[img]x[/img]'], yes, no);
      expect(shown(body().tfContent)).toBe('{b}[img]x[/img]化作铁水');
      tap(button);
      expect([yes.mock.calls.length, no.mock.calls.length, isOpen()]).toEqual([...counts, false]);
    }
    // Filling in the argument must leave the caller's array as it was, for the texts may come from
    // the shared tables.
    expect(texts[1]).toBe('{a}化作铁水');
  });

  test('with one button closes by a tap beside it, unless it must be answered', () => {
    const { yes, no } = answers();
    PanelAlert.showMsg('炉已开', yes);
    expect(body().c_buttonNum_is_1).toBe(true);
    tapBeside();
    // The fourth text is trimmed before it is compared, so a dash between spaces also means one
    // button and no way out beside it.
    PanelAlert.showWithContents(['提示', '请重新登录', '好', ' - '], yes, no);
    expect(body().c_buttonNum_is_1).toBe(true);
    tapBeside();
    expect([yes.mock.calls.length, no.mock.calls.length, isOpen()]).toEqual([0, 0, true]);
    // Replaces the question still open, whose callbacks are never run; the single no counted below
    // belongs to this one.
    PanelAlert.showWithContents(['提示', '离开？', '好'], yes, no);
    tapBeside();
    expect([no.mock.calls.length, isOpen()]).toEqual([1, false]);
  });

  test('may bring the next one, which stays', () => {
    const { yes, no } = answers();
    // The callback of the first question puts new answers into the same panel. `answer` notices
    // that they have been exchanged and does not hide it.
    PanelAlert.showMsg('一', () => PanelAlert.showMsg('二', yes, no), no);
    tap('btnYes');
    expect([isOpen(), shown(body().tfContent)]).toEqual([true, '二']);
    tap('btnYes');
    expect([yes.mock.calls.length, isOpen()]).toEqual([1, false]);
  });

  test('goes unanswered with the screen that has asked it, but not one of the game itself', () => {
    const { yes, no } = answers();
    const asker = () => PanelInfo.show().setData(Config.Data.LangInfo.intorWul);
    asker();
    // The second question is asked from the callback of the first, and must still belong to the
    // screen below, not to the question before it.
    PanelAlert.showMsg('一', () => PanelAlert.showMsg('二', yes, no), no);
    tap('btnYes');
    PanelInfo.dispose();
    expect([isOpen(), yes.mock.calls.length, no.mock.calls.length]).toEqual([false, 0, 0]);
    asker();
    // `setData` called directly records no asker, so the end of the screen does not concern this
    // question.
    PanelAlert.show().setData(['提示', '网络中断', '重试'], yes);
    time.advance(1000);
    PanelInfo.dispose();
    expect(isOpen()).toBe(true);
  });

  test('is asked anew when a yes comes to something else than what was read', () => {
    const { yes, no } = answers();
    let price: number | undefined = 600;
    // The arguments are a function, so a yes reads the price again: 720 no longer matches the 600
    // that was read, and the question returns with the new text. With no price there is nothing
    // left to ask, and it closes without calling either answer.
    const ask = () => PanelAlert.showWithKeyContentsArgs('price', texts, () => (price ? [price] : undefined), yes, no);
    ask();
    price = 720;
    tap('btnYes');
    expect([yes.mock.calls.length, isOpen(), shown(body().tfContent)]).toEqual([0, true, '720化作铁水']);
    tap('btnYes');
    expect([yes.mock.calls.length, isOpen()]).toEqual([1, false]);
    ask();
    price = undefined;
    tap('btnYes');
    expect([yes.mock.calls.length, no.mock.calls.length, isOpen()]).toEqual([1, 0, false]);
    // The day has ended, but its resets have not been told yet.
    price = 600;
    ask();
    // Puts the end of the day at this moment. The words are the same, but texts from a function
    // are not relied on while the day changes, so the yes closes the question unheard.
    ServerTime.dayEndTm = ServerTime.getServerTime();
    tap('btnYes');
    expect([yes.mock.calls.length, isOpen()]).toEqual([1, false]);
    ServerTime.dayEndTm = 0;
  });

  test('of yesterday is closed by a yes, even with the same words', () => {
    const { yes } = answers();
    PanelAlert.showWithContents(texts, yes);
    // A whole day in milliseconds. The texts are a fixed array, so the date alone makes the
    // question outdated.
    time.advance(86_400_000);
    tap('btnYes');
    expect([yes.mock.calls.length, isOpen()]).toEqual([0, false]);
  });

  test('is not asked again once its box was ticked, until the account changes', () => {
    const { yes, no } = answers();
    const ask = () => PanelAlert.showWithKeyContentsArgs('sell', texts, ['刀'], yes, no);
    ask();
    // The height with the box, to compare with a question that has none.
    const keyed = body().height;
    time.advance(1000);
    finger.tapOn(body().btnNoAlert);
    tap('btnNo');
    ask();
    // The box counts even though the answer was no: the second `ask` opens nothing and runs yes
    // directly, hence one call of each.
    expect([yes.mock.calls.length, no.mock.calls.length, isOpen()]).toEqual([1, 1, false]);
    PanelAlert.showWithContents(texts);
    expect([body().c_hasNoAlert_is_no, body().btnNoAlert.selected, body().height < keyed]).toEqual([true, false, true]);
    tap('btnYes');
    expect(PanelAlert.noAlertMap).toEqual({ sell: true });
    // Each class of question keeps its own map, so a key ticked in one does not silence the other.
    expect(PanelTipJiaoZI.noAlertMap).toEqual({});
    runAccountChange(false);
    ask();
    expect(isOpen()).toBe(true);
  });
});

describe('the wait mask', () => {
  const text = () => PanelLoading.instance()!.panel.tfContent.text;

  test('counts in its text, and stops at the end', () => {
    // Counts down from 10 by whole seconds. The first placeholder is replaced, the second stays as
    // it is.
    PanelLoading.show('重连({a}){a}').startTickTm(clock.ticks(), 10, 0);
    expect(text()).toBe('重连(10){a}');
    time.advance(1001);
    expect(text()).toBe('重连(9){a}');
    // New words while the count runs: it goes on from the same start. After 16 seconds 10 - 16
    // would be below zero, but the value stops at the end, 0.
    PanelLoading.show('再等{a}秒');
    time.advance(15_000);
    expect(text()).toBe('再等0秒');
    PanelLoading.hide();
    expect(PanelLoading.instance()).toBeNull();
  });

  test('keeps taps from the game, or lets them through', () => {
    const below = PanelInfo.show();
    below.setData(Config.Data.LangInfo.intorWul);
    // The order matters: when taps pass through, the panel below is closed. So it is still on
    // stage exactly when the mask is touchable.
    for (const touchable of [true, false]) {
      PanelLoading.show('', touchable);
      time.advance(1000);
      finger.tap(20, 20);
      expect(below.onStage).toBe(touchable);
    }
  });

  test('of an order ends with a refusal, and stays after the reply', async () => {
    await play();
    // Not awaited, as the reply is given by the next line. An error yields no answer, and the mask
    // goes.
    PanelLoading.order('requestPayment', 1, 'mine');
    await say({ error: 848 });
    expect(PanelLoading.instance()).toBeNull();
    // A granted order returns its answer and leaves the mask up for the payment that follows.
    const order = PanelLoading.order('requestPayment', 1, 'mine');
    await say({ requestPayment: { gameOrderId: '5' } });
    expect([await order, !!PanelLoading.instance()]).toEqual([{ gameOrderId: '5' }, true]);
  });
});

describe('lacking an item', () => {
  const pill = 4020030;
  // Records both the keys of opened screens and the data handed to them. It is shared by the tests
  // of this block and therefore cleared before each.
  const opened = vi.fn();
  // Titles of the listed ways, or `undefined` when the panel is not there.
  const ways = () =>
    PanelItemFrom.instance()
      ?.panel.body.list.rows()
      .map(({ tfTitle }) => tfTitle.text);
  const tapWay = (index: number) => {
    const { body } = PanelItemFrom.instance()!.panel;
    time.advance(1000);
    finger.tapOn(body.list.childAt(index)!);
  };
  /** Screens of other features answer with their key and data. */
  function pretendScreens(...keys: PanelKey[]) {
    // Taken before the spies replace them, so keys that are not pretended still reach the real
    // manager.
    const { open, knows } = PanelManager;
    vi.spyOn(PanelManager, 'knows').mockImplementation((key) => keys.includes(key) || knows(key));
    vi.spyOn(PanelManager, 'open').mockImplementation((key, then) => {
      if (!keys.includes(key)) return open(key, then);
      opened(key);
      then?.({ setShowItemId: opened } as never);
    });
  }
  beforeEach(() => opened.mockClear());

  test('leads from the toast to the ways, and from there to the thing itself', () => {
    pretendScreens(PanelNames.PanelBuyItem);
    // Whatever has a condition counts as locked, so the expected ways can be worked out from the
    // table alone.
    vi.spyOn(DataGuide, 'getLimitInfo').mockImplementation((conditions) => (conditions.length ? '未到' : ''));
    ComTipsCtrl.showItemLess(pill);
    time.advance(1000);
    expect(toasts()).toEqual(['培元丹不足']);
    const open = Config.getItem(pill)!
      .from.map((id) => Config.getItemFrom(id)!)
      .filter(({ limit }) => !limit.length);
    expect(ways()).toEqual(open.map(({ fromTitle }) => fromTitle));
    const shop = open.findIndex(({ action }) => action[0] === 2);
    tapWay(shop);
    // First the key of the screen, then the argument of the action, which the way passes to
    // `setShowItemId`.
    expect(opened.mock.calls).toEqual([[PanelNames.PanelBuyItem], [open[shop].action[1]]]);
    expect(PanelItemFrom.instance()?.onStage).toBe(true);
  });

  test('is only told, without sources, where no screen may open', () => {
    const pack = vi.fn();
    const strict = vi.fn(() => true);
    offer('shop', { offerMissing: pack });
    offer('guide', { isStrict: strict });
    ComTipsCtrl.showItemLess(pill);
    // Under a strict guide there is the toast and the offer of the shop, but no panel with ways.
    expect([toasts().length, pack.mock.calls.length, PanelItemFrom.instance()]).toEqual([1, 1, null]);
    strict.mockReturnValue(false);
    vi.spyOn(PanelManager, 'getPanel').mockImplementation((key) => (key === 'PanelFightMain' ? ({} as never) : null));
    ComTipsCtrl.showItemLess(4020010);
    // With the fight panel present, neither count rises, though the guide is no longer strict.
    expect([toasts().length, pack.mock.calls.length]).toEqual([1, 1]);
  });

  test('does not lead to payments on a host that must not show them', () => {
    const panel = PanelItemFrom.show();
    panel.setItemId(Config.Data.ConstItemId.YuanBao);
    expect(ways()).toContain('掌柜的货架');
    // `needHidePayEntry` is a getter, so the spy goes on its `get`. The ways are filtered in
    // `update`, which has to run again for the change to show.
    vi.spyOn(PlatformCommon, 'needHidePayEntry', 'get').mockReturnValue(true);
    panel.update();
    expect(ways()).not.toContain('掌柜的货架');
  });

  test('asks who has no guild to join one first', () => {
    pretendScreens(PanelNames.PanelGangShop);
    // Tables cut down to one item with one way, whose action [3, 2] means the guild shop.
    useTables({
      Item: [{ id: 1, name: '铁', from: [1] }],
      ItemFrom: [{ id: 1, fromTitle: '帮会宝库', action: [3, 2] }],
      Lang: { txtItemLess: '{a}不足', gangNeedJoin: '先入帮会' },
    });
    ComTipsCtrl.showItemLess(1);
    tapWay(0);
    // Nothing was opened and the list is still there, which the second tap relies on.
    expect([toasts().at(-1), opened.mock.calls.length]).toEqual(['先入帮会', 0]);
    Datas.updateAllData({ gangdata: { gang: { id: 1 } } } as never);
    tapWay(0);
    expect([opened.mock.calls, PanelItemFrom.instance()]).toEqual([[[PanelNames.PanelGangShop]], null]);
  });
});

test('rewards of one item are one tile, and those without a count none', () => {
  // Counts come as 64-bit numbers in two halves; without a count the field stays undefined, as in
  // a message that leaves it out.
  const item = (tplId: number, count?: number) => ({ tplId, count: count && { low: count, high: 0, unsigned: false } });
  const panel = PanelItemAndEquipGet.show();
  const chip = 4071011;
  panel.setDataByRewardDTOList([
    { items: [item(4020030, 2), item(4020010)] },
    { equips: [{}] },
    { items: [item(chip, 1), item(4020030, 3)], equips: [{}, {}] },
  ] as never);
  // 2 and 3 of the same item add up to 5 in its first place, and the item without a count is gone.
  // The equipment of all rewards is joined: none, one and two make 3.
  expect(panel.itemList).toEqual([
    [4020030, 5],
    [chip, 1],
  ]);
  expect([panel.hasKungfu, panel.panel.body.listEquip.numItems]).toEqual([true, 3]);
  panel.setItemDataIdNum([[4020030, 1]]);
  // The flag is worked out anew from the replaced list, which has no chip.
  expect(panel.hasKungfu).toBe(false);
});

test('a window grows with what it holds, as long as it can be seen whole with its sign', () => {
  const panel = PanelItemAndEquipGet.show();
  const { body } = panel.panel;
  time.advance(500);
  const heightWith = (tiles: number) => {
    panel.setItemDataIdNum(Array.from({ length: tiles }, () => [4020030, 1]));
    return body.height;
  };
  expect(heightWith(12)).toBeGreaterThan(heightWith(3));
  // Far more tiles than fit. The highest child of the window must still not reach above the top of
  // the screen.
  heightWith(60);
  expect(Math.min(...body.children.map((child) => child.toGlobal({ x: 0, y: 0 }).y))).toBeGreaterThanOrEqual(0);
  // More rows follow: one is cut in half.
  expect(body.list.rows().some(({ y, height }) => Math.abs(y + height / 2 - body.list.height) < 1)).toBe(true);
});

test('properties add up to numbers and shares; unknown ones stay empty', () => {
  const warned = vi.spyOn(log, 'warn').mockImplementation(() => {});
  const panel = PanelRolePropertyInfo.show();
  // biome-ignore format: a table
  panel.setData([[14, 1234.6], [15, 1234.6], [20, 50], [1, 2_500_000], [999, 1]]);
  const rows = panel.panel.body.list.rows();
  // Values are rounded first: 1234.6 becomes 1235, shown plainly for property 14 but as hundredths
  // of a percent for 15, so 12.35%. The unknown id 999 leaves its value empty and causes the one
  // warning.
  expect(rows.map(({ tfValue }) => tfValue.text)).toEqual(['+1235', '+12.35%', '+0.50%', '+250万', '']);
  expect(warned).toHaveBeenCalledOnce();
});

test('two fighters stand side by side, the spoils below them only if there are any', () => {
  const { component, tfNameLeft, tfNameRight, g_reward, listReward } = UI_ComFightRstWinBase.createInstance();
  const foe = Config.Data.Monster[0];
  const [left, right] = [
    { name: '{a=1}', skin: {}, level: 5 },
    { name: foe.name, monsterId: foe.id },
  ];
  // One fighter is given by name, skin and level, the other by the id of a monster. The name in
  // braces must appear as written.
  component.setData(left, right, [{ tplId: 4020030, count: { low: 2, high: 0, unsigned: false } }]);
  expect([tfNameLeft.text, tfNameRight.text]).toEqual(['{a=1}', foe.name]);
  expect([g_reward.visible, listReward.numItems]).toEqual([true, 1]);
  // Sides exchanged and no spoils passed: the reward group of the same view has to disappear
  // again.
  component.setData(right, left);
  expect(g_reward.visible).toBe(false);
});
