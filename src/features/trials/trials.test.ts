/*
 * Plays the screens of temple, pavilion and peak against a simulated server and a clock moved by
 * hand. A test logs a player in with begin, opens a screen, taps on it and looks in requests for
 * what went out; say then delivers the server's answer. Battles are not fought: a stub keeps the
 * callbacks meant for the end of a battle in ending, and the test calls them itself. The shared
 * variables are filled again before each test, so begin has to come before any screen is opened.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LongTools, offer } from '../../app';
import { Config } from '../../config';
import { Datas, ServerTime, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { PlatformCommon } from '../../platform';
import type { AllInfoDTO, BattleResultDTO } from '../../proto';
import { ProtoData } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import type { UI_PanelAlert } from '../../ui/views/Common';
import { lateResources, play, say } from '../../widgets/testing';
import type { Ending } from '../fight/calls';
import { PanelJiangHu } from '../world/PanelJiangHu';
import { PanelFightCjg } from './pavilion/PanelFightCjg';
import { DataLunjianfeng } from './peak/DataLunjianfeng';
import { PanelFightLjf } from './peak/PanelFightLjf';
import { PanelLjfMonsterInfo } from './peak/PanelLjfMonsterInfo';
import { PanelFightNyg } from './temple/PanelFightNyg';

const long = LongTools.numberToLong;
const now = 1_800_000_000;
/**
 * Two realm ids on either side of a border of the peak: with five opponents beaten, a player in
 * the first stays at the fifth, one in the second goes on to the sixth.
 */
const [gasps, threads] = [1130, 1160];

let time: HandClock;
let requests: string[];
let sent: object[];
/** How the last battle was to end. */
let ending: Ending;

beforeEach(async () => {
  ({ time, requests, sent } = await play('trials', 'world', 'main', 'item'));
  const show = (_: BattleResultDTO, how: Ending) => {
    ending = how;
  };
  // The fight feature is not among those that play is given, so this stub answers for it and only
  // keeps how the battle was to end.
  offer('fight', { show });
  ProtoData.clear();
});

/**
 * Logs in at the fixed server time now. The card time is a moment in seconds, not a duration: now
 * + 60 is a card that still runs, 0 is none.
 */
function begin(realmId: number, allinfo: AllInfoDTO = {}, monthCardTime = 0) {
  const role = { base: { id: 7, level: 22, realmId } };
  setLoginData({ time: { timestamp: long(now) }, role, allinfo, timeRecord: { monthCardTime: long(monthCardTime) } });
}

/**
 * Lets 400 ms pass before handing out the view, so that taps and checks come after what the
 * opening has put on the clock.
 */
function open<P extends { panel: object }>(screen: P): P['panel'] {
  time.advance(400);
  return screen.panel;
}

// The temple

const gates = () => PanelFightNyg.instance()!.panel.list.rows();
/**
 * Reads the rows anew at each call, so the same expression shows the gates before and after an
 * answer.
 */
const states = () => gates().map(({ c_state }) => c_state.page);

test('gates open one after the other, as far as the realm reaches', () => {
  begin(1070);
  open(PanelFightNyg.show());
  // The realm reaches as far as the third gate. The second and third wait for the one before them,
  // while the fourth is locked whatever has been beaten.
  expect(states().slice(0, 4)).toEqual(['fight', 'limitPre', 'limitPre', 'lock']);
  finger.tapOn(gates()[0].btnFight);
  const [{ rewards }] = Config.Data.NanYG;
  // The config holds pairs of item and number, the message wants objects with long counts; the
  // ending must give back the same pairs.
  const items = rewards.map(([tplId, count]) => ({ tplId, count: long(count) }));
  say({ taoistAttack: { battle: { win: true }, data: { tplId: 1 }, items } });
  expect([requests, ending.won?.map(({ id, num }) => [id, num])]).toEqual([['TaoistAttack'], rewards]);
  ending.onLeave!();
  // One win moves the row on by one: the first gate can now be swept, the second fought, and the
  // third waits for the second.
  expect(states().slice(0, 4)).toEqual(['quick', 'fight', 'limitPre', 'lock']);
});

test('the first sweep of a day is free, for the next the player is asked, and then there are no more', async () => {
  begin(1070, { taoist: { tplId: 2 } });
  open(PanelFightNyg.show());
  // Looked up by the name of the second gate each time, so that no row from before an answer is
  // kept.
  const gate = () => gates().find(({ tfRealm }) => tfRealm.text === Config.getNanYG(2)!.name)!;
  expect([gate().btnQuickPass.c_free.page, gate().tfQuickCount.text]).toEqual(['yes', '今日 2/2']);
  finger.tapOn(gate().btnQuickPass);
  await say({ taoistSweep: {} });
  PanelManager.hidePanelByKey('PanelItemGet');
  expect([gate().btnQuickPass.c_free.page, gate().btnQuickPass.title]).toEqual(['no', '20']);

  finger.tapOn(gate().btnQuickPass);
  // The second sweep costs 20, so the tap alone sends nothing; the request goes out after the
  // player has agreed.
  expect(requests).toEqual(['TaoistSweep']);
  time.advance(400);
  finger.tapOn((PanelManager.getPanel('PanelAlert')!.panel as UI_PanelAlert).body.btnYes);
  expect(requests).toEqual(['TaoistSweep', 'TaoistSweep']);
  await say({ taoistSweep: {} });
  // Both answers were empty, so the 2 in sweepTimes has been counted by the client itself.
  expect([gate().c_state.page, Datas.allData.taoist!.sweepTimes]).toEqual(['possess', 2]);
});

// The pavilion

test.each([
  [undefined, 0, '6/6', 'no', true, 200],
  [3, 0, '3/6', 'no', true, 500],
  [4, 0, '2/6', 'yes', true, 600],
  [6, 0, '0/6', 'no', false, 800],
  [6, now + 60, '2/8', 'no', true, 800],
  [8, now + 60, '0/8', 'no', false, 900],
])('after %s rounds of the day', async (attackTimes, card, left, forAdvertisement, isOpen, sure) => {
  // Six rounds a day are allowed, eight with a card: 6 used leaves 0/6 or 2/8. Without a card the
  // fifth round is the first to need an advertisement. The sure reward starts at 200 and grows by
  // 100 a round, but stops at 900 after the eighth instead of reaching 1000.
  begin(gasps, {}, card);
  await say({ cjgInfo: { attackTimes } });
  const panel = open(PanelFightCjg.show());
  expect(panel.tfFightCount.text).toContain(left);
  expect([panel.c_video.page, panel.btnFight.enabled]).toEqual([forAdvertisement, isOpen]);
  expect(panel.listBoundReward.childAt(0)!.tfNum.text).toBe(`${sure}`);
  // Several drops may hold the same item; the list shows it once, hence the set.
  const things = Config.Data.CjgDrop.flatMap(({ dropItemIds }) => dropItemIds);
  expect(panel.listReward.numItems).toBe(new Set(things).size);
});

test('where there are no advertisements no round costs one', () => {
  // Four rounds used would turn the page to 'yes', as in the table above; the getter, true for one
  // read, keeps it at 'no'.
  vi.spyOn(PlatformCommon, 'needHideAdEntry', 'get').mockReturnValueOnce(true);
  begin(gasps, { cjg: { attackTimes: 4 } });
  expect(open(PanelFightCjg.show()).c_video.page).toBe('no');
});

test('a day that the server has not closed yet has no time left', () => {
  begin(gasps);
  // A remaining time of -1 has to be shown as zero, not as a negative time.
  const remaining = vi.spyOn(ServerTime, 'getDayRemainTime').mockReturnValue(-1);
  expect(open(PanelFightCjg.show()).tfEndTmTip.text).toContain('00:00:00');
  remaining.mockRestore();
});

test('a round whose result got lost with the line is counted', async () => {
  begin(gasps);
  const { tfFightCount } = open(PanelFightCjg.show());
  // The new login data arrives while the screen is open, and the text field taken before it must
  // change from 6/6 to 6 - 2 = 4.
  await say({ loginGetData: { role: { base: { id: 7, realmId: gasps } }, allinfo: { cjg: { attackTimes: 2 } } } });
  expect(tfFightCount.text).toContain('4/6');
});

test('the fifth round of a day costs an advertisement; who has a card sees none', async () => {
  begin(gasps, {}, now + 60);
  await say({ cjgInfo: { attackTimes: 4 } });
  finger.tapOn(open(PanelFightCjg.show()).btnAdGet);
  expect(requests).toEqual(['CjgAttack']);
});

test.each([
  [12_345_678, 12_345_678, 'yes'],
  [12_345_677, 12_345_678, 'no'],
])('a damage of %s beside %s as the best', async (currHurt, maxHurt, page) => {
  // The answer's best already includes this round, so an equal number means a new record. The
  // other case is short by just 1, which a comparison of rounded numbers could miss.
  begin(gasps);
  await say({ cjgAttack: { battle: { win: true }, info: { currHurt: long(currHurt), maxHurt: long(maxHurt) } } });
  const leave = vi.fn();
  ending.showVictory!(leave);
  time.advance(400);
  const result = shownPanel('PanelFightWinCjg')!;
  expect(result.panel.body.c_New.page).toBe(page);
  finger.tapOn(result.panel.comBg);
  expect(leave).toHaveBeenCalledOnce();
});

// The peak

test.each([
  ['nobody', 0, gasps, 1],
  ['the first', 1, gasps, 2],
  ['the last, in the same realm', 5, gasps, 5],
  ['the last, in the next realm', 5, threads, 6],
  ['one of the old realm', 2, threads, 3],
  ['the very last', 30, 1280, 30],
])('who has beaten %s', (_, id, realmId, next) => {
  // The id is that of the last opponent beaten, 0 for nobody. The next is id + 1, unless the realm
  // does not reach that far or the list ends, as at 30; then it stays at id.
  begin(realmId, { swordInfo: { id } });
  expect(DataLunjianfeng.currentFightConf?.id).toBe(next);
});

test('a place in the mountains opens for those who have asked and are still there', async () => {
  begin(gasps);
  const { btnCjg, btnLjf } = open(PanelJiangHu.show());
  // Home has asked for the sake of its dots.
  await say({ swordInfo: {} });
  // This answer was not asked for by a tap on the place, so it must not open the screen.
  expect(shownPanel('PanelFightLjf')).toBeUndefined();
  finger.tapOn(btnLjf);
  await say({ swordInfo: {} });
  time.advance(100);
  expect(shownPanel('PanelFightLjf')).toBeTruthy();
  PanelManager.disposePanelByKey('PanelFightLjf');
  finger.tapOn(btnCjg);
  // The button leaves the stage before its answer comes. The request has gone out, but askFor
  // looks at onStage and opens nothing.
  PanelJiangHu.dispose();
  await say({ cjgInfo: {} });
  expect([requests, shownPanel('PanelFightCjg')]).toEqual([['SwordInfo', 'CjgInfo'], undefined]);
});

test('the temple appears together with its landscape, or after some seconds without', () => {
  // Nobody has seen the last gate yet.
  begin(gasps, { taoist: { tplId: Config.Data.NanYG.at(-1)!.id } });
  // Holds the pictures back until arrive is called. Without them the screen still appears, between
  // 2.9 and 3.1 seconds after it was asked for; with them it appears at once, without the clock
  // moving.
  const landscape = lateResources(time);
  const isShown = () => !!shownPanel('PanelFightNyg');
  openPanel('PanelFightNyg');
  time.advance(2900);
  expect(isShown()).toBe(false);
  time.advance(200);
  expect(isShown()).toBe(true);
  PanelManager.disposeAllPanel();
  openPanel('PanelFightNyg');
  expect(isShown()).toBe(false);
  landscape.arrive();
  expect(isShown()).toBe(true);
});

test('who holds the last seat of the peak is shown, and its pay is taken once', async () => {
  begin(gasps);
  // The brackets would mean something in a template or in marked-up text. The name is written
  // downwards, one character to a line, and they must come through as they are.
  const info = { name: '{a}[b]', realmId: gasps, skin: { base: 1 }, serverName: '旧铺' };
  const swordInfo = { id: 2, challengeNum: 1 };
  const propList = [{ type: 'P_Attack', val: long(77) }] as const;
  // Copied because the constant is a readonly tuple, which TypeScript does not accept where a
  // mutable array is expected.
  const serverSwordInfo = { info, propList: [...propList] };
  await say({ swordInfo: { swordInfo, serverSwordInfo } });
  const panel = open(PanelFightLjf.show());
  const { comLjfRole1, comLjfRole3, comLjfRole4, comLjfRole5, btnAward, btnFight } = panel;
  expect([comLjfRole1, comLjfRole3, comLjfRole4].map(({ c_state }) => c_state.page)).toEqual([
    'win',
    'fight',
    'notFight',
  ]);
  expect([comLjfRole5.tfName.text, comLjfRole5.c_role.page]).toEqual(['{\na\n}\n[\nb\n]', 'yes']);

  finger.tapOn(btnAward);
  await say({ swordDailyAwardReceive: { swordInfo: { ...swordInfo, dailyAward: true }, rewards: [] } });
  PanelManager.hidePanelByKey('PanelItemGet');
  finger.tapOn(btnAward);
  finger.tapOn(btnFight);
  // The award button was tapped twice. A second award request would stand between these two, so
  // their being neighbours shows that it was not sent.
  expect(requests.slice(-2)).toEqual(['SwordDailyAwardReceive', 'SwordChallenge']);
  const appellationInfo = { id: 4089001, expireTime: long(now + 60) };
  const won = { battle: { win: true }, swordInfo: { id: 3, challengeNum: 2 }, appellationInfo };
  await say({ swordChallenge: { ...won, serverSwordInfo } });
  ending.onLeave!();
  expect([comLjfRole4.c_state.page, Datas.allData.appellationList?.appellationList]).toEqual([
    'fight',
    [appellationInfo],
  ]);

  finger.tapOn(comLjfRole5);
  const card = open(PanelLjfMonsterInfo.instance()!).body;
  expect(card.listBasicsn.childAt(0)!.tfValue.text).toBe('77');
  // This answer names no holder of the last seat, so the figure there goes back to 'no'.
  await say({ swordChallenge: won });
  ending.onLeave!();
  expect(comLjfRole5.c_role.page).toBe('no');
});

test('the arts of an opponent are taken over as far as the player knows them', () => {
  const rival = Config.Data.SwordMonster[4];
  const { kungfuList } = Config.getMonster(rival.monsterId)!;
  const [[, sword], [, finisher]] = kungfuList;
  // The player has learnt the sword art but not the finisher, though it stands in his group.
  // Copying therefore takes the first and leaves 0 for the second.
  begin(gasps, { skill: { skills: [{ tplId: sword, level: 1 }], groups: [{ jueji: finisher }] } });
  const screen = PanelLjfMonsterInfo.show();
  screen.setData(rival);
  const { body } = open(screen);
  const basis = Config.getRealmTable(gasps)!.fightAttribyteAssertBasis;
  const [hit, points] = Config.getMonster(rival.monsterId)!.fightProperty[0];
  // The list has a row for each property of type 2, in config order, so the position among those
  // is the row. Its value is a share of the realm's basis with two decimals: 123 points of 1000
  // give 12.3%.
  const row =
    body.listFight.rows()[
      Config.Data.IdStrPropertyName.filter(({ type }) => type === 2).findIndex(({ id }) => id === hit)
    ];
  expect(row.tfProbability.text).toBe(`${Math.round((10_000 * points) / basis) / 100}%`);
  expect(body.kongfuList.numItems).toBe(kungfuList.length);
  finger.tapOn(body.btnCopyKungfuSet);
  expect(sent.at(-1)).toMatchObject({ group: { mainSword: sword, jueji: 0, shenfa: 0 } });
});
