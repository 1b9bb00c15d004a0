/*
 * Tests the two landscapes, the encounters and their entries at home, from the tap to the request.
 * begin logs a player in at a chosen level, viewOf lets a screen finish opening, and meet does
 * both for a given list of encounters. What the client sends or tells the player is collected in
 * requests and toasts, which are fresh for each test. Server messages are played in with say, and
 * waiting times pass only when the clock is advanced.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools, offer } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import type { Component } from '../../kit';
import { finger } from '../../kit/testing';
import type { AdventureEventTaskDTO, AllInfoDTO } from '../../proto';
import { BasePanel, PanelManager, PanelNames, registerPanels } from '../../ui';
import { PanelAlert } from '../../widgets/dialogs';
import { play, say } from '../../widgets/testing';
import { PanelMain } from '../main/home/PanelMain';
import { PanelJiangHu } from './PanelJiangHu';
import { PanelQiYu } from './PanelQiYu';
import { PanelShiJing } from './PanelShiJing';

const long = LongTools.numberToLong;
const now = 1_800_000_000;

let time: HandClock;
let requests: string[];
let toasts: string[];

/**
 * Takes the place of the rewards screen and ignores what it is given, so that a test can hide it
 * by its key without any rewards being drawn.
 */
class PanelItemGet extends BasePanel {
  static override readonly PanelKey = PanelNames.PanelItemGet;
  setDataByRewardDTOList() {}
}
registerPanels({ PanelItemGet });

beforeEach(async () => {
  ({ time, requests, toasts } = await play('world', 'southGate', 'main', 'item'));
});

function begin(level: number, allinfo: AllInfoDTO = {}) {
  setLoginData({ time: { timestamp: long(now) }, role: { base: { id: 7, level, realmId: 1010 } }, allinfo });
}

/** The view of a screen that has just opened. */
function viewOf<V extends Component>({ panel }: BasePanel<V>) {
  time.advance(400);
  return panel;
}

test('a locked place says what opens it, and asks for nothing', () => {
  // Level 12 is one short of what the first place wants; the second is shut by the realm instead.
  // Both tell their reason.
  begin(12);
  const { btnNyg, btnLjf } = viewOf(PanelJiangHu.show());
  finger.tapOn(btnNyg);
  finger.tapOn(btnLjf);
  expect(toasts).toEqual(['练到13重，方可入南岩观', '突破至聚气境，方可登论剑峰']);
  expect([btnNyg.tfLock.text, btnNyg.c_sysOpen.page, requests]).toEqual([toasts[0], 'no', []]);
});

test('an open place asks for what its screen shows, or says that it is shut today', () => {
  begin(30);
  const { btnYwt, btnNan } = viewOf(PanelShiJing.show());
  finger.tapOn(btnYwt);
  finger.tapOn(btnNan);
  // Both places are open at level 30. The first sends its request, while the South Gate has no
  // data that says it is open and answers with a toast.
  expect([toasts, requests]).toEqual([['暂未开启'], ['ArenaRank']]);
});

test('a place that has opened meanwhile lets the player in', () => {
  begin(22);
  const { btnYyq } = viewOf(PanelJiangHu.show());
  expect(btnYyq.c_sysOpen.page).toBe('no');
  // Raises the level behind the screen's back, so the button still looks locked. The lock is
  // worked out again at the tap and lets the player through; the toast comes from what lies behind
  // it. Only the level-up message brings the button itself up to date.
  Datas.role.base.level = 23;
  finger.tapOn(btnYyq);
  expect(toasts).toEqual(['此处尚未开张，改日再来']);
  say({ notifyLevelUp: { level: 23 } });
  expect(btnYyq.c_sysOpen.page).toBe('yes');
});

const isOpen = { isOpen: true };
test.each<[string, AllInfoDTO, string]>([
  [
    'a fight waits',
    { cricketServerSouthGateInfo: isOpen, cricketUserSouthGateInfo: { isJoin: true, fightTime: 2 } },
    'yes',
  ],
  ['no fight is left', { cricketServerSouthGateInfo: isOpen, cricketUserSouthGateInfo: { isJoin: true } }, 'no'],
  [
    'a reward waits',
    { cricketServerSouthGateInfo: {}, cricketUserSouthGateInfo: { dailyTask: [{ taskId: 1, progress: 1 }] } },
    'yes',
  ],
  [
    'it is taken',
    {
      cricketServerSouthGateInfo: {},
      cricketUserSouthGateInfo: { dailyTask: [{ taskId: 1, progress: 1, drawed: true }] },
    },
    'no',
  ],
  [
    'a weekly task is half done',
    { cricketServerSouthGateInfo: {}, cricketUserSouthGateInfo: { weeklyTask: [{ taskId: 2, progress: 9 }] } },
    'no',
  ],
])('the dot of the South Gate when %s', (_, allinfo, page) => {
  // Fights count only while the gate is open and the player has joined. Rewards count even with
  // the gate shut, provided the task is complete and not yet drawn.
  begin(30, allinfo);
  expect(viewOf(PanelShiJing.show()).btnNan.c_hint.page).toBe(page);
});

const medicine: AdventureEventTaskDTO = { adventureEventId: 1, taskId: 102 };
const barter: AdventureEventTaskDTO = { adventureEventId: 3, taskId: 302 };
const sale: AdventureEventTaskDTO = { adventureEventId: 5, taskId: 501 };
const late: AdventureEventTaskDTO = { adventureEventId: 4, taskId: 401 };
const forCardHolders: AdventureEventTaskDTO = { adventureEventId: 6, taskId: 601 };
const cards = () => PanelQiYu.instance()!.panel.list.rows();
const meet = (...taskList: AdventureEventTaskDTO[]) => {
  // The 50 pieces are just what the barter asks for, so the check for enough items passes.
  begin(15, { adventureEventTask: { taskList }, items: [{ tplId: 4020010, count: long(50) }] });
  return viewOf(PanelQiYu.show());
};

test('people stand in their order; some wait until others were met, or for a card', () => {
  // Handed over out of order on purpose; the cards follow the position in the config. Five are
  // given but four shown, because late needs others to have been met first and completeNum is
  // still 0.
  meet(forCardHolders, late, barter, { ...sale, status: 2 }, medicine);
  expect(cards().map(({ c_state }) => c_state.page)).toEqual(['yes', 'yes', 'max', 'lockNoVip']);
  expect(cards()[1].tfContent.text).toBe('小沙弥怕冷：「施主，50斤木炭换60丸培元丹可好？」');
  // Five completed adventures are enough for late to appear. The notice replaces the whole list,
  // so it is the only card left.
  say({ adventureEventTaskNotify: { task: { taskList: [late], completeNum: 5 } } });
  expect(cards().map(({ tfNumber, c_quality }) => [tfNumber.text, c_quality.page])).toEqual([['3', '3']]);
});

test('a barter holds for who has offered it', () => {
  const accept = (news: AdventureEventTaskDTO) => {
    meet(barter);
    finger.tapOn(cards()[0]);
    time.advance(400);
    // The news arrives while the question is open. With task 301 the same person offers something
    // else, and the yes sends nothing; with the same task it still holds.
    say({ adventureEventTaskNotify: { task: { taskList: [news] } } });
    finger.tapOn(PanelAlert.instance()!.panel.body.btnYes);
    PanelQiYu.dispose();
    // Returns the requests and empties the array in one go, so the second call does not see those
    // of the first.
    return requests.splice(0);
  };
  expect([accept({ ...barter, taskId: 301 }), accept(barter)]).toEqual([[], ['AdventureEventTaskReceive']]);
});

test('who has just been met comes back after a while', () => {
  meet({ ...medicine, coolingTime: long(now + 95), refreshTime: 1 });
  const [card] = cards();
  expect([card.c_state.page, card.tfLessCount.text]).toEqual(['no', '还有5回']);
  // The wait of 95 seconds is 01:35, or 01:34 if the time spent on opening the screen has carried
  // the clock over a second.
  expect(card.tfTime.text).toMatch(/^01:3[45]$/);
  finger.tapOn(card);
  expect(requests).toEqual([]);
  // One second past the end of the wait. No message arrives; the screen's own tick has to turn the
  // card to 'yes'.
  time.advance(96_000);
  expect(card.c_state.page).toBe('yes');
});

test('a gift is taken once, a barter is agreed on first, a sale is paid', () => {
  const buy = vi.fn();
  offer('shop', { buyProduct: buy });
  meet(medicine, barter, sale);
  const [gift, exchange, purchase] = cards();
  // Nobody pays without having read how much.
  expect([exchange.c_sold.page, purchase.c_sold.page, purchase.tfPrice.text]).toEqual(['no', 'yes', '¥6']);
  finger.tapOn(gift);
  finger.tapOn(gift);
  // The second tap falls before the answer and must not ask again.
  expect(requests).toEqual(['AdventureEventTaskReceive']);
  const { coolingTime, ...met } = { ...medicine, coolingTime: long(now + 1800) };
  say({ adventureEventTaskReceive: { rewards: [], task: { taskList: [{ ...met, coolingTime }, barter, sale] } } });
  // The answer sets a wait of 1800 seconds, so the gift cannot be taken again yet.
  expect(gift.c_state.page).toBe('no');
  PanelManager.hidePanelByKey(PanelNames.PanelItemGet);

  finger.tapOn(exchange);
  time.advance(500);
  const question = PanelManager.getPanel(PanelNames.PanelAlert)!.panel as never as {
    body: { tfContent: { text: string } };
  };
  expect(question.body.tfContent.text).toBe('用木炭×50，换培元丹×60？');
  // Still the one request of the gift: opening the question sends nothing.
  expect(requests.length).toBe(1);
  PanelManager.hidePanelByKey(PanelNames.PanelAlert);

  finger.tapOn(purchase);
  expect(buy).toHaveBeenCalledWith(10410, Config.getpayment(10410)!.productId);
});

test('the way to them has a dot while somebody waits with a gift', () => {
  // Only the medicine can light the dot: a sale is left out, and the third is closed to a player
  // without the card.
  begin(15, { adventureEventTask: { taskList: [{ ...medicine, coolingTime: long(now + 10) }, sale, forCardHolders] } });
  const { btnQiYu } = viewOf(PanelMain.show());
  expect([btnQiYu.visible, btnQiYu.c_hint.page]).toEqual([true, 'no']);
  // The wait ends after 10 seconds, but the dot is checked every 3, so it changes at about the
  // twelfth; 13 leaves room for that.
  time.advance(13_000);
  expect(btnQiYu.c_hint.page).toBe('yes');
  finger.tapOn(btnQiYu);
  expect(PanelQiYu.instance()?.isShowing).toBe(true);
  PanelQiYu.dispose();
  // A notice without a task clears the adventures, and the button goes with them.
  say({ adventureEventTaskNotify: {} });
  expect([btnQiYu.visible, btnQiYu.c_hint.page]).toEqual([false, 'no']);
});

test('what opens with a level opens at home at once', () => {
  begin(1, { adventureEventTask: { taskList: [medicine] } });
  const { btnBag, btnMailEnter, btnQiYu } = viewOf(PanelMain.show());
  expect([btnBag.c_sysOpen.page, btnMailEnter.c_sysOpen.page]).toEqual(['no', 'no']);
  finger.tapOn(btnQiYu);
  expect([PanelQiYu.instance()?.isShowing, btnQiYu.c_sysOpen.page]).toEqual([true, 'no']);
  PanelQiYu.dispose();
  // Emptied so that the list below holds only what the level-up itself has sent.
  requests.length = 0;
  say({ notifyLevelUp: { level: 3 } });
  expect([btnBag.c_sysOpen.page, btnMailEnter.c_sysOpen.page, requests]).toEqual(['yes', 'yes', ['MailList']]);
});
