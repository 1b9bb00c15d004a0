import { afterAll, expect, test } from 'vitest';
import { count, spend } from '../standin/game';
import { closeBrowser, type Game, openGame } from './game';

let game: Game;
afterAll(async () => {
  await game.close();
  await closeBrowser();
});

const pill = 4020030;
const bossOfTheTown = 1015;
const player = () => [...game.server.world.players.values()].at(-1)!;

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
    const { x, y } = find('arrow')?.toGlobal({ x: 160, y: 180 }) ?? {};
    return x && y && { x: (x * innerWidth) / 750, y: (y * innerWidth) / 750 };
  });
  if (place) await game.page.touchscreen.tap(place.x, place.y);
  return !!place;
}

let hasFought = false;
/** What a newcomer does who knows nothing but what he sees, by the screen that lies on top. */
const habits: Record<string, () => Promise<unknown>> = {
  PanelItemGet: () => press('PanelItemGet-panel-body-btnClose'),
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
    if (isDone) hasFought = !hasFought;
  },
  PanelMain: async () => (await followArrow()) || press('PanelMain-panel-comTask'),
};

async function followMainLine(end: number) {
  const isDone = () => player().role.mainTask!.taskId! > end;
  while (!isDone()) {
    const screen = await game.page.evaluate((screens) => screens.find((key) => find(key)), Object.keys(habits));
    // The last reward stays on the screen.
    if (screen && !isDone()) await habits[screen]();
    await game.page.waitForTimeout(150);
  }
}

const soon = <T>(look: () => T) => expect.poll(look, { timeout: 20_000 });
const takeRewards = async () => {
  await game.tap('PanelItemGet-panel-body-btnClose');
  await game.gone('PanelItemGet');
};
const close = async (screen: string, button: string) => {
  await game.tap(`${screen}-panel-${button}`);
  await game.gone(screen);
};

test('a newcomer is led through the first chapter, dresses up, looks around, and goes on the next day', async () => {
  game = await openGame();
  await game.enter('沈砚秋');
  await followMainLine(bossOfTheTown);
  await takeRewards();
  const { role, allinfo } = player();
  expect([role.base.realmId, allinfo.stage.stageId]).toEqual([1040, 2005]);

  await game.tap('PanelMain-panel-btnLevel');
  await game.tap('btnChapterReward');
  await game.tap('PanelChapterReward-panel-body-list-0-btnGet');
  await takeRewards();
  await close('PanelChapterReward', 'body-btnClose');
  await close('PanelLevel', 'btnBack');

  // The first breakthrough has brought a look and its portrait; the road, titles.
  await game.tap('PanelMain-panel-comHead');
  await game.tap('PanelSetting-panel-body-btnChangeSkin');
  await game.tap('PanelSkin-panel-comRole-skinList-0');
  await game.tap('PanelSkin-panel-comRole-btnUse');
  await game.tap('PanelSkin-panel-btnHead');
  await game.tap('PanelSkin-panel-comHead-head_list-0-list-1');
  await game.tap('PanelSkin-panel-comHead-btnUse_h');
  await game.tap('PanelSkin-panel-btnTitle');
  await game.tap('PanelSkin-panel-comTitle-list-4');
  await game.tap('PanelSkin-panel-comTitle-btnConsume');
  const worn = () => [allinfo.skin.useId, allinfo.skin.head, role.base.appellationId];
  await soon(worn).toEqual([101, 502, 4090002]);
  await close('PanelSkin', 'btnBack');
  await close('PanelSetting', 'body-btnClose');

  await game.tap('PanelMain-panel-comChatEnter');
  expect(await game.read('PanelRoleInfoNew-panel-body-tfName')).not.toBe(role.base.name);
  await close('PanelRoleInfoNew', 'body-btnClose');

  await game.tap('PanelMain-panel-comTabs-btnJianghulu');
  await game.tap('PanelJiangHu-panel-comTabs-btnBiwu');
  await close('PanelShiJing', 'comTabs-btnMain');

  await game.tap('btnQiYu');
  await game.tap('PanelQiYu-panel-list-0');
  await takeRewards();
  await close('PanelQiYu', 'btnClose');

  // Weeks later the pills are gone.
  spend(player(), [[pill, count(player(), pill)]]);
  await soon(() => game.read('btnDuanZao-tfNumber')).toBe('0');
  await game.tap('btnDuanZao');
  await game.tap('PanelItemFrom-panel-body-list-1');
  await close('PanelLevel', 'btnBack');

  const task = await game.read('PanelMain-panel-comTask-tfTaskDesc');
  await game.page.reload();
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.gone('PanelLogin');
  expect([await game.read('PanelMain-panel-comTask-tfTaskDesc'), ...worn()]).toEqual([task, 101, 502, 4090002]);
  expect(game.errors).toEqual([]);
}, 240_000);
