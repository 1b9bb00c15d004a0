import { test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();
const own = () => game.player.allinfo.tongRenXiangPlayerInfo!;
const screen = 'PanelTongRenFight-panel-';

test('behind the doors of the alley stand bronze men, boxes and a merchant, and all can be passed', async () => {
  game.command('GmSetLevel', 20);
  game.command('GmEvent', 'tongRenXiang', 3);
  game.command('GmAlleyTeam', 'lead');
  await game.tap('btnHuoDong');
  await game.tap('hdDaMoYuan');
  await game.tap('PanelTongRenMain-panel-btnFight');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.tap('PanelTongRenMap-panel-comLevel1');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.see(`${screen}btnExplore`);

  game.command('GmAlleyMeet', 'man');
  await game.see(`${screen}btnFight`);
  await game.tap(`${screen}btnFight`);
  await game.skipBattle('PanelFightWinItemGet');
  await game.leaveBattle();
  await game.see(`${screen}btnExplore`);

  // A box without its key comes along.
  game.command('GmAlleyMeet', 'box', 1);
  await game.see(`${screen}btnLeave`);
  await game.tap(`${screen}btnLeave`);
  await soon(() => own().boxInfo?.length).toBe(1);

  game.command('GmAlleyMeet', 'merchant');
  await game.see(`${screen}btnCloseShop`);
  await game.tap(`${screen}btnCloseShop`);
  // The way deeper is open already; he stays.
  await game.tap(`${screen}btnExplore`);
  await game.tap('PanelAlert-panel-body-btnNo');
  await soon(() => own().power).toBeLessThan(100);
});
