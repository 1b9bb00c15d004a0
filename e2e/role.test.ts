import { afterAll, afterEach, expect, test } from 'vitest';
import { push } from '../standin/game';
import { handlers } from '../standin/handlers/role';
import { neighbours } from '../standin/neighbours';
import { closeBrowser, type Game, openGame } from './game';

let game: Game;
afterEach(() => game.close());
afterAll(closeBrowser);

const player = () => [...game.server.world.players.values()].at(-1)!;
const worn = () => {
  const { useId, head, avatarFrame } = player().allinfo.skin;
  return [useId, head, avatarFrame, player().role.base.appellationId];
};
const soon = <T>(look: () => T) => expect.poll(look, { timeout: 20_000 });
/** In a small window, so that software that stands in for a graphics card keeps up. */
async function enter() {
  game = await openGame();
  await game.enter();
}
const room = 'PanelSkin-panel';
const enterRoom = async () => {
  await game.tap('PanelMain-panel-comHead');
  await game.tap('PanelSetting-panel-body-btnChangeSkin');
  await game.see('PanelSkin');
};

test('a player changes look, head, frame and title, and still wears them the next day', async () => {
  await enter();
  await enterRoom();
  await soon(() => game.read(`${room}-comRole-tfName`)).toBe('剑客');

  await game.tap(`${room}-comRole-tabActivity`);
  await game.tap(`${room}-comRole-btnLock`);
  await game.tap(`${room}-comRole-btnUp`);
  await soon(() => game.read(`${room}-comRole-tfName`)).toBe('明光铠2级');

  await game.tap(`${room}-btnHead`);
  await game.tap(`${room}-comHead-head_list-0-list-0`);
  await game.tap(`${room}-comHead-btnUse_h`);
  await game.gone(`${room}-comHead-btnUse_h`);
  await game.tap(`${room}-comHead-tabRect`);
  await game.tap(`${room}-comHead-rect_list-2`);
  await game.tap(`${room}-comHead-btnLock_r`);
  await game.gone(`${room}-comHead-btnLock_r`);
  await soon(() => game.read(`${room}-comHead-tfTime`)).toContain('剩余时间:');

  await game.tap(`${room}-btnTitle`);
  await game.tap(`${room}-comTitle-btnConsume`);
  const dressed = [601, 512, 703, 4090012];
  await soon(worn).toEqual(dressed);

  await game.page.reload();
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.gone('PanelLogin');
  expect(worn()).toEqual(dressed);
  await enterRoom();
  await soon(() => game.read(`${room}-comRole-tfName`)).toBe('明光铠2级');
  await game.tap(`${room}-btnBack`);
  await game.tap('PanelSetting-panel-body-btnClose');
  await game.tap('PanelMain-panel-comRankLevel-btnJi');
  await soon(() => game.read('PanelRoleInfoNew-panel-body-tfLv')).toBe('换血　15级');
  expect(game.errors).toEqual([]);
});

test('the card of another player tells all about him', async () => {
  await enter();
  const [other] = neighbours(game.server.world).values();
  push(player(), { getUserInfo: handlers.getUserInfo(player(), { queryId: other.id }) });
  const card = 'PanelRoleInfoNew-panel-body';
  await soon(() => game.read(`${card}-tfName`)).toBe(other.role.base.name);
  for (const [button, screen, text] of [
    ['btnInfo', 'PanelAttribute', 'listBasicsn-0-tfName'],
    ['btnKungfu', 'PanelRoleKungfu', 'listInfo-0-tf'],
    ['btnNeijia', 'PanelRoleNeiJia', 'tfNowUseName'],
    ['btnCuZhi', 'PanelRolePropertyInfo', 'list-0-tfName'],
  ]) {
    await game.tap(`${card}-${button}`);
    expect(await game.read(`${screen}-panel-body-${text}`)).not.toBe('');
    await game.tap(`${screen}-panel-body-btnClose`);
    await game.gone(screen);
  }
  await game.tap(`${card}-btnClose`);
  await game.gone('PanelRoleInfoNew');
  expect(game.errors).toEqual([]);
});
