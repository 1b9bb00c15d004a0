/*
 * Follows two ways that lead off the home screen: the people met on the way, and the panel that
 * says where a missing item comes from. Both compare the screen with the server's record, and the
 * second empties that record's pills before each visit.
 */
import { expect, test } from 'vitest';
import { count, spend } from '../standin/game';
import { walk } from './walk';

const game = walk();
const pill = 4020030;

test('people on the way give and barter, and come back after a while', async () => {
  const before = game.player.allinfo.adventureEventTask!;
  await game.tap('btnQiYu');
  await game.tap('PanelQiYu-panel-list-0');
  await game.leave('PanelItemGet');
  // The wait is half an hour, and up to ten seconds of it may have passed by the time the row is
  // read.
  await game.see('PanelQiYu-panel-list-0-tfTime', /^(29:5\d|30:00)$/);

  await game.tap('PanelQiYu-panel-list-2');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.leave('PanelItemGet');
  expect(game.player.allinfo.adventureEventTask).toMatchObject({ completeNum: 2 });
  // `before` still has no number, so the server puts a new task in place of the old one and does
  // not change it.
  expect(before.completeNum).toBeUndefined();
  await game.leave('PanelQiYu', 'btnClose');
  await game.tap('btnQiYu');
  await game.see('PanelQiYu-panel-list-2-tfTime');
});

test('who lacks an item is led to where it comes from', async () => {
  const lack = async () => {
    const pills = count(game.player, pill);
    if (pills) spend(game.player, [[pill, pills]]);
    // The pills are taken on the server, so the tap waits until the button shows 0 as well. Each
    // call empties them anew, because a visit in between may have brought some.
    await game.see('btnDuanZao-tfNumber', '0');
    await game.tap('btnDuanZao');
  };
  await lack();
  await game.see('PanelItemFrom-panel-body-tfNum', '拥有 0');
  await game.leave('PanelItemFrom');
  // A merchant has heard of it, and comes once.
  await game.leave('PanelGaoEFanLi');
  await lack();
  await game.tap('PanelItemFrom-panel-body-list-3');
  await game.gone('PanelItemFrom');
  await game.followGuide();
  await game.see('PanelQiYu');
  await game.leave('PanelQiYu', 'btnClose');
  await lack();
  await game.tap('PanelItemFrom-panel-body-list-2');
  await game.gone('PanelItemFrom');
  await game.followGuide();
  await game.see('hdJuBao');
  await lack();
  await game.tap('PanelItemFrom-panel-body-list-0');
  await game.gone('PanelItemFrom');
  // Row 0 has no guide to follow here; it is enough that the panel closes and the button can be
  // tapped again.
  await lack();
  await game.tap('PanelItemFrom-panel-body-list-1');
  await game.followGuide();
  await game.see('PanelLevel');
});
