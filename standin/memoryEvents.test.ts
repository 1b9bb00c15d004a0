/** As in `memory.test.ts`: what is bought, what is given, and events. */
import { test } from 'vitest';
import { fairOf } from './fairs';
import { Config } from './game';
import type { Player } from './player';
import { client, enter, gm, reloadAfter } from './reload';

const { payment, DiyAwardsPool } = Config.Data;
/**
 * Binds the id while the list is built and gives back the step that pays. `map(pay)` also hands
 * over an index, which is ignored.
 */
const pay = (id: number) => () => client.payToken(id);
/**
 * Takes a whole row of `BankList`, so that it can be given to `map` directly.
 */
const fund =
  ({ id }: { id: number }) =>
  () =>
    client.bankAward(id);
/** Of a chance, the pages behind the first that is paid for. */
const later = Config.Data.kungfuChance.flatMap(({ unlock }) => unlock || []).slice(1);
/** One of each kind that is always sold, and has not to be put together first. */
const products = new Map(
  payment
    .filter(({ id, type, diyAwards }) => !fairOf('packs', type, id) && !diyAwards.length && !Config.getpayToken(id))
    .filter(({ id }) => !later.includes(id))
    .map(({ id, type }) => [type, id]),
);
/**
 * The first product that the buyer puts together; `products` leaves this sort out.
 */
const choice = payment.find(({ diyAwards }) => diyAwards.length)!;
/**
 * The pair reads as pool and number of places: `[3, 2]` would ask for two awards out of pool 3.
 */
const [pool, places] = choice.diyAwards as number[];
/**
 * `flatMap` filters and maps in one go: rows of other pools give an empty list and vanish. The cut
 * comes after that, so the places are filled from the right pool.
 */
const choices = DiyAwardsPool.flatMap(({ id, typeId }) => (typeId === pool ? id : [])).slice(0, places);
const [art] = Config.Data.KungFu;
/**
 * The first cricket at the time of the call; it throws while the player has none.
 */
const cricket = ({ allinfo }: Player) => allinfo.userCricketInfo[0].cricketId!;

// Level and vouchers come first, then payments ahead of the awards that follow them. `products` is
// a `Map` keyed by type, so of several products of one type the last in the table is the one paid
// for here.
test('shop', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    gm('GmVouchers', 100_000_000),
    () => client.shopBuy(Config.Data.ShopItems.find(({ unlockRule }) => !unlockRule.length)!.id, 1),
    () => {
      // The picks must be known before the payment, so both calls share a step.
      client.optionalSelect(choice.id, choices);
      client.payToken(choice.id);
    },
    pay(10290),
    () => client.monthCardAward(),
    () => client.requestPayment(10310),
    () => client.permanentCardAward(),
    ...[...products.values()].map(pay),
    ...Config.Data.BankList.slice(0, 3).map(fund),
    pay(10110),
    () => client.receiveFirstPayAward(101101),
    () => client.accPaymentAward(),
    () => client.energyReward(),
    gm('GmBowl', 1000),
    () => client.jubaoReward(1),
    pay(Config.Data.ConstPaymentId.NeiGongMiJi),
    gm('GmScripture', 1000),
    () => client.secretScriptureActivation(Config.Data.secretScripture[1].id),
    () => client.triggerPaymentEvent(Config.Data.TriggerActivity[0].sort),
    () => client.adventureEventTaskReceive(Config.Data.adventureEvent[0].id),
  ]));

// The events are set before their awards are claimed: `midAutumn` to 2 for awards 1 and 2,
// `springFestival` to 1 for sign 1. `midAutumnInfo` is named at the end as a request to compare as
// well.
test('welfare', () =>
  reloadAfter(
    [
      gm('GmSetLevel', 60),
      gm('GmWelfare'),
      () => client.sevenDaySign(),
      () => client.advAward(),
      () => client.systemOpenAward(1),
      () => client.realmTargetReward(Config.Data.RealmTargetReward[0].id),
      () => client.receiveSocialMediaAward(Config.Data.Media[0].id),
      () => client.wechatAward(),
      () => client.bvWechatCircleTaskReceive(Config.Data.GameCircleTask[0].id),
      gm('GmEvent', 'midAutumn', 2),
      () => client.midAutumnAward(1),
      () => client.midAutumnAward(2),
      gm('GmEvent', 'springFestival', 1),
      () => client.activitySignReceive(1),
    ],
    'midAutumnInfo',
  ));

// `divine`, `linMo` and `cricketVirtues` go to 0 and back to 1 after their awards, which puts the
// change of phase to the same test as the calls. The latter two are both entered before
// `GmCounters`, as their awards follow it. `getFuYuanAward` is called on both sides of the
// payment, so it is tried without and with it. `art` is ranked up before it is added as a skill.
test('events', () =>
  reloadAfter(
    [
      gm('GmSetLevel', 60),
      enter('zhaoShi', 1),
      () => client.zhaoShiUnlockSchoolPosition(1),
      () => client.skillRankUp(art.id),
      () => client.zhaoShiAddSkill(art.id, Config.Data.ZhaoShiSchoolPosition[0].id),
      gm('GmLessons', 6),
      () => client.zhaoShiScore(),
      () => client.zhaoShiFastBuyScore(),
      () => client.zhaoShiPray(6),
      gm('GmVouchers', 100_000_000),
      gm('GmEvent', 'moLi', 1),
      () => client.moLiRefresh(),
      () => client.moLiAttack(0, [art.id]),
      () => client.requestPayment(10300),
      () => client.moLiAccPaymentAward(),
      enter('qiYao', 7),
      gm('GmTurn', 1000),
      () => client.newQiYaoEventAward(Config.Data.QiYaoReward.find(({ TargetType }) => TargetType === 1)!.id, 1),
      enter('divine', 1),
      () => client.divineDraw(10),
      () => client.divineAward(1),
      enter('divine', 0),
      enter('divine', 1),
      enter('linMo', 1),
      enter('cricketVirtues', 1),
      gm('GmCounters', 150),
      () => client.getLinMoAward(),
      enter('linMo', 0),
      enter('linMo', 1),
      () => client.cricketVirtuesReward(),
      enter('cricketVirtues', 0),
      enter('cricketVirtues', 1),
      () => client.openServerScoreAward(),
      () => client.getFuYuanAward(),
      () => client.payToken(Config.Data.ConstPaymentId.FuYuan),
      () => client.getFuYuanAward(),
      () => client.payToken(Config.Data.ConstPaymentId.FuYuanFeiFanLB),
      () => client.getFuYuanPaymentAward(),
      gm('GmChances'),
      () => client.kungFuChanceTrigger(1),
      () => client.kungFuChanceAward(1),
    ],
    'zhaoShiInfo',
    'moLiInfo',
    'newQiYaoEventInfo',
    'divineInfo',
  ));

// `cricketSynthesis` takes the first cricket of the table that the player lacks, so `GmCrickets`
// must leave one out up to there. The fight reads its opponent from `cricketSouthGateMatchInfo` at
// its own turn, after `cricketSouthGateRefreshMatch`; without a match it throws.
test('crickets', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    gm('GmCrickets'),
    gm('GmCricketFood', 100000),
    () => client.cricketDraw(1, 1),
    () => client.cricketDraw(1, 2),
    () => client.cricketDraw(6, 3),
    ({ allinfo }) =>
      client.cricketSynthesis(
        Config.Data.Cricket.find(({ id }) => !allinfo.userCricketInfo.some(({ cricketId }) => cricketId === id))!.id,
      ),
    (player) => client.cricketUpgrade(cricket(player), true),
    (player) => client.cricketStar(cricket(player)),
    (player) => {
      // An offer is known to its window only.
      client.cricketWashGrowthAttr(cricket(player), []);
      // Washing makes the offer and replacing takes it. Split in two steps, the first would end
      // with an offer that a new login does not tell.
      client.cricketReplaceGrowthAttr(cricket(player));
    },
    (player) => {
      // One step for the same reason as with the growth attributes.
      client.cricketWashRandomFeatures(cricket(player));
      client.cricketReplaceRandomFeatures(cricket(player));
    },
    gm('GmCrickets', 9),
    gm('GmCricketBonds', 0),
    () => client.cricketActivateBond(Config.Data.CricketTies[0].id),
    enter('southGate', 3),
    gm('GmSouthGate', 'group', 1),
    (player) => client.cricketSouthGateArraying(cricket(player), 1),
    () => client.cricketSouthGateRefreshMatch(),
    ({ allinfo }) => client.cricketSouthGateFight(allinfo.cricketSouthGateMatchInfo!.matchUserInfo![0].info!.id),
  ]));
