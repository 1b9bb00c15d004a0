import { expect, test } from 'vitest';
import { number } from '../standin/game';
import { handlers as fights } from '../standin/handlers/lionKing';
import { contest, lionOf, recordOf } from '../standin/lions';
import { soon, walk } from './walk';

const game = walk();

async function enter(stage: number) {
  game.command('GmSetLevel', 30);
  game.command('GmEvent', 'lionKing', stage);
  await game.open('PanelShiWangMain');
}

test('between the fights players feed their lion, guess who wins, look up their group and open silk balls', async () => {
  await enter(6);
  const lion = lionOf(game.player)!;
  const record = () => recordOf(game.player);
  const { level, exp } = lion;
  await game.tap('PanelShiWangMain-panel-btnReadyFight');
  await game.tap('PanelShiWangFightReady-panel-body-btnContribution');
  await game.leave('PanelItemGet');
  expect([record().donateNum, lion.level > level || lion.exp > exp]).toEqual([1, true]);
  await game.leave('PanelShiWangFightReady');

  await game.tap('PanelShiWangMain-panel-btnGuess');
  for (const place of [0, 1, 2]) await game.tap(`PanelShiWangJingCai-panel-body-list-${place}`);
  await game.tap('PanelShiWangJingCai-panel-body-btnSave');
  await soon(() => record().guessingGangId?.filter((id) => number(id)).length).toBe(3);
  await game.leave('PanelShiWangJingCai');

  await game.tap('PanelShiWangMain-panel-btnPast');
  await game.tap('PanelShiWangSchedule-panel-body-btnGroup');
  await game.see('PanelShiWangSchedule-panel-body-listGang-0');
  await game.leave('PanelShiWangSchedule');

  // Two balls are left: the grand prize is in one of them.
  record().hydrangeaList = [0, 1, 2, 3, 4, 5, 6].map((position) => ({ itemId: 4010010, count: 2000, position }));
  game.command('GmLionKing', 'rest');
  await game.tap('PanelShiWangMain-panel-btnXiuQiu');
  await game.tap('PanelShiWangXiuQiu-panel-list-7');
  await soon(() => record().hydrangeaList?.length).not.toBe(7);
  if (record().hydrangeaId === 1) {
    await game.see('PanelShiWangXiuQiu-panel-list-7-ldicon');
    await game.tap('PanelShiWangXiuQiu-panel-list-8');
  }
  await game.leave('PanelItemGet');
  await game.see('PanelShiWangXiuQiu-panel-tfRound', '第二重');
  await game.leave('PanelShiWangXiuQiu', 'btnBack');
});

test('a report tells who has struck whom; in the end places are paid', async () => {
  await enter(7);
  const { player } = game;
  const own = lionOf(player)!;
  const rival = contest(player.world)
    .group(own.group)
    .find((lion) => lion !== own && lion.standing)!;
  const fightUserId = rival.standing!.base.id;
  fights.lionKingFight(player, { gangId: rival.id, fightUserId, fightType: 1 });
  await game.tap('PanelShiWangMain-panel-btnFight');
  await game.tap('PanelShiWangZhengBa-panel-btnZhanBao');
  await game.tap('PanelShiWangZhanBao-panel-body-list-0');
  await game.leave('PanelShiWangZhanBaoWindows');
  await game.tap('PanelShiWangZhanBao-panel-body-list-0-btnContribution');
  await game.gone('PanelShiWangZhanBao');

  game.command('GmEvent', 'lionKing', 8);
  await game.tap('PanelShiWangMain-panel-btnAward');
  await game.tap('PanelShiWangAward-panel-body-comAwardRank-btnGat');
  await game.leave('PanelItemGet');
  expect(recordOf(player).personStatus).toBe(true);
  await game.leave('PanelShiWangAward');
  game.command('GmEvent', 'lionKing', 0);
});
