/** What the client makes of the answers is what its next login tells it. */
import { test } from 'vitest';
import { GameSeting } from '../src/data';
import { Config } from './game';
import type { Player } from './player';
import { answer, client, enter, gm, reloadAfter } from './reload';

const [art] = Config.Data.KungFu.filter(({ id }) => Config.getKungFuConfidential(id));
const stored = ({ allinfo: { zhenQiList } }: Player) => zhenQiList.filter(({ position }) => !position);
const frame = Config.Data.CharacterAvatarFrame.find(({ group }) => group === 2)!.id;
const look = Config.Data.CharacterImage.find(({ group }) => group === 3)!.id;
const title = Config.Data.AppellationList[0].id;
const bench = ({ allinfo: { equips } }: Player) => equips.filter(({ group }) => !group).map(({ id }) => id!);

const cricket = ({ allinfo }: Player) => allinfo.userCricketInfo[0].cricketId!;
const letters = (player: Player) => answer(player, 'mailList').mails!.map(({ id }) => id!);
const chapterOf = (rows: readonly { id: number; chapterReward?: unknown }[]) =>
  rows.find(({ chapterReward }) => (chapterReward as unknown[])?.length)!.id;

test('martial arts', () =>
  reloadAfter([
    gm('GmSetLevel', 45),
    () => client.skillDraw(1, 1, 1, 2),
    () => client.skillDraw(1, 1, 2, 2),
    () => client.skillDraw(2, 6, 3, 1),
    () => client.skillRankUp(art.id),
    () => client.skillUp(art.id, true),
    () => client.skillUse(art.id, true),
    () => client.skillConfidentialUp(art.id),
    () => client.skillConfidentialReset(art.id),
    () => client.skillDecompose(art.id),
    ({ allinfo }) => client.skillBatchUse({ ...allinfo.skill.groups[0], neigong: 0 }),
    () => {
      for (let i = 0; i < 17; i++) client.skillDraw(1, 6, 3, 2);
    },
    ({ allinfo }) => {
      const [{ id }] = allinfo.skillDrawAchievement;
      client.skillDrawAchievementAward(id, Config.getKungfuGachaTarget(id!)!.rewardShow[0][0]);
    },
    () => client.meridiansSettingSave(3, true, [], true),
    () => client.meridiansCondensateGas(10),
    (player) => client.meridiansPutZhenQi(stored(player)[0].index),
    (player) => client.meridiansZhenQiLock(stored(player)[0].index, true),
    (player) => client.meridiansZhenQiDecompose([stored(player).find(({ isLock }) => !isLock)!.index!]),
    () => client.armorBuy(Config.Data.Armor[3].id),
    () => client.armorUp(5),
    () => client.armorUse(Config.Data.Armor[0].id),
  ]));

test('battles', () =>
  reloadAfter([
    gm('GmSetLevel', 45),
    () => client.cjgAttack(),
    () => client.swordChallenge(),
    () => client.swordDailyAwardReceive(),
    () => client.taoistAttack(),
    () => client.taoistSweep(),
    () => client.heroRefresh(),
    () => client.heroFastAttack(1),
    () => client.yueYaSpringFight(),
    () => client.yueYaSpringAward(1, 1),
    () => client.pickStarSweep(),
    () => client.pickStarAttack(),
  ]));

test('ladders', () =>
  reloadAfter(
    [
      gm('GmSetLevel', 45),
      () => client.arenaRefresh(),
      (player) => client.arenaAttack(answer(player, 'arenaTargets').targets![0].id),
      gm('GmArenaAttack', 1),
      (player) => client.arenaDuel(answer(player, 'arenaLog').logs!.findIndex(({ score, dueled }) => score && !dueled)),
      () => client.heroAttack(0),
      gm('GmHeroRank', 1),
      () => client.heroAchieve(Config.Data.YxlAchieve[0].id),
    ],
    'arenaRank',
    'arenaLog',
  ));

test('forge', () =>
  reloadAfter([
    gm('GmSetLevel', 45),
    () => client.forging(6),
    (player) => client.equipSelect(bench(player)[0]),
    (player) => client.equipSelect(bench(player)[0], true),
    (player) => client.sellEquips(bench(player).slice(0, 2)),
    () => client.buyEquipBlankResult(),
    () => client.forgingUp(),
    () => client.equipRefineLevelUp(),
    gm('GmRefine', 5),
    ...Array.from({ length: 12 }, () => () => client.equipRefineLevelUp()),
    () => client.equipRefineUp(),
    () =>
      client.equipRefineCelebrate(
        Config.Data.EquipJLUp.find(({ resonanceAttribute }) => resonanceAttribute?.length)!.id,
      ),
    () => client.itemUse(Config.Data.Item.find(({ type }) => type === 3)!.id, 2),
    () => client.itemUse2(Config.Data.Item.find(({ type }) => type === 6)!.id, [{ key: 0, val: 1 }]),
    () => client.exercise(),
    () => client.receiveExerciseAward(),
    () => {
      const { autoForgeData } = GameSeting;
      const off = Object.entries(autoForgeData).map(([name, value]) => [name, value === true ? false : value]);
      GameSeting.autoForgeData = Object.fromEntries(off) as typeof autoForgeData;
    },
  ]));

test('role', () =>
  reloadAfter([
    () => client.rename('新名'),
    () => client.giftPackRedeemCode('forge'),
    () => client.changeSkin(look),
    () => client.skinUpgrade(look),
    () => client.changeHead(502),
    () => client.changeAvatarFrame(frame),
    () => client.appellationUseItem(title, 1),
    () => client.appellationAdorn(title),
  ]));

test('stages', () =>
  reloadAfter([
    () => client.attackStage(),
    gm('GmSetStage', Config.Data.Level.at(-2)!.id),
    () => client.attackHardStage(),
    () => client.hardStageSweep(),
    () => client.stageChepterReward(chapterOf(Config.Data.Level)),
    gm('GmSetHardStage', Config.Data.LevelJingYing.at(-2)!.id),
    () => client.hardStageChapterReward(chapterOf(Config.Data.LevelJingYing)),
    gm('GmFinishTasks'),
    () => client.mainTaskCommit(),
    ({ role }) => client.realmTaskCommit(role.realmTasks.slice(0, 1).map(({ taskId }) => taskId!)),
    gm('GmReadyToBreak'),
    ({ role }) => client.realmTaskCommit(role.realmTasks.filter(({ drawed }) => !drawed).map(({ taskId }) => taskId!)),
    () => client.realmUp(),
  ]));

test('companions', () =>
  reloadAfter([
    () => client.bookDraw(1, 1, 1),
    () => client.bookDraw(1, 1, 2),
    ({ allinfo }) =>
      client.bookBuy(Config.Data.Friends.find(({ id }) => !allinfo.books.some((book) => book.id === id))!.id),
    ({ allinfo }) => client.bookUp(allinfo.books.find(({ level }) => level! < 3)!.id),
    gm('GmFriends', 4),
    () => client.bookReward(Config.Data.Friends[0].id),
  ]));

test('letters', () =>
  reloadAfter(
    [
      (player) => client.mailRead(letters(player).slice(1)),
      (player) => client.mailDraw(letters(player)),
      (player) => client.mailDel(letters(player)),
    ],
    'mailList',
  ));

test('shop', () =>
  reloadAfter([
    gm('GmSetLevel', 60),
    gm('GmVouchers', 100_000_000),
    () => client.shopBuy(Config.Data.ShopItems.find(({ unlockRule }) => !unlockRule.length)!.id, 1),
    () => {
      const { id, diyAwards } = Config.Data.payment.find(({ diyAwards }) => diyAwards.length)!;
      client.optionalSelect(
        id,
        Config.Data.DiyAwardsPool.filter(({ typeId }) => typeId === diyAwards[0])
          .slice(0, diyAwards[1] as number)
          .map(({ id }) => id),
      );
      client.payToken(id);
    },
    () => client.payToken(10290),
    () => client.monthCardAward(),
    () => client.requestPayment(10310),
    () => client.permanentCardAward(),
    ...Config.Data.payment
      .filter(({ id, diyAwards }) => !diyAwards.length && id !== 10290 && id !== 10310 && !Config.getpayToken(id))
      .map(
        ({ id }) =>
          () =>
            client.payToken(id),
      ),
    ...Config.Data.BankList.slice(0, 3).map(
      ({ id }) =>
        () =>
          client.bankAward(id),
    ),
    ...Config.Data.FirstPay.slice(0, 1).map(
      ({ id }) =>
        () =>
          client.receiveFirstPayAward(id),
    ),
    () => client.accPaymentAward(),
    () => client.energyReward(),
    gm('GmBowl', 1000),
    () => client.jubaoReward(1),
    gm('GmScripture', 1000),
    () => client.secretScriptureActivation(Config.Data.secretScripture[1].id),
    () => client.triggerPaymentEvent(Config.Data.TriggerActivity[0].sort),
    () => client.adventureEventTaskReceive(Config.Data.adventureEvent[0].id),
  ]));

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
      () => client.payToken(10300),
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
      client.cricketReplaceGrowthAttr(cricket(player));
    },
    (player) => {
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
