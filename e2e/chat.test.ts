/*
 * Has two players write to each other in the world and guild channels and checks after each
 * message that both have received it. The common check is read(), which looks into the chat's
 * display objects in both pages. The friend shares the first player's server but opens a phone of
 * his own, and both must be in the same guild before that channel is used. The chat stays open
 * from the first tap to the end, and later steps rely on it.
 */
import { afterAll, expect, test } from 'vitest';
import { guildById, guildOf } from '../standin/guilds';
import { Game, openPhone } from './game';
import { walk } from './walk';

const game = walk();
const friend = new Game();
const body = 'PanelChat-panel-body';

/**
 * A bubble carries either text or an emoji, so both are optional, and read() compares whichever is
 * there.
 */
interface Bubble {
  tfContent?: { text: string };
  comEmoji?: { ldIcon: { url: string } };
}

/** Waits until both have read it in the chat, or seen the picture. */
async function read(text: string) {
  // The function is sent to the page and runs there, so it cannot reach body or the outer text;
  // both come in through the array.
  const isThere = ([path, text]: string[]) => {
    const { children } = find(path) as unknown as { children: Bubble[] };
    return children.some(({ tfContent, comEmoji }) => (tfContent?.text ?? comEmoji?.ldIcon.url) === text);
  };
  for (const { page } of [game, friend])
    await expect.poll(() => page.evaluate(isThere, [`${body}-comContent`, text]), { timeout: 60_000 }).toBe(true);
}

afterAll(() => friend.page?.context().close());

test('two players talk by the keyboard, in the world and in their guild', async () => {
  friend.server = game.server;
  friend.follow(await openPhone());
  await friend.page.goto(game.server.address);
  await friend.enter('rich friend');
  for (const { player } of [game, friend]) {
    if (player.allinfo.gangdata.gang) guildOf(player).leave(player);
    guildById(player.world, 2).join(player);
  }
  await friend.comeBack();
  await game.comeBack();
  for (const each of [game, friend]) await each.tap('PanelMain-panel-comChatEnter');

  for (const each of [game, friend]) await each.tap(`${body}-btnTabJiangHu`);
  // An input method shows what it is about to write; its Enter sends nothing.
  await game.tap(`${body}-iptContent`);
  const keys = await game.page.context().newCDPSession(game.page);
  // The composition is started over the DevTools protocol. While "you ren" is pending, with the
  // caret at its end (7), Enter must send nothing; insertText then puts in the final text, and the
  // second Enter sends it. The braces and brackets must arrive unchanged.
  await keys.send('Input.imeSetComposition', { text: 'you ren', selectionStart: 7, selectionEnd: 7 });
  await game.page.keyboard.press('Enter');
  await keys.send('Input.insertText', { text: '有人吗{a}[b]' });
  await game.page.keyboard.press('Enter');
  await read('有人吗{a}[b]');

  // Who has sent something goes on writing.
  for (const each of [game, friend]) await each.tap(`${body}-btnTabGang`);
  await friend.write(`${body}-iptContent`, '帮主在');
  await friend.page.keyboard.press('Enter');
  await read('帮主在');
  // A keyboard on the screen covers the foot of the page, but not what is written there.
  const { page } = friend;
  const size = page.viewportSize()!;
  await page.setViewportSize({ ...size, height: size.height / 2 });
  // How far the lower edge of the focused field lies beneath the visible page: an edge at 380 in a
  // height of 400 gives -20, so below zero the field is in full view.
  const below = () => page.evaluate(() => document.activeElement!.getBoundingClientRect().bottom - innerHeight);
  await expect.poll(below, { timeout: 60_000 }).toBeLessThan(0);
  await page.keyboard.insertText('何事？');
  await friend.tap(`${body}-btnSend`);
  await page.setViewportSize(size);
  await read('何事？');
  await game.tap(`${body}-btnEmoji`);
  await game.tap(`${body}-comEmoji-listEmoji-1`);
  await read('ui://Chat/2');
  await game.leave('PanelChat');
});
