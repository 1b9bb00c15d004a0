/*
 * Plays the contest through its real panels with a hand-driven clock: say delivers server
 * messages, finger taps, and the tests then read panels, toasts and requests. Each test starts
 * from a fresh game at stage 5 with a player of guild 1, and calls begin again where it needs
 * another stage, guild or purse. The helpers above the tests build lions, boards and defenders
 * from a few numbers, so an expected value can be traced back to the call.
 */
import { beforeEach, expect, test } from 'vitest';
import { LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, setLoginData } from '../../data';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import { questions } from '../../net';
import type { LionKingBattleRoleInfoDTO, LionKingUserInfoToClient } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import { comeBack, play, say } from '../../widgets/testing';
import { dots } from './rules';

const long = LongTools.numberToLong;
/**
 * The player's guild; board numbers its lions from 1, so its first lion is the player's own.
 */
const own = 1;
let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('lionKing', 'item', 'main'));
  begin(5, { gangId: long(own), power: 3 });
});

/**
 * Replaces the login data as a whole: whatever a test does not pass, such as items, is empty
 * afterwards.
 */
function begin(stage: number, lionKingUserInfo: LionKingUserInfoToClient, items: [id: number, count: number][] = []) {
  Datas.setRoleBase({ id: 7 });
  setLoginData({
    role: { base: { id: 7, level: 30, realmId: 1190, power: long(500) } },
    allinfo: {
      lionKingServerInfo: { stage, isOpen: true },
      lionKingUserInfo,
      items: items.map(([tplId, count]) => ({ tplId, count: long(count) })),
    },
  });
}

/**
 * Health travels as a maximum and what has been lost: lion(2, 40) has hp 100 and deductHp 60. The
 * id serves as the rank too.
 */
const lion = (id: number, left: number) => ({ gangId: long(id), hp: long(100), deductHp: long(100 - left), rank: id });
/**
 * left holds the remaining health by place. myGang stays at 50 whatever the first number says, so
 * a bar drawn from myGang instead of the list would be noticed.
 */
const board = (left: number[], chooseGroupNum = 1) => ({
  lionKingEnterFight: {
    gangList: left.map((left, i) => lion(i + 1, left)),
    myGang: lion(own, 50),
    groupNums: [1, 2],
    myGroupNum: 1,
    chooseGroupNum,
  },
});

/**
 * Lets the panel open and ask before the answer is said, then gives the drawing a moment.
 */
function openBoard(...state: Parameters<typeof board>) {
  openPanel('PanelShiWangZhengBa');
  time.advance(400);
  say(board(...state));
  time.advance(50);
  return shownPanel('PanelShiWangZhengBa')!;
}

test('only standing lions of other guilds in the own group can be attacked; when all have fallen the golden one comes', () => {
  const { panel } = openBoard([50, 40, 0]);
  const rows = () => panel.list.rows();
  expect([panel.tfRankUp.text, panel.c_info.page, rows().map(({ c_lose }) => c_lose.page)]).toEqual([
    '2',
    'yes',
    ['no', 'no', 'yes'],
  ]);
  // The own lion, the fallen one, then the standing rival: one toast, silence, one request.
  for (const i of [0, 2, 1]) finger.tapOn(rows()[i].ld);
  expect([toasts, requests.filter((name) => name === 'LionKingSelectGang'), sent.at(-1)]).toEqual([
    ['不能攻击自己的舞狮'],
    ['LionKingSelectGang'],
    expect.objectContaining({ gangId: long(2) }),
  ]);
  // The same lions in group 2, while the player's group is still 1.
  say(board([50, 40, 0], 2));
  finger.tapOn(rows()[2].ld);
  expect([toasts.at(-1), panel.btnBaoZhu.visible]).toEqual(['不可攻击其他组的舞狮', false]);
  expect(rows()[0].c_official.page).toBe('no');
  // Back in the own group with both rivals at 0, the first row shows the golden lion.
  say(board([50, 0, 0]));
  expect(rows()[0].c_official.page).toBe('yes');
});

test('a firecracker is seen before its harm, once for all that it strikes; who is not to be seen is struck at once', () => {
  const screen = openBoard([50, 40, 30]);
  const bars = () => screen.panel.list.rows().map(({ barHp }) => barHp.value);
  // What the strike will leave: the bars must keep 40 and 30 until the jump is over, then show 10
  // and 5.
  const { gangList } = board([50, 10, 5]).lionKingEnterFight;
  const rewards = [{ items: [{ tplId: 4010010, count: long(5) }] }];
  say({ lionKingTenFight: { gangIds: [long(2), long(3)], gangList, rewards } });
  expect(bars()).toEqual([50, 40, 30]);
  time.advance(5000);
  expect([bars(), !!shownPanel('PanelItemGet')]).toEqual([[50, 10, 5], true]);
  // No row holds guild 99, so there is no jump to wait for and the bars change without the clock
  // moving. The two lions of this answer also shorten the list.
  say({ lionKingTwoFight: { gangId: long(99), gangList: gangList.slice(0, 2) } });
  expect(bars()).toEqual([50, 10]);
});

/**
 * fightSurplusHp is the health before the blow, surplusHp what is left after it: defender(13, 60,
 * 40) falls from 100 to 60.
 */
const defender = (id: number, surplus: number, damage: number): LionKingBattleRoleInfoDTO => ({
  base: { id, name: `甲${id}`, realmId: 1010 },
  skin: {},
  hp: long(100),
  fightSurplusHp: long(surplus + damage),
  surplusHp: long(surplus),
  damage: long(damage),
});

/**
 * Opens the fight directly with defender 11 at full health, without going through the board.
 */
function openFight() {
  openPanel('PanelShiWangFight', (panel) =>
    panel.setTarget({ gangInfo: { ...lion(2, 80), name: '听雨楼' }, roleInfo: defender(11, 100, 0) }),
  );
  time.advance(400);
  return shownPanel('PanelShiWangFight')!.panel;
}

test('those who fall do so one after the other, then the next one takes his part; only then the player strikes again', async () => {
  const panel = openFight();
  const strikes = () => requests.filter((name) => name === 'LionKingFight').length;
  finger.tapOn(panel.btnRefresh);
  expect(sent.at(-1)).toMatchObject({ fightUserId: 11, fightType: 1, gangId: long(2) });
  // One blow fells 11 and 12 and takes 40 from 13, who then stands.
  const killRoleInfo = [defender(11, 0, 100), defender(12, 0, 100)];
  const roleInfo = defender(13, 60, 40);
  const lionKingUserInfo = { power: 2 };
  await say({ lionKingFight: { killRoleInfo, roleInfo, isSame: true, gangInfo: lion(2, 20), lionKingUserInfo } });
  const seen: string[] = [];
  // Twenty seconds in steps of 100 ms. A state is noted when it differs from the last one, so seen
  // lists the changes in order and not how long they took.
  for (let i = 0; i < 200; i++) {
    time.advance(100);
    const state = `${panel.tfPlayNameRight.text} ${panel.barHp.value}`;
    if (seen.at(-1) !== state) seen.push(state);
    // A tap after 1.6 seconds, in the middle of the blow; the count of one strike below shows that
    // it was not sent.
    if (i === 15) finger.tapOn(panel.btnRefresh);
  }
  expect(seen).toEqual(['甲11 100', '甲11 0', '甲12 100', '甲12 0', '甲13 100', '甲13 60']);
  expect([strikes(), panel.barGangHp.value, panel.tfDurability.text]).toEqual([1, 20, '2/10']);
  finger.tapOn(panel.btnRefresh);
  expect(strikes()).toBe(2);
  // Whom no blow has reached stands there as he is.
  const fresh = { ...defender(14, 70, 0), fightSurplusHp: undefined };
  // The next one comes without fightSurplusHp, and his bar must then start from surplusHp, 70, and
  // not from nothing.
  await say({ lionKingFight: { killRoleInfo: [defender(13, 0, 60)], roleInfo: fresh, gangInfo: lion(2, 10) } });
  time.advance(8000);
  expect([panel.tfPlayNameRight.text, panel.barHp.value]).toEqual(['甲14', 70]);
  finger.tapOn(panel.btnRefresh);
  // The lion is at 0 and no next defender comes, so the fight is at its end, and the tap below
  // adds no fourth strike.
  await say({ lionKingFight: { killRoleInfo: [defender(14, 0, 70)], isSame: true, gangInfo: lion(2, 0) } });
  time.advance(8000);
  finger.tapOn(panel.btnRefresh);
  expect([panel.c_end.page, strikes()]).toEqual(['yes', 3]);
});

test('whoever does not watch to the end is told what he has won, once', async () => {
  openPanel('PanelMain');
  const rewards = [{ items: [{ tplId: 4010010, count: long(5) }] }];
  const prize = () => !!shownPanel('PanelItemGet');
  const blow = { killRoleInfo: [defender(11, 0, 100)], isSame: true, gangInfo: lion(2, 0), rewards };
  const panel = openFight();
  finger.tapOn(panel.btnRefresh);
  await say({ lionKingFight: blow });
  expect(prize()).toBe(false);
  // The back key only hides the screen, on which the blow goes on.
  PanelManager.hidePanelByKey('PanelShiWangFight');
  // Hiding the screen brings the prize at once. The eight seconds below let the blow run out, to
  // show that it does not bring the prize a second time.
  expect(prize()).toBe(true);
  PanelManager.disposePanelByKey('PanelItemGet');
  time.advance(8000);
  expect(prize()).toBe(false);

  finger.tapOn(openFight().btnRefresh);
  // Here the screen is gone before the answer arrives, so the prize must come without any blow
  // being shown.
  PanelManager.disposePanelByKey('PanelShiWangFight');
  await say({ lionKingFight: blow });
  expect(prize()).toBe(true);
  PanelManager.disposePanelByKey('PanelItemGet');

  openBoard([50, 40]);
  say({ lionKingTwoFight: { gangId: long(2), rewards } });
  // Clearing all panels at once is not the same as leaving one: no prize window may come up
  // afterwards.
  PanelManager.disposeAllPanel();
  expect(prize()).toBe(false);
});

test('without strength a blow costs tokens, and more of them each time', () => {
  // The first row names the token; the second gives the number of blows already bought and, in its
  // third place, the price from then on.
  const [[, token]] = Config.getLionKingConst(4)!.value2;
  const dear = Config.getLionKingConst(4)!.value2[1];
  // One token short of the price. If the price were 5, the player would hold 4 and read "4/5", and
  // the tap must send nothing.
  begin(5, { useNum: dear[0] }, [[token, dear[2] - 1]]);
  const panel = openFight();
  expect(panel.tfDurability.text).toBe(`${dear[2] - 1}/${dear[2]}`);
  finger.tapOn(panel.btnRefresh);
  expect([toasts, requests.includes('LionKingFight')]).toEqual([['体力不足'], false]);
});

test('ways that are not open yet, or no longer, say so', () => {
  const tapAt = (stage: number) => {
    begin(stage, { gangId: long(own) });
    openPanel('PanelShiWangMain');
    time.advance(1000);
    // Empties the shared array, so that toasts of the opening or of the previous stage do not
    // count.
    toasts.length = 0;
    const { btnBag, btnGuess, btnReadyFight, c_state } = shownPanel('PanelShiWangMain')!.panel;
    // btnReadyFight is left out on the 'later' page.
    for (const button of [btnBag, btnGuess, ...(c_state.page === 'later' ? [] : [btnReadyFight])]) {
      finger.tapOn(button);
      time.advance(1000);
    }
    return toasts;
  };
  expect(tapAt(1)).toEqual(['资格确认阶段无法开启', '最后一轮才可竞猜', '资格确认阶段无法备战']);
  // Guessing gives no toast here: stage 8 is past the check for the last round.
  expect(tapAt(8)).toEqual(['领奖阶段不可购买礼包']);
});

test('the shop has its gifts for everybody; firecrackers and packs for money only for who has a lion', () => {
  const rowsFor = (gangId: number) => {
    begin(3, { gangId: long(gangId) });
    openPanel('PanelShiWangMain');
    time.advance(1000);
    finger.tapOn(shownPanel('PanelShiWangMain')!.panel.btnBag);
    time.advance(1000);
    const { list } = shownPanel('PanelShiWangGift')!.panel.body;
    const names = list.rows().map(({ tfName }) => tfName.text);
    const count = list.numItems;
    // The next call must open a shop of its own, with the offer for the other guild id.
    PanelManager.disposePanelByKey('PanelShiWangGift');
    return { names, count };
  };
  // Four gifts are for everybody; the lion adds the firecrackers and the packs for money, which
  // makes eight.
  expect(rowsFor(own).count).toBe(8);
  // Guild id 0 stands for a player without a lion.
  expect(rowsFor(0)).toEqual({ names: ['鼓手的茶钱', '听书得令', '上擂行囊', '绣球双喜'], count: 4 });
});

test('a new stage closes what belongs to the last one, and the end closes all', () => {
  openPanel('PanelShiWangMain');
  time.advance(400);
  openBoard([50]);
  // A notice without serverInfo says nothing about the stage and must leave the board open.
  say({ lionKingServerInfoNotify: {} });
  expect(shownPanel('PanelShiWangZhengBa')).toBeTruthy();
  // Stage 6 follows the fight of stage 5: the board closes, while the home page stays and turns to
  // 'ready'.
  say({ lionKingServerInfoNotify: { serverInfo: { stage: 6, isOpen: true } } });
  expect([shownPanel('PanelShiWangZhengBa'), shownPanel('PanelShiWangMain')?.panel.c_state.page]).toEqual([
    undefined,
    'ready',
  ]);
  expect([requests.at(-1), dots.btnGuess(), dots.btnAward()]).toEqual(['LionKingInfo', true, false]);
  say({ lionKingServerInfoNotify: { serverInfo: { stage: 8, isOpen: true } } });
  expect([requests.at(-1), dots.btnGuess(), dots.btnAward()]).toEqual(['LionKingInfo', false, true]);
  // Without isOpen the contest is over, and even the home page goes.
  say({ lionKingServerInfoNotify: { serverInfo: {} } });
  expect(shownPanel('PanelShiWangMain')).toBeUndefined();
});

test('when the line comes back, the board is asked for again, or closes with the stage that is over', async () => {
  openPanel('PanelShiWangMain');
  openBoard([50, 40], 2);
  const comeBackAt = (stage: number) => {
    // Setting the length empties the arrays in place, which the test game goes on filling.
    requests.length = sent.length = 0;
    begin(stage, { gangId: long(own) });
    comeBack();
    return [requests.filter((name) => name.startsWith('LionKing')), !!shownPanel('PanelShiWangZhengBa')];
  };
  // In the same stage the board asks again, and for group 2, which the player was looking at.
  expect(comeBackAt(5)).toEqual([['LionKingInfo', 'LionKingEnterFight'], true]);
  expect(sent).toContainEqual({ groupNum: 2 });
  // The stage has moved on meanwhile, so the board closes and does not ask.
  expect(comeBackAt(6)).toEqual([['LionKingInfo'], false]);
});

test('a board whose answer was lost with the line is asked for again', () => {
  openPanel('PanelShiWangZhengBa');
  time.advance(400);
  requests.length = 0;
  // The panel has no info yet, so its lookAgain would ask nothing; the repeated request has to
  // come from questions.
  questions.lose();
  questions.enter();
  expect(requests).toContain('LionKingEnterFight');
});

test('the board follows a fight that goes on, and stays where the player looks', () => {
  const { panel } = openBoard([50, 40, 30, 20, 10]);
  const { list } = panel;
  list.scrollTo(4, false);
  const place = list.scroll!.y;
  requests.length = 0;
  // Longer than the five seconds between two questions of the board.
  time.advance(6000);
  expect(requests).toContain('LionKingEnterFight');
  say(board([20, 40, 30, 20, 10]));
  // The own bar follows the list to 20, and the same group does not scroll. place > 0 makes sure
  // that the list had really been moved.
  expect([panel.barHp.value, place > 0, list.scroll!.y]).toEqual([20, true, place]);
});

test('silk that comes while the player looks lights the button of the balls', () => {
  begin(5, { gangId: long(own), hydrangeaId: 1 });
  openPanel('PanelShiWangMain');
  time.advance(400);
  const { c_hint } = shownPanel('PanelShiWangMain')!.panel.btnXiuQiu;
  const before = c_hint.page;
  // The silk is of the kind the player's ball uses; the message must redraw the open home page for
  // the hint to change.
  say({ notifyItem: { items: [{ tplId: Config.getLionKingHydrangea(1)!.use[0], count: long(9) }] } });
  expect([before, c_hint.page]).toEqual(['no', 'yes']);
});

test('who is taken in by a guild while he looks reads its place', async () => {
  begin(5, {});
  openPanel('PanelShiWangMain');
  time.advance(400);
  // Answers the question asked on opening, so that the requests counted below come from the
  // notices.
  await say({ lionKingInfo: {} });
  requests.length = 0;
  // News without a guild asks for nothing; the first guild id, in the next notice, does.
  await say({ lionKingPlayerInfoNotify: { userInfo: { power: 2 } } });
  expect(requests).toEqual([]);
  await say({ lionKingPlayerInfoNotify: { userInfo: { gangId: long(own) } } });
  expect(requests).toEqual(['LionKingInfo']);
});
