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
  await game.tap('PanelGm-panel-listPages-3');
  await game.see(list);
  const all = events(game.player.world);
  const held = Object.keys(all).filter((name) => {
    const { kind, ends } = all[name as EventName];
    return !kind.dates || ends.length;
  }) as EventName[];
  for (const [i, name] of held.entries()) {
    const { stages, name: title } = all[name].kind;
    await game.page.evaluate((i) => (find('PanelGm-panel-listItems') as List).scrollTo(i), i);
    for (const stage of [...stages.keys()].reverse()) {
      await game.tap(`${list}-${title}-listChoices-${stage}`);
      await soon(() => [title, all[name].stage]).toEqual([title, stage]);
    }
  }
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
