/*
 * Plays the refining screens against a hand-moved clock and a server whose answers the tests speak
 * themselves. A test logs a player in through open, taps buttons, lets say deliver the answer, and
 * then compares the requests recorded and the texts shown. Time has to be advanced by hand, since
 * lights, openings and the next automatic request wait for the clock. Covered are single and
 * automatic refining, buying a star, claiming a resonance, lacking items and the sums of stones.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataRefine, Datas, GameSeting, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import type { EquipRefineInfo } from '../../proto';
import { play, say } from '../../widgets/testing';
import { PanelAttributeStone } from './PanelAttributeStone';
import { PanelJingLianHeMing } from './PanelJingLianHeMing';
import { PanelJingLianMain } from './PanelJingLianMain';

const long = LongTools.numberToLong;
/**
 * Enough of these items that the price does not end a row of refinings in these tests.
 */
const plenty = [4010010, 4020700, 4020710].map((tplId) => ({ tplId, count: long(1_000_000) }));

let time: HandClock;
let requests: string[];
let sent: object[];

beforeEach(async () => {
  ({ time, requests, sent } = await play('main', 'forge', 'refine'));
});

/** The first places have a level more than the others. */
const levels = (level: number, ahead = 0) =>
  Array.from({ length: 12 }, (_, i) => ({ position: i + 1, lv: level + Number(i < ahead) }));

/**
 * Logs in before the panel is shown, because its first drawing already reads the gear and the
 * items.
 */
function open(equipRefineInfo: EquipRefineInfo, items = plenty) {
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1010 } }, allinfo: { items, equipRefineInfo } });
  const { body } = PanelJingLianMain.show().panel;
  time.advance(400);
  return body;
}

/**
 * Login and other traffic is left out, so the counts below are refinings, stars and claims.
 */
const asked = () => requests.filter((name) => name.startsWith('EquipRefine'));
const limitOf = (star: number) => Config.getEquipJLUp(star)!.upGradeLevelLimit;

/** The server grants what was asked, as long as something is. */
async function grant(most = 50) {
  // Starts one below the count, so the request of the tap itself gets its answer. The loop ends
  // when an answer was followed by no further request, or after the given number of grants.
  for (let done = asked().length - 1; done < asked().length && done < most; done++) {
    // Read before the answer is spoken, since the answer moves the turn on to another place.
    const { place } = DataRefine;
    const lv = DataRefine.levelOf(place) + 1;
    // After place 12 the turn goes back to 1: 12 % 12 + 1.
    await say({ equipRefineLevelUp: { equipList: [{ position: place, lv }], position: (place % 12) + 1 } });
    // The panel sends its next automatic request from a timer, which needs the clock to move.
    time.advance(5);
  }
}

test('one tap refines one place, and the next tap counts when its light has gone', async () => {
  const body = open({});
  expect([body.tfLevel.text, body.tfLevelNext.text, body.c_tab.page]).toEqual(['兵器 0级', '兵器 1级', 'lvup']);
  finger.tapOn(body.btnJingLian);
  // Ignored, because the first request is still without an answer.
  finger.tapOn(body.btnJingLian);
  await say({ equipRefineLevelUp: { equipList: [{ position: 1, lv: 1 }], position: 2 } });
  // The answer is there, but the light is still shining, so this tap is lost as well.
  finger.tapOn(body.btnJingLian);
  expect(asked()).toHaveLength(1);
  // Long enough for the light to end, whose callback draws the new level and frees the button.
  time.advance(15_000);
  expect([body.list_L.childAt(0)!.tfLv.text, body.tfLevel.text]).toEqual(['1', '头盔 0级']);
  finger.tapOn(body.btnJingLian);
  // A refusal frees the button at once.
  await say({ error: 501 });
  finger.tapOn(body.btnJingLian);
  expect(asked()).toHaveLength(3);
  // So does being led away meanwhile.
  PanelJingLianMain.hide();
  // Granted while the panel is hidden. Hiding has already freed the button, so the tap after the
  // return makes the fourth request.
  await say({ equipRefineLevelUp: { equipList: [{ position: 2, lv: 1 }], position: 3 } });
  PanelJingLianMain.show();
  time.advance(400);
  finger.tapOn(body.btnJingLian);
  expect(asked()).toHaveLength(4);
});

// In the first case 12 places go from 6 to 7, and the round ends when the last has caught up with
// the first. In the second 4 are ahead, which leaves 8. From star 10 on two rounds of 12 lead from
// 53 to 55, the limit of the next star. After star 24 there is no limit to stop at, so grant gives
// up after 50 answers and the 51st request stays open.
test.each([
  ['the rest of the round', 1, levels(6), 1, 12],
  ['the rest of a round that has begun', 1, levels(6, 4), 5, 8],
  ['everything up to the next star, for who has ten', 10, levels(53), 1, 24],
  ['on for as long as he can pay, after the last star', 24, levels(120), 1, 51],
])('one tap refines %s with the box ticked', async (_, level, equipList, position, times) => {
  const body = open({ level, equipList, position });
  GameSeting.autoJingLian = true;
  // The box takes its tick from the setting when the panel is drawn, and the tap reads the box.
  PanelJingLianMain.instance()!.update();
  finger.tapOn(body.btnJingLian);
  await grant();
  expect(asked()).toHaveLength(times);
  GameSeting.autoJingLian = false;
});

test('all places ripe: the star is bought once, and its resonance claimed', async () => {
  // With all places at the limit of star 2 a star can be bought, and levels no longer can.
  const body = open({ level: 1, equipList: levels(limitOf(2)) });
  expect([body.c_tab.page, DataRefine.hasEquipJingLian_lvUp, DataRefine.hasEquipJingLian_starUp]).toEqual([
    'Multl',
    false,
    true,
  ]);
  finger.tapOn(body.btnJinJie);
  // A second tap before the answer must not buy another star.
  finger.tapOn(body.btnJinJie);
  expect(asked()).toEqual(['EquipRefineUp']);
  await say({ equipRefineUp: { level: 2 } });
  expect([body.c_tab.page, body.tfJingLianLevel.text, body.btnJIngLianHeMing.c_hint.page]).toEqual([
    'lvup',
    '2',
    'yes',
  ]);

  finger.tapOn(body.btnJIngLianHeMing);
  time.advance(400);
  const { list, tfAtk, tfDef } = PanelJingLianHeMing.instance()!.panel.body;
  const states = () => list.rows().map(({ c_state }) => c_state.page);
  // Star 2 has reached id 2, the following id is the nearest goal, and the one after it is farther
  // off.
  expect(states().slice(0, 3)).toEqual(['waitGet', 'notComplete', 'emtp']);
  finger.tapOn(list.rows()[0].btnGet);
  expect(sent.at(-1)).toMatchObject({ lvId: 2 });
  await say({ equipRefineCelebrate: { lvIds: [2] } });
  // The claimed resonance raises the first property by 100, shown as 1.00%; the other sum has
  // nothing in it.
  expect([states()[0], tfAtk.text, tfDef.text, body.btnJIngLianHeMing.c_hint.page]).toEqual([
    'geted',
    '+1.00%',
    '+0.00%',
    'no',
  ]);
});

// Without items the price check finds something missing before any request is made.
test('who lacks something is told so, and nothing is asked', () => {
  const body = open({}, []);
  finger.tapOn(body.btnJingLian);
  expect([asked(), DataRefine.hasWork]).toEqual([[], false]);
});

test('stones of one property add up', () => {
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1010 } } });
  Datas.allData.gemList = [
    { propType: 'P_Attack', addValue: 30 },
    { propType: 'P_Attack', addValue: 12 },
  ];
  PanelAttributeStone.show();
  time.advance(400);
  const { listBasicsn, listSpecia } = PanelAttributeStone.instance()!.panel.body;
  const [attack, defence] = listBasicsn.rows();
  // 30 and 12 make 42, while properties without a stone still show a zero in their own format.
  expect([attack, defence, listSpecia.rows()[0]].map(({ tfValue }) => tfValue.text)).toEqual(['42', '0', '0.00']);
});
