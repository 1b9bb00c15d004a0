/*
 * Drives the panels by taps and server messages and checks what they show and send. beforeEach
 * sets up a new play with its own clock and its own records of requests and toasts. open() logs
 * the player in at a given stage and returns the opened panel; say() then delivers an answer, so a
 * test decides what happens before and after it.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../../app';
import { Config } from '../../../config';
import { Datas, setLoginData } from '../../../data';
import type { HandClock } from '../../../engine/testing';
import { finger } from '../../../kit/testing';
import type { LionKingUserInfoToClient } from '../../../proto';
import { openPanel, type PanelKey, PanelManager, shownPanel } from '../../../ui';
import { lateResources, play, say } from '../../../widgets/testing';
import { dots } from './rules';

const long = LongTools.numberToLong;
/**
 * Item ids; open() gives the player five of each.
 */
const [silk, thread] = [4020760, 4020200];
let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('lionKing', 'item', 'main'));
});

/**
 * The player belongs to guild 3 unless lionKingUserInfo names another, since its fields are spread
 * over the default.
 */
function open<K extends PanelKey>(key: K, stage: number, lionKingUserInfo: LionKingUserInfoToClient = {}) {
  setLoginData({
    role: { base: { id: 7, level: 30, realmId: 1190 } },
    allinfo: {
      lionKingServerInfo: { stage, isOpen: true, timeList: [0, 1, 2, 3, 4, 5, 6, 7].map((day) => long(day * 86_400)) },
      lionKingUserInfo: { gangId: long(3), ...lionKingUserInfo },
      items: [silk, thread].map((tplId) => ({ tplId, count: long(5) })),
    },
  });
  openPanel(key);
  time.advance(400);
  return shownPanel(key)!;
}
/**
 * Counts the requests sent under one name since the test began.
 */
const asked = (name: string) => requests.filter((each) => each === name).length;

const guild = (id: number, chooseNum: number) => ({ gangId: long(id), name: `帮${id}`, chooseNum, rank: id });
/**
 * Guilds 1 and 3 have five votes each, so their rank decides between them and the order shown is
 * 2, 1, 3, 4.
 */
const list = [guild(1, 5), guild(2, 9), guild(3, 5), guild(4, 1)];

test('three guilds are guessed, each on the first open place', async () => {
  const { body } = open('PanelShiWangJingCai', 6).panel;
  await say({ lionKingGuessInfo: { list } });
  const cards = () => body.list.rows().map(({ tfName, c_select }) => `${tfName.text} ${c_select.page}`);
  expect(cards()).toEqual(['帮2 no', '帮1 no', '帮3 no', '帮4 no']);
  const tap = (...places: number[]) => {
    for (const place of places) finger.tapOn(body.list.rows()[place]);
  };
  // Places 0 and 1 hold guilds 2 and 1. Two are too few, so saving gives a toast.
  tap(0, 1);
  finger.tapOn(body.btnSave);
  // Guild 3 takes the last open place, and guild 4 is turned away because all three are full. The
  // next tap removes guild 2 from the first place, which guild 4 then takes.
  tap(2, 3, 0, 3);
  expect([toasts, cards()]).toEqual([
    ['请至少选择3个帮会', '选中数量已满'],
    ['帮2 no', '帮1 yes', '帮3 yes', '帮4 yes'],
  ]);
  time.advance(1000);
  finger.tapOn(body.btnSave);
  // Guild 4 was chosen last but goes out first, because it sits on the place that guild 2 had
  // left.
  expect(sent.at(-1)).toEqual({ firstGangId: long(4), secondGangId: long(1), thirdGangId: long(3) });
  // What he changes until the answer is there is not saved, and not shown as if it were.
  tap(3, 0);
  // The answer names the three that were sent, so guild 4 is marked again and guild 2 is not,
  // whatever was tapped meanwhile.
  await say({ lionKingGuess: { lionKingUserInfo: { guessingGangId: [long(4), long(1), long(3)] } } });
  expect([toasts.at(-1), cards()]).toEqual(['保存成功', ['帮2 no', '帮1 yes', '帮3 yes', '帮4 yes']]);
});

test('after the contest stands how it has ended, and what the player had guessed', async () => {
  const over = open('PanelShiWangJingCai', 8, { guessingGangId: [long(4), long(1), long(3)] }).panel.body;
  // The result, 1, 2, 3, differs from the guess, 4, 1, 3, so the test can tell which of them is
  // shown where.
  await say({ lionKingGuessInfo: { list, gangIds: [long(1), long(2), long(3)], guessId: 5 } });
  const guessed = over.list.rows().map(({ tfName }) => tfName.text);
  expect([over.c_end.page, over.tfTime.text, over.ldFlag1.tfName.text, guessed]).toEqual([
    'yes',
    '00:00:00',
    '帮1',
    ['帮4', '帮1', '帮3'],
  ]);
});

test('a silk ball is opened once; the next board comes when the grand prize has been seen', async () => {
  const { panel } = open('PanelShiWangXiuQiu', 3, { hydrangeaId: 1 });
  // Resources are held back until arrive() is called, so the animations cannot start before that.
  const resources = lateResources(time);
  const balls = () => panel.list.rows().map(({ c_state }) => c_state.page);
  finger.tapOn(panel.list.rows()[4]);
  // The first request is still unanswered, so this tap must not send another.
  finger.tapOn(panel.list.rows()[5]);
  expect([asked('LionKingDraw'), sent.at(-1)]).toEqual([1, { position: 4 }]);
  const found = { itemId: thread, count: 2, position: 4 };
  await say({ lionKingDraw: { lionKingUserInfo: { hydrangeaId: 1, hydrangeaList: [found] }, hydrangeaInfo: found } });
  // Resources and time come in turns, because one animation's end may start the next step. Forty
  // rounds of 200 let 8000 pass on the clock.
  const rest = () => {
    for (let i = 0; i < 40; i++) {
      resources.arrive();
      time.advance(200);
    }
  };
  rest();
  // One ball is open, and it is the one at place 4.
  expect([balls().indexOf('openUp'), balls().filter((page) => page === 'openUp').length]).toEqual([4, 1]);

  finger.tapOn(panel.list.rows()[0]);
  const rewards = [{ items: [{ tplId: silk, count: long(3) }] }];
  // The answer already carries board 2, without any opened balls.
  await say({ lionKingDraw: { lionKingUserInfo: { hydrangeaId: 2 }, isBig: true, rewards } });
  // The first board must stay in view while the grand prize plays, though the stored data has
  // moved on.
  expect([panel.tfRound.text, balls()[4]]).toEqual(['第一重', 'openUp']);
  rest();
  expect([panel.tfRound.text, balls().includes('openUp'), !!shownPanel('PanelItemGet')]).toEqual([
    '第二重',
    false,
    true,
  ]);
});

test('who gives threads sees how many he has, and how many go', () => {
  const { body } = open('PanelShiWangJuanXian', 2).panel;
  openPanel('PanelShiWangJuanXian', (panel) => panel.setData(Config.getItem(thread)!));
  const { sliderNum, btnAdd, btnMax } = body;
  const shown = () => `${sliderNum.tfUseChipNum.text}/${sliderNum.tfChipHaveNum.text}`;
  const seen = [shown()];
  for (const button of [btnAdd, btnMax]) {
    finger.tapOn(button);
    seen.push(shown());
  }
  // The slider starts at one; the first button adds one, and the second goes to all five held.
  expect(seen).toEqual(['1/5', '2/5', '5/5']);

  // Three went with a request whose answer was lost with the line, then the others.
  const lookAgainWith = (count: number) => {
    // The count changes behind the open panel, and lookAgain() makes the panels read it anew.
    Datas.allData.items = [{ tplId: thread, count: long(count) }];
    PanelManager.lookAgain();
  };
  lookAgainWith(2);
  // Five were chosen but two are left, and the choice goes back to one.
  expect(shown()).toBe('1/2');
  // With nothing left to give the window closes by itself.
  lookAgainWith(0);
  expect(shownPanel('PanelShiWangJuanXian')).toBeUndefined();
});

test('the schedule marks the round that is on, and opens with the own group', async () => {
  const { body } = open('PanelShiWangSchedule', 4).panel;
  // The player's guild 3 is in the second group, so that group has to be the one that opens.
  const gangList = [
    [1, 2],
    [3, 4],
  ].map((ids, i) => ({
    group: ids.map((id) => ({ id: long(id), gangName: `帮${id}` })),
    battlefieldType: i + 1,
  }));
  await say({ lionKingGroupRank: { gangList } });
  // Stage 4 falls into the second of the three rounds.
  expect(body.listTime.rows().map(({ c_state }) => c_state.page)).toEqual(['no', 'yes', 'no']);
  finger.tapOn(body.btnGroup);
  expect([body.listGang.rows().map(({ tfName }) => tfName.text), body.tfName.text]).toEqual([
    ['帮3', '帮4'],
    expect.stringContaining('中级场'),
  ]);
});

test('the strip of prizes tells the place that the server has named, and no other before', async () => {
  const screen = open('PanelShiWangAward', 8);
  const { comAwardRank, btnGang } = screen.panel.body;
  const { tfRankShiWangTeam, tfRankFaction, c_get } = comAwardRank;
  const before = tfRankShiWangTeam.text;
  // Before this answer the strip must say that there is no place, and afterwards it shows the 3.
  await say({ lionKingPersonRank: { myRank: { rank: 3 } } });
  expect([before, tfRankShiWangTeam.text, c_get.page]).toEqual(['未上榜', '3', 'no']);
  // The player's own prize is taken here. gangStatus is not set, so the guild's button keeps its
  // dot.
  await say({ lionKingRankAward: { lionKingUserInfo: { gangId: long(3), personStatus: true } } });
  expect([c_get.page, btnGang.c_hint.page]).toEqual(['yes', 'yes']);
  finger.tapOn(btnGang);
  // The guild's place comes in an answer of its own, and its prize can still be taken.
  await say({ lionKingGangRankInfo: { myGangRank: { rank: 2 } } });
  expect([tfRankFaction.text.trim(), c_get.page]).toEqual(['2', 'no']);
  screen.dispose();
});

test('no dot calls whoever has struck no blow to a prize of his own, once he knows', async () => {
  const { btnPerson, btnGang, comAwardRank } = open('PanelShiWangAward', 8).panel.body;
  const seen = () => [btnPerson.c_hint.page, comAwardRank.c_state.page, btnGang.c_hint.page, dots.award()];
  // As long as the list has not come, prizes() assumes that the player may have a place, so both
  // dots are on.
  expect(seen()).toEqual(['yes', 'get', 'yes', true]);
  // An empty answer means that he has no place. His own dot goes out while the guild's stays.
  await say({ lionKingPersonRank: {} });
  expect(seen()).toEqual(['no', 'got', 'yes', true]);
  // With the guild's prize taken as well, no dot is left for the award.
  await say({ lionKingRankAward: { lionKingUserInfo: { gangId: long(3), gangStatus: true } } });
  expect(seen()).toEqual(['no', 'got', 'no', false]);
  shownPanel('PanelShiWangAward')?.dispose();
});

test('a late answer finds its window closed', async () => {
  open('PanelShiWangAward', 8).dispose();
  // The answer comes after the panel was disposed, and must not bring it back.
  await say({ lionKingPersonRank: { myRank: { rank: 3 } } });
  expect(shownPanel('PanelShiWangAward')).toBeUndefined();
});
