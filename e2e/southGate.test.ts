import { expect, test } from 'vitest';
import { soon, walk } from './walk';

const game = walk();
const gate = () => game.player.allinfo;

test('three crickets are lined up by drag, and fight at the South Gate', async () => {
  const places = () => gate().cricketArrayingList?.arrayingList?.map(({ position }) => position);
  const own = () => gate().cricketUserSouthGateInfo!;
  // Strong crickets are soon through with it.
  game.command('GmCrickets', 30);
  game.command('GmEvent', 'southGate', 2);
  await game.open('PanelShiJing');
  await game.tap('PanelShiJing-panel-btnNan');
  await game.see('PanelCuzhiNanMain');
  game.command('GmEvent', 'southGate', 3);
  await game.tap('PanelNanFight-panel-btnReady');
  // The chosen ones come to the front of the tray, and each column holds three.
  await game.drag('PanelReady-panel-list-0', 0, -80);
  await soon(places).toEqual([1]);
  await game.drag('PanelReady-panel-list-3', 20, -80);
  await soon(places).toEqual([1, 2]);
  await game.drag('PanelReady-panel-list-6', 40, -80);
  await soon(places).toEqual([1, 2, 3]);
  await game.tap('PanelReady-panel-btnStart');

  await game.tap('PanelNanFight-panel-list-0-btnFight');
  await game.see('PanelFightCuZhi');
  expect(own().fightTime).toBe(4);
  await game.endBattle('PanelFightCuZhi');
  await game.see('PanelNanFight-panel-tfFightNumber', '4');
  await game.tap('PanelNanFight-panel-btnLogs');
  await game.see('PanelNanLogs-panel-body-list-0');
  await game.leave('PanelNanLogs');
  await game.tap('PanelNanFight-panel-btnTask');
  await game.tap('PanelCuzhiNanTask-panel-body-list-0-btnGet');
  await game.see('PanelItemGet');
  await soon(() => own().dailyTask?.some(({ drawed }) => drawed)).toBe(true);
});

test('ranks and awards are told until the season is over', async () => {
  game.command('GmEvent', 'southGate', 3);
  game.command('GmSouthGate', 999);
  await game.open('PanelShiJing');
  await game.tap('PanelShiJing-panel-btnNan');
  await game.tap('PanelNanFight-panel-btnOrd');
  await game.see('PanelCuzhiNanRuanke-panel-body-comRankList-comTop1-tfValue', '999');
  await game.leave('PanelCuzhiNanRuanke');
  game.command('GmEvent', 'southGate', 4);
  await game.tap('PanelCuzhiNanMain-panel-btnAward');
  await game.tap('PanelNanAward-panel-body-tabWeek');
  await game.see('PanelNanAward-panel-body-list-0-tfRank', '天字甲等');
  game.command('GmEvent', 'southGate', 0);
  await game.gone('PanelCuzhiNanMain');
  await game.see('PanelShiJing');
});
