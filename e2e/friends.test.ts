import { expect, test } from 'vitest';
import { number } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();

test('a visit brings a friend; gifts bring another one so close that he teaches his art', async () => {
  game.command('GmFriends');
  const { allinfo, role } = game.player;
  await game.tap('btnFriends');
  await game.tap('btnGetOne');
  await game.see('PanelFriends-panel-comFriendsDraw-tfFriend');
  expect(allinfo.books).toEqual([expect.objectContaining({ level: 1 })]);
  await game.tap('PanelFriends-panel-comFriendsDraw-btnClose');

  const before = number(role.base.power);
  await game.tap('PanelFriends-panel-btnSchool');
  await game.tap('PanelFriends-panel-comFriendsBook-listSchool-3');
  await game.tap('PanelFriends-panel-comFriendsBook-listPeople-5');
  await game.tap('btnUnlock');
  for (const name of ['知己', '莫逆', '生死']) {
    await game.tap('btnSendGift');
    await game.see('PanelFriendsInfo-panel-body-tfFavorability', name);
  }
  expect(number(role.base.power)).toBeGreaterThan(before);
  await game.tap('btnConfirm');
  await game.see('PanelItemGet');
  await soon(() => allinfo.books.filter(({ bGet }) => bGet)).toHaveLength(1);
});
