/*
 * Lets one player call for help with a bounty in the guild chat and another answer from there, and
 * then collects the hunter's price. Both are put into one guild straight in the server's records,
 * and both come back before the chat is used, so that their pages start from the changed state.
 * The state of the call is read from the page's own display objects.
 */
import { afterEach, expect, test } from 'vitest';
import { long, number } from '../standin/game';
import { guildById, guildOf } from '../standin/guilds';
import { Game } from './game';
import { soon, walk } from './walk';

const hunter = walk();
const friend = new Game();
afterEach(() => friend.page?.context().close());

interface Card {
  c_state: { page: string };
}
interface Bubbles {
  children: { comTjl?: Card }[];
}
interface Cards {
  children: Card[];
}

/** Where the call for help stands in the chat, and what it says there. */
function callIn({ page }: Game) {
  // This runs in the page. The newest bubble with a comTjl counts, so older calls are passed over.
  // While the chat is missing or holds no call, at is -1 and state undefined, and a poll simply
  // goes on.
  return page.evaluate(() => {
    const bubbles = (find('PanelChat-panel-body-comContent') as unknown as Bubbles | undefined)?.children ?? [];
    const at = bubbles.findLastIndex(({ comTjl }) => comTjl);
    return { at, state: bubbles[at]?.comTjl?.c_state.page };
  });
}
const said = (game: Game) => expect.poll(async () => (await callIn(game)).state, { timeout: 60_000 });

async function openChat(game: Game) {
  await game.tap('PanelMain-panel-comChatEnter');
  await game.tap('PanelChat-panel-body-btnTabGang');
}

test('who is asked for help in the chat fights along, and the price is paid', async () => {
  await friend.join(hunter);
  await friend.enter('richFriend');
  // Markup, a placeholder, a replacement pattern and an emoji: the card must show such a name
  // letter by letter, as the check on names[0] below demands.
  const names = ['<br>{a}$&', '[color=#f00]😀'];
  for (const [i, { player }] of [hunter, friend].entries()) {
    if (player.allinfo.gangdata.gang) guildOf(player).leave(player);
    guildById(player.world, 2).join(player);
    player.role.base.name = names[i];
  }
  hunter.command('GmBounties', 2);
  // Others come to help, too: he must outlast them.
  for (const task of hunter.player.Bounty.bountyList) task.BossHp = long(20 * number(task.BossHp));
  await friend.comeBack();
  await hunter.comeBack();
  await openChat(friend);
  await hunter.open('PanelTongJiLing');
  await hunter.tap('PanelTongJiLing-panel-listSelfXuanShang-0-btnHelp');

  await said(friend).toBe('help');
  // The index is asked for only after the state has appeared; earlier it could be -1, and the path
  // would name no bubble.
  const card = `PanelChat-panel-body-comContent-${(await callIn(friend)).at}`;
  await friend.see(`${card}-tfName`, names[0]);
  await friend.tap(`${card}-comTjl-btnAssist`);
  await friend.endBattle();
  // Other helpers may have brought the man down meanwhile, so either state will do.
  await said(friend).toMatch(/helped|finished/);
  await soon(() => friend.player.Bounty.HelpCount).toBe(1);

  // Whoever has fallen by then pays his price.
  for (const task of hunter.player.Bounty.bountyList) if (task.Status === 'Published') task.Status = 'Dead';
  await hunter.comeBack();
  await hunter.open('PanelTongJiLing');
  let paid = -1;
  // Keeps the index it finds in paid, so that the path of the reward button can be built from it
  // after the poll. As long as no card is on its reward page, findIndex gives -1 and the poll asks
  // again.
  const look = async () => {
    paid = await hunter.page.evaluate(() => {
      const cards = (find('PanelTongJiLing-panel-listSelfXuanShang') as unknown as Cards).children;
      return cards.findIndex(({ c_state }) => c_state.page === 'reward');
    });
    return paid;
  };
  await soon(look).toBeGreaterThanOrEqual(0);
  await hunter.tap(`PanelTongJiLing-panel-listSelfXuanShang-${paid}-btnReward`);
  await hunter.leave('PanelItemGet');
  expect([...hunter.errors, ...friend.errors]).toEqual([]);
});
