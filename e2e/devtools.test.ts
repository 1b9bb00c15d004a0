/*
 * Checks the developer's tool panel from both sides: an account with the right can lead the events
 * into their stages, and a guest finds no trace of the tools. The first test compares every tap
 * with the state of the server's world.
 */
import { expect, test } from 'vitest';
import type { List } from '../src/kit';
import { type EventName, events } from '../standin/events';
import { soon, visit } from './walk';

const game = visit();
const list = 'PanelGm-panel-listItems';

test('a developer leads every event into each of its stages', async () => {
  await game.start();
  await game.enter('gm');
  await game.tap('btnGm');
  await game.tap('PanelGm-panel-listPages-活动');
  await game.see(list);
  const { player } = game;
  const all = events(player.world);
  // Leaves out events that go by dates but have no ends; those without dates stay in.
  const held = Object.keys(all).filter((name) => {
    const { kind, ends } = all[name as EventName];
    return !kind.dates || ends.length;
  }) as EventName[];
  const offers = player.world.handlers.execGm!(player, { cmd: 'GmList' })!.result!;
  // The names of the one page in the order the server offers them, so that an index here is also
  // the line to scroll to.
  const names = (JSON.parse(offers) as { page: string; name: string }[]).flatMap(({ page, name }) =>
    page === '活动' ? name : [],
  );
  for (const event of held) {
    const { stages, name: title } = all[event].kind;
    const line = names.indexOf(title);
    await game.page.evaluate((line) => (find('PanelGm-panel-listItems') as List).scrollTo(line), line);
    // Goes from the last stage down to 0, so each event is left in its first stage before the next
    // one is tried.
    for (const stage of [...stages.keys()].reverse()) {
      await game.tap(`${list}-${title}-listChoices-${stage}`);
      // The title is in both pairs only so that a failure names its event.
      await soon(() => [title, all[event].stage]).toEqual([title, stage]);
    }
  }
  // A screen of the console alone brings its layout, too.
  await game.page.evaluate(() => (globalThis as { GenFontSize?: { show(): void } }).GenFontSize!.show());
  await game.see('PanelFontSizeGen-panel-btnGen');
}, 300_000);

test('who has no right sees and starts none of the tools', async () => {
  await game.start();
  await game.enter('guest');
  // By then they would be there.
  await game.open('PanelSetting');
  expect(await game.page.evaluate(() => [find('btnGm')?.visible, 'makeAccount' in globalThis])).toEqual([
    undefined,
    false,
  ]);
});
