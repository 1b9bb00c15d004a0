/*
 * Takes one bounty from its acceptance through the fight to its price, helps with somebody else's,
 * and then plays the fight between servers up to the weekend award. Taps drive the screens, and
 * the player's Bounty record shows whether each step took effect. The second test needs stage 1
 * for the fight and stage 0 for the payout.
 */
import { expect, test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();

test('a wanted man is caught, and his price is paid; others are helped with theirs', async () => {
  const { Bounty } = game.player;
  game.command('GmBounties', 0);
  await game.open('PanelTongJiLing');
  await game.tap('PanelTongJiLing-panel-listSelfXuanShang-0-btnRecive');
  await soon(() => Bounty.bountyList.map(({ Status }) => Status)).toContain('Accepted');
  const task = Bounty.bountyList.find(({ Status }) => Status === 'Accepted')!;
  // Tasks still New stand before the accepted one on the screen, so their number is its index:
  // with three New ones it is entry 3. It is counted anew before each tap.
  const place = () => [...Bounty.bountyList].filter(({ Status }) => Status === 'New').length;
  await game.tap(`PanelTongJiLing-panel-listSelfXuanShang-${place()}-btnFight`);
  await game.endBattle();
  expect(task.Status).toBe('Dead');
  await game.tap(`PanelTongJiLing-panel-listSelfXuanShang-${place()}-btnReward`);
  await game.see('PanelItemGet');
  await soon(() => task.Status).toBe('Awarded');
  await game.home();

  await game.open('PanelTongJiLing');
  await game.tap('PanelTongJiLing-panel-btnAssist');
  await game.tap('PanelTongJiLingAssist-panel-body-list-0-btnAssist');
  await game.endBattle();
  expect(Bounty.HelpCount).toBe(1);
});

/** Between the hunts and the fights of the servers; the news closes a board that is open. */
async function turnTo(stage: 0 | 1) {
  // The wait begins before the command is given, since a message that arrived earlier would be
  // missed.
  const news = game.page.waitForEvent('console', (message) => message.text().includes('DataResetNotify'));
  game.command('GmEvent', 'bounty', stage);
  await news;
}

test('the servers fight for their places, and the weekend pays for it', async () => {
  // The board belongs to grown players.
  game.command('GmSetLevel', 20);
  await turnTo(1);
  await game.open('PanelTongJiLing');
  await game.tap('PanelTongJiLing-panel-listArea-1');
  await game.tap('PanelTongJiLing-panel-listFight-9-btnFight');
  await game.endBattle();
  expect(game.player.Bounty.atkCount).toBe(1);
  await game.home();
  await turnTo(0);
  await game.open('PanelTongJiLingRank');
  await game.tap('PanelTongJiLingRank-panel-body-btnTabZF');
  await game.tap('PanelTongJiLingRank-panel-body-btnGet');
  await soon(() => game.player.Bounty.weekendAwarded).toBe(1);
});
