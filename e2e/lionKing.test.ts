import { expect, test } from 'vitest';
import { number } from '../standin/game';
import { contest, lionOf, recordOf } from '../standin/lions';
import { soon, walk } from './walk';

const game = walk();

test('a lion is attacked until its defender falls; a firecracker strikes whole lions', async () => {
  game.command('GmSetLevel', 30);
  game.command('GmEvent', 'lionKing', 3);
  game.command('GmLionKing', 'last');
  game.command('GmAddItem', '4020910', '2');
  const { world } = game.player;
  const own = lionOf(game.player)!;
  const rivals = contest(world)
    .group(own.group)
    .filter((lion) => lion !== own);
  await game.tap('btnHuoDong');
  await game.tap('hdShiWang');
  await game.tap('PanelShiWangMain-panel-btnFight');
  const place = contest(world).group(own.group)[0] === own ? 1 : 0;
  await game.tap(`PanelShiWangZhengBa-panel-list-${place}-ld`);
  await game.tap('PanelShiWangFight-panel-btnRefresh');
  await soon(() => own.harm > 0).toBe(true);
  expect(recordOf(game.player).power).toBe(9);
  await game.leave('PanelItemGet');
  await game.tap('PanelShiWangFight-panel-btnBack');

  const before = rivals.reduce((sum, { left }) => sum + left, 0);
  await game.tap('PanelShiWangZhengBa-panel-btnBaoZhu');
  await game.tap('PanelShiWangBaoZhu-panel-body-btnGet2');
  await game.leave('PanelItemGet');
  expect(rivals.reduce((sum, { left }) => sum + left, 0)).toBeLessThan(before);

  game.command('GmLionKing', 'fall');
  await game.tap('PanelShiWangZhengBa-panel-btnBack');
  await game.tap('PanelShiWangMain-panel-btnFight');
  await game.tap('PanelShiWangZhengBa-panel-list-0-ldBoss');
  await game.tap('PanelShiWangFight-panel-btnRefresh');
  await game.leave('PanelItemGet');
  expect(number(game.player.allinfo.lionKingUserInfo?.power)).toBe(8);
  game.command('GmEvent', 'lionKing', 0);
  await game.see('PanelMain');
  await game.tap('btnHuoDong');
});
