/*
 * Tests the activity bar on a real main panel with a clock moved by hand. Each test registers its
 * own entries, calls `updateBar` and taps the groups, then reads names, hints and times from the
 * rows. The setup logs in a role at a fixed noon and starts with both groups folded.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { ServerTime, setLoginData } from '../../data';
import { log } from '../../engine';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { madePanel, openPanel } from '../../ui';
import { activityEntries, activityEntry, barButtons } from '../../widgets/event/activityEntry';
import { play } from '../../widgets/testing';
import { foldBar, updateBar } from './bar';

const long = LongTools.numberToLong;
/**
 * Noon leaves half a day on either side, so the refresh times below span exactly one day.
 */
const noon = new Date(2026, 5, 3, 12).getTime() / 1000;
const [race, festival, blessing, blessingToo, bank] = [10060, 30020, 30030, 30040, 30060];

let time: HandClock;

beforeEach(async () => {
  ({ time } = await play('activity', 'main'));
  const day = 86400;
  setLoginData({
    time: { timestamp: long(noon) },
    points: [{ id: 72001, lastrefresh: long(noon - day / 2), nextrefresh: long(noon + day / 2) }],
    startServer: long(noon - 3600),
    role: { base: { id: 7, level: 20, realmId: 1010 } },
  });
  // Both registries outlive a test; emptied, they hold just what the test itself registers.
  activityEntries.clear();
  barButtons.clear();
  openPanel('PanelMain');
  time.advance(1000);
  foldBar();
});

const bar = () => madePanel('PanelMain')!.panel.comActivityEnter;
const names = () =>
  bar()
    .listActivityEnter.rows()
    .map(({ tfName }) => tfName.text);
const open = () => {};

test('a group shows what is open in its order, one place for one name, and folds the other', () => {
  const opened: number[] = [];
  for (const id of [blessing, blessingToo, festival, race]) activityEntry(id, { open: () => opened.push(id) });
  // Only the second entry of the shared name waits, yet the hint must reach both the row and the
  // group button.
  activityEntries.get(blessingToo)!.isWaiting = () => true;
  activityEntry(bank, { open, isShown: () => false });
  activityEntry(10030, { open });
  updateBar();
  const { btnHuoDong, btnFuLi, listActivityEnter } = bar();
  // Folded, the list is empty, but the hint on the group button is already there.
  expect([names(), btnHuoDong.c_hint.page, btnFuLi.c_hint.page]).toEqual([[], 'yes', 'no']);
  finger.tapOn(btnHuoDong);
  expect(names()).toEqual(['开服冲榜', '开服庆典', '福缘']);
  expect(listActivityEnter.rows().map(({ name, c_hint }) => [name, c_hint.page])).toEqual([
    ['hdChongBang', 'no'],
    ['hdKaiFu', 'no'],
    ['hdCaiYuan', 'yes'],
  ]);
  // Two entries stand behind this row; the tap opens the first one alone.
  finger.tapOn(listActivityEnter.rows()[2]);
  expect(opened).toEqual([blessing]);
  finger.tapOn(btnFuLi);
  expect(names()).toEqual(['七夜灯会']);
  finger.tapOn(btnFuLi);
  expect(names()).toEqual([]);
});

test('the end of an event changes the bar by itself', () => {
  const now = ServerTime.getServerTime;
  // 90000 seconds is more than a day (86400), so the row shows no time yet.
  let end = now() + 90_000;
  activityEntry(festival, { open, end: () => end, isShown: () => end > now() });
  updateBar();
  finger.tapOn(bar().btnHuoDong);
  const left = () => {
    const [row] = bar().listActivityEnter.rows();
    return row?.tfLessTm.visible ? row.tfLessTm.text : '';
  };
  expect([names(), left()]).toEqual([['开服庆典'], '']);
  // 3605 seconds less the 5 that pass leave about an hour. The next 3602 run past the end, and the
  // bar's own ticker has to empty the list without another `updateBar`.
  end = now() + 3605;
  updateBar();
  time.advance(5000);
  expect(left()).toMatch(/^01:00:0[01]$/);
  time.advance(3_602_000);
  expect([names(), bar().btnHuoDong.visible]).toEqual([[], false]);
});

test('an entry that fails costs one line in the log, and not the bar', () => {
  const error = vi.spyOn(log, 'error').mockImplementation(() => {});
  const fail = () => {
    throw new Error('no row');
  };
  // Only the question about waiting fails, so the entry stays in the list without a hint. It is
  // asked at `updateBar` and again at the tap, but logged once.
  activityEntry(race, { open, isWaiting: fail });
  activityEntry(festival, { open });
  updateBar();
  finger.tapOn(bar().btnHuoDong);
  expect([names(), error.mock.calls.length]).toEqual([['开服冲榜', '开服庆典'], 1]);
});
