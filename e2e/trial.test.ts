import { expect, test } from 'vitest';
import { walk } from './walk';

const game = walk();

test('an art is tried on a guard of the cave, and brings a place in the ranking', async () => {
  game.command('GmSetLevel', 20);
  game.command('GmEvent', 'moLi', 1);
  await game.tap('btnHuoDong');
  await game.tap('hdLingDong');
  await game.tap('PanelActMoLi-panel-body-tabKaoYan');
  await game.tap('PanelActMoLi-panel-body-listKungfu-0');
  await game.tap('PanelActMoLi-panel-body-btnFight');
  await game.see('PanelActMoLiWin-panel-tfNumber', /积分 \+\d+/);
  await game.repeatUntil('PanelActMoLiWin', 'gone', () => game.press(94, 310));
  await game.see('PanelActMoLi-panel-body-tfNowMoLiJiFen', /[1-9]/);
  await game.tap('PanelActMoLi-panel-body-btnClose');
  await game.tap('btnHuoDong');
});

test('an art takes a mat in a school, teaches, and its insight is collected', async () => {
  game.command('GmEvent', 'zhaoShi', 1);
  await game.tap('btnHuoDong');
  await game.tap('hdShouYe');
  await game.tap('PanelActShouYe-panel-body-tabKaoYan');
  await game.tap('PanelActShouYe-panel-body-comShouYe-listSchool-0-btnGet');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.tap('PanelActShouYe-panel-body-comShouYe-listSchool-0-comBook1');
  await game.tap('PanelActShouYeSelectKungfu-panel-body-list-0');
  await game.tap('PanelActShouYeSelectKungfu-panel-body-btnSure');
  await game.see('PanelActShouYe-panel-body-comShouYe-tfResult', /\+[1-9]/);
  game.command('GmLessons', 6);
  await game.tap('PanelActShouYe-panel-body-comShouYe-btnGetShouYe');
  await game.leave('PanelItemGet');
  await game.tap('PanelActShouYe-panel-body-btnClose');
  await game.tap('btnHuoDong');
});

test('arts that are drawn count for the turn of the luminaries, and bring its gift', async () => {
  game.command('GmSetLevel', 30);
  game.command('GmEvent', 'qiYao', 2);
  await game.tap('btnHuoDong');
  await game.tap('hdQiYaoJian');
  await game.tap('PanelActQIYaoNew-panel-body-btnGet');
  await game.tap('PanelKungfu-panel-comGet-btnGetTen');
  await game.see('PanelQiYaoTaskTip-panel-comTip-tfName', /6/);
  await game.home();
  await game.tap('hdQiYaoJian');
  await game.tap('PanelActQIYaoNew-panel-body-listTask-0-btnGet');
  await game.leave('PanelItemGet');
  expect(game.errors).toEqual([]);
});
