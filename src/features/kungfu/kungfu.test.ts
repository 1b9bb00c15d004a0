import { beforeEach, describe, expect, test, vi } from 'vitest';
import { calls, LongTools } from '../../app';
import { Config } from '../../config';
import { Datas, runAccountChange, setLoginData } from '../../data';
import { log } from '../../engine';
import type { HandClock } from '../../engine/testing';
import { finger } from '../../kit/testing';
import type { AllInfoDTO, SkillDTO } from '../../proto';
import { openPanel, PanelManager, shownPanel } from '../../ui';
import { PanelAlert } from '../../widgets/dialogs';
import { ListRenderKungfuInfo } from '../../widgets/kungfu/ListRenderKungfuInfo';
import { play, say } from '../../widgets/testing';
import { ComKungfuDetailsCtrl } from './ComKungfuDetails';
import { ComSkillInfoPanelCtrl } from './ComSkillInfoPanel';
import { forgetNewArts } from './newArts';
import { PanelKungfu } from './PanelKungfu';
import { PanelNewKungfu } from './PanelNewKungfu';

const long = LongTools.numberToLong;
const [smith, frost, plum, snake, swallow, rain] = [1011, 1012, 1013, 1014, 1015, 1016];
const [burst, calm] = [2014, 5011];
const [insight, swordToken, diamonds] = [4010040, 4020300, 4010020];
const pageOf = (id: number) => Config.getKungFu(id)!.multiLevelUpNeedPropId;

let time: HandClock;
let requests: string[];
let sent: object[];
let toasts: string[];

beforeEach(async () => {
  ({ time, requests, sent, toasts } = await play('kungfu', 'main', 'item'));
  forgetNewArts();
});

/** A player with these arts, the first of them in use, and these items. */
function login(skills: SkillDTO[], items: Record<number, number> = {}, rest: AllInfoDTO = {}) {
  setLoginData({
    role: { base: { id: 7, level: 40, realmId: 1040 } },
    allinfo: {
      items: Object.entries(items).map(([id, count]) => ({ tplId: Number(id), count: long(count) })),
      skill: { skills, groups: [{ mainSword: skills[0]?.tplId }] },
      ...rest,
    },
  });
}
function open(type = 1) {
  openPanel('PanelKungfu', (panel) => panel.setChooseChooseTab(type));
  time.advance(400);
  return PanelKungfu.instance()!.panel;
}
const asked = () => [requests.at(-1), sent.at(-1)];

describe('the list of arts', () => {
  test('has those in use first, then what can rise, then what is known, then the best; a level-up moves nothing', async () => {
    const swords = [smith, frost, plum, snake, swallow, rain];
    Config.Data.KungFu = Config.Data.KungFu.filter(({ id }) => swords.includes(id));
    login([{ tplId: smith }, { tplId: frost, level: 3 }, { tplId: plum, level: 1 }], { [pageOf(swallow)]: 10 });
    const { listKungfuBook: list, tfNowKungfuInfo } = open().comKungfuMainInfo;
    const order = () => list.rows().map(({ data }) => data);
    expect(order()).toEqual([smith, swallow, plum, frost, rain, snake]);
    finger.tapOn(list.rows()[3]);
    await say({ skillUp: { skill: { tplId: frost, level: 60 } } });
    expect([order()[3], tfNowKungfuInfo.text, list.selectedIndex]).toEqual([frost, '寒江钓雪剑', 3]);
  });

  test('whoever comes back finds the shelf of the tab that is lit', () => {
    login([{ tplId: smith }]);
    const { c_kungfuType, listKungfuBook: list, tfNowKungfuInfo } = open().comKungfuMainInfo;
    const first = () => [c_kungfuType.page, list.rows()[0].data, tfNowKungfuInfo.text];
    const swords = first();
    c_kungfuType.page = 'neigong';
    expect(first()).not.toEqual(swords);
    PanelKungfu.hide();
    open();
    expect(first()).toEqual(swords);
  });

  test('details follow the server also when their book is not on the shelf in view', async () => {
    login([{ tplId: smith, level: 1 }]);
    const { listKungfuBook: list, comShow, c_ctrl } = open().comKungfuMainInfo;
    list.height = 1;
    list.numItems = 6;
    list.scroll!.set(0, 300);
    await say({ skillUp: { skill: { tplId: smith, level: 2 } } });
    await say({ skillUse: { group: {} } });
    expect([list.rows().length < 6, comShow.tfLevel.text, c_ctrl.page]).toEqual([true, '2', 'up']);
  });

  test('a complete book is learned by a tap, once, and announced; an incomplete one is only looked at', async () => {
    login([{ tplId: smith }], { [pageOf(plum)]: 10, [pageOf(snake)]: 9 });
    const { listKungfuBook: list, comShow } = open().comKungfuMainInfo;
    const book = (id: number) => list.rows().find(({ data }) => data === id)!;
    finger.tapOn(book(snake));
    expect(requests).not.toContain('SkillRankUp');
    finger.tapOn(book(plum));
    finger.tapOn(book(plum));
    expect(requests.filter((name) => name === 'SkillRankUp')).toHaveLength(1);
    await say({ skillRankUp: { skill: { tplId: plum } } });
    expect([comShow.c_geted.page, !!PanelNewKungfu.instance()]).toEqual(['yes', true]);
  });
});

test('arts that were learned in a burst are announced one after another, and never over the login', async () => {
  login([]);
  open();
  for (const tplId of [smith, plum]) await say({ skillRankUp: { skill: { tplId } } });
  const shown = () => shownPanel('PanelNewKungfu')?.panel;
  time.advance(6000);
  expect(shown()?.tfNowKungfuName.text).toBe('铁\n匠\n三\n式');
  PanelNewKungfu.dispose();
  time.advance(6000);
  expect(shown()?.tfNowKungfuName.text).toBe('落\n梅\n剑\n法');
  PanelNewKungfu.dispose();
  time.advance(6000);
  expect(shown()).toBeUndefined();
});

test('who takes off a young art may have his insight back at the same time', async () => {
  login([{ tplId: smith, level: 3 }]);
  const { btnDown } = open().comKungfuMainInfo;
  requests.length = 0;
  finger.tapOn(btnDown);
  time.advance(400);
  // Both answers do something; whoever closes the question wants neither.
  finger.tapOn(PanelAlert.instance()!.panel.body.btnClose);
  expect(requests).toEqual([]);
  time.advance(400);
  finger.tapOn(btnDown);
  time.advance(400);
  const { body } = PanelAlert.instance()!.panel;
  expect(body.tfContent.text).toContain('87');
  finger.tapOn(body.btnYes);
  expect(asked()).toMatchObject(['SkillDecompose', { skillId: smith }]);
  await say({ skillDecompose: { skill: { tplId: smith } } });
  expect(asked()).toMatchObject(['SkillUse', { skillId: smith }]);
});

test('a second tap out of habit undoes nothing, however late the answer comes', async () => {
  login([{ tplId: smith }]);
  const { btnDown, btnUp } = open().comKungfuMainInfo;
  for (const [first, second, group] of [
    [btnDown, btnUp, {}],
    [btnUp, btnDown, { mainSword: smith }],
  ] as const) {
    requests.length = 0;
    finger.tapOn(first);
    time.advance(2000);
    await say({ skillUse: { group } });
    finger.tapOn(second);
    expect([requests, second.visible]).toEqual([['SkillUse'], true]);
    time.advance(300);
  }
});

describe('draws', () => {
  const draw = (times: number) => ({
    groupId: 1,
    count: times,
    drawType: 3,
    reward: Array.from({ length: times }, () => ({ item: [{ tplId: pageOf(plum), count: long(1) }] })),
  });

  test.each([
    [6, 'SkillDraw', 2],
    [4, undefined, 240],
  ])('with %i tokens six draws go out at once or ask for the price of the missing ones', (has, request, value) => {
    login([], { [swordToken]: has, [diamonds]: 1000 });
    const { comGet } = open();
    PanelKungfu.instance()!.showDrawPanel(1);
    finger.tapOn(comGet.btnGetTen);
    if (request) return expect(asked()).toMatchObject([request, { groupId: 1, times: 6, useType: value }]);
    time.advance(400);
    expect(requests).not.toContain('SkillDraw');
    expect(
      (shownPanel('PanelAlert') as never as { panel: { body: { tfContent: { text: string } } } }).panel.body.tfContent
        .text,
    ).toContain(`${value}`);
  });

  test('the book opens, shows what it held, and complete arts are learned once; leaving in the middle frees everything', async () => {
    login([], { [swordToken]: 12, [pageOf(plum)]: 10 });
    const panel = open();
    const { comGet, c_lockCtrl } = panel;
    PanelKungfu.instance()!.showDrawPanel(1);
    time.advance(100);
    finger.tapOn(comGet.btnGetTen);
    await say({ skillDraw: draw(6) });
    expect([comGet.c_state.page, c_lockCtrl.page]).toEqual(['drawing', 'yes']);
    PanelKungfu.instance()!.setChooseChooseTab(1);
    time.advance(9000);
    expect([comGet.c_state.page, c_lockCtrl.page]).toEqual(['idle', 'no']);

    PanelKungfu.instance()!.showDrawPanel(1);
    finger.tapOn(comGet.btnGetTen);
    await say({ skillDraw: draw(6) });
    time.advance(9000);
    expect([comGet.c_state.page, comGet.comKungfuShowFrame.c_state.page]).toEqual(['reward', 'ten']);
    expect(requests.filter((name) => name === 'SkillRankUp')).toHaveLength(1);
    finger.tapOn(comGet.btnBack2);
    expect([comGet.c_state.page, c_lockCtrl.page]).toEqual(['idle', 'no']);

    PanelKungfu.instance()!.showDrawn(1);
    time.advance(9000);
    expect(c_lockCtrl.page).toBe('hidBtn');
    PanelKungfu.hide();
    open();
    expect([comGet.c_state.page, c_lockCtrl.page]).toEqual(['idle', 'no']);
  });

  test('finds are laid down one after another, and an art that they complete has its turn after the last', async () => {
    login([], { [swordToken]: 6, [pageOf(plum)]: 10 });
    const { comGet } = open();
    PanelKungfu.instance()!.showDrawPanel(1);
    finger.tapOn(comGet.btnGetTen);
    await say({ skillDraw: draw(6) });
    while (comGet.c_state.page !== 'reward') time.advance(50);
    await say({ skillRankUp: { skill: { tplId: plum } } });
    const seen = () => [
      comGet.comKungfuShowFrame.children.filter(({ name, visible }) => name.startsWith('card') && visible).length < 6,
      !!shownPanel('PanelNewKungfu'),
    ];
    time.advance(400);
    expect(seen()).toEqual([true, false]);
    time.advance(2000);
    expect(seen()).toEqual([false, true]);
  });

  test('a draw is paid for as it was agreed: one at a time, from its own group, at the price that was read', async () => {
    login([], { [swordToken]: 5, [diamonds]: 5000 });
    const { comGet } = open();
    PanelKungfu.instance()!.showDrawPanel(1);
    finger.tapOn(comGet.btnGetOne);
    finger.tapOn(comGet.listGroup.rows()[2]);
    finger.tapOn(comGet.btnGetTen);
    expect(shownPanel('PanelAlert')).toBeUndefined();
    await say({ error: 501 });
    finger.tapOn(comGet.btnGetTen);
    time.advance(400);
    const { btnYes, tfContent } = PanelAlert.instance()!.panel.body;
    expect(tfContent.text).toContain('720');
    comGet.listGroup.selectedIndex = 0;
    const innerToken = Config.Data.KungFuBannerGoupName[2].spendItemId;
    await say({ notifyItem: { items: [{ tplId: innerToken, count: long(1) }] } });
    finger.tapOn(btnYes);
    // Asked anew, he has to read it: the second half of a double tap is no answer.
    finger.tapOn(btnYes);
    time.advance(500);
    expect([requests.length, tfContent.text]).toEqual([1, expect.stringContaining('600')]);
    finger.tapOn(btnYes);
    expect(asked()).toMatchObject(['SkillDraw', { groupId: 3, times: 6, useType: 1 }]);

    PanelKungfu.hide();
    await say({ skillDraw: { ...draw(6), groupId: 3 } });
    expect(shownPanel('PanelItemGet')?.itemList).toMatchObject([{ id: pageOf(plum), num: 6 }]);
  });

  test('a tap on their tab leaves the player on his shelf as long as they are locked', () => {
    login([{ tplId: smith }]);
    Datas.role.base.level = 1;
    const { btnGet, c_tab, comKungfuMainInfo } = open(3);
    finger.tapOn(btnGet);
    expect([c_tab.page, comKungfuMainInfo.c_kungfuType.page, toasts.length]).toEqual(['kungfu', 'neigong', 1]);
  });

  test('what was drawn is shown where the player is: on the page of its group, or on a slip beside the draws', async () => {
    login([], { [swordToken]: 12 });
    const { comGet } = open();
    PanelKungfu.instance()!.showDrawPanel(1);
    finger.tapOn(comGet.btnGetTen);
    finger.tapOn(comGet.listGroup.rows()[2]);
    await say({ skillDraw: draw(6) });
    // The next draw is from the same group.
    expect([comGet.listGroup.selectedIndex, comGet.comTenNeed_reward.component.itemId]).toEqual([0, swordToken]);
    PanelKungfu.instance()!.setChooseChooseTab(1);
    await say({ skillDraw: draw(1) });
    expect([comGet.c_state.page, !!shownPanel('PanelItemGet')]).toEqual(['idle', true]);
  });

  test.each([
    [0, '再求50次必得精品'],
    [49, '再求1次必得精品'],
    [50, '再求50次必得珍品'],
    [150, '再求50次必得绝品'],
    [200, '再求200次必得绝品'],
    [399, '再求1次必得绝品'],
  ])('after %i draws the next certain find is told', (val, text) => {
    login([], {}, { skill: { drawLogs: [{ key: 1, val }] } });
    open();
    PanelKungfu.instance()!.showDrawPanel(1);
    expect(PanelKungfu.instance()!.panel.comGet.tfMustGet.text).toBe(text);
  });
});

test('whoever leaves in the middle of a draw leaves nothing behind', async () => {
  login([], { [swordToken]: 6 });
  const { comGet } = open();
  PanelKungfu.instance()!.showDrawPanel(1);
  time.advance(100);
  finger.tapOn(comGet.btnGetTen);
  await say({ skillDraw: { groupId: 1, count: 6, drawType: 3, reward: [{ item: [{ tplId: pageOf(plum) }] }] } });
  await say({ skillRankUp: { skill: { tplId: smith } } });
  vi.mocked(log.error).mockClear();
  runAccountChange(true);
  time.advance(20_000);
  const faults = vi.mocked(log.error).mock.calls.filter(([text]) => /featureScreens|screens|tips/.test(`${text}`));
  expect([faults, PanelKungfu.instance(), shownPanel('PanelNewKungfu')]).toEqual([[], null, undefined]);
});

describe('growth', () => {
  function grow(id: number, tab: 'lvup' | 'Multl') {
    open();
    openPanel('PanelKungFuWindows', (window) => {
      window.panel.body.c_tab.page = tab;
      window.setKungfu(id);
    });
    time.advance(400);
    return shownPanel('PanelKungFuWindows')!.panel.body;
  }

  test('each effect says what one more level adds, up to the limit of the realm', () => {
    login([{ tplId: plum, level: 5 }], { [insight]: 500 });
    const { listInfo, btnLevel } = grow(plum, 'lvup');
    const [main] = listInfo.rows();
    expect([main.tf.text, main.tfNext.text]).toEqual([
      '梅影七点，造成攻击145.00%的剑法伤害，每点皆可会心。',
      '升一级 +1.00%',
    ]);
    finger.tapOn(btnLevel);
    expect(asked()).toMatchObject(['SkillUp', { skillId: plum }]);
  });

  test('universal pages are asked for before they fill up what is missing', () => {
    login([{ tplId: plum, rank: 1 }], { [pageOf(plum)]: 17, [Config.getKungFu(plum)!.wztsUse]: 5 });
    const { btnMultl } = grow(plum, 'Multl');
    finger.tapOn(btnMultl);
    expect(requests).not.toContain('SkillRankUp');
    time.advance(400);
    expect(shownPanel('PanelAlert')).toBeDefined();
  });

  test('a late answer frees the button of a page opened meanwhile, and raises no step of another art', async () => {
    login([{ tplId: frost }], { [pageOf(plum)]: 10, [insight]: 500 });
    const body = grow(plum, 'Multl');
    finger.tapOn(body.btnMultl);
    body.c_tab_to_lvup();
    expect(body.btnLevel.enabled).toBe(false);
    await say({ skillRankUp: { skill: { tplId: plum } } });
    expect(body.btnLevel.enabled).toBe(true);

    body.c_tab_to_Multl();
    await say({ skillRankUp: { skill: { tplId: frost, rank: 2 } } });
    time.advance(1000);
    expect(body.comMultl.comMultl2.c_get.page).toBe('no');
  });

  test('ten levels and one are not paid together by whoever comes back over a slow line; another art may rise', async () => {
    login([{ tplId: plum }, { tplId: frost }], { [insight]: 500 });
    const rise = (art: number, isQuick: boolean) => {
      PanelManager.disposePanelByKey('PanelKungFuWindows');
      const { checkQuickLevelUp, btnLevel } = grow(art, 'lvup');
      checkQuickLevelUp.selected = isQuick;
      finger.tapOn(btnLevel);
      return btnLevel;
    };
    const rises = () => requests.filter((name) => name === 'SkillUp').length;
    rise(plum, true);
    const button = rise(plum, false);
    expect([rises(), button.isAtWork]).toEqual([1, true]);
    rise(frost, false);
    expect(rises()).toBe(2);
  });

  test('pages that arrive while the mountain is open can be used at once', async () => {
    login([{ tplId: plum }]);
    const { btnMultl } = grow(plum, 'Multl');
    expect(btnMultl.enabled).toBe(false);
    await say({ notifyItem: { items: [{ tplId: pageOf(plum), count: long(100) }] } });
    expect(btnMultl.enabled).toBe(true);
  });

  test('a special art has ranks only', () => {
    login([{ tplId: calm }]);
    const { c_tab, btnTabLevelUp } = grow(calm, 'lvup');
    expect([c_tab.page, btnTabLevelUp.enabled]).toEqual(['Multl', false]);
  });
});

test('wherever arts are seen a tap tells about them: the own ones, and those of an opponent together', () => {
  login([{ tplId: plum, level: 5 }], { [pageOf(plum)]: 4 });
  const { comShow } = open().comKungfuMainInfo;
  calls.kungfu!.showByChip(comShow, pageOf(plum));
  const { ui: slip } = ComKungfuDetailsCtrl.instance;
  expect([slip.onStage, slip.tfName.text, slip.tfOwn.text]).toEqual([true, '落梅剑法 0重 5级', '残章 4 页']);
  const arts = [
    [3, frost, 20],
    [1, plum, 10],
    [4, burst, 5],
  ];
  calls.kungfu!.showSkills(comShow, arts, 1, true);
  const { skill1, skill2, skill3 } = ComSkillInfoPanelCtrl.instance.ui;
  expect([skill1, skill2, skill3].map(({ visible }) => visible)).toEqual([true, true, false]);
  expect([skill1.c_geted.page, skill2.tfSkillDesc.text]).toEqual(['yes', '会心提高7.00%。']);
});

test('a demonstration gives its controls back when nothing loads, and begins anew after it was left in the middle', () => {
  login([{ tplId: plum }]);
  const demo = () => {
    openPanel('PanelFightSkillDemo', (panel) => panel.setSkill(plum));
    time.advance(100);
    return shownPanel('PanelFightSkillDemo')!.panel;
  };
  const { btnBack } = demo();
  expect(btnBack.visible).toBe(false);
  time.advance(9000);
  expect(btnBack.visible).toBe(true);
  finger.tapOn(shownPanel('PanelFightSkillDemo')!.panel.comDamoPlay);
  expect(btnBack.visible).toBe(false);
  shownPanel('PanelFightSkillDemo')!.hide();
  const again = demo();
  time.advance(60_000);
  expect([again.btnBack.visible, again.comDamoPlay.visible]).toEqual([true, true]);
  finger.tapOn(again.btnBack);
  expect(shownPanel('PanelFightSkillDemo')).toBeUndefined();
});

test('a demonstration is offered only of arts that strike', () => {
  const sitting = 3013;
  login([{ tplId: plum }, { tplId: sitting }]);
  const offers = [plum, sitting].map((id) => {
    openPanel('PanelKungfuMiyaoMain', (manual) => manual.setKungfu(id));
    time.advance(400);
    const { comShow, btnDamo } = shownPanel('PanelKungfuMiyaoMain')!.panel.body;
    if (id === sitting) finger.tapOn(btnDamo);
    return comShow.c_demo.page;
  });
  expect([offers, toasts.length, shownPanel('PanelFightSkillDemo')]).toEqual([['yes', 'no'], 1, undefined]);
});

test('a secret manual shows its next level, asks for what it costs, and counts the resets of the day', async () => {
  const essence = 4020770;
  login([{ tplId: plum }], { [essence]: 9, [diamonds]: 1000 });
  openPanel('PanelKungfuMiyaoMain', (manual) => manual.setKungfu(plum));
  time.advance(400);
  const { body } = shownPanel('PanelKungfuMiyaoMain')!.panel;
  finger.tapOn(body.btnGet);
  expect(asked()).toMatchObject(['SkillConfidentialUp', { skillId: plum }]);
  await say({ skillConfidentialUp: { skill: { tplId: plum, lv: 1 } } });
  expect([body.btnAdd.tf.text, body.btnChongZhi.visible, body.btnGet.c_hint.page]).toEqual(['1/10', true, 'no']);
  finger.tapOn(body.btnGet);
  expect(requests.filter((name) => name === 'SkillConfidentialUp')).toHaveLength(1);

  time.advance(400);
  PanelManager.disposePanelByKey('PanelItemFrom');
  finger.tapOn(body.btnChongZhi);
  time.advance(400);
  const { btnYes } = shownPanel('PanelMiyaoChongZhi')!.panel.body;
  await say({ skillConfidentialUp: { skill: { tplId: plum, lv: 2 } } });
  finger.tapOn(btnYes);
  expect([requests.includes('SkillConfidentialReset'), toasts.length]).toEqual([false, 1]);
  Datas.numRecord.resetNum = 3;
  finger.tapOn(btnYes);
  expect([requests.includes('SkillConfidentialReset'), toasts.at(-1)]).toEqual([false, '今日重置次数已用完']);
});

test('effects of ranks with the same wording are one, and a formula that makes no sense harms no other line', () => {
  login([{ tplId: burst, rank: 3 }]);
  expect(ListRenderKungfuInfo.combineRankEffect(burst, 3)).toEqual([
    { desc: '绝技伤害提高12.00%', mainOrDeputy: expect.anything() },
  ]);
  const { listInfo } = open().comKungfuMainInfo;
  const effect = Config.getKungFuEffect(Config.getKungFu(smith)!.skillId1)!;
  const { desc } = effect;
  effect.desc = '伤害{gfLv*}%，连出{1+2}招';
  ListRenderKungfuInfo.renderCombine(listInfo, smith);
  effect.desc = desc;
  expect(listInfo.rows()[0].tf.text).toBe('伤害?%，连出3.00招');
  expect(toasts).toEqual([]);
  expect(Datas.allData.skill.skills).toHaveLength(1);
});
