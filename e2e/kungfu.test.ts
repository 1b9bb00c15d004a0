import { expect, test } from 'vitest';
import { number } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();

test('six draws bring a new art; it is put to use, practised and raised, and makes its owner stronger', async () => {
  game.command('GmArts');
  game.command('GmPages', 9);
  const { skill } = game.player.allinfo;
  const { base } = game.player.role;
  const before = number(base.power);
  await game.tap('btnGongFa');
  await game.see('PanelKungfu');
  await game.tap('PanelKungfu-panel-btnGet');
  await game.tap('btnGetTen');
  // All arts lack one page.
  await soon(() => skill.skills.length).toBeGreaterThan(0);
  await game.see('PanelNewKungfu-panel-tfNowKungfuName');
  await game.repeatUntil('PanelNewKungfu', 'gone', async () => {
    await game.tap('PanelNewKungfu-panel-btnClose');
    await game.page.waitForTimeout(600);
  });
  await game.tap('btnBack2');

  await game.tap('PanelKungfu-panel-btnKungfu');
  await game.tap('btnUp');
  await soon(() => skill.groups[0].mainSword).toBeTruthy();
  const art = skill.skills.find(({ tplId }) => tplId === skill.groups[0].mainSword)!;
  await game.tap('btnKungfuLvUp');
  await game.tap('PanelKungFuWindows-panel-body-btnLevel');
  await soon(() => art.level).toBe(1);
  game.command('GmPages', 100);
  await game.tap('btnTabMultlUp');
  await game.tap('PanelKungFuWindows-panel-body-btnMultl');
  await soon(() => art.rank).toBe(1);
  expect(number(base.power)).toBeGreaterThan(before);
  await game.leave('PanelKungFuWindows');
});

test('an art is shown in a fight, as often as the player likes, and its secret manual is read', async () => {
  game.command('GmArts', 2);
  await game.tap('btnGongFa');
  await game.tap('PanelKungfu-panel-comKungfuMainInfo-listKungfuBook-2');
  await game.tap('PanelKungfu-panel-comKungfuMainInfo-comShow');
  await game.see('PanelFightSkillDemo');
  await game.tap('comDamoPlay');
  await game.tap('PanelFightSkillDemo-panel-btnBack');
  await game.gone('PanelFightSkillDemo');

  await game.tap('btnMiYao');
  await game.tap('PanelKungfuMiyaoMain-panel-body-btnGet');
  await game.see('PanelKungfuMiyaoMain-panel-body-tfLv', '1');
  await game.tap('btnChongZhi');
  await game.tap('PanelMiyaoChongZhi-panel-body-btnYes');
  await game.see('PanelKungfuMiyaoMain-panel-body-tfLv', '0');
  await game.see('PanelItemGet');
});
