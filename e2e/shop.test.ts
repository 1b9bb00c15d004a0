import { expect, test } from 'vitest';
import { count } from '../standin/game';
import { soon, walk } from './walk';

const game = walk();
const pill = 4020030;
const vouchers = 4020790;
const breakfast = 10510;
const swordsman = 10520;

const bought = (id: number) => {
  const { AllBuy, DayReset, WeekReset } = game.player.paymentInfo;
  return [...AllBuy, ...DayReset, ...WeekReset].find(({ ProductId }) => ProductId === id)?.BuyCount ?? 0;
};

test('all of a row for ingots', async () => {
  const before = count(game.player, pill);
  await game.tap('btnShop');
  await game.tap('PanelExchangeShop-panel-body-list-0-btnBuy');
  await game.tap('PanelBuyItem-panel-body-btnAdd');
  await game.tap('PanelBuyItem-panel-body-btnBuy');
  await game.leave('PanelItemGet');
  expect(count(game.player, pill)).toBe(before + 100);
  await game.see('PanelExchangeShop-panel-body-list-0-tfLimitNum', '限购 0/2');
});

test('a pack is paid and delivered once, though the player first gives up, the line breaks in between, or he goes', async () => {
  game.command('GmVouchers', 0);
  await soon(() => count(game.player, vouchers)).toBe(0);
  await game.tap('btnShangCheng');

  // In the store he thinks better of it, then worse.
  game.command('GmStore', 0);
  await game.tap('PanelActPayChaoZhi-panel-body-listChaoZhi-1-btnBuy');
  await game.see('PanelLoading');
  await game.gone('PanelLoading');
  expect(bought(breakfast)).toBe(0);
  game.command('GmStore', 1500);
  await game.tap('PanelActPayChaoZhi-panel-body-listChaoZhi-1-btnBuy');
  await game.see('PanelLoading');
  game.server.drop();
  await game.leave('PanelItemGet');
  expect(bought(breakfast)).toBe(1);

  // A tap right after the popup would be taken for a double one.
  await new Promise((resolve) => setTimeout(resolve, 500));
  await game.tap('PanelActPayChaoZhi-panel-body-listChaoZhi-1-btnBuy');
  await game.see('PanelLoading');
  await game.comeBack();
  await game.leave('PanelItemGet');
  expect([bought(breakfast), bought(swordsman)]).toEqual([1, 1]);
  game.command('GmStore', 100);
});

test('vouchers are as many as the tag and the ribbon say', async () => {
  game.command('GmVouchers', 0);
  await soon(() => count(game.player, vouchers)).toBe(0);
  await game.tap('btnShangCheng');
  await game.tap('PanelActPayChaoZhi-panel-body-tabYuanBao-tabYuanBao');
  await game.tap('PanelActPayNormal-panel-body-list-0');
  await game.leave('PanelItemGet');
  expect(count(game.player, vouchers)).toBe(660);
  await game.leave('PanelActPayNormal');
  game.command('GmVouchers', 0);
});

test('a pack with what the player wants, and the cards', async () => {
  const shelf = 'PanelActPayChaoZhi-panel-body';
  const pool = 'PanelActDiyItemChoose-panel-body';
  await game.tap('btnShangCheng');
  await game.tap(`${shelf}-tabZiXuan`);
  await game.tap(`${shelf}-listZiXuan-1-listChooseAwards`);
  await game.tap(`${pool}-listItems-0`);
  await game.tap(`${pool}-listItems-2`);
  await game.tap(`${pool}-btnYes`);
  await game.gone('PanelActDiyItemChoose');
  await game.tap(`${shelf}-listZiXuan-1-btnBuy`);
  await game.leave('PanelItemGet');
  expect(bought(10610)).toBe(1);

  await game.tap(`${shelf}-tabYuanBao-tabYueka`);
  await game.tap('PanelActPayCardMonth-panel-body-btnBuy1');
  await game.leave('PanelItemGet');
  await game.tap('PanelActPayCardMonth-panel-body-btnGet');
  await game.leave('PanelItemGet');
  expect([bought(10290), !!game.player.timeRecord.lastMonthCardTime]).toEqual([1, true]);
});

test('a fund pays its steps, and the scripture is read to its end', async () => {
  await game.tap('btnHuoDong');
  await game.tap('hdQianZhuang');
  await game.tap('PanelActPayQianZhuang-panel-body-tabList-2');
  await game.tap('PanelActPayQianZhuang-panel-body-btnBuy');
  await soon(() => bought(10910)).toBe(1);
  await game.tap('PanelActPayQianZhuang-panel-body-list-0-listRewardPay');
  await game.leave('PanelItemGet');
  await game.leave('PanelActPayQianZhuang');

  const book = () => game.player.allinfo.secretScriptureInfo!;
  await game.tap('btnFuLi');
  await game.tap('hdNeiGong');
  await game.tap('PanelActNeiGongMiDian-panel-body-btnBuy1');
  await game.leave('PanelItemGet');
  game.command('GmScripture', 2000);
  await game.tap('PanelActNeiGongMiDian-panel-body-list-0');
  await soon(() => book().secretScriptureLevel).toBe(1);
  // It opens where the reader is: now before the last page.
  await game.leave('PanelActNeiGongMiDian');
  await game.tap('btnNeigongMiDian');
  await game.tap('PanelActNeiGongMiDian-panel-body-list-11');
  await soon(() => book().secretScriptureLevel).toBe(12);
});
