/** What the client makes of the answers is what its next login tells it. */
import { test } from 'vitest';
import { GameSeting } from '../src/data';
import { Config } from './game';
import type { Player } from './player';
import { answer, client, gm, reloadAfter } from './reload';

/**
 * The first art with a confidential entry, since `skillConfidentialUp` and
 * `skillConfidentialReset` below are called with its id.
 */
const [art] = Config.Data.KungFu.filter(({ id }) => Config.getKungFuConfidential(id));
/**
 * Zhen qi with position 0 or none, that is, not put in place. The steps call this at their own
 * turn, so one that was just placed or decomposed is no longer picked.
 */
const stored = ({ allinfo: { zhenQiList } }: Player) => zhenQiList.filter(({ position }) => !position);
/**
 * Looked up while the file loads: without a row of this group, reading `id` throws before a test
 * has run.
 */
const frame = Config.Data.CharacterAvatarFrame.find(({ group }) => group === 2)!.id;
const look = Config.Data.CharacterImage.find(({ group }) => group === 3)!.id;
const title = Config.Data.AppellationList[0].id;
/**
 * Pieces without a group. As the list is read at each call, `bench(player)[0]` may be another
 * piece after a selection or a sale.
 */
const bench = ({ allinfo: { equips } }: Player) => equips.filter(({ group }) => !group).map(({ id }) => id!);
/**
 * Asks the server for the letters at that moment, so ids of deleted letters do not linger in a
 * later step.
 */
const letters = (player: Player) => answer(player, 'mailList').mails!.map(({ id }) => id!);
/**
 * The first row with a reward to claim. A missing list and an empty one are both passed over; if
 * no row has one, reading `id` throws.
 */
const chapterOf = (rows: readonly { id: number; chapterReward?: unknown }[]) =>
  rows.find(({ chapterReward }) => (chapterReward as unknown[])?.length)!.id;

// Steps that pick something from the player are functions, so they choose when they run, not when
// this list is built. Their order matters: the qi put in place, locked or decomposed is what
// `meridiansCondensateGas` left, and the decomposing step takes the first piece that is not
// locked.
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
      // Seventeen draws in one function count as a single step of the list.
      for (let i = 0; i < 17; i++) client.skillDraw(1, 6, 3, 2);
    },
    ({ allinfo }) => {
      // Destructuring throws if there is no achievement yet, so this has to stay behind the draws.
      // The award is claimed by the first item of the target's first shown reward.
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

// `arenaDuel` takes a place in the log, not an id: the first entry that has a score and was not
// dueled. With scores 0, 12 (dueled) and 8 that is index 2; with no such entry it would be -1, so
// the attacks made by `GmArenaAttack` come first. The names behind the list are requests, as
// `answer` takes them.
test('ladders', () =>
  reloadAfter(
    [
      gm('GmSetLevel', 45),
      () => client.arenaRefresh(),
      (player) => client.arenaAttack(answer(player, 'arenaTargets').targets![0].id),
      gm('GmArenaScore', 3000),
      gm('GmArenaAttack', 5),
      (player) => client.arenaDuel(answer(player, 'arenaLog').logs!.findIndex(({ score, dueled }) => score && !dueled)),
      () => client.heroAttack(0),
      gm('GmHeroRank', 1),
      () => client.heroAchieve(Config.Data.YxlAchieve[0].id),
    ],
    'arenaRank',
    'arenaLog',
  ));

// Selecting comes before selling, since both take from the front of the bench. `slice(0, 2)` sells
// fewer when fewer are left. Unlike a loop inside one function, the spread `Array.from` adds
// twelve separate steps.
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
      // Switches that are on go off, and other values stay as they are: `{ a: true, b: 3, c: false
      // }` becomes `{ a: false, b: 3, c: false }`.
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

// `at(-2)` is the last row but one, which leaves one stage ahead. The first realm commit hands in
// one task; the second leaves out those already drawn, and `realmUp` waits until both are through.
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

// `bookBuy` looks for the first friend not yet among the books, after the two draws: if these gave
// the first two of the table, it buys the third. `bookUp` needs a book below level 3 and throws if
// there is none.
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

// `slice(1)` leaves the first letter unread, so the draw meets read and unread ones alike.
// Deleting comes last, as the other two steps need the letters.
test('letters', () =>
  reloadAfter(
    [
      (player) => client.mailRead(letters(player).slice(1)),
      (player) => client.mailDraw(letters(player)),
      (player) => client.mailDel(letters(player)),
    ],
    'mailList',
  ));
