/*
 * Plays the forge through its screens, with a clock that is moved by hand and a server whose
 * answers the tests speak themselves. A finger taps, time.advance lets the beats pass, asked()
 * tells what went out, and say() brings the answer. Since ForgeHandlerData is one instance for the
 * whole run, beforeEach stops the forging and clears its counters before a new player enters. A
 * request without an answer stays open, and several tests rest on just that.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools, offer } from '../../app';
import { Config } from '../../config';
import { DataEquip, Datas, GameSeting, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { root } from '../../kit';
import { finger } from '../../kit/testing';
import { GameServerSenderNew, netEvents, questions } from '../../net';
import type { EquipDTO } from '../../proto';
import { PanelManager } from '../../ui';
import { play, say } from '../../widgets/testing';
import { PanelItemGet } from '../item/PanelItemGet';
import { PanelMain } from '../main/home/PanelMain';
import { ForgeHandler } from './auto/ForgeHandler';
import { ForgeHandlerData, ForgeState } from './auto/ForgeHandlerData';
import { willReportFull } from './calls';
import { isOpened, rememberOpened } from './openedBoxes';
import { PanelAutoForge } from './PanelAutoForge';
import { PanelEquipCtrl } from './PanelEquipCtrl';
import { PanelForgeDesk } from './PanelForgeDesk';
import { PanelForgeEquip } from './PanelForgeEquip';
import { ratesOfTask } from './PanelTaskEquipProbability';

const long = LongTools.numberToLong;
const [silver, charcoal] = [4010010, 4020010];
/**
 * In ms, the wait between two requests that the tests reckon with. StartAutoForge reads its own
 * from Config, so the two have to agree.
 */
const pause = 1600;

/** Each test has a player of its own, with settings of his own. */
let role = 0;
let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];
/**
 * A numeric enum also maps back from number to name, so a failed test shows 'Ready' instead of 1.
 */
const state = () => ForgeState[ForgeHandlerData.instance.nowState];

/** A piece of this part and quality; its id tells them apart. */
const piece = (id: number, part: number, rank = 1, more: EquipDTO = {}): EquipDTO => ({
  id: long(id),
  tplId: 30_000_000 + part * 10_000 + rank * 10,
  rank,
  source: 2,
  attack: long(rank * 10),
  ...more,
});

/**
 * Logs the present player in with just these pieces, at forge level 3. Tests call it again to
 * replace what beforeEach gave him.
 */
function enter(equips: EquipDTO[] = [], coal = 100, level = 20) {
  setLoginData({
    role: { base: { id: role, level, realmId: 1010 }, forging: { level: 3 } },
    allinfo: {
      equips,
      items: [
        { tplId: charcoal, count: long(coal) },
        { tplId: silver, count: long(1000) },
      ],
      guides: [{ key: 1, val: 999_999 }],
    },
  });
}

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('forge', 'main', 'item'));
  ForgeHandler.runStopAutoForge();
  // Object.assign reaches the private counters. A question left open by the test before would keep
  // isAsking true, and Ready would not move on.
  Object.assign(ForgeHandlerData.instance, { preAutoForgeTm: Number.NEGATIVE_INFINITY, asked: 0, refusals: 0 });
  role++;
  enter();
  PanelMain.show();
  time.advance(400);
  questions.forget();
  questions.enter();
  // Emptied in place, because play() handed out these very arrays. What entering the game asked
  // for is not counted as the test's own.
  requests.length = sent.length = 0;
});

function openForge() {
  const screen = PanelForgeEquip.show();
  time.advance(400);
  return screen;
}

/**
 * Only the beginning is compared, so 'ForgingUp' passes as well as 'Forging'. The look below
 * empties the whole list, names that do not match included.
 */
const forgeRequests = /^(Forging|SellEquips|EquipSelect)/;
/** What the forge has asked of the server since the last look. */
const asked = () => requests.splice(0).filter((name) => forgeRequests.test(name));

/** So many beats of the forging. */
const beats = (count: number) => time.advance(200 * count);

test('a full set is forged and worn by hand: each piece comes out of its box, and the smith goes on', async () => {
  const { panel } = openForge();
  finger.tapOn(panel.btnHit);
  time.advance(500);
  finger.tapOn(PanelAutoForge.instance()!.panel.body.btnStart);
  expect(panel.btnHit.c_state.page).toBe('forge');
  for (let part = 1; part <= 12; part++) {
    // The pause and four beats. From Ready to the request it takes three: selling, looking for a
    // piece to decide on, forging. The time left over brings no second request, as RequestIng
    // waits for its answer.
    time.advance(pause + 800);
    expect(asked()).toEqual(['Forging']);
    await say({ forging: { equips: [piece(part, part)] } });
    // Here nobody brings the pictures of the box, which is waited for.
    time.advance(pause + 15_000);
    const { body } = PanelEquipCtrl.instance()!.panel;
    expect([state(), body.c_ctrlType.page, body.comNew.component.verdict]).toEqual([
      'PanelEquipCtrlIng',
      'equip',
      'add',
    ]);
    finger.tapOn(body.comNew.btnEquip);
    // The dialog closes at the tap and not at the answer, while the state already names the
    // decision.
    expect([state(), asked(), PanelEquipCtrl.instance()!.isShowing]).toEqual(['PlayerEquip', ['EquipSelect'], false]);
    // In these tests group 1 marks a piece as worn; without it the piece would still be waiting
    // for a decision.
    await say({ equipSelect: { equip: piece(part, part, 1, { group: 1 }) } });
  }
  time.advance(500);
  expect(PanelForgeEquip.instance()!.comEquips.map(({ c_empty }) => c_empty.page)).toEqual(Array(12).fill('no'));
});

test('a thousand pieces: bad ones are sold, never two requests at once, and nothing piles up', async () => {
  enter([piece(1, 1, 3, { group: 1 })], 1000);
  openForge();
  // With isStore the step that would open the dialog goes straight on, so no tap is needed in the
  // long run below.
  GameSeting.autoForgeData = { ...GameSeting.autoForgeData, isStore: true };
  ForgeHandler.runStartAutoForge();
  let forged = 0;
  const counts: number[] = [];
  const objectsIn = (object: { children?: readonly object[] }): number =>
    1 + (object.children ?? []).reduce<number>((sum, child) => sum + objectsIn(child), 0);
  for (let beat = 0; forged < 1000; beat++) {
    // A guard against an endless loop: 20,000 beats of 200 ms are 4,000,000 ms, or 4 seconds of
    // the clock for each of the thousand pieces.
    if (beat === 20_000) throw new Error(`After ${forged} pieces the forge stands still: ${state()}`);
    time.advance(200);
    const now = asked();
    expect(now.length).toBeLessThan(2);
    if (now[0] === 'Forging') {
      forged++;
      await say({ forging: { equips: [piece(1000 + forged, 1)] } });
      // The server's count of charcoal falls by one for each piece: after the thousandth it is 0,
      // which is what ends the forging below.
      await say({ notifyItem: { items: [{ tplId: charcoal, count: long(1000 - forged) }] } });
    } else if (now[0] === 'SellEquips') {
      // The answer names the very ids of the latest sale; otherwise sold pieces would stay and be
      // offered again.
      const { equipId } = sent.findLast((each) => 'equipId' in each) as { equipId: NonNullable<EquipDTO['id']>[] };
      await say({ sellEquips: { rmEquipId: equipId } });
    }
    // Counts the objects on the screen at 250, 500, 750 and 1000 pieces. The last condition keeps
    // it to one count each, since forged stays at 250 for several beats: once one count is there,
    // 1 < 1 fails.
    if (forged && forged % 250 === 0 && counts.length < forged / 250) counts.push(objectsIn(root));
  }
  time.advance(10_000);
  // The loop ends with the last piece just forged, so its sale is still to come. Only after that
  // answer does the smith find that he has no charcoal.
  expect([asked(), state()]).toEqual([['SellEquips'], 'AutoSellIng']);
  await say({ sellEquips: { rmEquipId: Datas.allData.equips.filter(({ group }) => !group).map(({ id }) => id!) } });
  time.advance(10_000);
  expect([state(), Datas.allData.equips.length]).toEqual(['Stop', 1]);
  // The number of objects may waver a little, but must not grow with the number of pieces.
  expect(Math.max(...counts) - Math.min(...counts)).toBeLessThan(60);
}, 180_000);

test('rules decide what is sold unseen', () => {
  // Rank 2 gives this piece an attack of 20. Where more power is wanted, a new one of rank 2 is
  // therefore sold as no better, one of rank 3 with 30 is kept, and one for the empty part 5 is
  // kept as well.
  const worn = piece(1, 1, 2, { group: 1 });
  const props = (...types: ('P_Hit' | 'P_AntiHit' | 'P_Huixin')[]) => types.map((type) => ({ type, val: long(5) }));
  const [[lowest], [second]] = Config.getForgeLevel(3)!.equipQualityRate;
  const [best] = Config.getForgeLevel(3)!.equipQualityRate.at(-1)!;
  // Each case begins with the filters off and turns on its own, so that a sale can be put down to
  // that one rule.
  const off = { equipQualityIdx: 0, needEquipPowUp: false, property1: false, property2: false };
  // Each case holds the settings, the new piece, and whether it is sold.
  for (const [settings, new_, isSold] of [
    [{}, piece(9, 1, 1), false],
    [{ equipQualityIdx: 1 }, piece(9, 1, lowest), true],
    [{ equipQualityIdx: 1 }, piece(9, 1, second), false],
    // Beyond the last quality of the forge: the last one counts.
    [{ equipQualityIdx: 9 }, piece(9, 1, best), false],
    [{ needEquipPowUp: true }, piece(9, 1, 2), true],
    [{ needEquipPowUp: true }, piece(9, 1, 3), false],
    [{ needEquipPowUp: true }, piece(9, 5, 1), false],
    [{ property1: true, property1AtkProp: 'P_Hit' }, piece(9, 1, 1, { props: props('P_Hit') }), false],
    [{ property1: true, property1AtkProp: 'P_Hit' }, piece(9, 1, 1, { props: props('P_Huixin') }), true],
    [{ property1: true }, piece(9, 1, 1), true],
    [
      { property1: true, property1AtkProp: 'P_Hit', property2: true, property2DeAtkProp: 'P_AntiHit' },
      piece(9, 1, 1, { props: props('P_AntiHit') }),
      false,
    ],
    // Gifts are never sold.
    [{ equipQualityIdx: 2 }, piece(9, 1, 1, { source: 1 }), false],
  ] as const) {
    // Cloned, so that no case meets pieces that an earlier one has changed.
    enter([structuredClone(worn), structuredClone(new_)]);
    GameSeting.autoForgeData = { ...GameSeting.autoForgeData, ...off, ...settings };
    asked();
    questions.forget();
    questions.enter();
    // Runs the one step by itself, without the timer: what is asked here comes from the selection
    // alone.
    ForgeHandler.runAutoForgeSelect();
    // The settings stand on both sides so that a failure shows which case it was.
    expect([settings, asked()]).toEqual([settings, isSold ? ['SellEquips'] : []]);
  }
});

test('it ends by itself without charcoal, without room and without a line, and never waits for ever', async () => {
  enter([], 0);
  // Only who stands at the furnace is led to more charcoal.
  for (const isThere of [false, true]) {
    // The second round has the forge on top, which is what AutoForgeSendForging looks at before it
    // shows where charcoal comes from.
    if (isThere) openForge();
    ForgeHandler.runStartAutoForge();
    beats(5);
    const leadsOn = !!PanelManager.getPanel('PanelItemFrom')?.isShowing;
    expect([state(), asked(), leadsOn]).toEqual(['Stop', [], isThere]);
  }
  PanelManager.hidePanelByKey('PanelItemFrom');
  PanelForgeEquip.hide();

  // The first piece of all waits for the player's own hand, and says so to whoever lights the furnace again.
  enter([piece(1, 1, 1, { tplId: 39900020 })]);
  toasts.length = 0;
  ForgeHandler.runStartAutoForge();
  beats(5);
  expect([state(), asked(), toasts]).toEqual(['Stop', [], ['新器已上兵器架，点开看看']]);

  // Fifty pieces leave no free place. Nothing may be sold and nobody asked, or the forging would
  // not get as far as the check for room; hence the settings below.
  enter(
    Array.from({ length: 50 }, (_, i) => piece(i + 1, 1, 3)),
    5,
  );
  GameSeting.autoForgeData = { ...GameSeting.autoForgeData, isStore: true, needEquipPowUp: false };
  ForgeHandler.runStartAutoForge();
  // Until it has been said, nothing else asks for the player's eyes.
  expect(willReportFull()).toBe(true);
  beats(5);
  // The bench is as full as before; willReportFull turns false because the forging is off.
  expect([state(), asked(), willReportFull()]).toEqual(['Stop', [], false]);

  // Refused once it tries again, refused twice it gives up. Settings on their way are saved before.
  const refuse = async () => {
    await say({ setSettings: {} });
    await say({ error: 501 });
  };
  enter();
  ForgeHandler.runStartAutoForge();
  beats(4);
  expect(asked()).toEqual(['Forging']);
  await refuse();
  // The first refusal raises the count to 1, and with the timer still running resume() sets Ready.
  expect(state()).toBe('Ready');
  // 3000 ms of patience, the pause, and four beats for the way to the request.
  time.advance(pause + 3800);
  expect(asked()).toEqual(['Forging']);
  await refuse();
  // The second refusal brings the count from 1 back to 0, which is the sign to stop.
  expect(state()).toBe('Stop');
  time.advance(60_000);
  expect(asked()).toEqual([]);

  // The line breaks while an answer is due; the forging begins anew only when the player wants it.
  ForgeHandler.runStartAutoForge();
  // Twelve beats are 2400 ms. The request goes out within them and stays unanswered, so the state
  // rests at RequestIng.
  beats(12);
  expect(state()).toBe('RequestIng');
  questions.lose();
  // The loss is noticed at the next beat, when tickAutoForge finds that the player is no longer in
  // the game.
  beats(1);
  expect([state(), GameServerSenderNew.isInGame]).toEqual(['Stop', false]);
  questions.enter();
  // An hour passes after the return, and no timer is left that could light the furnace.
  time.advance(3_600_000);
  expect(state()).toBe('Stop');
});

test('stopped and begun anew while an answer is due, it waits for that answer', async () => {
  ForgeHandler.runStartAutoForge();
  beats(4);
  ForgeHandler.runStopAutoForge();
  GameSeting.autoForgeData.foodNum = 2;
  ForgeHandler.runStartAutoForge();
  // The count of open questions outlives the stop, so Ready holds back although the pause is long
  // over.
  time.advance(10_000);
  expect(asked()).toEqual(['Forging']);
  ForgeHandler.runStopAutoForge();
  // The answer still counts after the stop: the piece is there and waits for a decision, but the
  // forging stays off.
  await say({ forging: { equips: [piece(1, 1)] } });
  expect([state(), DataEquip.hasNeedCtrlEquip]).toEqual(['Stop', true]);
  time.advance(10_000);
  expect(state()).toBe('Stop');
});

test('while a decision is on its way nobody asks about that piece again, and its second tap goes nowhere', async () => {
  enter([piece(1, 1), piece(2, 2)]);
  const { comEquipStoreBar: bench, btnHit } = openForge().panel;
  // Looked up anew at each call, because the bench may show other icons after a decision.
  const first = () => bench.component.equipNowShowEquipIconList[0];
  PanelEquipCtrl.show().setData(first().component.equipData!, true);
  finger.tapOn(PanelEquipCtrl.instance()!.panel.body.comNew.btnEquip);
  // The furnace is lit while the decision is open: the forge has to stay on top, with no dialog
  // over it.
  finger.tapOn(btnHit);
  expect(PanelManager.getTopPanelKey()).toBe('PanelForgeEquip');
  time.advance(500);
  finger.tapOn(first());
  expect(PanelEquipCtrl.instance()!.isShowing).toBe(false);
  ForgeHandler.runStopAutoForge();
  ForgeHandler.runStartAutoForge();
  // Thirty beats go by. The one open EquipSelect keeps the new start in Ready, so neither a
  // request nor a dialog follows.
  time.advance(6000);
  expect([state(), asked(), PanelEquipCtrl.instance()!.isShowing]).toEqual(['Ready', ['EquipSelect'], false]);
  await say({ equipSelect: { equip: piece(1, 1, 1, { group: 1 }) } });
  expect(bench.isAtWork).toBe(false);
});

test('who decides by hand is asked about no piece twice, nor about one that is gone', async () => {
  enter([piece(9, 1, 1, { group: 1 }), piece(1, 1), piece(2, 2), piece(3, 3)]);
  const { btnHit, comEquipStoreBar: bench } = openForge().panel;
  const decide = (id: number) => {
    // The low half of the 64-bit id is enough, as the ids here are small.
    PanelEquipCtrl.show().setData(Datas.allData.equips.find((each) => each.id!.low === id)!, true);
    return PanelEquipCtrl.instance()!;
  };
  finger.tapOn(decide(1).panel.body.comNew.btnExchange);
  time.advance(500);
  // The answer names the piece put on and the old one that goes: 9 is removed, 1 takes its place.
  await say({ equipSelect: { equip: piece(1, 1, 1, { group: 1 }), rmEquipId: long(9) } });
  // The picture of the coins is late: they have not flown yet when the next piece is chosen.
  time.advance(3500);
  finger.tapOn(decide(2).panel.body.comNew.btnEquip);
  time.advance(30_000);
  // Half a minute without an answer: the bench still works on piece 2, and piece 3 is not brought
  // up meanwhile.
  expect([bench.isAtWork, PanelEquipCtrl.instance()!.isShowing, btnHit.c_state.page]).toEqual([true, false, 'idle']);
  await say({ equipSelect: { equip: piece(2, 2, 1, { group: 1 }) } });

  const dialog = decide(3);
  // Not awaited, since the dialog has to close as soon as the sale of its piece is heard of.
  say({ sellEquips: { rmEquipId: [long(3)] } });
  expect(dialog.isShowing).toBe(false);
});

test('who takes the last piece from the bench while the furnace is cold does not light it', async () => {
  enter([piece(1, 1)]);
  openForge();
  const bench = PanelForgeEquip.instance()!.panel.comEquipStoreBar.component;
  PanelEquipCtrl.show().setData(bench.equipNowShowEquipIconList[0].component.equipData!, true);
  finger.tapOn(PanelEquipCtrl.instance()!.panel.body.comNew.btnEquip);
  await say({ equipSelect: { equip: piece(1, 1, 1, { group: 1 }) } });
  time.advance(5000);
  // The decision is the one request; no Forging may follow it, as nobody started the smith.
  expect([state(), asked()]).toEqual(['Stop', ['EquipSelect']]);
});

test('a box that was opened stays open while its piece waits, however full the bench is', () => {
  const pieces = Array.from({ length: 60 }, (_, i) => piece(i + 1, 1));
  enter(pieces);
  expect(pieces.some(isOpened)).toBe(false);
  pieces.forEach(rememberOpened);
  expect(pieces.every(isOpened)).toBe(true);
  const [sold, last] = [pieces[0], pieces[59]];
  // The sale comes before the next piece is remembered. After both, the sold piece no longer
  // counts as opened, while the sixtieth does.
  DataEquip.sellRoundEquip(sold.id);
  rememberOpened(last);
  expect([isOpened(sold), isOpened(last)]).toEqual([false, true]);
});

test('a piece waits while the player is elsewhere, and comes when he is back', () => {
  enter([piece(1, 1)]);
  const rewards = PanelItemGet.show();
  // With the rewards on top, isAtAnvil is false. The second beat finds the waiting piece and,
  // instead of showing it, stops the forging until a panel closes.
  time.advance(400);
  ForgeHandler.runStartAutoForge();
  beats(3);
  expect(state()).toBe('Stop');
  rewards.hide();
  // Closing the rewards starts the forging in the same call, before the clock has moved.
  expect(state()).toBe('Ready');
  time.advance(1000);
  expect([state(), PanelEquipCtrl.instance()?.isShowing]).toEqual(['PanelEquipCtrlIng', true]);
  // Whoever looks away from a piece keeps it.
  finger.tap(5, 5);
  // A tap in the corner, beside the dialog, closes it. That also stops the forging, and the piece
  // goes on waiting.
  expect([state(), PanelEquipCtrl.instance()!.isShowing, DataEquip.hasNeedCtrlEquip]).toEqual(['Stop', false, true]);
});

test('what has been taken off is not called new, neither at once nor when it is taken from the rack', async () => {
  const better = piece(2, 1);
  enter([piece(1, 1, 1, { group: 1 }), better]);
  const { panel } = openForge();
  const calledNow = () => {
    // Long enough for the box to open, even where its pictures do not come.
    time.advance(15_000);
    return PanelEquipCtrl.instance()!.panel.body.comNew.tfNew.text;
  };
  PanelEquipCtrl.show().setData(better);
  expect(calledNow()).toBe('新器');
  finger.tapOn(PanelEquipCtrl.instance()!.panel.body.comNew.btnExchange);
  // No removed id in this answer: the old piece is not sold but comes off, and the dialog turns to
  // it at once.
  await say({ equipSelect: { equip: { ...better, group: 1 } } });
  expect(calledNow()).toBe('换下');
  finger.tap(5, 5);
  time.advance(1000);
  // The same piece a second time, now from the rack, where it bears a third label.
  finger.tapOn(panel.comEquipStoreBar.component.equipNowShowEquipIconList[0]);
  expect(calledNow()).toBe('架上');
});

test('what has been taken off does not take the place of a piece that the player looks at by then', async () => {
  enter([piece(1, 1, 1, { group: 1 }), piece(2, 1, 2), piece(3, 2)]);
  const dialog = PanelEquipCtrl.show();
  dialog.setData(piece(2, 1, 2), true);
  finger.tapOn(dialog.panel.body.comNew.btnExchange);
  time.advance(400);
  // The dialog turns to piece 3 while the answer about piece 2 is still due.
  PanelEquipCtrl.show().setData(piece(3, 2), true);
  await say({ equipSelect: { equip: piece(2, 1, 2, { group: 1 }) } });
  // Two pieces wait at the end: 1, which has just been taken off, and 3, which is still on show.
  expect([dialog.equipData?.id, DataEquip.waiting.length]).toEqual([long(3), 2]);
});

test('a player who is led elsewhere is not asked about the next piece', async () => {
  enter([piece(1, 1), piece(2, 2)]);
  ForgeHandler.runStartAutoForge();
  time.advance(1000);
  finger.tapOn(PanelEquipCtrl.instance()!.panel.body.comNew.btnEquip);
  // With the dialog gone he is at home, and a guide begins before the answer comes.
  let isLed = true;
  // The guide's answer is read from isLed at each call, so the test can let the player go later
  // without offering it again.
  offer('guide', { canShowEquipCtrl: () => !isLed });
  await say({ equipSelect: { equip: piece(1, 1, 1, { group: 1 }) } });
  time.advance(3000);
  expect(PanelEquipCtrl.instance()!.isShowing).toBe(false);
  isLed = false;
  // While the guide says no, the step returns without leaving CtrIng, so the dialog comes within a
  // few beats.
  time.advance(1000);
  expect(PanelEquipCtrl.instance()!.isShowing).toBe(true);
});

test('a piece that went while the line was broken is not asked about any more', () => {
  enter([piece(1, 1)]);
  PanelEquipCtrl.show().setData(Datas.allData.equips[0], true);
  // The same piece comes back with a new login, first still waiting, then worn. The dialog stays
  // for the first and closes for the second.
  for (const group of [0, 1]) {
    enter([piece(1, 1, 1, { group })]);
    netEvents.emit('loginData');
    expect(PanelEquipCtrl.instance()!.isShowing).toBe(!group);
  }
});

test('a piece that the server no longer knows is gone before the player has decided on it', () => {
  enter([piece(1, 1), piece(2, 2)]);
  PanelEquipCtrl.show().setData(Datas.allData.equips[0], true);
  time.advance(400);
  say({ error: 513 });
  // The error alone takes piece 1 out of the store and closes its dialog; piece 2 is untouched.
  expect([PanelEquipCtrl.instance()?.isShowing, Datas.allData.equips.map(({ id }) => id)]).toEqual([false, [long(2)]]);
});

test('the better piece is not sold without a question; each value says how it compares', async () => {
  const worn = piece(1, 1, 2, { group: 1, hp: long(50), props: [{ type: 'P_Hit', val: long(10) }] });
  const better = piece(2, 1, 3, {
    hp: long(40),
    props: [
      { type: 'P_Huixin', val: long(10) },
      { type: 'P_Hit', val: long(10) },
    ],
  });
  enter([worn, better]);
  PanelEquipCtrl.show().setData(better, true);
  time.advance(400);
  const { comNew, c_buff } = PanelEquipCtrl.instance()!.panel.body;
  finger.tapOn(comNew.btnAutoSell);
  expect(GameSeting.data).toMatchObject({ autoSell: true, forge_needEquipPowUp: true });
  const marks = [comNew.listPropertyBase, comNew.listPropertyFight].map((list) =>
    list.rows().map(({ comState }) => comState.c_state.page),
  );
  // Attack rises from 20 to 30 and life falls from 50 to 40. Of the properties P_Hit is equal and
  // P_Huixin new; the equal one stands first although the piece names it second.
  expect([marks, c_buff.page]).toEqual([
    [
      ['up', 'same', 'down', 'same'],
      ['same', 'new'],
    ],
    'add',
  ]);
  expect(comNew.listPropertyFight.rows()[0].tfAtk.text).toBe('10（2%）');
  finger.tapOn(comNew.btnSell);
  // The tap on sell sends nothing yet: the question has to be answered first.
  expect([requests, PanelManager.getTopPanelKey()]).toEqual([[], 'PanelAlert']);
  PanelManager.hidePanelByKey('PanelAlert');
  finger.tapOn(comNew.btnExchange);
  expect(sent.at(-1)).toMatchObject({ equipid: long(2), opera: true });

  // The server has never heard of it.
  await say({ error: 513 });
  // The unknown piece is dropped, which leaves the worn one, and the forging was not running
  // before.
  expect([state(), Datas.allData.equips.length]).toEqual(['Stop', 1]);
});

test('leaving the forge ends what still moves there: coins are counted, and the smith goes on', async () => {
  enter([piece(1, 1), piece(2, 1, 3, { group: 1 })]);
  const { panel } = openForge();
  ForgeHandler.runStartAutoForge();
  beats(2);
  expect(state()).toBe('AutoSellIng');
  await say({ sellEquips: { rmEquipId: [long(1)] } });
  // The sale is answered, but the coins are still on their way: the state waits for them, and the
  // counter is held back.
  expect([state(), panel.comCoin.component.updateLocked]).toEqual(['AutoSellIng', true]);
  PanelForgeEquip.hide();
  expect([state(), panel.comCoin.component.updateLocked]).toEqual(['AutoSellComplete', false]);
});

test('whatever quality the smith keeps, he keeps it when the forge rises', async () => {
  // The last level is left out, having no next one to rise to.
  for (const [i, { equipQualityRate: now }] of Config.Data.ForgeLevel.slice(0, -1).entries()) {
    const { id, equipQualityRate: next } = Config.Data.ForgeLevel[i + 1];
    for (const [place, [quality]] of now.entries()) {
      Datas.role.forging.level = id - 1;
      GameSeting.autoForgeData = { ...GameSeting.autoForgeData, equipQualityIdx: place };
      await say({ forgingUp: { forging: { level: id } } });
      const [kept] = next[GameSeting.autoForgeData.equipQualityIdx];
      // A quality that the next level still has is kept. One below its list gives way to the
      // lowest there: 2 becomes 3 if the list begins with 3.
      expect([id, kept]).toEqual([id, Math.max(quality, next[0][0])]);
    }
  }
});

test('the desk shows what a level is worth, and rises when silver and level suffice', async () => {
  enter([], 5, 9);
  const { body } = PanelForgeDesk.show().panel;
  time.advance(400);
  const { levelLimit, levelUpNeedItems } = Config.getForgeLevel(3)!;
  expect(body.bar.tfTitle.text).toBe(`9/${levelLimit}`);
  finger.tapOn(body.btnLevelUp);
  // Too little silver: the tap sends no request.
  expect(requests).toEqual([]);
  // Exactly the silver that is needed, so that from here on the player's level alone stands in the
  // way.
  say({ notifyItem: { items: [{ tplId: silver, count: long(levelUpNeedItems[0][1]) }] } });
  PanelManager.hidePanelByKey('PanelItemFrom');
  finger.tapOn(body.btnLevelUp);
  expect([requests, toasts]).toEqual([[], [Config.Data.Lang.forgeLevelUpLimitByLevel]]);
  Datas.role.base.level = 10;
  finger.tapOn(body.btnLevelUp);
  await say({ forgingUp: { forging: { level: 4 } } });
  time.advance(1500);
  // Rates are parts of 10,000, so a hundredth of the weight is the percentage: 2500 reads as 25%.
  expect([requests, body.tfNowLevel.text, body.listQualityRate.rows()[0].tfRate1.text]).toEqual([
    ['ForgingUp'],
    '4级',
    `${Config.getForgeLevel(4)!.equipQualityRate[0][1] / 100}%`,
  ]);
  expect(DataEquip.canForgeUpgrade()).toBe(false);
  // The number of levels serves as the highest level, beyond which the desk offers no rise.
  Datas.role.forging.level = Config.Data.ForgeLevel.length;
  PanelForgeDesk.instance()!.update();
  expect([body.c_state.page, DataEquip.canForgeUpgrade()]).toEqual(['max', false]);
});

test('the forge calls as soon as the player has the level for a better desk', () => {
  enter([], 5, 9);
  const { levelLimit, levelUpNeedItems } = Config.getForgeLevel(3)!;
  const { comTabs, comForgeGear } = PanelMain.instance<PanelMain>()!.panel;
  const marks = () => [comTabs.btnForge.c_hint.page, comForgeGear.c_LvUp.page];
  say({ notifyItem: { items: [{ tplId: silver, count: long(levelUpNeedItems[0][1]) }] } });
  time.advance(2000);
  // The silver is there, but level 9 is too low, so neither mark may show.
  expect(marks()).toEqual(['no', 'no']);
  say({ notifyLevelUp: { level: levelLimit } });
  time.advance(2000);
  expect(marks()).toEqual(['yes', 'yes']);
});

test('settings count when the dialog closes; what the player cannot do yet is taken back', () => {
  enter([], 5, 5);
  const { body } = PanelAutoForge.show().panel;
  time.advance(400);
  expect([body.checkPowUp.selected, body.checkAutomaticEquip.selected, body.comboFood.items]).toEqual([
    true,
    false,
    ['1', '2', '3', '5'],
  ]);
  finger.tapOn(body.checkAutomaticEquip);
  // The box springs back, because a player of level 5 may not have this yet.
  expect(body.checkAutomaticEquip.selected).toBe(false);
  finger.tapOn(body.checkStoreEquip);
  // Nothing is confirmed by a button: the settings are taken over when the dialog goes.
  PanelAutoForge.dispose();
  expect(GameSeting.data).toMatchObject({ forge_isStore: true, autoSell: false, forge_foodNum: 1 });
});

test('the odds of a gift fill the whole, also where the forge knows few qualities', () => {
  for (const { id } of Config.Data.ForgeLevel) {
    const rates = ratesOfTask(id);
    // The shares are whole numbers, and the last one takes what rounding leaves, so the sum has to
    // be exact. The id stands beside it to name the level that fails.
    expect([id, rates.reduce((sum, [, share]) => sum + share, 0)]).toEqual([id, 10_000]);
    // It is a matter of luck at every level.
    expect(rates.length, `${id}`).toBeGreaterThan(1);
  }
});
