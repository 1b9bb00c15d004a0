/*
 * Checks the armour screen and its rules by setting a player state, tapping, and feeding in the
 * server's answers by hand. The requests are only recorded, so a chain such as buying and then
 * wearing goes on only when a test says the next answer. The tables at the end run one check over
 * many states, with ranks counted from 0 and 9 as the last.
 */
import { beforeEach, expect, test } from 'vitest';
import { calls, LongTools } from '../../app';
import { Config } from '../../config';
import { DataArmor, GameSeting, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import type { ArmorDTO } from '../../proto';
import { comeBack, play, say } from '../../widgets/testing';
import { PanelNeijia } from './PanelNeijia';

/**
 * Threads pay for levels, silk for the step to the next rank.
 */
const [thread, silk] = [4020200, 4020210];

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('neijia', 'main', 'item'));
});

/**
 * Sets the whole state anew before showing the screen, because onShown already looks at the armour
 * and may send a request.
 */
function open(armor: ArmorDTO, threads = 50) {
  setLoginData({
    role: { base: { id: 7, level: 30, realmId: 1070 } },
    allinfo: { items: [{ tplId: thread, count: LongTools.numberToLong(threads) }], armor },
  });
  PanelNeijia.show();
  time.advance(400);
  return PanelNeijia.instance()!.panel.body;
}
const asked = () => [requests.at(-1), sent.at(-1)];
const ids = () => Config.Data.Armor.map(({ id }) => id);

test('who comes for the first time gets the first armour and wears it', async () => {
  open({});
  expect(asked()).toEqual(['ArmorBuy', expect.objectContaining({ tplid: ids()[0] })]);
  // The answer names no worn armour. It is the listener that now asks to wear the last one of the
  // list.
  await say({ armorBuy: { armor: { list: [ids()[0]] } } });
  expect(asked()).toEqual(['ArmorUse', expect.objectContaining({ tplid: ids()[0] })]);
});

test('who reads about another armour goes on reading when the line comes back', () => {
  const { listIcon, tfNowUseName } = open({ tplId: ids()[0], list: ids() });
  finger.tapOn(listIcon.rows()[2]);
  const name = tfNowUseName.text;
  // The state that returns still has the first armour worn; only the reading flag keeps the third
  // in view.
  comeBack();
  expect([tfNowUseName.text, listIcon.selectedIndex]).toEqual([name, 2]);
  expect(name).toBe(Config.Data.Armor[2].name);
});

test('an armour that was bought is shown, unless the player reads about another one by then', async () => {
  const [first, second, third] = ids();
  // The first tap turns to the second armour and buying ends the reading. Turning away sets it
  // again, so the answer to wearing shows the second armour in one run and leaves the third in the
  // other. The screen is disposed so that the next run starts without the old flag.
  const buy = async (turnAway: boolean) => {
    const body = open({ tplId: first, list: [first] });
    finger.tapOn(body.listIcon.rows()[1]);
    finger.tapOn(body.btnBuy);
    if (turnAway) finger.tapOn(body.listIcon.rows()[2]);
    await say({ armorBuy: { armor: { tplId: first, list: [first, second] } } });
    await say({ armorUse: { armor: { tplId: second, list: [first, second] } } });
    const { id } = PanelNeijia.instance()!.nowChooseItemData;
    PanelNeijia.dispose();
    return id;
  };
  expect([await buy(false), await buy(true)]).toEqual([second, third]);
});

test('other screens lead to the armour once the player may wear one', () => {
  for (const [level, opens] of [
    [18, false],
    [19, true],
  ] as const) {
    setLoginData({ role: { base: { id: 7, level, realmId: 1070 } }, allinfo: { armor: {} } });
    calls.neijia!.enter();
    // The count stays at 1 in both rounds: level 18 brings the one toast, and level 19 opens the
    // screen without another.
    expect([toasts.length, !!PanelNeijia.instance()]).toEqual([1, opens]);
  }
});

// A full bar at the last level of rank 0 takes 10 threads. With 4 the state is still levelUp
// although the title already says rank. In rank 9 there is no next rank, so the title stays at
// level, and the state is max even with an empty bar.
test.each([
  ['a level', { level: 3 }, 'levelUp', 'level'],
  ['the last level of a rank', { level: 10, exp: 4 }, 'levelUp', 'rank'],
  ['a full bar at the last level', { level: 10, exp: 10 }, 'jinjie', 'rank'],
  ['the last rank', { rank: 9, level: 10, exp: 240 }, 'max', 'level'],
  ['the last level of all, behind which more threads would bring nothing', { rank: 9, level: 10 }, 'max', 'level'],
])('%s', (_, armor, state, title) => {
  const body = open({ tplId: ids()[0], list: ids(), ...armor });
  expect([DataArmor.now.state, body.c_state.page, body.c_nextPropertyTitle.page]).toEqual([state, state, title]);
});

test('one thread at a time, or all that a level needs, as far as there are any', async () => {
  const worn = { tplId: ids()[0], list: ids(), rank: 1, exp: 4 };
  const body = open(worn, 12);
  finger.tapOn(body.btnLevelUp);
  expect(asked()).toEqual(['ArmorUp', expect.objectContaining({ count: 1 })]);
  await say({ armorUp: { armor: { ...worn, exp: 5 } } });
  time.advance(600);
  GameSeting.armorQuickLevelUp = true;
  finger.tapOn(body.btnLevelUp);
  // No answer has changed the items, so there are still 12 threads, fewer than the level needs,
  // and all of them go.
  expect(asked()).toEqual(['ArmorUp', expect.objectContaining({ count: 12 })]);
  await say({ armorUp: { armor: { ...worn, level: 1, exp: 0 } } });
  time.advance(10_000);
  // The rise first fills the bar; 0 proves that the timer has since put back the true value.
  expect(body.bar.value).toBe(0);
});

// The first step in rank costs 5 silk, so 4 call for nothing. A single thread is enough to call
// the player, but in the last rank even 99 of both are not.
test.each([
  ['a thread to work with', { level: 3 }, [[thread, 1]], true],
  ['no thread', { level: 3 }, [], false],
  ['too little silk for the next rank', { level: 10, exp: 10 }, [[silk, 4]], false],
  ['silk for the next rank', { level: 10, exp: 10 }, [[silk, 5]], true],
  [
    'nothing above the last rank',
    { rank: 9, level: 10, exp: 240 },
    [
      [thread, 99],
      [silk, 99],
    ],
    false,
  ],
])('%s', (_, armor, items, isCalled) => {
  // No screen is opened here: hasWork has to answer from the state alone.
  setLoginData({
    role: { base: { id: 7, level: 30, realmId: 1070 } },
    allinfo: { items: items.map(([tplId, count]) => ({ tplId, count: LongTools.numberToLong(count) })), armor },
  });
  expect(DataArmor.hasWork).toBe(isCalled);
});
