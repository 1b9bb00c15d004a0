/*
 * Checks the two screens that show rewards: the popup the player closes himself, and the one that
 * goes away by itself. Rewards are handed over as the server would send them, and the clock is
 * moved by hand to see when items turn, when a countdown ends and what stays. The popup is one
 * instance that is hidden and shown again, so several tests look for remains of an earlier
 * showing.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { calls, LongTools } from '../../app';
import { runAccountChange } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import type { ItemDTO } from '../../proto';
import { type BasePanel, PanelEvents, PanelManager, PanelNames } from '../../ui';
import { play } from '../../widgets/testing';
import { PanelItemGet } from './PanelItemGet';
import { PanelItemGetAutoClose } from './PanelItemGetAutoClose';

const [coins, charcoal, page] = [4010010, 4020010, 4071011];
/**
 * Without `count` the field stays undefined, as when the server leaves it out; `tplId2` names what
 * the item turns into, with a fixed count of 7.
 */
const item = (tplId: number, count?: number, tplId2?: number): ItemDTO => ({
  tplId,
  count: count === undefined ? undefined : LongTools.numberToLong(count),
  ...(tplId2 && { tplId2, count2: LongTools.numberToLong(7) }),
});

let time: HandClock;

beforeEach(async () => {
  ({ time } = await play('item'));
});

const shown = () => PanelItemGet.instance()!.itemList.map(({ id, num }) => [id, num]);

test('equal items are summed up where the first one stands, unless they were drawn one by one', () => {
  const rewards = [{ items: [item(coins, 5), item(charcoal, 2)] }, {}, { items: [item(coins, 3), item(page)] }];
  const panel = PanelItemGet.show();
  panel.setDataByRewardDTOList(rewards);
  // 5 and 3 coins make 8 in the first place. The page came without a count and is left out, and
  // the empty reward adds nothing.
  expect(shown()).toEqual([
    [coins, 8],
    [charcoal, 2],
  ]);
  panel.hide();
  // The 0 asks for no countdown, and `false` keeps equal items apart, so coins appear twice.
  PanelItemGet.show().setDataByRewardDTOList(rewards, 0, false);
  expect(shown().map(([id]) => id)).toEqual([coins, charcoal, coins]);
  panel.hide();
  PanelItemGet.show().setDataByRewardDTOList([{}]);
  expect(panel.panel.body.c_hasItem.page).toBe('no');
});

test('what comes while the popup is open joins what the player has not taken yet', () => {
  const panel = PanelItemGet.show();
  const { body } = panel.panel;
  panel.setDataByItemDTOList([item(page, 1, charcoal), item(coins, 10)]);
  panel.setTxt('功绩 +{a}', 3);
  time.advance(15_000);
  // Coins grow from 10 by 15 and 20 to 45. The two plain pages add up to 2 in a row of their own,
  // since the first page turns into charcoal and must not be mixed with them. The 2 seconds asked
  // for here do not close a popup that was opened without a countdown.
  for (const count of [15, 20]) PanelItemGet.show().setDataByItemDTOList([item(coins, count), item(page, 1)], 2);
  panel.setTxt('功绩 +{a}', 5);
  PanelItemGet.show().setDataByRewardDTOList([{}]);
  expect([shown(), body.tfTxt.text, body.c_hasItem.page]).toEqual([
    [
      [page, 1],
      [coins, 45],
      [page, 2],
    ],
    '功绩 +3　功绩 +5',
    'yes',
  ]);
  // What has turned into something else stays that, and who reads is given his time.
  time.advance(15_000);
  expect([body.list.rows()[0].tfName.text, panel.onStage]).toEqual(['木炭', true]);

  // While the cache is on, new items wait even if the popup is open: it keeps its 3 rows. They
  // come up after `stopCache`, without the old items or the old text.
  PanelItemGet.startCache();
  PanelItemGet.show().setDataByItemDTOList([item(charcoal, 4)]);
  expect([panel.onStage, shown().length]).toEqual([true, 3]);
  panel.hide();
  PanelItemGet.stopCache();
  expect([shown(), body.c_hasTxt.page]).toEqual([[[charcoal, 4]], 'no']);
});

test('an item that turns into another shows both, and a reused row only its own', () => {
  const panel = PanelItemGet.show();
  const row = () => panel.panel.body.list.childAt(0)!;
  panel.setDataByItemDTOList([item(page, 1, charcoal)]);
  const first = row().tfName.text;
  time.advance(15_000);
  expect([first, row().tfName.text]).toEqual(['铁匠三式残章', '木炭']);
  panel.hide();
  // Closed before the page has turned. The row is then used for coins, and a change left over from
  // the page would rename them within the 15 seconds.
  PanelItemGet.show().setDataByItemDTOList([item(page, 1, charcoal)]);
  panel.hide();
  PanelItemGet.show().setDataByItemDTOList([item(coins, 1)]);
  time.advance(15_000);
  expect(row().tfName.text).toBe('银两');
});

test('it counts down only when asked to, and a tap on an item leaves it open', () => {
  const closed = vi.fn();
  PanelEvents.onPanelClose(PanelNames.PanelItemGet, closed);
  const panel = PanelItemGet.show();
  panel.setDataByItemDTOList([item(coins, 1)]);
  time.advance(60_000);
  finger.tapOn(panel.panel.body.list.childAt(0)!);
  expect(panel.onStage).toBe(true);
  panel.hide();
  // The `hide` above has already reported a close; without this the count below would be 2.
  closed.mockClear();
  PanelItemGet.show().setDataByItemDTOList([item(coins, 1)], 2);
  // After 1.5 of 2 seconds the text still says 1; 0.6 more pass the end.
  time.advance(1500);
  expect([panel.panel.body.tfAutoCloseTm.text, panel.onStage]).toEqual(['1 息后自行收起', true]);
  time.advance(600);
  expect([panel.onStage, closed.mock.calls.length]).toEqual([false, 1]);
});

test('what comes while a guide leads is shown at its end, but never to another account', () => {
  const give = (id: number) => PanelItemGet.show().setDataByItemDTOList([item(id, 1)]);
  PanelItemGet.startCache();
  give(coins);
  give(charcoal);
  // The popup exists and collects, but is not on stage until `stopCache`.
  expect(PanelItemGet.instance()!.onStage).toBe(false);
  PanelItemGet.stopCache();
  expect(shown()).toEqual([
    [coins, 1],
    [charcoal, 1],
  ]);
  PanelItemGet.hide();
  PanelItemGet.startCache();
  give(page);
  // The account change runs what was registered for it, which forgets the waiting page, so
  // `stopCache` finds nothing to show.
  runAccountChange(true);
  PanelItemGet.stopCache();
  expect(PanelItemGet.instance()).toBeNull();
});

test('rewards by the way are summed up, and wait for the end of a battle', () => {
  const isShown = () => !!PanelItemGetAutoClose.instance()?.onStage;
  const battle = { panelKey: PanelNames.PanelFightMain, onStage: true } as unknown as BasePanel;
  PanelManager.panelList = [battle];
  for (const count of [5, 3]) calls.item?.showPassingRewards([{ items: [item(coins, count)] }]);
  expect(isShown()).toBe(false);
  PanelManager.panelList = [];
  // The list is emptied before the close is told, so that whoever hears of it finds no battle on
  // stage. Both rewards then come as one row, 5 and 3 making 8.
  PanelEvents.emitPanelClose(PanelNames.PanelFightMain);
  const { list } = PanelItemGetAutoClose.instance()!.panel.body;
  expect([isShown(), list.data]).toEqual([true, [[coins, 8]]]);

  time.advance(2500);
  // Comes 2.5 seconds after the first showing and gives the screen new time: it is still there 2.5
  // seconds later, with the old coins too, and gone after one more.
  calls.item?.showPassingRewards([{ items: [item(charcoal, 1)] }]);
  time.advance(2500);
  const both = [
    [coins, 8],
    [charcoal, 1],
  ];
  expect([isShown(), list.data]).toEqual([true, both]);
  time.advance(1000);
  expect(isShown()).toBe(false);
});
