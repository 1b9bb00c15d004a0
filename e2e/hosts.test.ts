/*
 * Plays the game inside a worker that stands for a mini-game's runtime, and reads from `asked`
 * what it wanted of its host. Both tests use one `game`: the first starts it and enters, so the
 * second cannot run alone.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { MiniGame } from './hosts/MiniGame';
import { soon } from './walk';

const game = new MiniGame();
beforeAll(() => MiniGame.build());
afterAll(() => game.close());

test('a mini-game reaches home without a page', async () => {
  MiniGame.hasResources = false;
  await game.start();
  await soon(async () => (await game.asked('showModal')).at(-1)).toMatchObject({
    content: '游戏资源加载失败，请检查网络',
  });
  // The resources must be back before `enter`. The runtime's modal confirms itself at once, so no
  // tap on it is needed here.
  MiniGame.hasResources = true;
  await game.enter();
  expect(await game.asked('weakLogin')).toHaveLength(1);
  // A dark screen would be a small file.
  await game.draw();
  expect((await game.page.screenshot()).length).toBeGreaterThan(20_000);
});

test('its videos, invitations, payments and keyboard are those of its host', async () => {
  await game.open('PanelActDay');
  await game.tap('PanelActDay-panel-body-btnAd');
  await game.leave('PanelItemGet');
  expect(await game.asked('showAd')).toEqual([{ id: 'vmra_ad' }]);
  await game.home();

  await game.open('PanelActShareFriend');
  await game.tap('PanelActShareFriend-panel-body-list-0-btnGoing');
  await soon(() => game.asked('share')).toEqual([{ shareSuccessDiff: 3000 }]);
  await game.home();

  game.command('GmVouchers', 0);
  await game.tap('btnShangCheng');
  await game.tap('PanelActPayChaoZhi-panel-body-listChaoZhi-1-btnBuy');
  await game.leave('PanelItemGet');
  expect(await game.asked('pay')).toMatchObject([{ money: expect.any(Number), orderId: expect.any(String) }]);
  await game.home();

  await game.open('PanelChangeName');
  await game.tap('PanelChangeName-panel-body-iptName');
  // `say` drops an event that has no listener, so the text waits until the game has asked for the
  // keyboard. The letters then come as the host's events, first the text and then its
  // confirmation.
  await soon(() => game.asked('showKeyboard')).toHaveLength(1);
  await game.runtime.evaluate(() => say('KeyboardInput', { value: '沈砚秋' }));
  await game.runtime.evaluate(() => say('KeyboardConfirm', { value: '沈砚秋' }));
  await soon(() => game.player.role.base.name).toBe('沈砚秋');
});
