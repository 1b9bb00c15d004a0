/*
 * Plays the stage screens with a finger and made-up answers of the server, and checks what is
 * shown, asked and stored. Before each test play builds the game anew and hands out the clock and
 * the lists of requests and toasts; replays are recorded instead of played. open logs a role in at
 * a given progress and shows PanelLevel, and say delivers an answer. A test that opens the screen
 * several times disposes of it in between.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { DataGuide, Datas, setLoginData } from '../../data';
import { clock } from '../../engine';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { GameServerSenderNew } from '../../net';
import type { RoleDTO, StageDTO } from '../../proto';
import { PanelManager, shownPanel } from '../../ui';
import { ComTipsCtrl, PanelAlert } from '../../widgets/dialogs';
import { play, say } from '../../widgets/testing';
import { FightRunnerCtrl } from '../fight/FightRunnerCtrl';
import { PanelFightWinItemGet } from '../fight/PanelFightWinItemGet';
import { PanelChapterReward } from './PanelChapterReward';
import { PanelLevel } from './PanelLevel';

let time: HandClock;
let requests: string[];
let toasts: string[];
/** The battles that were handed to the replay. */
let battles: Parameters<typeof FightRunnerCtrl.replay>[];

beforeEach(async () => {
  ({ time, requests, toasts } = await play('stage', 'fight', 'item', 'main', 'guide'));
  // Who is at home on the road needs no guide.
  Config.Data.GuideList = [];
  battles = [];
  // Tips land in the same list as toasts, so a test can check both in one place.
  vi.spyOn(ComTipsCtrl, 'show').mockImplementation((text) => void toasts.push(text));
  // No system is locked by default; the test of the elite stages replaces this to shut the hard
  // paths.
  vi.spyOn(DataGuide, 'getSysOpenInfo').mockReturnValue('');
  vi.spyOn(FightRunnerCtrl, 'replay').mockImplementation((...battle) => void battles.push(battle));
});
afterEach(() => vi.restoreAllMocks());

/**
 * Values in base override the defaults, so a test names only what matters to it, such as a lower
 * realm.
 */
function open(stage: StageDTO, base: RoleDTO['base'] = {}) {
  Datas.setRoleBase({ id: 7 });
  setLoginData({ role: { base: { id: 7, level: 9, realmId: 1280, ...base } }, allinfo: { stage } });
  const { panel } = PanelLevel.show();
  time.advance(400);
  // Emptied in place, so the list that play handed out stays in use and a test sees only its own
  // requests.
  requests.length = 0;
  return panel;
}

const last = () => Config.Data.Level.at(-1)!;

test('the road shows what is behind, at hand and to come', () => {
  // Each case has the progress, the chapter that should be at hand, and whether the road has
  // ended. 2010 closes chapter 2, so chapter 3 is expected.
  const cases: [string, StageDTO, number, string][] = [
    ['a new role', {}, 1, 'no'],
    ['the last stage of a chapter leads into the next', { stageId: 2010 }, 3, 'no'],
    ['all is done', { stageId: last().id }, last().chapter, 'yes'],
    ['a stage of a later version', { stageId: last().id + 1000 }, last().chapter, 'yes'],
  ];
  for (const [who, stage, now, end] of cases) {
    const { comMap, c_end } = open(stage);
    // Points beyond the last chapter are left out, since they have no name and stay hidden.
    const pages = PanelLevel.instance()!
      .chapterMapPointList.slice(0, last().chapter)
      .map(({ c_state }) => c_state.page);
    // For chapter 3 this gives finish, finish, proceed, and routine for the rest.
    const wanted = pages.map((_, i) => (i + 1 < now ? 'finish' : i + 1 === now ? 'proceed' : 'routine'));
    expect([pages, comMap.comContent.c_PointTo.selectedIndex, c_end.page], who).toEqual([wanted, now - 1, end]);
    // At the end of the road the same point is tapped, but it has to say that the chapter is done,
    // not that it can be challenged.
    finger.tapOn(PanelLevel.instance()!.chapterMapPointList[now - 1]);
    expect(toasts.pop(), who).toContain(end === 'yes' ? '已经闯过' : '点「挑战」出手');
    PanelLevel.dispose();
  }
  const { comMap } = open({ stageId: 2010 });
  const { x, y } = PanelLevel.instance()!.chapterMapPointList[2];
  // The point of chapter 3 has to stand in the middle: exactly across, at 375, and within 100 of
  // it in height.
  expect([x - comMap.scroll!.x, Math.abs(y - comMap.scroll!.y - comMap.height / 2) < 100]).toEqual([375, true]);
});

test('whoever should wait for a higher realm is warned, and may fight all the same', () => {
  // Stage 2005 asks for more than realm 1010, while 1040 further down is enough.
  const panel = open({ stageId: 2005 }, { realmId: 1010 });
  finger.tapOn(panel.btnAtk);
  time.advance(400);
  expect(requests).toEqual([]);
  // The button that declines the breakthrough is the one that fights.
  finger.tapOn(PanelAlert.instance()!.panel.body.btnNo);
  expect(requests).toEqual(['AttackStage']);
  // An answer without a battle still settles the question; until then challenge would hold back
  // the next tap.
  say({ attackStage: {} });
  PanelLevel.dispose();

  finger.tapOn(open({ stageId: 2005 }, { realmId: 1040 }).btnAtk);
  expect(requests).toEqual(['AttackStage']);
});

test('the master of a chapter speaks before each fight', () => {
  const panel = open({ stageId: 2009 });
  // The first load is swallowed, so the second tap comes while the dialog is still on its way.
  const load = vi.spyOn(PanelManager, 'load').mockReturnValueOnce();
  finger.tapOn(panel.btnAtk);
  time.advance(50);
  finger.tapOn(panel.btnAtk);
  // Only now he is there.
  PanelManager.load(...load.mock.calls[0]);
  time.advance(400);
  const hear = () => {
    const dialog = shownPanel('PanelGuideDialog')!;
    expect(dialog.panel.tfName.text).toBe('狐面书生');
    dialog.hide();
  };
  expect(requests).toEqual([]);
  hear();
  // Two taps and one closed dialog have to lead to a single request.
  expect(requests).toEqual(['AttackStage']);
  say({ attackStage: {} });
  // The speech belongs to each fight, not just the first, so no new request goes out until it is
  // closed again.
  finger.tapOn(panel.btnAtk);
  time.advance(400);
  expect(requests).toEqual(['AttackStage']);
  hear();
  expect(requests).toEqual(['AttackStage', 'AttackStage']);
});

test('elite stages open with the story', () => {
  // The first elite stage opens with story stage 2005. After 3002 the next one needs more than
  // that, and 2010 is enough. In the last case no elite stage is left, so there is nothing to
  // attack.
  const cases: [StageDTO, boolean][] = [
    [{ stageId: 2004 }, false],
    [{ stageId: 2005 }, true],
    [{ stageId: 2005, hardStageId: 3002 }, false],
    [{ stageId: 2010, hardStageId: 3002 }, true],
    [{ stageId: last().id, hardStageId: Config.Data.LevelJingYing.at(-1)!.id }, false],
  ];
  for (const [stage, isOpen] of cases) {
    open(stage);
    expect(PanelLevel.instance()!.canAtkJingYing, JSON.stringify(stage)).toBe(isOpen);
    PanelLevel.dispose();
  }
  const panel = open({ stageId: 2004 });
  // With a lock the tap leaves the page on the story and shows the text of the lock.
  vi.spyOn(DataGuide, 'getSysOpenInfo').mockReturnValue('险径未现');
  finger.tapOn(panel.btnToJingYing);
  expect([panel.c_state.page, toasts.splice(0)]).toEqual(['normal', ['险径未现']]);
  vi.spyOn(DataGuide, 'getSysOpenInfo').mockReturnValue('');
  finger.tapOn(panel.btnToJingYing);
  finger.tapOn(panel.btnAtkJIngYing);
  // The hard paths can be looked at here, but story stage 2004 does not reach the first of them,
  // so the tap brings a tip and no request.
  expect([requests, toasts]).toEqual([[], ['先闯过「溪口镇」，再来走险径']]);
  finger.tapOn(panel.btnToNormal);
  expect([panel.c_state.page, panel.tfTitle.text]).toEqual(['normal', '镇口一霸']);
});

test('a victory counts at once and once, and is shown with its rewards', () => {
  vi.spyOn(clock, 'date').mockReturnValue(new Date(2024, 0, 3));
  const panel = open({ stageId: 2009 });
  GameServerSenderNew.attackStage();
  // The same report arrives twice for one request. The first settles the question, so the second
  // is dropped and the stage moves from 2009 to 2010 only once.
  for (const rounds of [[], []]) say({ attackStage: { battle: { win: true, rounds } } });
  const [[report, colours, { onWin }]] = battles;
  // The colours of stage 2010 are 201, its id without the zero at the end.
  expect([report.win, colours, Datas.allData.stage.stageId]).toEqual([true, 201, 2010]);
  // The replay is replaced, so its end is called by hand; it brings the rewards and moves the
  // screen on to the next chapter.
  onWin!();
  const { list } = PanelFightWinItemGet.instance()!.panel.body;
  expect([list.data, panel.tfTitleName.text]).toEqual([Config.getLevel(2010)!.levelReward, '断崖古道']);

  GameServerSenderNew.attackStage();
  say({ attackStage: { battle: { rounds: [] } } });
  // Two battles in all prove that the repeated report was not shown. A lost one is shown but moves
  // no stage.
  expect([battles.length, Datas.allData.stage.stageId]).toEqual([2, 2010]);
});

test('a victory without a stage changes nothing, and the player can go on', () => {
  open({ stageId: last().id });
  GameServerSenderNew.attackStage();
  say({ attackStage: { battle: { win: true } } });
  expect([battles, Datas.allData.stage.stageId]).toEqual([[], last().id]);
  // The answer locked clicks, and with no replay to end, they have to be free again for this tap
  // to work.
  finger.tapOn(PanelLevel.instance()!.panel.btnBack);
  expect(PanelLevel.instance()!.onStage).toBe(false);
});

test('rewards of chapters: what can be fetched first, what was fetched last', () => {
  const panel = open({ stageId: 2015, chepterRewards: [2010] });
  finger.tapOn(panel.btnChapterReward);
  time.advance(400);
  const rows = () => PanelChapterReward.instance()!.panel.body.list.rows();
  const shown = () => rows().map(({ data, c_state }) => [data, c_state.page]);
  // 2010 lies between these ids but is missing here, because it has been fetched and stands at the
  // end.
  expect(shown().slice(0, 3)).toEqual([
    [2005, 'waitGet'],
    [2015, 'waitGet'],
    [2020, 'notComplete'],
  ]);
  const atEnd = () => {
    const { list } = PanelChapterReward.instance()!.panel.body;
    list.scrollTo(list.numItems - 1);
    return shown().slice(-2);
  };
  expect(atEnd()).toEqual([
    [Config.Data.Level.findLast(({ chapterReward }) => chapterReward.length)!.id, 'notComplete'],
    [2010, 'geted'],
  ]);
  PanelChapterReward.instance()!.panel.body.list.scrollTo(0);

  finger.tapOn(rows()[0].btnGet);
  expect(requests).toEqual(['StageChepterReward']);
  const items = [{ tplId: 4010020, count: LongTools.numberToLong(100) }];
  say({ stageChepterReward: { tplId: 2005, reward: { items } } });
  // Among the fetched ones the lower id comes first, so 2005 stands before 2010. The hint stays,
  // as 2015 still waits.
  expect([atEnd()[0], panel.btnChapterReward.c_hint.page]).toEqual([[2005, 'geted'], 'yes']);
  say({ stageChepterReward: { tplId: 2015, reward: { items } } });
  expect(panel.btnChapterReward.c_hint.page).toBe('no');
});

test('the hard paths have a chest of their own', () => {
  const panel = open({ stageId: 2010, hardStageId: 3002, chepterRewards: [2005, 2010] });
  // Both chapters of the story are fetched, so the hint that appears after the switch can only
  // come from the hard paths.
  expect(panel.btnChapterReward.c_hint.page).toBe('no');
  finger.tapOn(panel.btnToJingYing);
  expect(panel.btnChapterReward.c_hint.page).toBe('yes');
  finger.tapOn(panel.btnChapterReward);
  time.advance(400);
  const [row] = PanelChapterReward.instance()!.panel.body.list.rows();
  finger.tapOn(row.btnGet);
  expect(requests).toEqual(['HardStageChapterReward']);
  say({ hardStageChapterReward: { hardStageId: row.data } });
  expect(panel.btnChapterReward.c_hint.page).toBe('no');
});
