/*
 * Covers three things done with crickets: drawing new ones, washing their growth rates, and
 * binding them to each other. Each test first sets the player's crickets by command, then works
 * through the same main screen and compares the result with the player's record. The drawing test
 * builds on its own numbers, so its free draw must come after the big one.
 */
import { expect, test } from 'vitest';
import { Config, count } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();
const grass = 4020410;
/**
 * Reads the list anew at each call, so a command that changes the crickets leaves no stale list
 * behind.
 */
const crickets = () => game.player.allinfo.userCricketInfo;

test('six searches open the jar once, and each new cricket presents itself; a free one may skip the jar', async () => {
  game.command('GmCrickets', '');
  game.command('GmCricketDraws', '39');
  await game.tap('btnCuZhi');
  await game.tap('PanelCuZhiMain-panel-btnGet');
  const held = count(game.player, grass);
  await game.tap('btnGetTen');
  await game.see('PanelCuZhiItemGat');
  expect(count(game.player, grass)).toBe(held - 6);
  // Each new cricket has to be dismissed, and their number is not fixed here. The button's place
  // is looked up before every press; if it is missing for a moment, the round does nothing and the
  // next one looks again.
  await game.repeatUntil('PanelCuZhiItemGat', 'gone', async () => {
    const place = await game.page.evaluate(() => placeOf('PanelCuZhiItemGat-panel-btnClose'));
    if (place) await game.press(place.x, place.y);
  });
  await game.leave('PanelActivityGet');
  await game.see('PanelCuZhiMain-panel-comCuZhiGet-tfMax', '35');

  await game.tap('checkNoAni');
  await game.tap('btnFree');
  await game.see('PanelActivityGet');
  // The count began at 39, the big draw added 6 and the free one 1, which makes 46.
  expect(game.player.allinfo.cricketDrawInfo).toMatchObject({ freeTimes: 1, drawTimes: 46 });
});

test('a washing leaves what is locked, and changes nothing until the player takes it', async () => {
  game.command('GmCrickets', 1);
  await game.tap('btnCuZhi');
  await game.tap('PanelCuZhiMain-panel-comCuZhi-list-0');
  await game.tap('PanelInfoWindows-panel-body-listProperty-0');
  await game.tap('PanelInfoWindows-panel-body-btnReset');
  await game.see('PanelPropertyReset-panel-body-list-2');
  // The offered rate is kept beside the current one until the player decides, so a cricket with
  // washAtkGrowthRate set is the one just washed.
  const washed = crickets().find(({ washAtkGrowthRate }) => washAtkGrowthRate)!;
  const { enduranceGrowthRate, atkGrowthRate, washAtkGrowthRate: offered } = washed;
  expect(atkGrowthRate).not.toBe(offered);
  await game.tap('PanelPropertyReset-panel-body-btnyes');
  await game.gone('PanelPropertyReset');
  // Only after the confirmation does the attack rate take the offered value, while the endurance
  // rate is still what it was before.
  expect(washed).toMatchObject({ enduranceGrowthRate, atkGrowthRate: offered });
  await game.tap('PanelInfoWindows-panel-body-btnLevelReset');
  await game.tap('PanelLevelReset-panel-body-btnNO');
  await game.gone('PanelLevelReset');
});

test('crickets who are all there swear to each other, and grow closer with their stars', async () => {
  game.command('GmCrickets', 1);
  game.command('GmCricketBonds', 0);
  await game.tap('btnCuZhi');
  await game.tap('PanelCuZhiMain-panel-btnSchool');
  // The screen is expected to list the highest quality first. toSorted works on a copy, so the
  // shared table keeps its order, and ties of equal quality stay as they were.
  const [best] = Config.Data.CricketTies.toSorted((a, b) => b.quality - a.quality);
  await game.see('PanelCuZhiMain-panel-comCuZhiSchool-list-0-tfName', best.name);
  await game.tap('PanelCuZhiMain-panel-comCuZhiSchool-list-0-btnCollection');
  await soon(() => game.player.allinfo.cricketBondList).toEqual([{ bondId: best.id, level: 1 }]);

  await game.home();
  game.command('GmCricketBonds', 1);
  await game.tap('btnCuZhi');
  await game.tap('PanelCuZhiMain-panel-btnSchool');
  await game.tap('PanelCuZhiMain-panel-comCuZhiSchool-list-0-btnLvUp');
  await soon(() => game.player.allinfo.cricketBondList).toContainEqual({ bondId: best.id, level: 2 });
});
