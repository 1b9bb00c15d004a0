/*
 * Drives the screens for searching, washing and bonds by taps on a clock that the tests move by
 * hand, and checks what is drawn and which requests leave. Before each test, play supplies the
 * clock and two lists: requests holds the names of messages, sent their contents. A test then
 * calls login with the data it needs, opens a screen, taps, and lets time.advance carry the
 * animations on; say gives the server's answer.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { GameSeting, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { type Component, root } from '../../kit';
import { finger } from '../../kit/testing';
import { RewardAd } from '../../platform';
import type { AllInfoDTO, GamerCricketInfo } from '../../proto';
import { openPanel, shownPanel } from '../../ui';
import { UI_ComSchool, UI_PanelCuZhiMain } from '../../ui/views/CuZhi';
import { ComTipsCtrl, PanelAlert } from '../../widgets/dialogs';
import { PanelPowUpAni } from '../../widgets/spine/PanelPowUpAni';
import { powerChanges } from '../../widgets/spine/testing';
import { play, say } from '../../widgets/testing';

const long = LongTools.numberToLong;
const grass = 4020410;
const silver = 4010020;
const [novice, boots, lout, jade] = [4080001, 4080002, 4080008, 4080005];
const nameOf = (id: number) => Config.getCricket(id)!.name;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

// The jump setting and the map of muted alerts are static and would outlive a test, so they are
// put back here; otherwise one test could change how the next one runs.
beforeEach(async () => {
  ({ time, requests, sent } = await play('cricketDraws', 'crickets', 'main', 'item'));
  GameSeting.cuzhiGetJumpAni = false;
  PanelAlert.noAlertMap = {};
  toasts = [];
  // Toasts are gathered as text rather than shown, so that a test can compare them.
  vi.spyOn(ComTipsCtrl, 'show').mockImplementation((text) => void toasts.push(text));
});

/**
 * Items come as id to count, so { [grass]: 4 } is four grass. Object keys are text, hence Number,
 * and counts are turned into Long as in the server's data.
 */
function login(items: Record<number, number> = {}, allinfo: AllInfoDTO = {}) {
  setLoginData({
    role: { base: { id: 7, level: 30, realmId: 1070 } },
    allinfo: { ...allinfo, items: Object.entries(items).map(([id, n]) => ({ tplId: Number(id), count: long(n) })) },
  });
}

function put<V extends Component>(view: V) {
  root.addChild(view);
  time.advance(50);
  return view;
}

describe('a search', () => {
  /** Changes of power that the player has read. */
  let changes: number[];
  beforeEach(() => {
    changes = powerChanges();
  });
  /** The search, and the screen around it. */
  function open() {
    const screen = put(UI_PanelCuZhiMain.createInstance());
    screen.c_tab_to_get();
    return { ...screen.comCuZhiGet, screen, get: screen.comCuZhiGet };
  }

  // The countdown starts over at 40: after 0 searches and after 40 it reads 40, after 39 it reads
  // 1. One free search and three videos use up what the day offers.
  test.each([
    [{}, ['yes', 'yes', '40']],
    [{ freeTimes: 1, drawTimes: 39 }, ['no', 'yes', '1']],
    [{ freeTimes: 1, videoTimes: 3, drawTimes: 40 }, ['no', 'no', '40']],
  ])('after %o offers what is left today, and counts down to the promised cricket', (cricketDrawInfo, offers) => {
    login({}, { cricketDrawInfo });
    const { get } = open();
    expect([get.c_free.page, get.c_hasAd.page, get.tfMax.text]).toEqual(offers);
  });

  test('is free, or costs a video, or grass; missing grass is bought, if the player wants it', async () => {
    const [, price] = Config.Data.ShopItems.find(({ items }) => items[0]?.[0] === grass)!.price;
    // The button for ten asks for 6 searches here. With 4 grass in hand 2 are missing, and the
    // silver is exactly their price.
    login({ [grass]: 4, [silver]: 2 * price });
    const { btnFree, btnAdGet, btnGetTen } = open().get;
    // Three taps in a row must give one request: while the first waits for its answer, neither the
    // same button nor another one may send again.
    finger.tapOn(btnFree);
    finger.tapOn(btnFree);
    finger.tapOn(btnGetTen);
    expect([requests, sent.at(-1)]).toMatchObject([['CricketDraw'], { times: 1, drawType: 1 }]);
    // An answer with an error lets the next tap through, which the video search below relies on.
    await say({ error: 500 });
    vi.spyOn(RewardAd, 'show').mockImplementation((done) => done(true));
    finger.tapOn(btnAdGet);
    expect(sent.at(-1)).toMatchObject({ times: 1, drawType: 2 });
    await say({ error: 500 });

    finger.tapOn(btnGetTen);
    time.advance(400);
    const { body } = PanelAlert.instance()!.panel;
    // The alert names the price of the 2 missing grass, and the count of requests stays at 2 until
    // the player agrees.
    expect([body.tfContent.text, requests.length]).toEqual([expect.stringContaining(`${2 * price}`), 2]);
    finger.tapOn(body.btnYes);
    expect([requests.length, sent.at(-1)]).toMatchObject([3, { times: 6, drawType: 3 }]);
  });

  // The third reward carries a second item with count2; its cell is expected to show that count,
  // 10, and not the 1 of count.
  const found = {
    drawType: 3,
    count: 2,
    reward: [
      { tplId: novice, count: long(5) },
      { tplId: jade, count: long(1) },
      { tplId: boots, count: long(1), tplId2: boots, count2: long(10) },
    ],
    cricketInfo: [{ cricketId: jade }, { cricketId: lout }],
  };

  test('opens the jar, shows what came one by one, then the new crickets, and last what they add to the power', () => {
    login();
    const { get, screen } = open();
    PanelPowUpAni.startCachePow();
    // This change of 40 is reported while changes are being cached. It has to come through exactly
    // once, after the jar has been opened.
    PanelPowUpAni.show(860, 40);
    get.component.showGetedCuZhi(found);
    expect([get.c_state.page, screen.c_lockCtrl.page]).toEqual(['drawing', 'hidBtn']);
    expect(get.ldFound.url).toContain('yuqilin');
    // Eight seconds cover the opening and the arrival of the rewards; by then the state is idle
    // and the buttons are back.
    time.advance(8000);
    expect([get.c_state.page, screen.c_lockCtrl.page, changes]).toEqual(['idle', 'no', [40]]);
    const cells = shownPanel('PanelActivityGet')!.panel.body.list.rows();
    expect(cells.map(({ scaleX, comIcon }) => [scaleX, comIcon.component.itemNum])).toEqual([
      [1, 5],
      [1, 1],
      [1, 10],
    ]);

    const { tfName, comBg, c_CuZhiType } = shownPanel('PanelCuZhiItemGat')!.panel;
    expect([tfName.text, c_CuZhiType.page]).toEqual([nameOf(jade), '4']);
    // Two taps lead from the first cricket to the second. After five more seconds a single tap on
    // the last one closes the panel.
    finger.tapOn(comBg);
    finger.tapOn(comBg);
    expect([tfName.text, c_CuZhiType.page]).toEqual([nameOf(lout), '1']);
    time.advance(5000);
    finger.tapOn(comBg);
    expect(shownPanel('PanelCuZhiItemGat')).toBeUndefined();
  });

  test('that the player has seen often enough shows its results at once; who closes them before the last has come is stopped by nothing more', () => {
    GameSeting.cuzhiGetJumpAni = true;
    login();
    const { get, screen } = open();
    PanelPowUpAni.startCachePow();
    PanelPowUpAni.show(860, 40);
    // Six rewards instead of three, so that some are still to come when the panel is closed after
    // 400 ms.
    get.component.showGetedCuZhi({ ...found, reward: [...found.reward, ...found.reward] });
    expect(screen.c_lockCtrl.page).toBe('no');
    time.advance(400);
    finger.tapOn(shownPanel('PanelActivityGet')!.panel.body.btnClose);
    expect([shownPanel('PanelActivityGet'), changes]).toEqual([undefined, [40]]);
    time.advance(5000);
    // What the closed panel had still planned must not open the screen of new crickets later.
    expect(shownPanel('PanelCuZhiItemGat')).toBeUndefined();
  });
});

describe('a washing', () => {
  const cricket: GamerCricketInfo = {
    cricketId: jade,
    ...{ endurance: 100, enduranceGrowthRate: 15_000, momentum: 20, momentumGrowthRate: 15_000 },
    ...{ atk: 30, atkGrowthRate: 15_000, horn: 40, hornGrowthRate: 15_000 },
    randomFeatures: [4090011],
  };
  const offered = {
    ...cricket,
    ...{ washMomentumGrowth: 25, washMomentumGrowthRate: 20_000, washHornGrowth: 41, washHornGrowthRate: 15_000 },
    washRandomFeatures: [4090012],
  };
  beforeEach(() => login({}, { userCricketInfo: [cricket] }));

  test('of what was not locked stands beside what is there, and is taken only when the player says so', () => {
    // Locking 1 and 3 leaves the second and fourth ability, so two rows are expected.
    openPanel('PanelPropertyReset', (panel) => panel.setNewData({ cricketInfo: offered, fixed: [1, 3] }));
    time.advance(400);
    const { list, btnyes } = shownPanel('PanelPropertyReset')!.panel.body;
    const rows = list.rows().map(({ comProperty: old, comNewProperty: now, comState }) => {
      return [old.tfName.text, old.tfValue.text, now.tfValue.text, now.tfAdd.text, comState.c_state.page];
    });
    // A rate of 20000 reads 2.00%. The last row has a higher value, 41 against 40, but the same
    // rate of 15000, and therefore reads same.
    expect(rows).toEqual([
      ['势:', '20', '25', '2.00%', 'up'],
      ['斗:', '40', '41', '1.50%', 'same'],
    ]);
    finger.tapOn(btnyes);
    expect([requests, sent.at(-1)]).toMatchObject([['CricketReplaceGrowthAttr'], { cricketId: jade }]);
  });

  test('of features pairs each with its successor; who drops it asks for nothing', () => {
    // Without featuresId no pair is left out. One feature makes one pair, which is why c_buff is
    // no.
    openPanel('PanelLevelReset', (panel) => panel.setNewData({ cricketInfo: offered }));
    time.advance(400);
    const { c_buff, comBuff1, comBuff1New, btnNO } = shownPanel('PanelLevelReset')!.panel.body;
    const names = [4090011, 4090012].map((id) => Config.getCricketSkills(id)!.name);
    expect([c_buff.page, comBuff1.tfName.text, comBuff1New.tfName.text]).toEqual(['no', ...names]);
    finger.tapOn(btnNO);
    // Refusing closes the panel without a word to the server, so the list of requests stays empty.
    expect([shownPanel('PanelLevelReset'), requests]).toEqual([undefined, []]);
  });
});

describe('bonds', () => {
  const owned = (star: number, ...ids: number[]) => ids.map((cricketId) => ({ cricketId, star }));
  const trio = [novice, boots, lout];
  const open = () => {
    const tab = put(UI_ComSchool.createInstance());
    tab.component.updateView();
    return tab.list;
  };

  test('come in the order of what can be done: made, raised, then those that lack somebody, and complete ones last', () => {
    // The first four bonds of the table are brought into four different states; the crickets and
    // levels below decide which.
    const [first, second, third, fourth] = Config.Data.CricketTies;
    const [members, others] = [second.levelUpNeed, third.levelUpNeed];
    // The first bond has its crickets but no level yet, the second has the stars to rise, the
    // third has level 1 but crickets without stars, and the fourth stands at the top of its
    // levelRange.
    login(
      {},
      {
        userCricketInfo: [...owned(0, ...trio), ...owned(1, ...members), ...owned(0, ...others)],
        cricketBondList: [
          { bondId: second.id, level: 1 },
          { bondId: third.id, level: 1 },
          { bondId: fourth.id, level: fourth.levelRange[1] },
        ],
      },
    );
    const list = open();
    const drawn = () => list.rows().map(({ tfName, c_state }) => [tfName.text, c_state.page]);
    expect(drawn().slice(0, 2)).toEqual([
      [first.name, 'collection'],
      [second.name, 'lvup'],
    ]);
    // The end of the order is read after scrolling there, the start of it before.
    list.scrollTo(list.numItems - 1);
    time.advance(50);
    expect(drawn().slice(-2)).toEqual([
      [third.name, 'lv'],
      [fourth.name, 'Max'],
    ]);
  });

  test('tell level by level who is still missing, and what they give then', () => {
    // Novice has 0 stars, boots has 1, and lout is not owned. So the first level counts 2 of 3,
    // the second, which asks for a star, 1 of 3, and the third none.
    login({}, { userCricketInfo: [...owned(0, novice), ...owned(1, boots)] });
    const list = open();
    list.scrollTo(list.numItems - 1);
    time.advance(50);
    const tile = list.rows().at(-1)!;
    finger.tapOn(tile.btnNocollection);
    // A bond that lacks a cricket answers the tap with a toast and sends nothing.
    expect([requests, toasts]).toEqual([[], [Config.Data.Lang.qiuMingCantActivate]]);
    finger.tapOn(tile.btnInfo);
    time.advance(400);
    const rows = shownPanel('PanelSchoolInfo')!.panel.body.list.rows();
    expect(rows.slice(0, 3).map(({ tfNumber, c_lv }) => [tfNumber.text, c_lv.page])).toEqual([
      ['2/3', 'no'],
      ['1/3', 'no'],
      ['0/3', 'no'],
    ]);
  });
});
