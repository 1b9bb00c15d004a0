/*
 * Plays the cricket screens as a player would: login puts the player's data in place, finger taps
 * on real panels, and say brings in messages from the server. Each test starts from a fresh play,
 * which hands over the clock, the names of the requests, their contents and the toasts. Time moves
 * only through advance, so panels are looked at after a step of the clock. The last entries of
 * requests and sent belong together.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { DoGameCmd, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { questions } from '../../net';
import type { AllInfoDTO, GamerCricketInfo } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';
import { play, say } from '../../widgets/testing';

const powder = 4010250;
/** Common ones, by their ids; the last of the table is of the highest rank. */
const [raw, wild] = [4080001, 4080002];
/**
 * Looked up on each call, so that the config is read while a test runs and not when the module
 * loads.
 */
const highest = () => Config.Data.Cricket.findLast(({ quality }) => quality === 5)!.id;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('crickets', 'cricketDraws', 'main'));
});

/**
 * The crickets and items given here win over those in more, because they are spread in after it.
 * Counts are turned into Long values, as the bag holds them.
 */
function login(userCricketInfo: GamerCricketInfo[], items: Record<number, number> = {}, more?: Partial<AllInfoDTO>) {
  const bag = Object.entries(items).map(([id, count]) => ({
    tplId: Number(id),
    count: LongTools.numberToLong(count),
  }));
  setLoginData({
    role: { base: { id: 7, level: 60, realmId: 1070 } },
    allinfo: { ...more, userCricketInfo, items: bag },
  });
}
function openCollection() {
  openPanel('PanelCuZhiMain');
  time.advance(400);
  const { panel } = shownPanel('PanelCuZhiMain')!;
  const { list } = panel.comCuZhi;
  return { panel, list, tile: (i: number) => list.childAt(i)! };
}

/**
 * By default the cricket is alone in its list, which hides the arrows.
 */
function openWindow(id: number, others = [{ id }]) {
  openPanel('PanelInfoWindows', (window) => window.setCricketID(id, others));
  time.advance(400);
  return shownPanel('PanelInfoWindows')!.panel.body;
}

test('what can be had stands first, then what the player has; a tap makes, raises or tells', async () => {
  // The wild one comes first and has the higher level, yet the highest in rank must stand before
  // it. Ten chips are enough to make the raw one, which puts it in front of both.
  login(
    [
      { cricketId: wild, level: 3 },
      { cricketId: highest(), level: 1 },
    ],
    { [raw]: 10 },
  );
  const { panel, tile } = openCollection();
  const ids = () => [0, 1, 2].map((i) => tile(i).component._cricketID);
  expect(ids()).toEqual([raw, highest(), wild]);
  expect(panel.btnCuZhiList.c_hint.page).toBe('yes');

  // A tap on a tile that can be made sends the request at once instead of opening a window.
  finger.tapOn(tile(0));
  expect([requests.at(-1), sent.at(-1)]).toMatchObject(['CricketSynthesis', { cricketId: raw }]);
  // The chips are emptied by hand before the answer comes, so the new cricket moves behind the
  // owned ones of higher place and the dot goes out.
  Datas.allData.items = [];
  await say({ cricketSynthesis: { cricketInfo: [{ cricketId: raw, level: 1 }] } });
  expect(ids()).toEqual([highest(), wild, raw]);
  expect(panel.btnCuZhiList.c_hint.page).toBe('no');
  PanelManager.disposePanelByKey('PanelCuZhiItemGat');

  // The window gets the order of the collection: highest, wild, raw. From wild in the middle the
  // right arrow leads to raw and then wraps round to highest.
  finger.tapOn(tile(1));
  time.advance(400);
  const window = shownPanel('PanelInfoWindows')!.panel.body;
  expect(window.tfName.text).toBe(Config.getCricket(wild)!.name);
  finger.tapOn(window.btnRight);
  expect(window.tfName.text).toBe(Config.getCricket(raw)!.name);
  finger.tapOn(window.btnRight);
  expect(window.tfName.text).toBe(Config.getCricket(highest())!.name);
  finger.tapOn(window.btnClose);

  // The fourth tile is the first that is neither owned nor ready to be made, so the tap opens the
  // small leaf and a toast tells why.
  finger.tapOn(tile(3));
  time.advance(400);
  expect(shownPanel('PanelInfoWindowsSmall')!.panel.body.tfLv.text).toBe('未获得');
  expect(toasts).toContain(Config.Data.Lang.CuZhiNotGet);
});

// At level 9 the price is 190, so 190 and 189 lie on either side of what is enough. Level 10 is
// the limit at star 0, where the price drops to 0. Level 310 with 30 stars is the very end, where
// the price is hidden and therefore undefined.
test.each([
  // level, star, powder; then: may level up, has all levels, price
  ['food is enough', 9, 0, 190, 'yes', 'no', '190'],
  ['food is short', 9, 0, 189, 'no', 'no', '190'],
  ['the star holds it back', 10, 0, 5000, 'yes', 'no', '0'],
  ['nothing is left to raise', 310, 30, 5000, 'yes', 'yes', undefined],
])('feeding a cricket when %s', (_, level, star, food, canFeed, isComplete, price) => {
  login([{ cricketId: raw, level, star }], { [powder]: food });
  const body = openWindow(raw);
  expect([body.c_levemax.page, body.comLvNeed.visible]).toEqual([isComplete, !!price]);
  expect(body.btnLeft.visible).toBe(false);
  if (price) {
    expect(body.c_leveup.page).toBe(canFeed);
    finger.tapOn(body.btnLevelUp);
  }
  // The row held back by its star also has a lit button, since 0 can be paid. Only the price tells
  // a real feeding from a tap that ends in the toast.
  const feeds = price === '190' && canFeed === 'yes';
  expect(requests.filter((name) => name === 'CricketUpgrade')).toHaveLength(feeds ? 1 : 0);
  expect(toasts.includes(Config.Data.Lang.cuZhiLvMax)).toBe(price === '0');
});

test('three abilities at most are kept from a washing, which costs more for each', () => {
  login(
    [
      { cricketId: raw, level: 1 },
      { cricketId: wild, level: 1 },
    ],
    { [powder]: 250 },
  );
  const body = openWindow(raw, [{ id: raw }, { id: wild }]);
  const rows = () => [0, 1, 2, 3].map((i) => body.listProperty.childAt(i)!);
  const locked = () => rows().map(({ c_lock }) => c_lock.page);
  // The taps lock abilities 4, 1 and 2 in this order; the fourth tap, on the third row, comes when
  // the limit is reached and changes nothing.
  for (const row of [3, 0, 1, 2]) finger.tapOn(rows()[row]);
  expect(locked()).toEqual(['yes', 'yes', 'no', 'yes']);
  expect(body.c_reset.page).toBe('no');
  // With 250 powder three locks are too dear, but two can be paid. Releasing the first row leaves
  // 4 and 2, in the order they were tapped.
  finger.tapOn(rows()[0]);
  expect(body.c_reset.page).toBe('yes');
  finger.tapOn(body.btnReset);
  expect([requests.at(-1), sent.at(-1)]).toMatchObject(['CricketWashGrowthAttr', { fixed: [4, 2] }]);
  // What it has cost may be missing for the rest.
  expect([body.c_reset.page, body.c_leveup.page]).toEqual(['yes', 'yes']);
  // An item without a count stands for none left. The news alone must redraw both buttons, without
  // the window being opened again.
  say({ notifyItem: { items: [{ tplId: powder }] } });
  expect([body.c_reset.page, body.c_leveup.page]).toEqual(['no', 'no']);
  // The arrow goes through setCricketID, which drops the locks of the cricket left behind.
  finger.tapOn(body.btnRight);
  expect(locked()).toEqual(['no', 'no', 'no', 'no']);
});

// Both rows come back with the same new offer of 41, so the powder alone decides: 150 of 150 means
// unpaid, 100 means paid.
test.each([
  [150, undefined],
  [100, 'PanelPropertyReset'],
])('a washing whose answer got lost shows its offer if it was paid (%s left of 150)', async (left, opened) => {
  const cricket = { cricketId: raw, level: 1, washAtkGrowth: 41 };
  login([{ cricketId: raw, level: 1 }], { [powder]: 150 });
  finger.tapOn(openWindow(raw).btnReset);
  // The login between lose and enter puts new data in place while the question is still open,
  // which is how findOffer knows a lost line from a refusal.
  questions.lose();
  login([cricket], { [powder]: left });
  questions.enter();
  await say({});
  time.advance(400);
  expect(shownPanel('PanelPropertyReset')?.panelKey).toBe(opened);
});

// Here powder has gone down and an offer has appeared, so both signs of a paid washing are there.
// Only the data not having come anew keeps the offer shut.
test('a washing that is refused offers nothing, also where a feeding has used up the powder meanwhile', async () => {
  login([{ cricketId: raw, level: 1 }], { [powder]: 250 });
  const body = openWindow(raw);
  finger.tapOn(body.btnLevelUp);
  finger.tapOn(body.btnReset);
  await say({ notifyItem: { items: [{ tplId: powder }] } });
  await say({ cricketUpgrade: { cricketInfo: { cricketId: raw, level: 2, washAtkGrowth: 41 } } });
  await say({ error: 5 });
  time.advance(400);
  // The one toast belongs to the refusal; the feeding that went through adds none.
  expect([toasts.length, shownPanel('PanelPropertyReset')]).toEqual([1, undefined]);
});

test('the player decides on one washed cricket after another', async () => {
  login([{ cricketId: raw }, { cricketId: wild }]);
  openWindow(raw);
  // Both answers arrive before either is decided on, so the second offer has to wait for its turn.
  for (const cricketId of [raw, wild]) await say({ cricketWashGrowthAttr: { cricketInfo: { cricketId } } });
  const taken = [raw, wild].map(() => {
    time.advance(400);
    finger.tapOn(shownPanel('PanelPropertyReset')!.panel.body.btnyes);
    // No answer to the decision is played here, so the panel is closed by hand to let the next
    // offer open.
    PanelManager.disposePanelByKey('PanelPropertyReset');
    return sent.at(-1);
  });
  time.advance(400);
  expect(taken).toMatchObject([{ cricketId: raw }, { cricketId: wild }]);
  expect(shownPanel('PanelPropertyReset')).toBeUndefined();
});

// Each case lights the tabs it names and no others, so the data are made to leave the remaining
// tabs without a reason for a dot.
describe('a tab has a dot', () => {
  const grass = 4020410;
  const bond = () => Config.Data.CricketTies[0];
  // The needs of a bond are cricket ids, so this gives the player every member, each at the same
  // star.
  const members = (star: number) => bond().levelUpNeed.map((cricketId) => ({ cricketId, star }));
  // The greatest star that any step of the bond asks for; members at this star can't be what holds
  // the bond back.
  const last = () => Math.max(...bond().levelUpNeedValue.flat());
  // Free search and videos are used up, which leaves grass as the only reason for a dot on the
  // search tab.
  const done = { freeTimes: 1, videoTimes: 3 };
  // The player's data come as functions, so that bond reads the config when the test runs and not
  // while this table is being built. The last column names the tabs that are lit.
  test.each<[string, () => Partial<AllInfoDTO>, Record<number, number>, string[]]>([
    ['for a free search', () => ({}), {}, ['get']],
    ['for a video', () => ({ cricketDrawInfo: { freeTimes: 1 } }), {}, ['get']],
    ['for grass', () => ({ cricketDrawInfo: done }), { [grass]: 1 }, ['get']],
    ['for chips of a new one', () => ({ cricketDrawInfo: done }), { [raw]: 10 }, ['cuzhi']],
    ['not for too few', () => ({ cricketDrawInfo: done }), { [raw]: 9 }, []],
    [
      'for a bond whose crickets are all there',
      () => ({ cricketDrawInfo: done, userCricketInfo: members(0) }),
      {},
      ['school'],
    ],
    [
      'not for a bond that lacks one',
      () => ({ cricketDrawInfo: done, userCricketInfo: members(last()).slice(1) }),
      {},
      [],
    ],
    [
      'not for a bond that is complete',
      () => ({
        cricketDrawInfo: done,
        userCricketInfo: members(last()),
        cricketBondList: [{ bondId: bond().id, level: bond().levelRange[1] }],
      }),
      {},
      [],
    ],
  ])('%s', (_, allinfo, items, lit) => {
    // Called once, and its crickets are handed to login separately, because login overwrites the
    // ones inside more.
    const known = allinfo();
    login(known.userCricketInfo ?? [], items, known);
    // Only the first bond stays, so no other bond can light the school tab. It has to happen
    // before the screen opens and draws its dots.
    Config.Data.CricketTies = [bond()];
    const { panel } = openCollection();
    const tabs = { school: panel.btnSchool, cuzhi: panel.btnCuZhiList, get: panel.btnGet };
    expect(Object.keys(tabs).filter((tab) => tabs[tab as keyof typeof tabs].c_hint.page === 'yes')).toEqual(lit);
  });
});

// The second message says 18 and not 1, so the count is taken over as a total: 17 is replaced and
// not added to. The wild cricket that comes again with star 2 takes the place of its earlier
// entry.
test('searches count and crickets come also while no screen is open; none comes twice', () => {
  const stop = vi.spyOn(PanelPowUpAni, 'stopCachePow');
  login([]);
  say({ cricketDraw: { drawType: 1, count: 17, cricketInfo: [{ cricketId: raw }, { cricketId: wild }] } });
  say({ cricketDraw: { drawType: 3, count: 18 } });
  say({ addCricketInfo: { cricketInfo: [{ cricketId: wild, star: 2 }] } });
  expect(Datas.allData.cricketDrawInfo).toMatchObject({ freeTimes: 1, drawTimes: 18 });
  expect(Datas.allData.userCricketInfo).toMatchObject([{ cricketId: raw }, { cricketId: wild, star: 2 }]);
  expect(stop).toHaveBeenCalledTimes(2);
});

test('a search that ends behind another screen is counted on the one below', () => {
  login([]);
  const { panel } = openCollection();
  finger.tapOn(panel.btnGet);
  // The leaf lies over the search tab when the answer comes. The free search must be counted below
  // it, while the screen of gains stays closed.
  openPanel('PanelInfoWindowsSmall', (leaf) => leaf.setCricketID(raw));
  time.advance(400);
  say({ cricketDraw: { drawType: 1, count: 1, cricketInfo: [{ cricketId: raw }] } });
  expect([panel.comCuZhiGet.c_free.page, shownPanel('PanelActivityGet')]).toEqual(['no', undefined]);
});

test('a command keeps the player on the open tab until another one lets him go', () => {
  login([]);
  const { panel } = openCollection();
  DoGameCmd('cmd_lockPanelCuZhiCtrl');
  // This tap is meant to fail: the tab stays on 'cuzhi' and the back button is gone. The same tap
  // after the unlock goes through.
  finger.tapOn(panel.btnGet);
  expect([panel.btnBack.node.activeInHierarchy, panel.c_tab.page]).toEqual([false, 'cuzhi']);
  DoGameCmd('cmd_unlockPanelCuZhiCtrl');
  finger.tapOn(panel.btnGet);
  expect([panel.btnBack.node.activeInHierarchy, panel.c_tab.page]).toEqual([true, 'get']);
  // The screen takes its listeners off when it is destroyed, so a later command finds no handler
  // that would reach into a panel that is gone.
  PanelManager.disposePanelByKey('PanelCuZhiMain');
  expect(() => DoGameCmd('cmd_lockPanelCuZhiCtrl')).not.toThrow();
});

test('a cricket without features has no leaf about them; with two it has both', () => {
  const [one, two] = Config.Data.CricketSkills;
  login([{ cricketId: raw }, { cricketId: wild, fixFeatures: [two.id], randomFeatures: [one.id] }]);
  const body = openWindow(raw, [{ id: raw }, { id: wild }]);
  expect(body.comBuff1.visible).toBe(false);
  // From the first of two crickets the left arrow wraps to the second. The fixed feature stands
  // before the random one, hence the name of two first.
  finger.tapOn(body.btnLeft);
  expect([body.comBuff1.tfName.text, body.comBuff2.tfName.text, body.c_buff.page]).toEqual([two.name, one.name, 'yes']);
});

test('crickets that are put together in a burst are presented one after another', async () => {
  openPanel('PanelCuZhiMain');
  time.advance(400);
  for (const cricketId of [4080001, 4080002, 4080003])
    await say({ cricketSynthesis: { cricketInfo: [{ cricketId }] } });
  // Looks and then closes, so that the next one in the queue can open during the following step of
  // the clock.
  const isPresented = () => {
    time.advance(400);
    const isShown = !!shownPanel('PanelCuZhiItemGat');
    PanelManager.disposePanelByKey('PanelCuZhiItemGat');
    return isShown;
  };
  // Three crickets give three showings; the fourth look makes sure that none is shown again.
  expect([1, 2, 3, 4].map(isPresented)).toEqual([true, true, true, false]);
});
