import { expect, test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();

test('a week of lanterns, one for each day', async () => {
  const signed = () => game.player.numberRecord.sevenDayId;
  for (let night = 1; night <= 7; night++) {
    if (night > 1) game.command('GmClock', 24);
    await game.tap('btnFuLi');
    await game.tap('hdQiRiQianDao');
    await game.tap(`PanelActWeekAward-panel-body-${night < 7 ? `list-${night - 1}` : 'item_last'}`);
    await game.leave('PanelItemGet');
    expect(signed()).toBe(night);
    await game.home();
    await game.tap('btnFuLi');
  }
  // All are lit: there is nothing more behind the entry.
  await game.tap('btnFuLi');
  await game.gone('hdQiRiQianDao');
});

test('festivals give their gifts, each in its season', async () => {
  game.command('GmEvent', 'springFestival', 1);
  game.command('GmClock', 48);
  await soon(() => game.player.allinfo.activitySignInfo?.signInfo?.length).toBe(3);
  game.command('GmEvent', 'midAutumn', 1);
  await game.tap('btnHuoDong');
  await game.tap('hdZhongQiu');
  await game.tap('PanelActZhongQiu-panel-body-btnGetDay');
  await game.leave('PanelItemGet');
});
