import { expect, test } from 'vitest';
import type { KitObject } from '../src/kit';
import { count, number, spend } from '../standin/game';
import { soon, walk } from './walk';

const game = walk('沈砚秋');

const pill = 4020030;
const bossOfTheTown = 1015;
const fivePieces = 1006;

/** Taps whatever can be reached at this moment. */
async function press(...paths: string[]) {
  const place = await game.page.evaluate((paths) => paths.map(placeOf).find(Boolean), paths);
  if (place) await game.page.touchscreen.tap(place.x, place.y);
  return !!place;
}
const tapBeside = () => game.page.touchscreen.tap(94, 310);

/** Taps what the arrow points at. */
async function followArrow() {
  const place = await game.page.evaluate(() => {
    const arrow = find('arrow') as (KitObject & { c_side: { page: 'above' | 'left' | 'right' } }) | undefined;
    const meant = { above: { x: 100, y: 180 }, left: { x: 240, y: 68 }, right: { x: -40, y: 68 } };
    const { x, y } = arrow?.toGlobal(meant[arrow.c_side.page]) ?? {};
    return x && y && { x: (x * innerWidth) / 750, y: (y * innerWidth) / 750 };
  });
  if (place) await game.page.touchscreen.tap(place.x, place.y);
  return !!place;
}

let hasFought = false;
function hasForged() {
  const { taskId, progress } = game.player.role.mainTask!;
  return taskId !== fivePieces || number(progress) >= 5;
}
/** What a newcomer does who knows nothing but what he sees, by the screen that lies on top. */
const habits: Record<string, () => Promise<unknown>> = {
  PanelItemGet: () => press('PanelItemGet-panel-body-btnClose'),
  PanelGaoEFanLi: () => press('PanelGaoEFanLi-panel-body-btnClose'),
  PanelActNeiGongMiDian: () => press('PanelActNeiGongMiDian-panel-body-btnClose'),
  PanelFightWinItemGet: tapBeside,
  PanelFightRstFail: tapBeside,
  PanelFightMain: () => press('btnShowRst'),
  async PanelTupo() {
    const open = await game.page.evaluate(() =>
      [1, 2, 3].find(
        (i) => (find(`PanelTupo-panel-body-task${i}`) as { c_state_is_doing?: boolean })?.c_state_is_doing,
      ),
    );
    await press(open ? `PanelTupo-panel-body-task${open}` : 'PanelTupo-panel-body-btnTupo');
  },
  async PanelLevel() {
    const isDone = await press(...(hasFought ? ['btnBack'] : ['btnAtkJIngYing', 'btnAtk']));
    if (!isDone) return;
    hasFought = !hasFought;
    if (hasFought) await game.see('PanelFightMain');
  },
  async PanelForgeEquip() {
    const isCold = () => game.page.evaluate(() => (find('btnHit') as { c_state_is_idle?: boolean })?.c_state_is_idle);
    if (hasForged()) await press('PanelForgeEquip-panel-comTabs-btnMain');
    else if (await isCold()) await press('btnHit');
  },
  PanelAutoForge: () => press('PanelAutoForge-panel-body-btnStart'),
  // Who leaves the piece where it is, lets the fire go out.
  async PanelEquipCtrl() {
    if (hasForged()) await tapBeside();
    else await press('PanelEquipCtrl-panel-body-comNew-btnEquip', 'PanelEquipCtrl-panel-body-comNew-btnExchange');
  },
  PanelMain: async () => (await followArrow()) || press('PanelMain-panel-comTask'),
};

/** Goes on until the last reward is in and nothing lies over the home screen. */
async function followMainLine(end: number) {
  let isDone = false;
  for (const latest = Date.now() + 600_000; ; ) {
    const { taskId } = game.player.role.mainTask!;
    if (Date.now() > latest) throw new Error(`The newcomer is stuck at task ${taskId}`);
    // The reward may still be loading.
    if (!isDone && taskId! > end) await game.see('PanelItemGet');
    isDone = taskId! > end;
    const { screens } = await game.page.evaluate(() => whatHappened());
    const screen = screens.findLast((key) => habits[key]);
    if (isDone && screen === 'PanelMain') return;
    if (screen) await habits[screen]();
    await game.page.waitForTimeout(150);
  }
}

test('a newcomer is led through the first chapter, dresses up, looks around, and goes on the next day', async () => {
  await followMainLine(bossOfTheTown);
  const { role, allinfo } = game.player;
  expect([role.base.realmId, allinfo.stage.stageId]).toEqual([1040, 2005]);

  await game.tap('PanelMain-panel-btnLevel');
  await game.tap('btnChapterReward');
  await game.tap('PanelChapterReward-panel-body-list-0-btnGet');
  await game.leave('PanelItemGet');
  await game.leave('PanelChapterReward');
  await game.leave('PanelLevel', 'btnBack');

  // The first breakthrough has brought a look and its portrait; the road, titles.
  await game.tap('PanelMain-panel-comHead');
  await game.tap('PanelSetting-panel-body-btnChangeSkin');
  await game.tap('PanelSkin-panel-comRole-skinList-0');
  await game.tap('PanelSkin-panel-comRole-btnUse');
  await game.tap('PanelSkin-panel-btnHead');
  await game.tap('PanelSkin-panel-comHead-head_list-0-list-1');
  await game.tap('PanelSkin-panel-comHead-btnUse_h');
  await game.tap('PanelSkin-panel-btnTitle');
  await game.see('PanelSkin-panel-comTitle-list');
  const place = await game.page.evaluate((title) => {
    const list = find('PanelSkin-panel-comTitle-list') as unknown as { rows(): { data: unknown }[] };
    return list.rows().findIndex(({ data }) => data === title);
  }, 4090002);
  await game.tap(`PanelSkin-panel-comTitle-list-${place}`);
  await game.tap('PanelSkin-panel-comTitle-btnConsume');
  const worn = () => [allinfo.skin.useId, allinfo.skin.head, role.base.appellationId];
  await soon(worn).toEqual([101, 502, 4090002]);
  await game.leave('PanelSkin', 'btnBack');
  await game.leave('PanelSetting');

  await game.tap('PanelMain-panel-comChatEnter');
  await game.leave('PanelChat');

  await game.tap('PanelMain-panel-comTabs-btnJianghulu');
  await game.tap('PanelJiangHu-panel-comTabs-btnBiwu');
  await game.leave('PanelShiJing', 'comTabs-btnMain');

  game.command('GmSetLevel', 8);
  await game.tap('btnQiYu');
  await game.tap('PanelQiYu-panel-list-0');
  await game.leave('PanelItemGet');
  await game.leave('PanelQiYu', 'btnClose');

  // Weeks later the pills are gone.
  spend(game.player, [[pill, count(game.player, pill)]]);
  await soon(() => game.read('btnDuanZao-tfNumber')).toBe('0');
  await game.tap('btnDuanZao');
  // A merchant has heard of it, and waits until the player has seen the ways.
  await game.leave('PanelItemFrom');
  await game.repeatUntil('PanelGaoEFanLi', 'there', async () => {
    await habits.PanelActNeiGongMiDian();
    await game.page.waitForTimeout(200);
  });
  await game.leave('PanelGaoEFanLi');
  await game.tap('btnDuanZao');
  await game.tap('PanelItemFrom-panel-body-list-1');
  await game.followGuide();
  await game.leave('PanelLevel', 'btnBack');

  const task = await game.read('PanelMain-panel-comTask-tfTaskDesc');
  await game.comeBack();
  expect([await game.read('PanelMain-panel-comTask-tfTaskDesc'), ...worn()]).toEqual([task, 101, 502, 4090002]);
}, 900_000);
