import { afterEach, test } from 'vitest';
import { long, number } from '../standin/game';
import { Game } from './game';
import { soon, walk } from './walk';

const tab = 'PanelMain-panel-comTabs-btnGroup';
const master = walk();
const friend = new Game();
afterEach(() => friend.page?.context().close());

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
  await master.tap('PanelGangCreate-panel-body-ckAllowQuickJoin');
  await master.tap('PanelGangCreate-panel-body-btnCreate');
  await master.see('PanelGang-panel-comHall-tfName', '铁炉堂');

  await friend.tap(tab);
  await friend.see('PanelGangRequest');
  await friend.write('PanelGangRequest-panel-body-ipt', `${number(master.player.allinfo.gangdata.gang!.id)}`);
  await friend.tap('PanelGangRequest-panel-body-btnInquire');
  await friend.see('PanelGangApplyForJoin-panel-body-tfName', '铁炉堂');
  await friend.tap('PanelGangApplyForJoin-panel-body-btnJoin');
  await friend.gone('PanelGangApplyForJoin-panel-body-btnJoin');

  await master.tap('PanelGang-panel-btnApply');
  await master.see('PanelGangApplyFor-panel-body-list-0-btnYes');
  const { name } = friend.player.role.base;
  const asks = 'PanelGangApplyFor-panel-body-list';
  const at = await rowOf(master, asks, name!);
  await master.tap(`${asks}-${at}-btnYes`);
  await soon(() => !!friend.player.allinfo.gangdata.gang).toBe(true);
  await friend.leave('PanelGangApplyForJoin');
  await friend.leave('PanelGangRequest');
  await friend.tap(tab);
  await friend.see('PanelGang-panel-comHall-tfName', '铁炉堂');
  await master.leave('PanelGangApplyFor');

  // A duty for him
  await master.tap('PanelGang-panel-btnHall');
  const hall = 'PanelGangHall-panel-body-list';
  await master.see(`${hall}-1-tfName`);
  await master.tap(`${hall}-${await rowOf(master, hall, name!)}-btnManage`);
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
  await friend.leave('PanelItemGet');
  await master.leave('PanelGangSecretShop');
  await friend.leave('PanelGangSecretShop');

  // One beast
  for (const player of [master, friend]) {
    player.player.allinfo.gangdata.role!.joinTime = long(0);
    player.command('GmSecretPrice', 5);
    await player.tap('PanelGang-panel-btnFIght');
  }
  await friend.tap('PanelGangFight-panel-body-btnInspire');
  await master.see('PanelGangFight-panel-body-tfProperty', '1');
  await friend.tap('PanelGangFight-panel-body-btnFight');
  await friend.tap('PanelAlert-panel-body-btnYes');
  await friend.tap('PanelFightMain-panel-btnShowRst');
  await friend.see('PanelFightWinItemGet');
  await friend.leaveBattle();
  await friend.see('PanelGangFight-panel-body-tfNumber', '1');
  await master.tap('PanelGangFight-panel-body-btnOrd');
  await master.see('PanelGangFightRank-panel-body-comRankList-comTop1-comName-tfName', name);
  await master.leave('PanelGangFightRank');
  await master.leave('PanelGangFight');
  await friend.leave('PanelGangFight');

  // The guild gets a new master, and the old one goes.
  friend.player.allinfo.gangdata.role!.devoteSum = 1000;
  await master.tap('PanelGang-panel-btnHall');
  await master.tap(`${hall}-${await rowOf(master, hall, name!)}-btnManage`);
  await master.tap('PanelGangEdit-panel-body-btnSetMaster');
  await master.tap('PanelAlert-panel-body-btnYes');
  await master.gone('PanelGangEdit');
  await master.tap('PanelGangHall-panel-body-btnManage');
  await master.tap('PanelGangMessage-panel-body-btnQuit');
  await master.tap('PanelAlert-panel-body-btnYes');
  await master.gone('PanelGang');
  await master.see(tab);
  await friend.tap('PanelGang-panel-btnHall');
  await friend.see('PanelGangHall-panel-body-tfMemberInfo', '1/20');
});
