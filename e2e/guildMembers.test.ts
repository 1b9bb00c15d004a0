import { expect, test } from 'vitest';
import { guildOf } from '../standin/guilds';
import { soon, walk } from './walk';

const game = walk();
const tab = 'PanelMain-panel-comTabs-btnGroup';
const home = 'PanelGang-panel-comTabs-btnMain';

test('somebody is taken in, made an elite, and the guild has a new notice and its news', async () => {
  const hall = 'PanelGangHall-panel-body';
  const guild = () => guildOf(game.player);
  await game.tap(tab);
  await game.tap('PanelGang-panel-btnApply');
  const people = guild().members.length;
  await game.tap('PanelGangApplyFor-panel-body-list-0-btnYes');
  await soon(() => guild().members.length).toBe(people + 1);
  await game.leave('PanelGangApplyFor');

  await game.tap('PanelGang-panel-btnHall');
  await game.tap(`${hall}-list-4-btnManage`);
  await game.tap('PanelGangEdit-panel-body-btnSetElite');
  await soon(() => guild().news[0].params?.[2]).toBe('精英');
  await game.leave('PanelGangEdit');

  await game.tap(`${hall}-btnManage`);
  await game.tap('PanelGangMessage-panel-body-btnInfo');
  await game.tap('PanelGangManage-panel-body-btnEditerNotice');
  await game.write('PanelGangCompileDocument-panel-body-ipt', '今夜封炉，明日再战');
  await game.tap('PanelGangCompileDocument-panel-body-btnSave');
  await game.see('PanelGangManage-panel-body-tfNotice', '今夜封炉，明日再战');
  await game.tap('PanelGangManage-panel-body-btnReplace');
  await game.tap('PanelGangFlag-panel-body-list-0');
  await game.tap('PanelGangFlag-panel-body-btnSure');
  await soon(() => guild().gang.flag).toBe(1);
  await game.leave('PanelGangFlag');
  await game.leave('PanelGangManage');
  await game.tap('PanelGangMessage-panel-body-btnNews');
  await game.see('PanelGangNews-panel-body-list-0-tfEvent', /更换了帮会旗帜/);
  await game.leave('PanelGangNews');
  await game.leave('PanelGangMessage');
  await game.leave('PanelGangHall');
  await game.tap(home);
});

test('the beast is drummed at and fought; damage brings rewards', async () => {
  const hunt = 'PanelGangFight-panel-body';
  await game.tap(tab);
  await game.tap('PanelGang-panel-btnFIght');
  await game.tap(`${hunt}-btnInspire`);
  await game.see(`${hunt}-tfGuwuCount`, '2');
  await game.tap(`${hunt}-btnFight`);
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.skipBattle('PanelFightWinItemGet');
  await game.leaveBattle();
  await game.see(`${hunt}-tfNumber`, '1');
  await game.tap(`${hunt}-btnAward`);
  await game.tap('PanelGangAward-panel-body-btnPersonAward');
  await game.tap('PanelGangAward-panel-body-list-0-btnGet');
  await game.leave('PanelItemGet');
  expect(game.player.allinfo.gangdata.info?.bossInfo?.selfReward).toBeGreaterThan(0);
  await game.leave('PanelGangAward');
  await game.tap(`${hunt}-btnOrd`);
  await game.leave('PanelGangFightRank');
  await game.leave('PanelGangFight');
  await game.tap(home);
});

test('the master ends his guild, and stands at home again', async () => {
  await game.tap(tab);
  await game.tap('PanelGang-panel-btnHall');
  await game.tap('PanelGangHall-panel-body-btnManage');
  await game.tap('PanelGangMessage-panel-body-btnQuit');
  await game.tap('PanelAlert-panel-body-btnYes');
  await game.gone('PanelGang');
  await game.see('PanelMain');
  expect(game.player.allinfo.gangdata.gang).toBeUndefined();
});
