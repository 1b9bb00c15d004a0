import { expect, test } from 'vitest';
import { push } from '../standin/game';
import { handlers } from '../standin/handlers/role';
import { neighbours } from '../standin/neighbours';
import { Config } from '../standin/tables';
import { soon, walk } from './walk';

const game = walk();
const worn = () => {
  const { useId, head, avatarFrame } = game.player.allinfo.skin;
  return [useId, head, avatarFrame, game.player.role.base.appellationId];
};
const room = 'PanelSkin-panel';
const enterRoom = async () => {
  await game.tap('PanelMain-panel-comHead');
  await game.tap('PanelSetting-panel-body-btnChangeSkin');
  await game.see('PanelSkin');
};

test('a player changes look, head, frame and title, and still wears them the next day', async () => {
  await enterRoom();
  await game.see(`${room}-comRole-tfName`, '剑客');

  await game.tap(`${room}-comRole-tabActivity`);
  await game.tap(`${room}-comRole-btnLock`);
  await game.tap(`${room}-comRole-btnUp`);
  await game.see(`${room}-comRole-tfName`, '明光铠2级');

  await game.tap(`${room}-btnHead`);
  await game.tap(`${room}-comHead-head_list-0-list-0`);
  await game.tap(`${room}-comHead-btnUse_h`);
  await game.gone(`${room}-comHead-btnUse_h`);
  await game.tap(`${room}-comHead-tabRect`);
  await game.tap(`${room}-comHead-rect_list-2`);
  await game.tap(`${room}-comHead-btnLock_r`);
  await game.gone(`${room}-comHead-btnLock_r`);
  await game.see(`${room}-comHead-tfTime`, /剩余时间:/);

  await game.tap(`${room}-btnTitle`);
  await game.tap(`${room}-comTitle-btnConsume`);
  const newest = Math.max(...Config.Data.AppellationList.map(({ id }) => id));
  const dressed = [601, 512, 703, newest];
  await soon(worn).toEqual(dressed);

  await game.comeBack();
  expect(worn()).toEqual(dressed);
  await enterRoom();
  await game.see(`${room}-comRole-tfName`, '明光铠2级');
  await game.tap(`${room}-btnBack`);
  await game.tap('PanelSetting-panel-body-btnClose');
  await game.tap('PanelMain-panel-comRankLevel-btnJi');
  await game.see('PanelRoleInfoNew-panel-body-tfLv', '换血　15重');
});

test('the card of another player tells all about him', async () => {
  const [other] = neighbours(game.server.world).values();
  push(game.player, { getUserInfo: handlers.getUserInfo(game.player, { queryId: other.id }) });
  const card = 'PanelRoleInfoNew-panel-body';
  await game.see(`${card}-tfName`, other.role.base.name);
  for (const [button, screen, text] of [
    ['btnInfo', 'PanelAttribute', 'listBasicsn-0-tfName'],
    ['btnKungfu', 'PanelRoleKungfu', 'listInfo-0-tf'],
    ['btnNeijia', 'PanelRoleNeiJia', 'tfNowUseName'],
    ['btnCuZhi', 'PanelRolePropertyInfo', 'list-0-tfName'],
  ]) {
    await game.tap(`${card}-${button}`);
    expect(await game.read(`${screen}-panel-body-${text}`)).not.toBe('');
    await game.leave(screen);
  }
  await game.leave('PanelRoleInfoNew');
});
