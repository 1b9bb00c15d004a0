import { afterAll, expect, test } from 'vitest';
import { number } from '../standin/game';
import { Game } from './game';
import { soon, walk } from './walk';

const tab = 'PanelMain-panel-comTabs-btnGroup';
const master = walk();
const friend = new Game();
afterAll(() => friend.page?.context().close());

const shot = (game: Game, name: string) => process.env.SHOTS ? game.picture(`${process.env.SHOTS}/${name}.png`) : undefined;

/** Where somebody stands in a list. */
async function rowOf(game: Game, list: string, name: string) {
  for (let i = 0; ; i++) if ((await game.read(`${list}-${i}-tfName`)) === name) return i;
}

test('two players found a guild, haggle for one bundle, and part', async () => {
  await friend.join(master);
  await friend.enter('richFriend');
  for (const player of [master, friend]) player.command('GmGang', 0);

  await master.tap(tab);
  await master.tap('PanelGangRequest-panel-body-btnEstablish');
  await master.write('PanelGangCreate-panel-body-iptName', '铁炉堂');
  await master.tap('PanelGangCreate-panel-body-btnCreate');
  await master.see('PanelGang-panel-comHall-tfName', '铁炉堂');
  await shot(master, '1-founded');

  await friend.tap(tab);
  await friend.see('PanelGangRequest');
  await shot(friend, '2-list');
  await friend.write('PanelGangRequest-panel-body-ipt', `${number(master.player.allinfo.gangdata.gang!.id)}`);
  await friend.tap('PanelGangRequest-panel-body-btnInquire');
  await friend.see('PanelGangApplyForJoin-panel-body-tfName', '铁炉堂');
  await shot(friend, '3-search');
  await friend.tap('PanelGangApplyForJoin-panel-body-btnJoin');
  await friend.gone('PanelGangApplyForJoin-panel-body-btnJoin');
  await shot(friend, '4-asked');

  await master.tap('PanelGang-panel-btnApply');
  await master.see('PanelGangApplyFor-panel-body-list-0-btnYes');
  await shot(master, '5-applicants');
  const { name } = friend.player.role.base;
  const asks = 'PanelGangApplyFor-panel-body-list';
  const at = await rowOf(master, asks, name!);
  await master.tap(`${asks}-${at}-btnYes`);
  await friend.see('PanelGang-panel-comHall-tfName', '铁炉堂');
  await shot(friend, '6-admitted');
  await master.leave('PanelGangApplyFor');

  // A duty for him
  await master.tap('PanelGang-panel-btnHall');
  const hall = 'PanelGangHall-panel-body-list';
  await master.see(`${hall}-1-tfName`);
  await shot(master, '7-hall');
  await master.tap(`${hall}-${await rowOf(master, hall, name!)}-btnManage`);
  await shot(master, '8-edit');
  await master.tap('PanelGangEdit-panel-body-btnSetElite');
  await master.see('PanelGangEdit-panel-body-tfDuty', /精英/);
  await master.leave('PanelGangEdit');
  await master.leave('PanelGangHall');

  // One price
  for (const player of [master, friend]) await player.tap('PanelGang-panel-btnSecretShop');
  await master.tap('PanelGangSecretShop-panel-body-btnDisPrice');
  await friend.see('PanelGangSecretShop-panel-body-listDisRecord-0-tfName', master.player.role.base.name);
  await friend.tap('PanelGangSecretShop-panel-body-btnDisPrice');
  await master.see('PanelGangSecretShop-panel-body-listDisRecord-1-tfName');
  await friend.tap('PanelGangSecretShop-panel-body-btnBuy');
  await friend.tap('PanelAlert-panel-body-btnYes');
  await shot(friend, '9-bought');
  await friend.leave('PanelItemGet');
  await shot(master, '10-shop');
  await master.leave('PanelGangSecretShop');
  await friend.leave('PanelGangSecretShop');

  // The guild gets a new master, and the old one goes.
  friend.player.allinfo.gangdata.role!.devoteSum = 1000;
  await master.tap('PanelGang-panel-btnHall');
  await master.tap(`${hall}-${await rowOf(master, hall, name!)}-btnManage`);
  await master.tap('PanelGangEdit-panel-body-btnSetMaster');
  await shot(master, '11-handed');
  await master.gone('PanelGangEdit');
  await master.tap('PanelGangHall-panel-body-btnManage');
  await shot(master, '12-message');
  await master.tap('PanelGangMessage-panel-body-btnQuit');
  await shot(master, '13-quit');
  await master.tap('PanelAlert-panel-body-btnYes');
  await master.gone('PanelGang');
  await shot(master, '14-gone');
  await friend.tap('PanelGang-panel-btnHall');
  await shot(friend, '15-alone');
}, 600_000);
