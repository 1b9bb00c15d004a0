/*
 * Walks through one court of the alley, where commands decide what is met next: an opponent, a
 * box, a merchant. After each meeting the test returns to exploring or checks the player's record.
 */
import { test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();
const own = () => game.player.allinfo.tongRenXiangPlayerInfo!;
const screen = 'PanelTongRenFight-panel-';

async function enterCourt() {
  await game.open('PanelTongRenMap');
  // He holds the key of the next court, and hears of it once a day.
  if (!own().configId) await game.tap('PanelAlert-panel-body-btnYes');
  // Once a court has been chosen, configId is set, so on the way back after the reload neither
  // question is answered.
  await game.tap('PanelTongRenMap-panel-comLevel1');
  if (!own().configId) await game.tap('PanelAlert-panel-body-btnYes');
}

test('behind the doors of the alley stand bronze men, boxes and a merchant, and a reload finds them there', async () => {
  game.command('GmSetLevel', 25);
  game.command('GmEvent', 'tongRenXiang', 3);
  game.command('GmAlleyTeam', 'lead');
  await enterCourt();
  await game.see(`${screen}btnExplore`);

  game.command('GmAlleyMeet', 'man');
  await game.tap(`${screen}btnFight`);
  await game.skipBattle('PanelFightWinItemGet');
  await game.leaveBattle();
  await game.see(`${screen}btnExplore`);

  game.command('GmAlleyMeet', 'box', 1);
  await game.see(`${screen}btnOpen`);
  await game.comeBack();
  await enterCourt();
  // The box met before the reload is still there; leaving it unopened puts it into boxInfo.
  await game.tap(`${screen}btnLeave`);
  await soon(() => own().boxInfo?.length).toBe(1);

  game.command('GmAlleyMeet', 'merchant');
  await game.tap(`${screen}btnCloseShop`);
  await soon(() => own().eventId).toBe(0);

  // The way deeper is open already; he stays.
  await game.tap(`${screen}btnExplore`);
  await game.tap('PanelAlert-panel-body-btnNo');
  // Declining the way deeper does not undo the search, which shows in the power having dropped
  // below 100.
  await soon(() => own().power).toBeLessThan(100);
});
