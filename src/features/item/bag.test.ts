/*
 * Taps its way through the bag and its use dialogs on a clock moved by hand, and compares what the
 * screens show with the requests that go out. `play` begins each test anew and hands over the
 * clock and the logs of requests. `own` then sets what the player holds, a panel is opened over
 * that, and the clock moves on before a finger touches it. `say` brings in the server's answers
 * and notices, which the dialogs must follow while they are open.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataLocal, Datas, DataTemp, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { openPanel, PanelManager } from '../../ui';
import { play, say } from '../../widgets/testing';
import { PanelBag } from './PanelBag';
import { PanelItemGet } from './PanelItemGet';
import { PanelItemPerpertyChoose } from './PanelItemPerpertyChoose';
import { PanelItemPerpertyCombine } from './PanelItemPerpertyCombine';
import { PanelItemPerpertyUse } from './PanelItemPerpertyUse';
import { PanelItemPerpertyUseSmall } from './PanelItemPerpertyUseSmall';

const long = LongTools.numberToLong;
const [silver, charcoal, pill, key, travelBag, choiceBox, pageBox, star, starChip] = [
  4010010, 4020010, 4020030, 4020600, 4030020, 4030060, 4060315, 4020710, 4020711,
];

let time: HandClock;
let requests: string[];
let sent: object[];

beforeEach(async () => {
  ({ time, requests, sent } = await play('main', 'item'));
  DataTemp.clear();
  PanelManager.panelInfo = {};
});

type Counts = Record<number, number>;

/**
 * `knownItems` goes back to undefined, which `isNew` reads as a bag that was never closed: nothing
 * is new until `rememberItems` has run. Number keys of an object come in rising order, so the
 * order in which a test writes its counts has no effect.
 */
function own(counts: Counts) {
  const items = Object.entries(counts).map(([id, count]) => ({ tplId: Number(id), count: long(count) }));
  setLoginData({ role: { base: { id: 7, level: 30, realmId: 1010 } }, allinfo: { items } });
  DataLocal.data.knownItems = undefined;
}

function openBag(counts: Counts) {
  own(counts);
  const { body } = PanelBag.show().panel;
  time.advance(400);
  return body;
}

const rows = () => PanelBag.instance()!.panel.body.list.rows();
const ids = () => rows().map(({ component }) => component.itemId);

test('things lie in the order of the table; money and what is used up do not lie there', () => {
  // `held` drops charcoal for its count of 0, and an id without a row in the table with a warning;
  // silver is held but not listed for this tab. By id the pill would come before the travel bag,
  // so the expected order comes from the sort.
  openBag({ [silver]: 500, [pill]: 3, [charcoal]: 0, [travelBag]: 1, 999: 4 });
  expect(ids()).toEqual([travelBag, pill]);
  expect(rows().map(({ c_red }) => c_red.page)).toEqual(['show', 'hide']);
});

test('what came since the bag was last closed is marked as new, until it is closed again', () => {
  const marks = () => rows().map(({ c_new }) => c_new.page);
  openBag({ [pill]: 3 });
  expect(marks()).toEqual(['no']);
  PanelBag.hide();
  say({ notifyItem: { items: [{ tplId: travelBag, count: long(1) }] } });
  // The first round finds the travel bag new, the second does not, because the `hide` that ends
  // the first round has made it known. It is marked in first place because it sorts before the
  // pill.
  for (const expected of [
    ['yes', 'no'],
    ['no', 'no'],
  ]) {
    PanelBag.show();
    time.advance(400);
    expect(marks()).toEqual(expected);
    PanelBag.hide();
  }
});

test('all that can be combined is shown, with a dot where the chips are enough', () => {
  const body = openBag({ [starChip]: 10 });
  expect(body.tabCombine.c_hint.page).toBe('yes');
  finger.tapOn(body.tabCombine);
  const withDot = rows().filter(({ c_red }) => c_red.page === 'show');
  // The number in a row is that of finished pieces, so the star stands there with 0 although ten
  // chips are held. More than one row shows that pieces without a single chip are listed too.
  expect([rows().length > 1, withDot.map(({ component }) => [component.itemId, component.itemNum])]).toEqual([
    true,
    [[star, 0]],
  ]);
  // A notice carries the new total, not a difference: 9 replaces 10 and is one short of a piece.
  // Were it added, 19 would still be enough and the dot would stay.
  say({ notifyItem: { items: [{ tplId: starChip, count: long(9) }] } });
  expect(rows().some(({ c_red }) => c_red.page === 'show')).toBe(false);
});

test('a request opens as many boxes as the slider says, also of more than it can count', () => {
  openBag({ [travelBag]: 3_000_000_000 });
  finger.tapOn(rows()[0]);
  time.advance(400);
  const { sliderNum, btnUse } = PanelItemPerpertyUse.instance()!.panel.body;
  finger.tapOn(btnUse);
  // Three billion boxes exceed 2147483647, the highest signed 32-bit number, so the slider stops
  // there, and the request must carry that same number.
  expect([sliderNum.value, sent.at(-1)]).toMatchObject([2 ** 31 - 1, { count: 2 ** 31 - 1 }]);
});

test('boxes are opened once, however often the button is tapped and the dialog closed over a slow line', async () => {
  openBag({ [travelBag]: 5 });
  const open = () => {
    finger.tapOn(rows()[0]);
    time.advance(400);
    return PanelItemPerpertyUse.instance()!.panel.body;
  };
  // Counts requests by name, since rewards and other screens may send some of their own.
  const uses = () => requests.filter((name) => name === 'ItemUse').length;
  let body = open();
  expect([body.sliderNum.min, body.sliderNum.max, body.sliderNum.value]).toEqual([1, 5, 5]);
  finger.tapOn(body.btnCut);
  // One more comes, but the choice stays.
  say({ notifyItem: { items: [{ tplId: travelBag, count: long(6) }] } });
  // The slider began at 5 and was cut to 4. `lookAgain` finds 6 where 5 were drawn last, so it
  // calls `setData` with the choice kept: the limit grows and the 4 stays.
  expect([body.sliderNum.max, body.sliderNum.value]).toEqual([6, 4]);
  finger.tapOn(body.btnUse);
  finger.tapOn(body.btnUse);
  expect(sent.at(-1)).toMatchObject({ tplId: travelBag, count: 4 });
  finger.tapOn(body.btnClose);
  body = open();
  // The request under way is remembered in the module of `use`, not in the dialog, so a reopened
  // dialog meets it as well. This tap only puts its button to work until the old answer is there.
  finger.tapOn(body.btnUse);
  expect(uses()).toBe(1);

  // The dialog that was opened meanwhile stays, and counts what is left.
  say({ notifyItem: { items: [{ tplId: travelBag, count: long(1) }] } });
  // The notice before this redraws nothing, as the button is still at work. The answer frees the
  // button and gives the waiting tap `false`, so its dialog does not close but calls `lookAgain`,
  // which finds 1 box left.
  await say({ itemUse: { rewards: [{ items: [{ tplId: silver, count: long(8000) }] }] } });
  expect([body.btnUse.isAtWork, body.sliderNum.max, PanelItemGet.instance()!.itemList.length]).toEqual([false, 1, 1]);
  PanelItemGet.hide();
  time.advance(400);
  finger.tapOn(body.btnUse);
  expect(uses()).toBe(2);
  // A refusal leaves the dialog open and the button free.
  await say({ error: 501 });
  // `underWay` is cleared whatever the answer was, so the next tap sends at once. The reply that
  // follows has no rewards, but it is still a reply, and that is what closes the dialog.
  finger.tapOn(body.btnUse);
  expect(uses()).toBe(3);
  await say({ itemUse: {} });
  expect(PanelItemPerpertyUse.instance()).toBeNull();
});

test('nobody takes more out of the boxes than he has boxes', async () => {
  own({ [choiceBox]: 2 });
  openPanel('PanelItemPerpertyChoose', (panel) => panel.setData(Config.getItem(choiceBox)!));
  time.advance(400);
  const { body } = PanelItemPerpertyChoose.instance()!.panel;
  const choices = body.list.rows();
  // What the whole dialog says at once: the number in each row, the sum against the boxes held,
  // and whether anything is chosen.
  const numbers = () => [...choices.map(({ tfNum }) => tfNum.text), body.tfAllChooseInfo.text, body.c_state.page];
  const write = (i: number, text: string) => {
    choices[i].tfNum.focus();
    choices[i].tfNum.text = text;
    choices[i].tfNum.blur();
  };
  expect(numbers()).toEqual(['0', '0', '0', '0/2', 'no']);
  // Two boxes are held, so the third tap adds nothing, and neither does the tap on the second row
  // while the sum is 2/2.
  for (let taps = 0; taps < 3; taps++) finger.tapOn(choices[0].btnAdd);
  finger.tapOn(choices[1].btnAdd);
  expect(numbers()).toEqual(['2', '0', '0', '2/2', 'yes']);
  finger.tapOn(choices[0].btnCut);
  // One box was freed by the cut, so the 9 shrinks to 1 and the sum is 2 again. Text that is no
  // number, or a negative one, becomes 0.
  write(2, '9');
  expect(numbers()).toEqual(['1', '0', '1', '2/2', 'yes']);
  write(2, 'x');
  write(0, '-3');
  expect(numbers()).toEqual(['0', '0', '0', '0/2', 'no']);

  // A finger that stays goes on.
  const { x, y } = choices[1].btnAdd.toGlobal({ x: 20, y: 20 });
  finger.down(x, y);
  time.advance(1000);
  finger.up(x, y);
  expect(numbers()).toEqual(['0', '2', '0', '2/2', 'yes']);
  finger.tapOn(body.btnUse);
  // Every place in the box is sent, counted from 0, even those with nothing chosen: an array must
  // match in length here.
  expect(sent.at(-1)).toMatchObject({ tplId: choiceBox, param: [{ key: 0 }, { key: 1, val: 2 }, { key: 2 }] });
});

test('pages to choose from tell whose art the player knows, and whose he can learn no more of', () => {
  const pages = Config.getItem(pageBox)!;
  own({ [pageBox]: 1 });
  const artOf = (place: number) =>
    Config.Data.KungFu.find(({ multiLevelUpNeedPropId }) => multiLevelUpNeedPropId === pages.data[place][0])!;
  // Ranks are places in the list of needed pages, so the last one is its length less one. The
  // first art is known without a rank, the second stands at this highest rank, and the third is
  // not known at all.
  const highest = artOf(1).multiLevelUpNeedPropNumNew.length - 1;
  Datas.allData.skill.skills = [{ tplId: artOf(0).id }, { tplId: artOf(1).id, rank: highest }];
  openPanel('PanelItemPerpertyChoose', (panel) => panel.setData(pages));
  time.advance(400);
  const rows = PanelItemPerpertyChoose.instance()!.panel.body.list.rows();
  expect(rows.slice(0, 3).map(({ c_learn }) => c_learn.page)).toEqual(['yes', 'full', 'no']);
});

// Each row gives the chips held, the pieces they allow, and the cost shown before any tap. 25
// chips allow 2 pieces, yet the slider starts at one, so it shows 10.
test.each([
  [25, 2, 10],
  [9, 0, 0],
])('of %i chips, ten for a piece, %i pieces can be made', (chips, most, cost) => {
  own({ [starChip]: chips });
  openPanel('PanelItemPerpertyCombine', (panel) => panel.setData(Config.getItem(star)!));
  time.advance(400);
  const { body } = PanelItemPerpertyCombine.instance()!.panel;
  const { sliderNum, btnAdd, btnUse, c_have } = body;
  expect([sliderNum.tfUseChipNum.text, c_have.page]).toEqual([`${cost}`, most ? 'yes' : 'no']);
  for (let taps = 0; taps < 3; taps++) finger.tapOn(btnAdd);
  finger.tapOn(btnUse);
  const [used] = sent.slice(-1);
  // Three taps on plus stop at 2 pieces, and the request names the chips, not the star: 2 times 10
  // makes 20. With 9 chips the tap on the button must send nothing.
  if (most) expect(used).toMatchObject({ tplId: starChip, count: most * 10 });
  else expect(requests).not.toContain('ItemUse');
});

test('a small use that has to wait for another one is not lost: its dialog stays', async () => {
  own({ [key]: 5 });
  const open = () => {
    openPanel('PanelItemPerpertyUseSmall', (panel) => panel.setData(Config.getItem(key)!));
    time.advance(400);
    return PanelItemPerpertyUseSmall.instance()!.panel.body;
  };
  const uses = () => requests.filter((name) => name === 'ItemUse').length;
  finger.tapOn(open().btnUse);
  // With no other use under way this dialog closes on the tap itself, before any answer. The
  // second one, tapped during that request, has to stay, or the player would believe a use that
  // was never sent.
  expect(PanelItemPerpertyUseSmall.instance()).toBeNull();
  const { btnUse } = open();
  finger.tapOn(btnUse);
  expect([uses(), !!PanelItemPerpertyUseSmall.instance()]).toEqual([1, true]);
  await say({ itemUse: {} });
  finger.tapOn(btnUse);
  expect(uses()).toBe(2);
});
