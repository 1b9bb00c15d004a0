/*
 * Checks that prizes nobody claimed reach the player by letter once an event, a day, a week or a
 * payment offer is over, and that they come once. A test starts its own server with a newcomer,
 * brings him into the needed state by commands, handlers or direct writes, and then lets time run
 * with server.passTime. What arrived is read through the mail handler by the type or subject of
 * the letters. The order matters: the state has to be in place before the moment at which the
 * server settles accounts.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { recordOf } from './alley';
import { type EventName, events } from './events';
import { Config, count, give, long, number, type Player } from './game';
import { guilds } from './guilds';
import { handlers as alley } from './handlers/alley';
import { handlers as caves } from './handlers/caveTrial';
import { handlers as chances } from './handlers/events';
import { handlers as gambling } from './handlers/gambling';
import { handlers as hunts } from './handlers/gangBoss';
import { handlers as turns } from './handlers/luminaries';
import { handlers as mail } from './handlers/mail';
import { handlers as rankings } from './handlers/rank';
import { handlers as store } from './handlers/shop';
import { handlers as teaching } from './handlers/teaching';
import { handlers as trials } from './handlers/trials';
import { startServer } from './server';
import { newcomer, refusal } from './testing';

/**
 * In seconds, as the world's clock counts.
 */
const day = 86400;
const [pass, vouchers] = [12430, 10720];
let server: Awaited<ReturnType<typeof startServer>>;
let player: Player;

// A fresh server and role for each test keep clocks, letters and guilds from leaking into the next
// one; the fixed seed is the same for all of them.
beforeEach(async () => {
  server = await startServer({ seed: 1, isGuided: false });
  player = await newcomer(server, 'late');
});
afterEach(() => server.close());

/** Letters of these kinds, or with this subject. */
const letters = (...kinds: string[]) =>
  mail
    .mailList(player)
    .mails.filter(({ type, subject }) => kinds.includes(type ?? '') || kinds.includes(subject ?? ''));

test('the race of the first week and the gifts for payments reach who did not look in on their last day, once', () => {
  const { world, allinfo, paymentInfo, numberRecord } = player;
  allinfo.stage.stageId = Config.Data.Level[20].id;
  // Exactly the cost of the second row, which is why the last gift recorded further down has to be
  // number 2.
  paymentInfo.AllCost = Config.Data.PayLeiji[1].cost_cn;
  world.setClock(world.openedAt + 7 * day - 600);
  expect(letters('MT_STAGE_RANK', 'MT_ACC_PAY_OVER')).toEqual([]);
  // The rank is read while the race still runs, because the letter has to name the place held at
  // its end.
  const { rank, score } = rankings.stageRank(player);
  expect(number(score)).toBe(allinfo.stage.stageId);
  server.passTime(600);
  expect(letters('MT_STAGE_RANK')).toMatchObject([{ params: [`${rank}`] }]);
  // Twelve midnights pass one by one, from day 7 to day 19 after the opening. A gift sent again at
  // one of them would show up as a second letter.
  for (let today = 9; today <= 20; today++) server.passTime(day);
  expect(letters('MT_ACC_PAY_OVER')).toHaveLength(1);
  expect(numberRecord.lastAccPayAwardId).toBe(2);
  expect(world.now() - world.openedAt).toBeGreaterThanOrEqual(19 * day);
});

test.each<[EventName, string, number]>([
  ['lionKing', 'MT_LION_KING', 8],
  ['chessWar', '珍珑棋局之赏', 8],
  ['cricketGambling', '促织博戏之赏', 4],
  ['tongRenXiang', 'MT_TONG_REN_XIANG', 8],
])(
  'prizes of %s that nobody has taken come by letter when it is over, and not when it is called off',
  (name, kind, prizes) => {
    const { world } = player;
    const event = events(world)[name];
    // The command takes its value as text, as the client would send it.
    world.commands.get('GmSetLevel')!.run(player, '20');
    [...guilds(world).values()].find(({ isFull, members }) => !isFull && members.length > 10)!.join(player);
    const play = () => {
      event.enter(name === 'tongRenXiang' ? 1 : 2);
      if (name === 'tongRenXiang') world.commands.get('GmAlleyTeam')!.run(player, 'lead');
      world.commands.get('GmAlleyScore')!.run(player, '5000');
      // The world follows the clock between the two stages, so the score is dealt with while the
      // event is still in its playing stage.
      world.followClock();
      event.enter(prizes, 60);
      world.followClock();
    };
    play();
    // Stage 0 calls the run off before the prize stage has used up its 60 seconds, so no letter
    // may follow.
    event.enter(0);
    world.followClock();
    expect(letters(kind)).toEqual([]);
    play();
    for (let stage = 0; stage < 4; stage++) server.passTime(60);
    // Comparing with [true] checks two things at once: there is exactly one letter, and it is not
    // empty.
    expect(letters(kind).map(({ items }) => items!.length > 0)).toEqual([true]);
  },
);

test('what a friend has won for a player in the alley follows him when the alley closes, without the points', () => {
  const { world } = player;
  const { tongRenXiang } = events(world);
  world.commands.get('GmSetLevel')!.run(player, '20');
  tongRenXiang.enter(1);
  for (const [name, part] of Object.entries({ GmAlleyTeam: 'lead', GmAlleyMark: 'won' }))
    world.commands.get(name)!.run(player, part);
  tongRenXiang.enter(8, 60);
  server.passTime(60);
  // The complete list of items is compared, so a further prize in the letter, such as one for
  // points, would fail here.
  expect(letters('MT_TONG_REN_XIANG').map(({ items }) => items!.map(({ tplId }) => tplId))).toEqual([[4020600]]);
});

test('what a midnight leaves comes in one letter, which waits until it is opened; nobody hears of what he is too young for', () => {
  const { world } = player;
  // Twenty midnights pass for a role still at its starting level. The exact list of types shows
  // that none of them brought a letter about features he has not reached.
  server.passTime(20 * day);
  expect(mail.mailList(player).mails.map(({ type }) => type)).toEqual(['MT_GM']);
  const run = (name: string, text: string) => world.commands.get(name)!.run(player, text);
  run('GmSetLevel', '32');
  run('GmGang', '1');
  trials.cjgAttack(player);
  run('GmFinishTasks', '');
  // Read after the tasks are finished but before midnight, so the 440 expected below can come only
  // from what midnight itself adds.
  const { devoteSum = 0 } = player.allinfo.gangdata.role!;
  server.passTime(day);
  expect(letters('未领的赏物', 'MT_CJG_RANK')).toHaveLength(2);
  // The work of yesterday counts for yesterday.
  expect(player.allinfo.gangdata.role).toMatchObject({ devote: 0, devoteSum: devoteSum + 440 });
  // The letter has to outlast thirty days unopened. Once it is drawn, eight days are enough for it
  // to be gone.
  server.passTime(30 * day);
  const [letter] = letters('未领的赏物');
  mail.mailDraw(player, { list: [letter.id!] });
  server.passTime(8 * day);
  expect(letters('未领的赏物')).not.toContain(letter);
});

test('a midnight tells only of the day, the week or the month that has begun', () => {
  const { world, news } = player;
  // The role is marked as being in the game because the test reads the news meant for its client.
  player.isInGame = true;
  // Months count from 0 here, so 1 is February; the clock starts at noon on the 27th, and a day's
  // step crosses one midnight.
  world.setClock(new Date(2027, 1, 27, 12).getTime() / 1000);
  // The numbers just give three turns: the 28th of February, then the 1st and the 2nd of March, as
  // 2027 is not a leap year. The middle one begins a day, a week and a month together.
  const told = [28, 29, 30].map(() => {
    // The list is readonly on the player, so it is emptied in place; otherwise a later day would
    // also show the notices of earlier ones.
    news.length = 0;
    server.passTime(day);
    return news.flatMap(({ notifyPointUpdate }) => notifyPointUpdate?.points?.map(({ id }) => id) ?? []);
  });
  // The first of March 2027 is a Monday.
  expect(told).toEqual([[72001], [72001, 72002, 72003], [72001]]);
});

test('on Monday hunters are paid for their week, which begins anew; who was caught yesterday has not run away with the money', () => {
  const { world, Bounty } = player;
  // One hour before the week ends, so the score and the dead boss below still belong to the old
  // week.
  world.setClock(world.monday + 7 * day - 3600);
  Bounty.Score = 5000;
  Object.assign(Bounty.bountyList[0], { Status: 'Dead', BossHp: long(0) });
  // The machine slept until Tuesday.
  server.passTime(3600 + day);
  // Both letters are of the same type. One has a subject and is shown by it; the other has none
  // and is shown by its params.
  expect(letters('MT_BOUNTY_WEEKLY').map(({ subject, params }) => subject ?? params)).toEqual(['未领的赏金', ['1']]);
  expect([Bounty.Score, Bounty.bountyList.some(({ Status }) => Status === 'Dead')]).toEqual([0, false]);
});

test('a turn of the luminaries that is over sends after the player what he has reached in it, once', () => {
  const { qiYao } = events(player.world);
  qiYao.enter(2, 60);
  player.world.commands.get('GmTurn')!.run(player, '10');
  // Five steps of a minute lead from stage 2 up to stage 7, one stage at a time.
  for (let stage = 2; stage < 7; stage++) server.passTime(60);
  // Now all are on together, and each begins anew.
  expect(turns.newQiYaoEventInfo(player).qiYaoEvents.map(({ taskScore }) => taskScore)).toEqual(Array(6).fill(0));
  server.passTime(60);
  // One letter in all, though another stage has ended since the scores were set back: what was
  // reached is not paid out twice.
  expect(letters('未领的赏物').map(({ items }) => items!.length > 0)).toEqual([true]);
});

test('the pages of a chance are bought in their order; what is paid for follows when its time is over, also when the payment is late', () => {
  const { world } = player;
  // Gives the code of the refusal, or undefined when the purchase goes through.
  const buy = (product: number) => refusal(() => store.payToken(player, { payId: product }));
  const sent = () => letters('未领的赏物').map(({ items }) => items!.map(({ tplId, count }) => [tplId, number(count)]));
  world.commands.get('GmVouchers')!.run(player, '10000');
  expect(buy(12040)).toBe(19011);
  world.commands.get('GmSetLevel')!.run(player, '12');
  chances.kungFuChanceTrigger(player, { kungFuType: 1 });
  // The calls run from left to right: the second page is refused while the first is not yet
  // bought, and then the first one is accepted.
  expect([buy(12041), buy(12040)]).toEqual([912, undefined]);
  server.passTime(2 * day);
  const pages = (...ids: number[]) => ids.flatMap((id) => Config.getkungfuChance(id)!.reward as number[][]);
  expect(sent()).toEqual([[[4060312, 15], ...pages(102).slice(1), ...pages(103)]]);
  expect([buy(12041), refusal(() => chances.kungFuChanceAward(player, { kungFuType: 1 }))]).toEqual([19011, 19011]);
  // Stands for a payment that was confirmed after the offer ended. It goes past the store handler,
  // which has just refused the same product.
  world.sold(player, 12041, 0);
  server.passTime(60);
  expect(sent()[1].map(([id]) => id)).toEqual([4060313, 4010020, 4020080]);
  // One more midnight must not send either part again, so the count stays at two letters.
  server.passTime(day);
  expect(sent()).toHaveLength(2);
});

test.each<[EventName, number]>([
  ['linMo', 11],
  ['cricketVirtues', 13],
])('finished tasks come with what else %s leaves, and points among them count for a way up', (name, group) => {
  const { world, numberRecord } = player;
  world.commands.get('GmSetLevel')!.run(player, '40');
  events(world)[name].enter(1, 60);
  world.commands.get('GmFinishTasks')!.run(player);
  server.passTime(60);
  const items = letters('未领的赏物').flatMap(({ items }) => items!.map(({ tplId }) => tplId));
  // Other items may lie in the letters too; what is asked is that no award of this group's tasks
  // is missing. Counts are not compared.
  expect(items).toEqual(
    expect.arrayContaining(Config.getTask_group(group).flatMap(({ award }) => award.map(([id]) => id))),
  );
  // Taken before the eight days pass, to show that the award for points was still at 0 and came
  // with the later midnights.
  const before = numberRecord.lastOpenServerAward;
  server.passTime(8 * day);
  expect([before, numberRecord.lastOpenServerAward > 0]).toEqual([0, true]);
});

test('who sleeps when the hunt ends gets what he and his guild have reached; who is sent away keeps his own part', () => {
  const { world, allinfo } = player;
  const large = [...guilds(world).values()].find(({ isFull, members }) => !isFull && members.length > 10)!;
  const own = Config.Data.GuildChallengeTarget[0].reward.map(([id]) => id);
  large.join(player);
  const hunt = () => {
    // The time of joining is set back to 0, so that he does not count as somebody who has only
    // just come in.
    allinfo.gangdata.role!.joinTime = long(0);
    // The damage is exactly the harm that the first target asks for, so its reward is the one
    // expected as his own part.
    allinfo.gangdata.info!.bossInfo = { cgBossCount: 1, selfDamage: long(Config.Data.GuildChallengeTarget[0].harm) };
  };
  // Takes the last letter of the list as the newest, and from it just the ids of the items.
  const last = () =>
    letters('未领的赏物')
      .at(-1)!
      .items!.map(({ tplId }) => tplId);
  hunt();
  server.passTime(day);
  expect(last()).toEqual(expect.arrayContaining([...own, Config.Data.GuildChallengeAccuRewards[0].awards[0][0]]));
  // Whoever stays away has no part in the next one.
  const before = letters('未领的赏物').length;
  // A day without a new call of hunt: the damage of the last hunt must not be paid a second time.
  server.passTime(day);
  expect(letters('未领的赏物')).toHaveLength(before);
  hunt();
  large.leave(player);
  // An exact comparison this time, where the first one allowed more: whoever leaves gets his own
  // reward and nothing of the guild's.
  expect(last()).toEqual(own);
  expect(refusal(() => hunts.gangBossSelfDamageReward(player))).toBe(6018);
});

test('what is paid for in time counts for the week and the events that end before the player is back', async () => {
  const { world } = player;
  const command = (name: string, value: string) => world.commands.get(name)!.run(player, value);
  const paidInTrial = () => caves.moLiInfo(player).paymentNum;
  command('GmSetLevel', '40');
  [...guilds(world).values()].find(({ isFull, members }) => !isFull && members.length > 10)!.join(player);
  // Ten minutes before a week ends. The event entered below lasts 600 seconds, so both end at the
  // same moment.
  world.setClock(world.monday + 21 * day - 600);
  command('GmGambling', '30000');
  events(world).moLi.enter(1, 600);
  command('GmStore', '1');
  for (const productId of [pass, vouchers]) store.requestPayment(player, { productId });
  // A short wait in real time, while the world's clock is left alone. The next line shows that the
  // payments are still under way after it.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect([letters('货已送到').length, paidInTrial()]).toEqual([0, 0]);
  server.passTime(1200);
  const [{ items }] = letters('促织博戏之赏');
  // The steps that 30,000 points have reached. Their superAwards are expected because the pass was
  // paid for in time.
  const steps = Config.Data.CricketFightBP.filter(({ score }) => score <= 30_000);
  const ingots = steps.flatMap(({ superAwards }) => superAwards as number[][]).filter(([id]) => id === 4010020);
  // At least the sum, not exactly: the letter may hold more of the same item from other awards.
  expect(number(items!.find(({ tplId }) => tplId === 4010020)!.count)).toBeGreaterThanOrEqual(
    ingots.reduce((sum, [, count]) => sum + count, 0),
  );
  expect(['货已送到', 'MT_ACC_PAY_OVER'].map((kind) => letters(kind).length)).toEqual([1, 1]);
  // What is paid only now is for the next run.
  world.sold(player, pass, 0);
  // Five hours bring the world into the next run, where the late payment has to show.
  server.passTime(5 * 3600);
  expect(gambling.cricketGamblingInfo(player).playerInfo.isPay).toBe(true);
  // Vouchers were counted when they were bought.
  store.payToken(player, { payId: 12061 });
  expect(paidInTrial()).toBe(0);
});

test('statues go with the run of the alley in which they have served, boxes stay for the next', () => {
  const { world } = player;
  const statue = 4020560;
  const served = () => alley.tongRenXiangInfo(player).playerInfo.attributeInfo!.map(({ num }) => number(num));
  world.commands.get('GmSetLevel')!.run(player, '40');
  player.isInGame = true;
  events(world).tongRenXiang.enter(7, 60);
  give(player, [[statue, 2]]);
  expect(served()).toEqual([2]);
  const boxes = [{ id: 4020640, num: long(2) }];
  recordOf(player).boxInfo = boxes;
  // Twice the 60 seconds of the stage, so the run is surely past it when the statues are looked
  // for.
  server.passTime(120);
  // They have to vanish in both places, from the attributes they gave and from the player's own
  // items.
  expect([served(), count(player, statue)]).toEqual([[], 0]);
  // A locked box waits for its key.
  events(world).tongRenXiang.enter(1, 60);
  expect(alley.tongRenXiangInfo(player).playerInfo).toMatchObject({ attributeInfo: [], boxInfo: boxes });
});

test('the last midnight of the opening festival spends the points that are left, with those of finished tasks', () => {
  const { world } = player;
  const points = 4010100;
  world.commands.get('GmSetLevel')!.run(player, '30');
  server.passTime(60);
  world.commands.get('GmFinishTasks')!.run(player);
  // Eight days lead past the last midnight of the festival; the tasks were finished before it, so
  // their points can be spent as well.
  server.passTime(8 * day);
  const [{ items }] = letters('庆典收摊');
  expect(items!.map(({ tplId, count }) => [tplId, number(count)]).slice(0, 2)).toEqual([
    [4060608, 2],
    [4060609, 2],
  ]);
  // A remainder is allowed, so the test asks for fewer than 30 points and not for none.
  expect(count(player, points)).toBeLessThan(30);
});

test('others win their points as an event goes on', () => {
  const { world } = player;
  const first = () => [
    number(caves.moLiInfo(player).rankList[0]?.score),
    number(teaching.zhaoShiInfo(player).rankList[0]?.score),
  ];
  events(world).moLi.enter(1, 1000);
  events(world).zhaoShi.enter(1, 1000);
  // The steps add up to 0, 500 and 995 seconds, so the last look falls five seconds before the
  // end, while both events are still on.
  const [start, half, end] = [0, 500, 495].map((seconds) => {
    server.passTime(seconds);
    return first();
  });
  // Points have to grow over the whole time and not come at once. With 1000 at the end, the middle
  // must be below 600, and with 500 in the middle, the start must be below 5.
  for (const i of [0, 1]) expect([start[i] < half[i] / 100, half[i] < end[i] * 0.6]).toEqual([true, true]);
});
