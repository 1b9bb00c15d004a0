import { expect, test } from 'vitest';
import { FakeShell } from '../src/platform/shell/FakeShell';
import type { Options } from '../standin/server';
import { soon, visit } from './walk';

const game = visit();

const notice = 'PanelLogin-panel-comNotice-body-btnClose';

/** What the shell has been told by the game. */
const heard = (action: string) =>
  game.page.evaluate((action) => {
    const { nativeShell } = globalThis as unknown as { nativeShell: FakeShell };
    return nativeShell.heard.filter((message) => message.action === action).map(({ extra }) => extra);
  }, action);

/** Opens the game inside an application's shell; `prepare` is a line of script that changes `nativeShell`. */
const startIn = (os: 'android' | 'ios', prepare = '', options?: Options) =>
  game.start(options, ({ page }) =>
    page.addInitScript(`nativeShell = new (${FakeShell})('${os}'); nativeShell.delay = 500; ${prepare}`),
  );

async function enter() {
  await game.tap(notice);
  await game.tap('PanelLogin-panel-btnEnterGame');
  await game.see('PanelMain');
  await game.gone('PanelLogin');
}

const players = () => [...game.server.world.accounts.keys()];

test('in a shell the player is known, sees advertisements, pays there, and comes back as somebody else', async () => {
  await startIn('android');
  await enter();
  expect(players()).toEqual(['rich']);

  await game.open('PanelActDay');
  await game.tap('PanelActDay-panel-body-btnAd');
  await game.leave('PanelItemGet');
  expect(await heard('show_ad')).toMatchObject([{ placementId: 'vmra_ad' }]);

  await game.home();
  await game.tap('btnShangCheng');
  await game.tap('PanelActPayChaoZhi-panel-body-tabYuanBao-tabYuanBao');
  await game.tap('PanelActPayNormal-panel-body-list-0');
  await game.leave('PanelItemGet');
  expect(await heard('show-pay-dialog')).toMatchObject([{ orderId: expect.any(String), money: expect.any(Number) }]);

  await game.home();
  await game.tap('PanelMain-panel-comHead');
  await game.tap('PanelSetting-panel-body-btnServer');
  await game.tap(notice);
  await game.tap('PanelLogin-panel-btnChangeAccount');
  await soon(players).toEqual(['rich', 'rich2']);
  await enter();
});

test('a shell that starts at the second try and loses a message still lets the player in', async () => {
  const breaksDown = `
    const { answers } = nativeShell;
    const start = answers['game-init'];
    answers['game-init'] = () => {
      answers['game-init'] = start;
      nativeShell.say('game-init', {}, { errCode: 5 });
      return [];
    };
    delete answers['user-tokenlogin'];
  `;
  await startIn('ios', breaksDown);
  await enter();
  expect(players()).toEqual(['rich2']);
});
